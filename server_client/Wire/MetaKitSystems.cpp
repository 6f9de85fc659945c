/*
 * Sends the kit's calls through one client and session, and turns the JSON answers about event
 * boards into EventLeaderboard values. The four board requests differ only in action and payload;
 * CallBoard does the rest and goes through Rpc, which also keeps track of whether the server
 * answers. AddEventLeaderboards must come before a board request, or it throws without sending
 * anything.
 */
#include "server_client/Wire/MetaKitSystems.h"

#include "common/Cloud/WireText.h"
#include "common/Json/ReadableList.h"
#include "engine/Text/Digest.h"

namespace QuorNakama {

using namespace Wire;

void MetaKitSystems::Initialize() {
    if (_session == nullptr) throw ServerFailure("There is no session");
    _isInitialized = true;
}

void MetaKitSystems::SetOnline(bool isOnline) {
    // The new state is stored before the event is raised, and a repeated state raises nothing.
    if (std::exchange(_isOnline, isOnline) != isOnline) ConnectivityChanged(isOnline);
}

Task<RpcReply> MetaKitSystems::Rpc(std::string id, std::string payload, RequestOptions options) {
    try {
        RpcReply reply =
            co_await _client->Rpc(_session, std::move(id), std::move(payload), std::move(options));
        SetOnline(true);
        co_return reply;
    } catch (const ServerFailure&) {
        SetOnline(false);
        throw;
    }
}

Task<MetaKitSystems::Board> MetaKitSystems::CallBoard(std::string action, Json payload,
                                                      CancelToken canceller) {
    if (!_hasEventLeaderboards) throw ServerFailure("The kit has no event leaderboards");
    // By this the server knows a request that comes again because its answer was lost.
    payload.Set("request_id", NewGuid());
    // The id is in the text before the client begins its tries, so each try of this call carries
    // the same one.
    const RpcReply reply =
        co_await Rpc("event_leaderboard_" + action, payload.ToText(), {.canceller = canceller});
    // An empty payload means that there is no board, which is different from a board without
    // scores.
    if (reply.Payload.empty()) co_return std::nullopt;

    const Json answer = Json::Parse(reply.Payload);
    EventLeaderboard board{.Count = NumberOf(answer["count"]),
                           .MaxCount = NumberOf(answer["max_count"]),
                           .CanClaim = FlagOf(answer["can_claim"])};
    EachReadable(answer["scores"], [&](const Json& row) {
        board.Scores.push_back(
            {TextOf(row["id"]), TextOf(row["username"]), NumberOf(row["rank"]), NumberOf(row["score"])});
    });
    // Where the player's own row is missing, it may be the one that can't be read.
    const auto own = std::ranges::find(board.Scores, _session->UserId(), &EventLeaderboard::Score::Id);
    // A score found for the player must lie within 0 to INT32_MAX. Without one, the number of rows
    // read must equal the number sent: 10 of 10 passes, 9 of 10 throws, since the lost row might
    // be the player's.
    const bool isSound = own != board.Scores.end() ? own->Value >= 0 && own->Value <= INT32_MAX
                                                   : board.Scores.size() == ItemsOf(answer["scores"]).size();
    if (!isSound) throw JsonError("the player's own score can't be read");
    co_return board;
}

Task<MetaKitSystems::Board> MetaKitSystems::RollEventLeaderboard(std::string id, CancelToken canceller) {
    return CallBoard("roll", ObjectOf({{"id", id}}), canceller);
}

Task<MetaKitSystems::Board> MetaKitSystems::GetEventLeaderboard(std::string id, CancelToken canceller) {
    return CallBoard("get", ObjectOf({{"id", id}}), canceller);
}

Task<MetaKitSystems::Board> MetaKitSystems::ClaimEventLeaderboard(std::string id, CancelToken canceller) {
    return CallBoard("claim", ObjectOf({{"id", id}}), canceller);
}

Task<MetaKitSystems::Board> MetaKitSystems::UpdateEventLeaderboard(std::string id, int64_t score,
                                                                   int64_t subscore, CancelToken canceller) {
    // Both numbers go out as decimal text, not as JSON numbers.
    return CallBoard(
        "update",
        ObjectOf({{"id", id}, {"score", std::to_string(score)}, {"subscore", std::to_string(subscore)}}),
        canceller);
}

}
