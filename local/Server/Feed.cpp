/*
 * Serves posts and likes out of the database. Readers page through them with a cursor that comes
 * with the request and goes back with the answer, so the server keeps no reading position. List
 * and TopPosts first have Population add the made-up posts that are due. Rows become answers
 * through PostOf, which works out the likes anew at each reading.
 */
#include "local/Server/Feed.h"

#include "common/Posts/FeedPost.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Digest.h"
#include "local/Server/Population.h"

namespace Local::Feed {

using namespace Wire;

namespace {

constexpr int64_t Never = std::numeric_limits<int64_t>::max();

// Too large a limit is cut and not refused: 250 becomes 100, while 0 is an error.
int LimitOf(const Call& call, const char* name = "limit") {
    const int64_t limit = NumberOf(call.body[name]);
    if (limit < 1) throw Refusal(InvalidArgument, std::string("Invalid ") + name + ".");
    return int(std::min<int64_t>(limit, 100));
}

// The made-up admirers of a post come by over the hours, half of them in the first three.
int64_t LikesOf(Database& db, const Json& post) {
    // With 40 admirers, 3 hours give 40 * 3 / 6 = 20 likes and 9 hours give 40 * 9 / 12 = 30. They
    // follow from the age alone and are stored nowhere; the likes of players are added from their
    // table.
    const double hours = std::max(0.0, double(Realm::Now() - NumberOf(post["created"])) / Realm::Hour);
    return std::llround(double(NumberOf(post["admirers"])) * hours / (hours + 3)) +
           NumberOf(db.One("SELECT count(*) AS count FROM likes WHERE post_id = ?", {post["id"]})["count"]);
}

// Now and then a made-up post is one that the game may replace by an offer of its own.
std::string CategoryOf(const Json& row) {
    // The choice hangs on the id, so a post keeps its category at each reading.
    const std::string category = row["category"].AsText();
    return category == "made-up" && Realm::SeedOf(row["id"].AsText()) % 10 == 0 ? "random" : category;
}

// The table has the creation in milliseconds but the expiry in seconds; both go out as seconds.
FeedPost PostOf(Database& db, const Json& row) {
    return {.Id = row["id"].AsText(),
            .UserId = row["user_id"].AsText(),
            .Slots = int(NumberOf(row["slots"])),
            .Value = row["value"].AsText(),
            .CreateTimeSec = std::to_string(NumberOf(row["created"]) / 1000),
            .ExpiryTimeSec = std::to_string(NumberOf(row["expiry_seconds"])),
            .LikeCount = LikesOf(db, row),
            .Category = CategoryOf(row)};
}

template <class Record>
Json AnswerOf(const Record& record) {
    return WriteValue(ValueOf<Record>::value, &record);
}

// The times of the newest and the oldest post that a reader has been given.
struct Cursor {
    // These values stand for a reader who has been given nothing, and the first Pass replaces
    // both.
    int64_t newest = 0, oldest = Never;

    // One that can't be read begins anew: the device may have kept it from another server.
    static Cursor Of(const Call& call) {
        try {
            const Json json = Json::Parse(FromBase64(TextOf(call.body["cursor"])).value_or(""));
            return {json["newest"].AsInteger(), json["oldest"].AsInteger()};
        } catch (const JsonError&) {
            return {};
        }
    }
    std::string Text() const { return ToBase64(ObjectOf({{"newest", newest}, {"oldest", oldest}}).ToText()); }
    void Pass(const Json& post) {
        newest = std::max(newest, NumberOf(post["created"]));
        oldest = std::min(oldest, NumberOf(post["created"]));
    }
};

// New posts come first, oldest of them first, so that a page cut short by the limit leaves no gap
// below the cursor's newest. Their sort key created - 2 * now is at most -now, which puts them
// before the older ones with -created. At 100, with a cursor from 40 to 60, posts of 20, 30, 70
// and 90 have the keys -20, -30, -130 and -110 and come as 70, 90, 30, 20. For a fresh cursor
// nothing counts as new, and all come newest first.
std::vector<Json> Unseen(Call& call, const Cursor& cursor, int limit) {
    return call.db.All(
        "SELECT * FROM posts WHERE user_id != ? AND created <= ?2 AND expiry_seconds > ?2 / 1000 "
        "AND (created > ?3 OR created < ?4) ORDER BY iif(created > ?3, created - 2 * ?2, -created) LIMIT ?5",
        {call.userId, Realm::Now(), cursor.newest == 0 ? Never : cursor.newest, cursor.oldest, limit});
}

}

Json List(Call& call) {
    Population::Post(call.realm);
    Cursor cursor = Cursor::Of(call);
    FeedData page;
    std::vector<Json> rows = Unseen(call, cursor, LimitOf(call));
    // Nothing is left on either side of the cursor, so reading begins anew. This may find nothing
    // too; then the answer carries no cursor.
    if (rows.empty()) {
        cursor = {};
        rows = Unseen(call, cursor, LimitOf(call));
        page.restarted = true;
    }
    for (const Json& row : rows) {
        page.posts.push_back(PostOf(call.db, row));
        cursor.Pass(row);
    }
    if (!rows.empty()) page.cursorBase64Data = cursor.Text();
    return AnswerOf(page);
}

Json History(Call& call) {
    const int limit = LimitOf(call);
    Cursor cursor = Cursor::Of(call);
    FeedData page;
    // One row more than the limit is asked for, to learn whether another page follows. Expired
    // posts are included.
    for (const Json& row :
         call.db.All("SELECT * FROM posts WHERE user_id = ? AND created < ? ORDER BY created DESC LIMIT ?",
                     {call.userId, cursor.oldest, limit + 1})) {
        // The extra row is not passed to the cursor, so the next page begins with it. With a limit
        // of 2 and posts of 9, 7 and 5, the cursor stops at 7 and the next page finds 5.
        if (std::ssize(page.posts) == limit) {
            page.cursorBase64Data = cursor.Text();
            break;
        }
        page.posts.push_back(PostOf(call.db, row));
        cursor.Pass(row);
    }
    return AnswerOf(page);
}

Json TopPosts(Call& call) {
    Population::Post(call.realm);
    PublicTopPostsData top;
    for (const Json& row :
         call.db.All("SELECT * FROM posts WHERE user_id = ? AND created <= ? ORDER BY created DESC",
                     {TextOf(call.body["user_id"]), Realm::Now()}))
        top.Posts.push_back(PostOf(call.db, row));
    // The likes are partly computed, so SQL can't sort by them. The rows come newest first, and a
    // stable sort keeps that order among equals.
    std::ranges::stable_sort(top.Posts, std::greater(), &FeedPost::LikeCount);
    top.Posts.resize(std::min(top.Posts.size(), size_t(LimitOf(call))));
    return AnswerOf(top);
}

Json Create(Call& call) {
    const std::string value = TextOf(call.body["value"]);
    const int64_t expiry = NumberOf(call.body["expiry_time_sec"]);
    PlacementData picture;
    FromJson(picture, value);
    if (picture.IsEmpty()) throw Refusal(InvalidArgument, "The post is empty.");
    if (expiry <= Realm::Now() / 1000) throw Refusal(InvalidArgument, "The post has expired.");

    // The same request again, after a lost answer, is the same post.
    const std::string id = Realm::IdOf(call.userId + value + std::to_string(expiry));
    // A repeated request leaves the first row as it was, with its time and slots, and the answer
    // is read back from that row.
    call.db.Run("INSERT OR IGNORE INTO posts VALUES (?, ?, ?, ?, ?, ?, ?, 'player')",
                {id, call.userId, NumberOf(call.body["slots"]), value, Realm::Now(), expiry,
                 Population::AdmirersOf(picture, id)});
    return AnswerOf(
        CreatePostResponsePayload{PostOf(call.db, call.db.One("SELECT * FROM posts WHERE id = ?", {id}))});
}

Json Like(Call& call) {
    // Its time may be over: a feed can stand open for days.
    const Json post = call.db.One("SELECT * FROM posts WHERE id = ? AND created <= ?",
                                  {TextOf(call.body["id"]), Realm::Now()});
    if (post.IsNull()) throw Refusal(NotFound, "Post not found.");
    if (post["user_id"] == Json(call.userId)) throw Refusal(PermissionDenied, "Own posts cannot be liked.");
    call.db.Run("INSERT OR IGNORE INTO likes VALUES (?, ?)", {post["id"], call.userId});
    return {};
}

Json Fill(Call& call) {
    for (int left = LimitOf(call, "count"); left > 0; left--) {
        const std::string id = call.realm.NewId();
        // The times lie just before now and rise by at least a millisecond from post to post, so
        // the posts can be seen at once and a cursor, which compares times strictly, skips none.
        for (const MadeUpPlayer* player : Population::Some(1, id))
            Population::AddPost(call.db, *player, id, Realm::Now() - left);
    }
    return {};
}

}
