/*
 * Opens the database with its schema and provides what request handlers share: times, stored
 * facts, ids and seeds, query parsing, refusals and the shaping of answers. Secrets and counters
 * live side by side in the facts table. New ids build on a counter there, and pass with the fixed
 * ids through one digest.
 */
#include "local/Server/Realm.h"

#include "engine/Text/Compare.h"
#include "engine/Text/Digest.h"
#include "engine/Text/Format.h"
#include "engine/Text/Numbers.h"
#include "engine/Time/Clock.h"

namespace Local {

// Whatever belongs to a user goes with the user.
static constexpr const char* Schema = R"(
CREATE TABLE IF NOT EXISTS facts (name TEXT PRIMARY KEY, value);
CREATE TABLE IF NOT EXISTS users (id TEXT PRIMARY KEY, username TEXT UNIQUE, display_name TEXT, avatar_url TEXT,
    location TEXT, created INTEGER, updated INTEGER, is_banned INTEGER DEFAULT 0);
CREATE TABLE IF NOT EXISTS identities (provider TEXT, identity TEXT, user_id REFERENCES users ON DELETE CASCADE,
    PRIMARY KEY (provider, identity));
CREATE TABLE IF NOT EXISTS friends (user_id REFERENCES users ON DELETE CASCADE,
    friend_id REFERENCES users ON DELETE CASCADE, PRIMARY KEY (user_id, friend_id));
CREATE TABLE IF NOT EXISTS objects (user_id REFERENCES users ON DELETE CASCADE, collection TEXT, key TEXT, value TEXT,
    version TEXT, read INTEGER, write INTEGER, created INTEGER, updated INTEGER, PRIMARY KEY (user_id, collection, key));
CREATE TABLE IF NOT EXISTS records (board TEXT, user_id REFERENCES users ON DELETE CASCADE, username TEXT,
    score INTEGER, subscore INTEGER, writes INTEGER, created INTEGER, updated INTEGER, PRIMARY KEY (board, user_id));
CREATE TABLE IF NOT EXISTS cohorts (board TEXT, user_id REFERENCES users ON DELETE CASCADE, seed TEXT, started INTEGER,
    scored INTEGER, claimed INTEGER, score INTEGER, subscore INTEGER, request_id TEXT, PRIMARY KEY (board, user_id));
CREATE TABLE IF NOT EXISTS first_scores (board TEXT, user_id REFERENCES users ON DELETE CASCADE, score INTEGER,
    PRIMARY KEY (board, user_id));
CREATE TABLE IF NOT EXISTS posts (id TEXT PRIMARY KEY, user_id REFERENCES users ON DELETE CASCADE, slots INTEGER,
    value TEXT, created INTEGER, expiry_seconds INTEGER, admirers INTEGER, category TEXT);
CREATE TABLE IF NOT EXISTS likes (post_id REFERENCES posts ON DELETE CASCADE,
    user_id REFERENCES users ON DELETE CASCADE, PRIMARY KEY (post_id, user_id));
CREATE TABLE IF NOT EXISTS grants (user_id REFERENCES users ON DELETE CASCADE, key TEXT, PRIMARY KEY (user_id, key));
)";

Realm::Realm(const std::string& path) : db(path, Schema) {}

int64_t Realm::Now() {
    return Clock::UtcNow().UnixMilliseconds();
}

// The division drops the milliseconds: 1709658249999 becomes 1709658249 and is shown as
// 2024-03-05T17:04:09Z.
std::string Realm::TimeText(const Json& time) {
    return ToIsoText(DateTime::FromUnixSeconds(time.AsInteger() / 1000));
}

// Secrets share the facts table and its primary key with the counters, so one name must not serve
// for both.
std::string Realm::Secret(const char* name) {
    const Json kept = db.One("SELECT value FROM facts WHERE name = ?", {name});
    if (!kept.IsNull()) return kept["value"].AsText();
    const std::string secret = NewGuid() + NewGuid();
    db.Run("INSERT INTO facts VALUES (?, ?)", {name, secret});
    return secret;
}

int64_t Realm::Counter(const char* name) {
    return Wire::NumberOf(db.One("SELECT value FROM facts WHERE name = ?", {name})["value"]);
}

void Realm::SetCounter(const char* name, int64_t value) {
    db.Run("INSERT OR REPLACE INTO facts VALUES (?, ?)", {name, value});
}

// The counter is raised before the id is made, so two ids of the same millisecond still come from
// different texts.
std::string Realm::NewId() {
    const int64_t count = Counter("ids") + 1;
    SetCounter("ids", count);
    return IdOf(Format("{0} at {1}", count, Now()));
}

std::string Realm::IdOf(std::string_view text) {
    std::string id = ToLower(Md5(text));
    // Indexes 12 and 16 are where a UUID holds its version and variant. They count the 32 bare
    // digits, so both must be set before the dashes shift everything behind them.
    id[12] = '4';
    id[16] = '8';
    // Each position allows for the dashes already put in, so the order matters. The groups come
    // out as 8, 4, 4, 4 and 12 digits.
    for (const size_t dash : {8, 13, 18, 23}) id.insert(dash, "-");
    return id;
}

// Sixteen hexadecimal digits fill exactly 64 bits; with more of them std::stoull could throw for a
// number out of range.
uint64_t Realm::SeedOf(std::string_view text) {
    return std::stoull(Md5(text).substr(0, 16), nullptr, 16);
}

std::vector<std::string> Call::QueryList(std::string_view name) const {
    std::vector<std::string> values;
    for (const auto& [candidate, value] : query) {
        if (candidate == name) values.push_back(value);
    }
    return values;
}

// Takes the first of several values. A name that is missing and one with an empty value look the
// same to the caller.
std::string Call::Query(std::string_view name) const {
    const std::vector<std::string> values = QueryList(name);
    return values.empty() ? std::string() : values[0];
}

int Call::Limit(int most, int otherwise) const {
    // A text that is no number becomes 0 and so fails the range check below, while an absent limit
    // takes the default. The default has to lie in the range too, as it passes the same check.
    const int limit = Query("limit").empty() ? otherwise : ParseNumber<int>(Query("limit")).value_or(0);
    if (limit < 1 || limit > most)
        throw Refusal(Wire::InvalidArgument,
                      Format("Invalid limit - limit must be between 1 and {0}.", most));
    return limit;
}

int Refusal::HttpStatus() const {
    switch (code) {
    case Wire::InvalidArgument:
    case Wire::FailedPrecondition:
        return 400;
    case Wire::Unauthenticated:
        return 401;
    case Wire::PermissionDenied:
        return 403;
    case Wire::NotFound:
        return 404;
    case Wire::AlreadyExists:
        return 409;
    case Wire::Internal:
        // Leaves the switch for the 500 below, which is also the answer to a code that has no case
        // here.
        break;
    }
    return 500;
}

// Whoever reads an answer must take a missing member for its zero value: a permission of 0, for
// instance, is not written at all.
Json Sparse(std::initializer_list<Json::Member> members) {
    Json object = Json::Object();
    for (const auto& [name, value] : members) {
        if (!(value.IsNull() || value == Json(0) || value == Json(false) || value == Json("") ||
              value == Json::Array()))
            object.Set(name, value);
    }
    return object;
}

Json Wide(int64_t number) {
    // Null rather than "0", because Sparse drops a null but would keep that text.
    return number == 0 ? Json() : Json(std::to_string(number));
}

}
