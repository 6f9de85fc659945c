/*
 * Answers the reading, writing, deleting and listing of users' stored objects. A client's write is
 * turned into a checked Entry, compared with the row already held and then passed to Put, which
 * the server can also call directly without those checks. Reads and lists filter rows by who is
 * asking, and shape them through the same function as the acknowledgements of writes. A refusal is
 * thrown, so one bad item ends the whole request.
 */
#include "local/Server/Storage.h"

#include "engine/Text/Compare.h"
#include "engine/Text/Digest.h"

namespace Local::Storage {

using namespace Wire;

namespace {

// Text that cannot be parsed counts as a no instead of an error. Valid JSON of another kind, such
// as an array or a number, is a no as well.
bool IsObject(const std::string& value) {
    try {
        return Json::Parse(value).IsObject();
    } catch (const JsonError&) {
        return false;
    }
}

// As a server on the network gives a value back, so that the game never comes to rely on its own bytes.
std::string Respaced(const std::string& value) {
    if (!IsObject(value)) return value; // a damaged one must not keep the others from being read
    std::string text;
    bool isInText = false, isEscaped = false;
    for (const char letter : Sorted(Json::Parse(value)).ToText()) {
        text += letter;
        // Commas and colons inside a quoted text must stay as they are: {"a":"x:y"} becomes {"a":
        // "x:y"}.
        if (letter == '"' && !isEscaped) isInText = !isInText;
        if (!isInText && (letter == ',' || letter == ':')) text += ' ';
        // A backslash that is itself escaped escapes nothing. After two of them in a row the flag
        // is off again, so a quote that follows ends the text.
        isEscaped = letter == '\\' && !isEscaped;
    }
    return text;
}

// Digests the value as it is stored, not the respaced form that a read returns. A client therefore
// has to send back the version it was given, not one worked out from the text it read.
std::string VersionOf(const std::string& value) {
    return ToLower(Md5(value));
}

// Gives null when there is no such object; the callers decide what that means.
Json Find(Database& db, const std::string& userId, const Json& id) {
    const std::string collection = TextOf(id["collection"]), key = TextOf(id["key"]);
    if (collection.empty() || key.empty())
        throw Refusal(InvalidArgument, "Invalid collection or key value supplied. They must be set.");
    return db.One("SELECT * FROM objects WHERE user_id = ? AND collection = ? AND key = ?",
                  {userId, collection, key});
}

// An empty id passes here and is then looked up like any other owner.
void CheckUserId(const std::string& id) {
    if (!id.empty() && !IsGuid(id))
        throw Refusal(InvalidArgument, "Invalid user ID - make sure user ID is a valid UUID.");
}

// The least value of a row's read permission that lets the caller see it. Owners see 1 and 2,
// others only 2, and 0 stays below both.
int LeastReadPermission(const Call& call, const std::string& owner) {
    return owner == call.userId ? 1 : 2;
}

// The nulls of an acknowledgement are dropped by Sparse, so it carries the version and times but
// neither the value nor the permissions.
Json AnswerOf(const Json& row, bool isAcknowledgement = false) {
    return Sparse({{"collection", row["collection"]},
                   {"key", row["key"]},
                   {"user_id", row["user_id"]},
                   {"value", isAcknowledgement ? Json() : Respaced(row["value"].AsText())},
                   {"version", row["version"]},
                   {"permission_read", isAcknowledgement ? Json() : row["read"]},
                   {"permission_write", isAcknowledgement ? Json() : row["write"]},
                   {"create_time", Realm::TimeText(row["created"])},
                   {"update_time", Realm::TimeText(row["updated"])}});
}

Entry EntryOf(const Call& call, const Json& object) {
    const auto permission = [&](const char* name) {
        // A permission that a client leaves out is 1, unlike the default of Entry::write, which is
        // 0.
        return object[name].IsNull() ? 1 : NumberOf(object[name]);
    };
    const int64_t read = permission("permission_read"), write = permission("permission_write");
    const Entry entry{
        call.userId, TextOf(object["collection"]), TextOf(object["key"]), TextOf(object["value"]), int(read),
        int(write)};
    if (entry.value.empty())
        throw Refusal(InvalidArgument, "Invalid collection or key value supplied. They must be set.");
    // The range is checked on the 64-bit numbers and not on the narrowed ones in the entry:
    // 4294967297 would narrow to 1, but is refused here.
    if (read < 0 || read > 2)
        throw Refusal(InvalidArgument, "Invalid Read permission supplied. It must be either 0, 1 or 2.");
    if (write < 0 || write > 1)
        throw Refusal(InvalidArgument, "Invalid Write permission supplied. It must be either 0 or 1.");
    if (!IsObject(entry.value)) throw Refusal(InvalidArgument, "Value must be a JSON object.");
    // The sizes are in bytes, so names with letters beyond ASCII reach the limit sooner.
    if (entry.key.size() > 128 || entry.collection.size() > 128)
        throw Refusal(Internal, "Error writing storage objects.");
    return entry;
}

// Without a version every write passes, and "*" demands that nothing is held yet. Any other
// version must be the held one, unless the held value already equals the new one; so a write that
// is sent twice with its old version passes the second time too.
bool IsVersionRight(const Json& held, const std::string& version, const Entry& entry) {
    if (version.empty()) return true;
    if (held.IsNull() || version == "*") return held.IsNull() && version == "*";
    return held["version"] == Json(version) || held["version"] == Json(VersionOf(entry.value));
}

}

void Put(Database& db, const Entry& entry) {
    // ?8 fills both created and updated on insertion, while a conflict changes only updated. The
    // WHERE leaves a row alone when version and permissions are the same, so writing an equal
    // value does not move its time.
    db.Run("INSERT INTO objects VALUES (?, ?, ?, ?4, ?5, ?6, ?7, ?8, ?8) ON CONFLICT DO UPDATE "
           "SET value = ?4, version = ?5, read = ?6, write = ?7, updated = ?8 WHERE (version, read, write) "
           "!= (?5, ?6, ?7)",
           {entry.userId, entry.collection, entry.key, entry.value, VersionOf(entry.value), entry.read,
            entry.write, Realm::Now()});
}

Json Read(Call& call) {
    Json objects = Json::Array();
    for (const Json& id : ItemsOf(call.body["object_ids"])) {
        const std::string owner = TextOf(id["user_id"]);
        CheckUserId(owner);
        const Json row = Find(call.db, owner, id);
        // A missing row has a permission of 0 here and is left out just like one the caller may
        // not see, without a refusal.
        if (NumberOf(row["read"]) >= LeastReadPermission(call, owner)) objects.Add(AnswerOf(row));
    }
    return Sparse({{"objects", objects}});
}

Json Write(Call& call) {
    Json acknowledgements = Json::Array();
    for (const Json& object : ItemsOf(call.body["objects"])) {
        // Looked up anew for each object, so a later one in the same request is checked against
        // what an earlier one has written.
        const Json held = Find(call.db, call.userId, object);
        const Entry entry = EntryOf(call, object);
        if (!held.IsNull() && NumberOf(held["write"]) == 0)
            throw Refusal(InvalidArgument, "Storage write rejected - permission denied.");
        if (!IsVersionRight(held, TextOf(object["version"]), entry))
            throw Refusal(InvalidArgument, "Storage write rejected - version check failed.");
        Put(call.db, entry);
        // Read back after Put, since only the row knows whether the times have changed.
        acknowledgements.Add(AnswerOf(Find(call.db, call.userId, object), true));
    }
    return Sparse({{"acks", acknowledgements}});
}

Json Delete(Call& call) {
    for (const Json& id : ItemsOf(call.body["object_ids"])) {
        // All conditions stand in the one statement, so a count of 0 does not tell which of them
        // failed. An empty version matches whatever version the row has.
        if (call.db.Run("DELETE FROM objects WHERE user_id = ? AND collection = ? AND key = ? AND write = 1 "
                        "AND ? IN ('', version)",
                        {call.userId, TextOf(id["collection"]), TextOf(id["key"]), TextOf(id["version"])}) ==
            0)
            throw Refusal(InvalidArgument,
                          "Storage delete rejected - not found, version check failed, or permission denied.");
    }
    return Json::Object();
}

Json List(Call& call) {
    const std::string& owner = call.names[1];
    CheckUserId(owner);
    const int limit = call.Limit(100, 1);
    // Asks for one row more than the limit, to learn whether another page follows. With a limit of
    // 2 and the keys a, b and c, c is fetched and dropped, and the cursor names b; the next call
    // goes on with keys greater than b. A cursor that cannot be decoded starts from the beginning.
    std::vector<Json> rows = call.db.All("SELECT * FROM objects WHERE user_id = ? AND collection = ? AND "
                                         "read >= ? AND key > ? ORDER BY key LIMIT ?",
                                         {owner, call.names[0], LeastReadPermission(call, owner),
                                          FromBase64Url(call.Query("cursor")).value_or(""), limit + 1});
    const bool hasMore = std::ssize(rows) > limit;
    if (hasMore) rows.pop_back();

    Json objects = Json::Array();
    for (const Json& row : rows) objects.Add(AnswerOf(row));
    return Sparse(
        {{"objects", objects}, {"cursor", hasMore ? ToBase64Url(rows.back()["key"].AsText()) : ""}});
}

}
