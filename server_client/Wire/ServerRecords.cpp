/*
 * Reads the server's JSON answers into plain records, and writes a refusal and an RPC reply as
 * text. The From functions treat fields in two ways: what goes through Required throws JsonError
 * where it is missing, while the rest goes through TextOf, NumberOf or FlagOf, because the server
 * may leave it out.
 */
#include "server_client/Wire/ServerRecords.h"

#include "common/Cloud/WireText.h"
#include "common/Json/ReadableList.h"
#include "engine/Text/Format.h"

namespace QuorNakama {

using namespace Wire;

std::string ServerRefusal::FullText() const {
    return Format("ServerRefusal(StatusCode={0}, GrpcStatusCode={1}, Message='{2}')", StatusCode,
                  GrpcStatusCode, std::string(what()));
}

// Answers leave much out, but not this: where it is missing, the answer is none of the server's.
static std::string Required(const Json& json, const char* name) {
    return json[name].AsText();
}

ServerUser ServerUser::From(const Json& json) {
    return {.Id = Required(json, "id"),
            .Username = TextOf(json["username"]),
            .DisplayName = TextOf(json["display_name"]),
            .AvatarUrl = TextOf(json["avatar_url"]),
            .Location = TextOf(json["location"]),
            .CreateTime = TextOf(json["create_time"]),
            .FacebookId = TextOf(json["facebook_id"]),
            .AppleId = TextOf(json["apple_id"]),
            .GoogleId = TextOf(json["google_id"]),
            .Online = FlagOf(json["online"])};
}

// Version is required since a later write or deletion names it to make sure that nobody changed
// the object meanwhile. Value is not, since an acknowledgement has none.
StorageObject StorageObject::From(const Json& json) {
    return {.Collection = Required(json, "collection"),
            .Key = Required(json, "key"),
            .UserId = TextOf(json["user_id"]),
            .Value = TextOf(json["value"]),
            .Version = Required(json, "version"),
            .UpdateTime = TextOf(json["update_time"])};
}

LeaderboardRecord LeaderboardRecord::From(const Json& json) {
    return {.LeaderboardId = TextOf(json["leaderboard_id"]),
            .OwnerId = Required(json, "owner_id"),
            .Username = TextOf(json["username"]),
            .Score = NumberOf(json["score"]),
            .Rank = NumberOf(json["rank"])};
}

// The two lists are filled independently, so an owner who was asked for and is also at the top
// stands in both.
LeaderboardRecordList LeaderboardRecordList::From(const Json& json) {
    LeaderboardRecordList list;
    EachReadable(json["records"],
                 [&](const Json& item) { list.Records.push_back(LeaderboardRecord::From(item)); });
    EachReadable(json["owner_records"],
                 [&](const Json& item) { list.OwnerRecords.push_back(LeaderboardRecord::From(item)); });
    return list;
}

std::string ToText(const RpcReply& reply) {
    // Counted in bytes. A payload of 250 is cut to 200 and gets the dots; one of exactly 200 is
    // shown whole, without them.
    constexpr size_t Shown = 200;
    return Format("Id: {0}, Payload: {1}{2}", reply.Id, reply.Payload.substr(0, Shown),
                  reply.Payload.size() > Shown ? "..." : "");
}

}
