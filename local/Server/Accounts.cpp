/*
 * Signs users in to the built-in server and answers the calls about their accounts, names and
 * friends. A sign-in turns the request's credential into an identity, looks up its owner in the
 * identities table, creates a user if there is none, and answers with a session of two signed
 * tokens. A later call brings one of these back, and Identify turns it into call.userId and
 * call.username, which the calls on a player's own account rely on, so it has to run before them.
 * What is asked wrongly leaves as a thrown Refusal, and the database and the spent codes are
 * shared through the call's realm.
 */
#include "local/Server/Accounts.h"

#include "common/Values/TextUtility.h"
#include "engine/Core/Random.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Format.h"
#include "local/Server/BuiltInServerSettings.h"
#include "local/Server/Population.h"

#include <openssl/crypto.h>

namespace Local::Accounts {

using namespace Wire;

namespace {

// Each kind of token has a key of its own, so that one never passes for the other.
constexpr const char* TokenKey = "token key";
// Signs the longer-lived half of a session, which Refresh takes and Identify does not.
constexpr const char* RefreshKey = "refresh key";

// Gives the text, a dot and its signature. The digest arrives as hex, while a token carries the
// raw bytes in Base64Url, so the hex is first turned back into bytes.
std::string Signed(Realm& realm, const char* key, const std::string& text) {
    const std::string hex = HmacSha256(realm.Secret(key), text);
    std::string bytes;
    // Two hex digits make one byte: "4f" becomes 79.
    for (size_t at = 0; at < hex.size(); at += 2) bytes += char(std::stoi(hex.substr(at, 2), nullptr, 16));
    return text + "." + ToBase64Url(bytes);
}

// Builds header.claims.signature, the three parts of a JWT. The fresh tid makes two tokens differ
// even when the same user gets them within one second. The name is copied in as it is now, so a
// name changed later reaches call.username only with a newer session.
std::string MakeToken(Realm& realm, const char* key, const Json& user, int seconds) {
    // Now() counts milliseconds and exp seconds, hence the division before the lifetime is added.
    const Json claims = ObjectOf({{"tid", NewGuid()},
                                  {"uid", user["id"]},
                                  {"usn", user["username"]},
                                  {"exp", Realm::Now() / 1000 + seconds}});
    return Signed(realm, key,
                  ToBase64Url(R"({"alg":"HS256","typ":"JWT"})") + "." + ToBase64Url(claims.ToText()));
}

// Null when no user has this id; callers use that as their test for a deleted one.
Json UserOf(Database& db, const Json& id) {
    return db.One("SELECT * FROM users WHERE id = ?", {id});
}

// Null unless the token is good.
Json ClaimsOf(Realm& realm, const char* key, const std::string& token) {
    // Signs all that stands before the last dot again and compares the whole token with the
    // result. Without a dot, rfind gives npos and the entire text is signed, which makes it longer
    // than the token, so the two cannot match. The parsing below can count on three parts because
    // it comes after this check.
    if (!IsSameSecret(token, Signed(realm, key, token.substr(0, token.rfind('.'))))) return {};
    Json claims = Json::Parse(FromBase64Url(TextUtility::Split(token, '.').at(1)).value());
    // The user is read anew each time, so a ban or a deletion takes effect at once and not only
    // when the token runs out.
    const Json user = UserOf(realm.db, claims["uid"]);
    // A token still holds during the second that exp names: with exp 1000 it is refused from 1001
    // on.
    if (user.IsNull() || NumberOf(user["is_banned"]) || NumberOf(claims["exp"]) < Realm::Now() / 1000)
        return {};
    return claims;
}

// Makes both tokens from the same user row, each with its own key and lifetime. The caller must
// have made sure that the user exists and is not banned.
Json SessionOf(Realm& realm, const Json& user, bool created) {
    return Sparse(
        {{"created", created},
         {"token", MakeToken(realm, TokenKey, user, builtInServerSettings->tokenSeconds)},
         {"refresh_token", MakeToken(realm, RefreshKey, user, builtInServerSettings->refreshTokenSeconds)}});
}

// The letter is taken as unsigned char because a plain char may be negative for the bytes of UTF-8
// beyond ASCII, and these would then count as smaller than a space.
bool HasControlCharacter(std::string_view text) {
    return std::ranges::any_of(text, [](unsigned char letter) { return letter < ' ' || letter == 127; });
}

// As it is kept: the id itself signs in, and so stands nowhere in the clear.
std::string DeviceIdentity(Call& call) {
    // The digest's key is fixed, so the same device id gives the same identity at each sign-in,
    // and OwnerOf can find it again.
    const std::string id = TextOf(call.body["id"]);
    if (id.empty()) throw Refusal(InvalidArgument, "Device ID is required.");
    if (HasControlCharacter(id) || id.find(' ') != id.npos)
        throw Refusal(InvalidArgument, "Device ID invalid, no spaces or control characters allowed.");
    // Both bounds are allowed, 10 bytes as well as 128.
    if (id.size() < 10 || id.size() > 128)
        throw Refusal(InvalidArgument, "Device ID invalid, must be 10-128 bytes.");
    return HmacSha256("device", id);
}

// Whom the request's body names, at the provider that its path names.
std::string IdentityOf(Call& call) {
    // The name comes from the star in the path: "apple" for /v2/account/authenticate/apple.
    const std::string& provider = call.names[0];
    if (provider == "device") return DeviceIdentity(call);
    if (provider != "facebook" && provider != "apple" && provider != "google")
        throw Refusal(NotFound, "Not Found");

    // For the messages only: "facebook" becomes "Facebook".
    const std::string name = ToUpper(provider.substr(0, 1)) + provider.substr(1);
    const std::string token = TextOf(call.body["token"]);
    if (token.empty())
        throw Refusal(InvalidArgument,
                      name + (provider == "apple" ? " ID" : " access") + " token is required.");
    // Takes apart what PracticeToken has put together: "practice", the provider, the identity and
    // a unique ending. A token made for apple but sent to the path of facebook fails at the second
    // part.
    const std::vector<std::string> parts = TextUtility::Split(token, '.');
    const bool isWellFormed =
        parts.size() == 4 && parts[0] == "practice" && parts[1] == provider && !parts[2].empty();
    // The insert both asks whether a token of Google was spent and marks it as spent, so it must
    // come last: a malformed token or one of another provider does not reach it. The mark stays
    // even if the call is refused further on.
    if (!isWellFormed || (provider == "google" && !call.realm.spentCodes.insert(token).second))
        throw Refusal(Unauthenticated, "Could not authenticate " + name + " profile.");
    // Left in Base64Url as it stood in the token; the identities table holds it in this form.
    return parts[2];
}

// Null when the identity belongs to nobody yet.
Json OwnerOf(Call& call, const std::string& identity) {
    return call.db.One(
        "SELECT users.* FROM identities JOIN users ON id = user_id WHERE provider = ? AND identity = ?",
        {call.names[0], identity});
}

// The excepted id lets a user keep his own name in Update. For a new user, whose id is not in the
// table yet, it excepts nobody.
bool IsNameTaken(Database& db, const std::string& username, const std::string& byOtherThan) {
    return !db.One("SELECT 1 FROM users WHERE username = ? AND id != ?", {username, byOtherThan}).IsNull();
}

// The limit counts bytes, so a name in letters of several bytes each reaches it with fewer
// characters.
void CheckName(const std::string& username) {
    if (username.empty() || username.size() > 128)
        throw Refusal(InvalidArgument, "Username invalid, must be 1-128 bytes.");
    if (HasControlCharacter(username))
        throw Refusal(InvalidArgument, "Username invalid, no spaces or control characters allowed.");
}

// "SunnyOtter482": what a player is called until he chooses a name.
std::string FreeName(Database& db, const std::string& id) {
    constexpr const char* Moods[] = {"Sunny", "Merry", "Lucky", "Cozy", "Brave", "Jolly", "Nimble", "Sleepy"};
    constexpr const char* Animals[] = {"Otter",  "Robin", "Badger", "Panda",
                                       "Puffin", "Koala", "Gecko",  "Llama"};
    // The source is seeded from the id once, before the loop, so an id leads to the same row of
    // candidates, and a taken name moves on to the next of them. The upper bounds are exclusive:
    // the number runs from 100 to 999.
    for (RandomSource random(Realm::SeedOf(id));;) {
        std::string name = Moods[random.Range(0, int(std::size(Moods)))];
        name += Animals[random.Range(0, int(std::size(Animals)))];
        name += std::to_string(random.Range(100, 1000));
        if (!IsNameTaken(db, name, id)) return name;
    }
}

// Takes the name that the query wishes for, or else a free one. A wished name that is taken is
// refused and not altered.
Json CreateUser(Call& call) {
    const std::string id = call.realm.NewId();
    std::string username = call.Query("username");
    if (username.empty()) username = FreeName(call.db, id);
    CheckName(username);
    if (IsNameTaken(call.db, username, id)) throw Refusal(AlreadyExists, "Username is already in use.");
    // Both times come from the one parameter ?3, so a new user has the same created and updated.
    call.db.Run("INSERT INTO users (id, username, created, updated) VALUES (?, ?, ?3, ?3)",
                {id, username, Realm::Now()});
    // Read back from the table, so that the caller also sees the columns that the insert leaves
    // out, such as is_banned.
    return UserOf(call.db, id);
}

void AddIdentity(Call& call, const std::string& identity, const Json& userId) {
    // A user has any number of devices, and one identity of each provider.
    call.db.Run("DELETE FROM identities WHERE provider = ?1 AND ?1 != 'device' AND user_id = ?2",
                {call.names[0], userId});
    // A replace would take the identity away from another owner. Authenticate therefore comes here
    // only when there is no owner, and Link only when there is none or it is the caller himself.
    call.db.Run("INSERT OR REPLACE INTO identities VALUES (?, ?, ?)", {call.names[0], identity, userId});
}

// Runs at each sign-in with Facebook as well as on linking, which is why friends who are already
// there are passed over. The import happens unless the query says sync=false.
void ImportFriends(Call& call, const std::string& identity, const Json& userId) {
    if (call.names[0] != "facebook" || call.Query("sync") == "false") return;
    for (const MadeUpPlayer* player : Population::Some(6, identity))
        call.db.Run("INSERT OR IGNORE INTO friends VALUES (?, ?)", {userId, player->Id()});
}

// Describes a user as the caller may see him. Get, Users and Friends share it, so call.userId must
// be that of the one who asks and not of the one described.
Json UserAnswer(Call& call, const Json& user) {
    // Whoever knows another's identity could pass for him.
    const auto identityAt = [&](const char* provider) {
        if (user["id"].AsText() != call.userId) return Json();
        return call.db.One("SELECT identity FROM identities WHERE provider = ? AND user_id = ?",
                           {provider, user["id"]})["identity"];
    };
    // A closed socket stays in the list until the server next tends its sockets, so being listed
    // is not enough to be online.
    const bool isOnline = std::ranges::any_of(call.realm.presences, [&](const Realm::Presence& presence) {
        return presence.isShown && presence.userId == user["id"].AsText() && presence.socket->IsOpen();
    });
    return Sparse({{"id", user["id"]},
                   {"username", user["username"]},
                   {"display_name", user["display_name"]},
                   {"avatar_url", user["avatar_url"]},
                   {"lang_tag", "en"},
                   {"location", user["location"]},
                   {"metadata", "{}"},
                   {"facebook_id", identityAt("facebook")},
                   {"google_id", identityAt("google")},
                   {"online", isOnline},
                   {"create_time", Realm::TimeText(user["created"])},
                   {"update_time", Realm::TimeText(user["updated"])},
                   {"apple_id", identityAt("apple")}});
}

}

// Base64Url contains no dot, so an identity with dots in it still yields four parts. The new GUID
// makes each token a different one, so that a second sign-in with Google does not look like a
// spent token.
std::string PracticeToken(AuthTypes provider, std::string_view identity) {
    return Format("practice.{0}.{1}.{2}", ToLower(NameOf(provider)), ToBase64Url(identity), NewGuid());
}

// The sizes are compared first because CRYPTO_memcmp reads the same number of bytes from both.
bool IsSameSecret(std::string_view a, std::string_view b) {
    return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

bool Identify(Call& call, const std::string& token) {
    const Json claims = ClaimsOf(call.realm, TokenKey, token);
    call.userId = TextOf(claims["uid"]);
    call.username = TextOf(claims["usn"]);
    return !claims.IsNull();
}

// Signs in the owner of the identity, or a new user unless the query says create=false. The
// session tells which of the two it was.
Json Authenticate(Call& call) {
    const std::string identity = IdentityOf(call);
    Json user = OwnerOf(call, identity);
    const bool isNew = user.IsNull();
    if (isNew) {
        if (call.Query("create") == "false") throw Refusal(NotFound, "User account not found.");
        user = CreateUser(call);
        AddIdentity(call, identity, user["id"]);
    }
    // Stands before the import and the session, so a banned user gets neither.
    if (NumberOf(user["is_banned"])) throw Refusal(PermissionDenied, "User account banned.");
    ImportFriends(call, identity, user["id"]);
    return SessionOf(call.realm, user, isNew);
}

Json Refresh(Call& call) {
    const std::string token = TextOf(call.body["token"]);
    if (token.empty()) throw Refusal(InvalidArgument, "Refresh token is required.");
    const Json claims = ClaimsOf(call.realm, RefreshKey, token);
    if (claims.IsNull()) throw Refusal(Unauthenticated, "Refresh token invalid or expired.");
    // The user is read again instead of copying the old claims, so the new tokens carry his
    // present name. He exists, as ClaimsOf has just found him.
    return SessionOf(call.realm, UserOf(call.db, claims["uid"]), false);
}

// Linking an identity that is the caller's already succeeds again; only one with another owner is
// refused.
Json Link(Call& call) {
    const std::string identity = IdentityOf(call);
    const Json owner = OwnerOf(call, identity);
    if (!owner.IsNull() && owner["id"] != Json(call.userId))
        throw Refusal(AlreadyExists, "ID is already in use.");
    AddIdentity(call, identity, call.userId);
    ImportFriends(call, identity, call.userId);
    return Json::Object();
}

// Deletes first and then looks whether a way to sign in is left. This relies on the call running
// inside the transaction of BuiltInServer::Answer, which the refusal leaves by a throw, so that
// the deletion is not kept.
Json Unlink(Call& call) {
    const int unlinked =
        call.db.Run("DELETE FROM identities WHERE provider = ? AND identity = ? AND user_id = ?",
                    {call.names[0], IdentityOf(call), call.userId});
    if (unlinked == 0 || call.db.One("SELECT 1 FROM identities WHERE user_id = ?", {call.userId}).IsNull())
        throw Refusal(PermissionDenied,
                      "Cannot unlink last account identifier. Check profile exists and is not last link.");
    return Json::Object();
}

Json Get(Call& call) {
    return ObjectOf({{"user", UserAnswer(call, UserOf(call.db, call.userId))}, {"wallet", "{}"}});
}

// A field that is null or missing keeps its value through coalesce. An empty text is a value, so
// it clears a display name, while CheckName refuses it as a username.
Json Update(Call& call) {
    const Json &username = call.body["username"], &displayName = call.body["display_name"];
    const Json &avatarUrl = call.body["avatar_url"], &location = call.body["location"];
    if (username.IsNull() && displayName.IsNull() && avatarUrl.IsNull() && location.IsNull())
        throw Refusal(InvalidArgument, "No fields to update.");
    if (!username.IsNull()) {
        CheckName(username.AsText());
        if (IsNameTaken(call.db, username.AsText(), call.userId))
            throw Refusal(InvalidArgument, "Username is already in use.");
    }
    if (TextOf(displayName).size() > 255 || TextOf(location).size() > 255 || TextOf(avatarUrl).size() > 512)
        throw Refusal(Internal, "Error while trying to update account.");
    call.db.Run(
        "UPDATE users SET username = coalesce(?, username), display_name = coalesce(?, display_name), "
        "avatar_url = coalesce(?, avatar_url), location = coalesce(?, location), updated = ? WHERE id = ?",
        {username, displayName, avatarUrl, location, Realm::Now(), call.userId});
    return Json::Object();
}

Json Delete(Call& call) {
    call.db.Run("DELETE FROM users WHERE id = ?", {call.userId});
    // The sockets are only closed here; their entries are dropped by BuiltInServer::TendSockets on
    // its next round.
    for (const Realm::Presence& presence : call.realm.presences) {
        if (presence.userId == call.userId) presence.socket->Close();
    }
    return Json::Object();
}

// The set drops ids that were asked for twice, and it orders the answer by id and not as asked.
// One malformed id refuses the whole call, while a well-formed id without a user is left out
// silently.
Json Users(Call& call) {
    const std::vector<std::string> ids = call.QueryList("ids");
    Json users = Json::Array();
    for (const std::string& id : std::set(ids.begin(), ids.end())) {
        if (!IsGuid(id)) throw Refusal(InvalidArgument, "ID '" + id + "' is not a valid system ID.");
        if (const Json user = UserOf(call.db, id); !user.IsNull()) users.Add(UserAnswer(call, user));
    }
    return Sparse({{"users", users}});
}

Json Friends(Call& call) {
    Json friends = Json::Array();
    for (const Json& user :
         call.db.All("SELECT users.* FROM friends JOIN users ON id = friend_id WHERE user_id = ? LIMIT ?",
                     {call.userId, call.Limit(1000, 1000)})) {
        // The time is that of the last change to the friend's own account, not of the friendship.
        friends.Add(ObjectOf({{"user", UserAnswer(call, user)},
                              {"state", 0},
                              {"update_time", Realm::TimeText(user["updated"])}}));
    }
    return Sparse({{"friends", friends}});
}

}
