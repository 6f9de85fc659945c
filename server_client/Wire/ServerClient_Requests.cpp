/*
 * Builds the requests for the game server's REST interface and turns its JSON answers into the
 * records of ServerRecords.h. Signing in goes through SendWithKey, since there is no session yet;
 * what a signed-in player does goes through SendWithSession; RpcByHttpKey uses plain Send and
 * needs no player. The helpers in the unnamed namespace shape paths, queries and bodies that
 * several methods share. The methods are coroutines that take their arguments by value, so that
 * these live in the coroutine's frame while it waits for the answer.
 */
#include "server_client/Wire/ServerClient.h"

#include "common/Cloud/WireText.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"

namespace QuorNakama {

using namespace Wire;

namespace {

// Keeps the order of the answer. An item that From refuses throws out of the whole call, so the
// caller gets no partial list.
template <class Record>
std::vector<Record> ListOf(const Json& items) {
    std::vector<Record> records;
    for (const Json& item : ItemsOf(items)) records.push_back(Record::From(item));
    return records;
}

// What NameOf answers is part of the wire format: the action "link" with the name "APPLE" gives
// /v2/account/link/apple.
std::string IdentityPath(std::string_view action, AuthTypes type) {
    return Format("/v2/account/{0}/{1}", action, ToLower(NameOf(type)));
}

// A device is known by its bare id; the other types send what their provider handed out, under
// "token".
Json IdentityBody(AuthTypes type, const std::string& identity) {
    return ObjectOf({{type == AuthTypes::DEVICE ? "id" : "token", identity}});
}

// For a type other than FACEBOOK the wish to import friends is dropped silently. For FACEBOOK a
// false is sent too, so that the server's default doesn't decide.
Url::Pairs FriendsQuery(AuthTypes type, bool importFriends) {
    if (type != AuthTypes::FACEBOOK) return {};
    return {{"sync", importFriends ? "true" : "false"}};
}

// Serves both reading and deleting. An empty UserId or Version means "not given" and is left out
// of the item, not sent as an empty text.
Json IdsBody(const std::vector<StorageObjectId>& ids) {
    Json list = Json::Array();
    for (const StorageObjectId& id : ids) {
        Json item = ObjectOf({{"collection", id.Collection}, {"key", id.Key}});
        if (!id.UserId.empty()) item.Set("user_id", id.UserId);
        if (!id.Version.empty()) item.Set("version", id.Version);
        list.Add(std::move(item));
    }
    return ObjectOf({{"object_ids", std::move(list)}});
}

// A payload travels as one JSON string.
std::optional<Json> RpcBody(const std::string& payload) {
    // No payload means no body at all, not an empty JSON string. This has to agree with Rpc and
    // RpcByHttpKey, which choose GET in the same case.
    return payload.empty() ? std::nullopt : std::optional(Json(payload));
}

}

// The session is made from the two tokens in the answer; if they can't be read, its constructor
// throws ServerFailure and the caller gets no session.
Task<SessionPointer> ServerClient::Authenticate(AuthTypes type, std::string identity, bool create,
                                                bool importFriends) {
    Url::Pairs query = FriendsQuery(type, importFriends);
    // Goes in front of what FriendsQuery gave: create=true, sync=false for FACEBOOK, and
    // create=true alone for the others.
    query.emplace(query.begin(), "create", create ? "true" : "false");
    const Json answer = co_await SendWithKey(
        {"POST", IdentityPath("authenticate", type), query, IdentityBody(type, identity)});
    auto session =
        std::make_shared<ServerSession>(answer["token"].AsText(), answer["refresh_token"].AsText());
    // The constructor sees nothing but the tokens, so the flag has to be set here, as a friend of
    // the session. TakeTokensOf does not copy it.
    session->_isOfNewAccount = FlagOf(answer["created"]);
    co_return session;
}

// Adds a further way into the account that the session already belongs to. The session's tokens
// stay as they are, and success shows as a return without an exception.
Task<void> ServerClient::Link(SessionPointer session, AuthTypes type, std::string identity,
                              bool importFriends) {
    co_await SendWithSession(session, {"POST", IdentityPath("link", type), FriendsQuery(type, importFriends),
                                       IdentityBody(type, identity)});
}

Task<void> ServerClient::Unlink(SessionPointer session, AuthTypes type, std::string identity) {
    co_await SendWithSession(session,
                             {"POST", IdentityPath("unlink", type), {}, IdentityBody(type, identity)});
}

Task<ServerAccount> ServerClient::GetAccount(SessionPointer session) {
    const Json answer = co_await SendWithSession(session, {"GET", "/v2/account"});
    co_return ServerAccount{ServerUser::From(answer["user"])};
}

// None and empty differ: an empty Location is sent and overwrites the old one, while a Location of
// none is not mentioned. With no field set, the request still goes out, with an empty object.
Task<void> ServerClient::UpdateAccount(SessionPointer session, AccountUpdate update) {
    Json body = Json::Object();
    if (update.Username) body.Set("username", *update.Username);
    if (update.DisplayName) body.Set("display_name", *update.DisplayName);
    if (update.AvatarUrl) body.Set("avatar_url", *update.AvatarUrl);
    if (update.Location) body.Set("location", *update.Location);
    co_await SendWithSession(session, {"PUT", "/v2/account", {}, body});
}

Task<void> ServerClient::DeleteAccount(SessionPointer session) {
    co_await SendWithSession(session, {"DELETE", "/v2/account"});
}

// Two ids become ids=a&ids=b. The answer is not matched against the ids asked for, so don't pair
// the two lists by index.
Task<std::vector<ServerUser>> ServerClient::GetUsers(SessionPointer session, std::vector<std::string> ids) {
    Url::Pairs query;
    for (std::string& id : ids) query.emplace_back("ids", std::move(id));
    const Json answer = co_await SendWithSession(session, {"GET", "/v2/user", query});
    co_return ListOf<ServerUser>(answer["users"]);
}

// State 0 is the server's number for friends on both sides. One page of at most limit entries is
// read. Each entry wraps its player in "user", which is why ListOf doesn't fit here.
Task<std::vector<ServerUser>> ServerClient::ListMutualFriends(SessionPointer session, int limit,
                                                              RequestOptions options) {
    const Json answer = co_await SendWithSession(
        session, {"GET", "/v2/friend", {{"state", "0"}, {"limit", std::to_string(limit)}}, {}, options});
    std::vector<ServerUser> friends;
    for (const Json& item : ItemsOf(answer["friends"])) friends.push_back(ServerUser::From(item["user"]));
    co_return friends;
}

// The id is escaped for the path, but the reply carries it as the caller gave it.
Task<RpcReply> ServerClient::Rpc(SessionPointer session, std::string id, std::string payload,
                                 RequestOptions options) {
    const Json answer = co_await SendWithSession(
        session,
        {payload.empty() ? "GET" : "POST", "/v2/rpc/" + Url::Escape(id), {}, RpcBody(payload), options});
    co_return RpcReply{id, TextOf(answer["payload"])};
}

// For calls without a player: the key in the query stands in the place of a session's token.
Task<RpcReply> ServerClient::RpcByHttpKey(std::string id, std::string payload, RequestOptions options) {
    const Json answer = co_await Send({payload.empty() ? "GET" : "POST",
                                       "/v2/rpc/" + Url::Escape(id),
                                       {{"http_key", _key.HttpKey}},
                                       RpcBody(payload),
                                       options},
                                      {});
    co_return RpcReply{id, TextOf(answer["payload"])};
}

// It is a POST although it only reads, because the ids travel in the body. Nothing here checks
// that each of them came back.
Task<ServerClient::Objects> ServerClient::ReadObjects(SessionPointer session,
                                                      std::vector<StorageObjectId> ids) {
    const Json answer = co_await SendWithSession(session, {"POST", "/v2/storage", {}, IdsBody(ids)});
    co_return ListOf<StorageObject>(answer["objects"]);
}

Task<ServerClient::Objects> ServerClient::ListObjects(SessionPointer session, std::string collection,
                                                      std::string userId, int limit) {
    const Json answer = co_await SendWithSession(
        session, {"GET",
                  "/v2/storage/" + Url::Escape(collection) + "/" + Url::Escape(userId),
                  {{"limit", std::to_string(limit)}}});
    co_return ListOf<StorageObject>(answer["objects"]);
}

Task<ServerClient::Objects> ServerClient::WriteObjects(SessionPointer session,
                                                       std::vector<StorageWrite> objects,
                                                       RequestOptions options) {
    Json list = Json::Array();
    for (const StorageWrite& object : objects) {
        Json item =
            ObjectOf({{"collection", object.Collection}, {"key", object.Key}, {"value", object.Value}});
        // Unlike in IdsBody, what counts is whether there is a version, not whether it is empty.
        if (object.Version) item.Set("version", *object.Version);
        // Both permissions are sent even when they are the defaults of StorageWrite, so the server
        // doesn't have to choose.
        item.Set("permission_read", object.PermissionRead);
        item.Set("permission_write", object.PermissionWrite);
        list.Add(std::move(item));
    }
    const Json answer =
        co_await SendWithSession(session, {"PUT", "/v2/storage", {}, ObjectOf({{"objects", list}}), options});
    Objects acknowledged = ListOf<StorageObject>(answer["acks"]);
    // Three objects with two acknowledgements end here. As ServerFailure says, the write may still
    // have happened, so a caller should read again before he relies on either state.
    if (acknowledged.size() != objects.size()) throw ServerFailure("The write was not acknowledged");
    co_return acknowledged;
}

Task<void> ServerClient::DeleteObjects(SessionPointer session, std::vector<StorageObjectId> ids,
                                       RequestOptions options) {
    co_await SendWithSession(session, {"PUT", "/v2/storage/delete", {}, IdsBody(ids), options});
}

Task<LeaderboardRecord> ServerClient::WriteLeaderboardRecord(SessionPointer session, std::string id,
                                                             int64_t score, LeaderboardOperator how) {
    // The score goes as text because a JSON number read as a double is exact only up to 2^53. The
    // operator goes as its number, so the values of LeaderboardOperator must not be renumbered.
    const Json body = ObjectOf({{"score", std::to_string(score)}, {"subscore", "0"}, {"operator", int(how)}});
    // If the answer to an increment of 5 is lost, the 5 may be counted already, and a second try
    // would make it 10. SET and BEST end at the same score however often they arrive, so they keep
    // the default options.
    RequestOptions options;
    // It is never sent again: it would count twice.
    if (how == LeaderboardOperator::INCREMENT || how == LeaderboardOperator::DECREMENT)
        options.retry.emplace();
    co_return LeaderboardRecord::From(
        co_await SendWithSession(session, {"POST", "/v2/leaderboard/" + Url::Escape(id), {}, body, options}));
}

// Asks for two things at once: the top of the board, up to limit, and the records of the given
// owners, as in limit=10&owner_ids=a&owner_ids=b.
Task<LeaderboardRecordList> ServerClient::ListLeaderboardRecords(SessionPointer session, std::string id,
                                                                 std::vector<std::string> ownerIds, int limit,
                                                                 RequestOptions options) {
    Url::Pairs query{{"limit", std::to_string(limit)}};
    for (std::string& owner : ownerIds) query.emplace_back("owner_ids", std::move(owner));
    co_return LeaderboardRecordList::From(
        co_await SendWithSession(session, {"GET", "/v2/leaderboard/" + Url::Escape(id), query, {}, options}));
}

Task<LeaderboardRecordList> ServerClient::ListLeaderboardRecordsAroundOwner(SessionPointer session,
                                                                            std::string id,
                                                                            std::string ownerId, int limit,
                                                                            RequestOptions options) {
    const std::string path = "/v2/leaderboard/" + Url::Escape(id) + "/owner/" + Url::Escape(ownerId);
    co_return LeaderboardRecordList::From(
        co_await SendWithSession(session, {"GET", path, {{"limit", std::to_string(limit)}}, {}, options}));
}

}
