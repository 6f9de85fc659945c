/*
 * Keeps two kinds of leaderboards. A board of all players has a row for each in the records table;
 * opening it brings the made-up players' rows up to date, then the standings are read whole and
 * cut to what was asked. An event's board stores only the player's own row in cohorts, and his
 * rivals are worked out anew from its seed and the time passed at each reading. Roll has to come
 * before AddScore and Claim, and all three answer with what GetCohort then reads. A request id
 * kept in the row lets them recognise a request that is sent again.
 */
#include "local/Server/Boards.h"

#include "engine/Text/Digest.h"
#include "local/Server/Population.h"

namespace Local::Boards {

using namespace Wire;

namespace {

// Adds without overflowing: if a lies 5 below the largest number and b is 10, only 5 are added. It
// needs an a that is not negative, as the subtraction would overflow otherwise.
int64_t Sum(int64_t a, int64_t b) {
    return a + std::min(b, std::numeric_limits<int64_t>::max() - a);
}

// The board that the path names, with the made-up players' points as they stand now.
const std::string& OpenBoard(Call& call) {
    // The reference returned points into call.names, so it is good only while the call lives and
    // its names stay as they are.
    const std::string& board = call.names[0];
    const BoardRules* rules = Population::Table().BoardOf(board);
    if (rules == nullptr) throw Refusal(NotFound, "Leaderboard not found.");
    for (const MadeUpPlayer& player : Population::Table().players) {
        // With a share of 0.25, 1002 squad points come to 250.5 and count as 251.
        const int64_t score =
            std::llround(double(Population::SquadPoints(call.realm, player)) * rules->share);
        // An unchanged score leaves the row alone. Otherwise each look at the board would renew
        // its time, and that time decides between equal scores.
        call.db.Run(
            "INSERT INTO records VALUES (?, ?, ?, ?4, 0, 1, ?5, ?5) "
            "ON CONFLICT DO UPDATE SET score = ?4, writes = writes + 1, updated = ?5 WHERE score != ?4",
            {board, player.Id(), player.name, score, Realm::Now()});
    }
    return board;
}

// The best first, by the names that they have chosen.
std::vector<Json> Standings(Database& db, const std::string& board) {
    std::vector<Json> records;
    // Of equal points the earlier stands first, and the user id settles what is still equal, so
    // that two readings give the same order. The join leaves out a record whose user is not in the
    // users table.
    for (const Json& row :
         db.All("SELECT records.*, coalesce(nullif(display_name, ''), records.username) AS name FROM records "
                "JOIN users ON id = user_id WHERE board = ? "
                "ORDER BY score DESC, subscore DESC, records.updated, user_id",
                {board})) {
        // The rank is the number of records before this one plus one, so equal scores still get
        // different ranks.
        records.push_back(Sparse({{"leaderboard_id", board},
                                  {"owner_id", row["user_id"]},
                                  {"username", row["name"]},
                                  {"score", Wide(NumberOf(row["score"]))},
                                  {"subscore", Wide(NumberOf(row["subscore"]))},
                                  {"num_score", row["writes"]},
                                  {"metadata", "{}"},
                                  {"create_time", Realm::TimeText(row["created"])},
                                  {"update_time", Realm::TimeText(row["updated"])},
                                  {"rank", Wide(std::ssize(records) + 1)},
                                  {"max_num_score", 1'000'000}}));
    }
    return records;
}

// Counts from 0. An owner without a record gets the number of records, which callers must check
// for before they use it as an index.
std::ptrdiff_t PlaceOf(const std::vector<Json>& records, const std::string& owner) {
    return std::ranges::find(records, owner, [](const Json& record) { return record["owner_id"].AsText(); }) -
           records.begin();
}

// The end is cut to the last record: from 95, a count of 10 out of 100 gives the five from 95 to
// 99. The first place must not be negative.
Json Slice(const std::vector<Json>& records, std::ptrdiff_t first, int count) {
    Json slice = Json::Array();
    for (auto place = first; place < std::min(first + count, std::ssize(records)); place++)
        slice.Add(records[size_t(place)]);
    return slice;
}

using Points = std::pair<int64_t, int64_t>; // score and subscore

// Joins the points held with those sent, in the way that is named by text or by number. Pairs
// compare by score and then by subscore, so the best of (100, 5) and (100, 7) is the latter.
Points Apply(const Json& how, Points held, Points sent) {
    constexpr const char* Names[] = {"NO_OVERRIDE", "BEST", "SET", "INCREMENT", "DECREMENT"};
    // A name that is not in the list gives 5, the place past its end, and is refused below
    // together with numbers out of range.
    const int64_t number = how.IsText() ? std::ranges::find(Names, how.AsText()) - Names : NumberOf(how);
    if (sent.first < 0 || sent.second < 0 || number < 0 || number > 4)
        throw Refusal(Internal, "Error writing score to leaderboard.");
    if (number == 2) return sent;
    // Sent points have been checked and the ways of joining yield nothing below 0, so Sum gets the
    // non-negative numbers that it needs.
    if (number == 3) return {Sum(held.first, sent.first), Sum(held.second, sent.second)};
    // Score and subscore each stop at 0 on their own: 30 held less 50 sent leaves 0.
    if (number == 4)
        return {std::max<int64_t>(held.first - sent.first, 0),
                std::max<int64_t>(held.second - sent.second, 0)};
    return std::max(held, sent);
}

// Rows of records, rows of cohorts and request bodies all name the two fields alike, so this reads
// any of them.
Points PointsOf(const Json& record) {
    return {NumberOf(record["score"]), NumberOf(record["subscore"])};
}

// The player's place on the event's board that the payload names.
struct Membership {
    // Looks up the rules and the player's row at once. An unknown board is refused here, but a
    // player who has not joined just has a null row, since Roll and GetCohort must work for him
    // too.
    explicit Membership(Call& call)
        : board(TextOf(call.body["id"])), requestId(TextOf(call.body["request_id"])),
          rules(Population::Table().RulesOf(board)),
          row(call.db.One("SELECT * FROM cohorts WHERE board = ? AND user_id = ?", {board, call.userId})) {
        if (board.empty() || rules == nullptr) throw Refusal(NotFound, "Event leaderboard not found.");
    }

    // Must come before anything that reckons with the row's times or points.
    void RequireJoined() const {
        if (row.IsNull()) throw Refusal(FailedPrecondition, "Event leaderboard not joined.");
    }
    // A request that has been carried out before, and whose answer was lost.
    bool IsRepeated() const { return !requestId.empty() && row["request_id"] == Json(requestId); }
    // The column holds the time of the claim, and null until then.
    bool IsClaimed() const { return !row["claimed"].IsNull(); }
    // When the player's own time on the board is over: the set number of days after he joined, or
    // the moment of his claim.
    int64_t End() const {
        return IsClaimed() ? NumberOf(row["claimed"]) : NumberOf(row["started"]) + rules->days * Realm::Day;
    }

    // When the event ends at which he joined. He may have to send what he won there later.
    int64_t EndOfEvent() const {
        // An hour of 0 stands for an event without a weekly end.
        if (rules->endHour == 0) return End();
        // Unix time begins on a Thursday, so its first Monday is four days on.
        constexpr int64_t Week = 7 * Realm::Day, FirstMonday = 4 * Realm::Day; // of Unix time
        const int64_t started = NumberOf(row["started"]);
        // Counts the whole weeks between the first such Monday and the start, then takes the next
        // one. With an end hour of 8, a start on Wednesday, 7 January 1970, at 0:00 gives 0 weeks,
        // and so the end on Monday the 12th at 8:00. A start exactly on the hour belongs to the
        // week that begins then.
        const int64_t weeksSince = (started - FirstMonday - rules->endHour * Realm::Hour) / Week;
        return std::min(End(), FirstMonday + rules->endHour * Realm::Hour + (weeksSince + 1) * Week);
    }

    // The order matters: members are initialized as declared, and both rules and row read the
    // board.
    std::string board, requestId;
    const CohortRules* rules;
    Json row;
};

}

// Opening the board first brings the rivals up to date, so the rank in the answer is the one
// against their present scores.
Json Write(Call& call) {
    const std::string& board = OpenBoard(call);
    const Json held =
        call.db.One("SELECT * FROM records WHERE board = ? AND user_id = ?", {board, call.userId});
    const auto [score, subscore] = Apply(call.body["operator"], PointsOf(held), PointsOf(call.body));
    // Points that come out the same leave the row untouched. A worse score thus does not renew the
    // time, which would cost the player his place among equals.
    call.db.Run("INSERT INTO records VALUES (?, ?, ?3, ?4, ?5, 1, ?6, ?6) ON CONFLICT DO UPDATE "
                "SET username = ?3, score = ?4, subscore = ?5, writes = writes + 1, updated = ?6 WHERE "
                "(score, subscore) != (?4, ?5)",
                {board, call.userId, call.username, score, subscore, Realm::Now()});
    const std::vector<Json> records = Standings(call.db, board);
    // The record is certain to be found, as it was held already or has just been written, and the
    // caller's user exists.
    return records[size_t(PlaceOf(records, call.userId))];
}

Json List(Call& call) {
    const int limit = call.Limit(100, 1);
    const std::vector<std::string> owners = call.QueryList("owner_ids");
    if (!std::ranges::all_of(owners, IsGuid))
        throw Refusal(InvalidArgument, "One or more owner IDs are invalid.");

    // All standings are read even for a small limit, because the ranks, the total and the wanted
    // owners' records, which may lie outside the slice, depend on the whole.
    const std::vector<Json> records = Standings(call.db, OpenBoard(call));
    Json ownerRecords = Json::Array();
    for (const Json& record : records) {
        if (std::ranges::count(owners, record["owner_id"].AsText()) > 0) ownerRecords.Add(record);
    }
    return Sparse({{"records", Slice(records, 0, limit)},
                   {"owner_records", ownerRecords},
                   {"rank_count", Wide(std::ssize(records))}});
}

Json ListAroundOwner(Call& call) {
    const int limit = call.Limit(100, 1);
    if (!IsGuid(call.names[1])) throw Refusal(InvalidArgument, "Invalid owner ID provided.");
    const std::vector<Json> records = Standings(call.db, OpenBoard(call));
    const std::ptrdiff_t place = PlaceOf(records, call.names[1]);
    // An owner who exists but has no score is no error; the answer is just empty.
    if (place == std::ssize(records)) return Json::Object();
    // Puts the owner in the middle and shifts the window at either end. For a limit of 10 out of
    // 100, place 50 starts at 45, place 98 at 90 and place 2 at 0. The maximum is taken last,
    // since with fewer records than the limit the inner value is negative.
    const std::ptrdiff_t first =
        std::max<std::ptrdiff_t>(std::min(place - limit / 2, std::ssize(records) - limit), 0);
    return Sparse({{"records", Slice(records, first, limit)}, {"rank_count", Wide(std::ssize(records))}});
}

// Looks the membership up itself, so that Roll, AddScore and Claim, which end here, show the row
// as they have just written it.
Json GetCohort(Call& call) {
    const Membership member(call);
    if (member.row.IsNull()) return Sparse({{"id", member.board}, {"max_count", Wide(member.rules->size)}});

    // The rivals play on to the event's end, and the standings then wait for a player who comes for the result days
    // later.
    const int64_t started = NumberOf(member.row["started"]);
    const int64_t until = std::min(Realm::Now(), member.EndOfEvent());
    // The player goes in ahead of his rivals, and the stable sort below keeps him ahead of those
    // with the same score.
    std::vector<Population::Standing> standings{{call.userId, call.username, NumberOf(member.row["score"])}};
    // The rivals are given his first score of this cohort and not the present one, which changes
    // with each addition.
    const Json first = call.db.One("SELECT score FROM first_scores WHERE board = ? AND user_id = ?",
                                   {member.board, call.userId});
    std::ranges::move(Population::Rivals(*member.rules, member.row["seed"].AsText(), until - started,
                                         NumberOf(first["score"])),
                      std::back_inserter(standings));
    std::ranges::stable_sort(standings, std::greater(), &Population::Standing::score);

    Json scores = Json::Array();
    for (const Population::Standing& standing : standings) {
        scores.Add(Sparse({{"id", standing.userId},
                           {"username", standing.username},
                           {"rank", Wide(int64_t(scores.Size()) + 1)},
                           {"score", Wide(standing.score)}}));
    }
    return Sparse({{"id", member.board},
                   {"count", Wide(std::ssize(standings))},
                   {"max_count", Wide(member.rules->size)},
                   {"can_claim", !member.IsClaimed()},
                   {"scores", scores}});
}

// Starts the player in a new cohort with points of 0, in place of the one he was in. A repeated
// request must not do this again, as it would throw away what he has scored since. The row
// remembers just the latest request id.
Json Roll(Call& call) {
    const Membership member(call);
    if (!member.IsRepeated()) {
        call.db.Run("INSERT OR REPLACE INTO cohorts VALUES (?, ?, ?, ?4, ?4, NULL, 0, 0, ?5)",
                    {member.board, call.userId, call.realm.NewId(), Realm::Now(), member.requestId});
        // AddScore leaves an existing first score alone, so that of the former cohort has to go.
        call.db.Run("DELETE FROM first_scores WHERE board = ? AND user_id = ?", {member.board, call.userId});
    }
    return GetCohort(call);
}

Json AddScore(Call& call) {
    const Membership member(call);
    member.RequireJoined();
    // Comes before the check of the time, so a request that was carried out in time still gets its
    // answer when it is repeated after the end.
    if (member.IsRepeated()) return GetCohort(call);
    // After a claim, End() is the time of the claim, so this refuses scores from then on as well.
    if (Realm::Now() >= member.End()) throw Refusal(InvalidArgument, "Event leaderboard not active.");
    const auto [score, subscore] = Apply("INCREMENT", PointsOf(member.row), PointsOf(call.body));
    call.db.Run("UPDATE cohorts SET score = ?, subscore = ?, scored = ?, request_id = ? WHERE board = ? AND "
                "user_id = ?",
                {score, subscore, Realm::Now(), member.requestId, member.board, call.userId});
    // The row was read before the update, so it tells whether this is the first addition to bring
    // the score above 0.
    if (score > 0 && PointsOf(member.row).first == 0)
        call.db.Run("INSERT OR IGNORE INTO first_scores VALUES (?, ?, ?)",
                    {member.board, call.userId, score});
    return GetCohort(call);
}

Json Claim(Call& call) {
    const Membership member(call);
    member.RequireJoined();
    // Has to precede the check for a claim, or the repeat of a successful claim would be refused
    // as a second one.
    if (member.IsRepeated()) return GetCohort(call);
    if (member.IsClaimed()) throw Refusal(InvalidArgument, "Event leaderboard reward already claimed.");
    // The time is capped, so a late claim does not lengthen the event: with 7 days, a claim on day
    // 9 is stored as day 7. One on day 3 is stored as it is, and the rivals stand still from
    // there.
    call.db.Run("UPDATE cohorts SET claimed = ?, request_id = ? WHERE board = ? AND user_id = ?",
                {std::min(Realm::Now(), member.End()), member.requestId, member.board, call.userId});
    return GetCohort(call);
}

}
