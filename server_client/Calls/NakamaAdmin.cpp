/*
 * Asks the game server, as the signed-in player, for rewards and for a ban from the boards. The
 * two remote calls for rewards go through Call, which logs the reply or the error, while the other
 * two functions read the server's storage directly. Standard exceptions from the connection or the
 * request end in the log, and the caller gets none or false instead.
 */
#include "server_client/Calls/NakamaAdmin.h"

#include "common/Cloud/WireText.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "server_client/Handler/NakamaHandler.h"

namespace QuorNakama {

static Task<std::optional<RpcReply>> Call(std::string id, std::string payload) {
    try {
        // Fetched inside the try, so that whatever it throws also ends as none.
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        RpcReply reply = co_await connection.Client()->Rpc(connection.Session, id, std::move(payload));
        Log::Info(Format("{0} called successfully: {1}", id, reply));
        co_return reply;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        Log::Info("Nakama error while claiming admin reward");
        co_return std::nullopt;
    }
}

Task<std::optional<std::vector<StorageObject>>> NakamaAdmin::ListPendingRewards() {
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        co_return co_await connection.Client()->ListObjects(connection.Session, PENDING_REWARDS_COLLECTION,
                                                            connection.Session->UserId(), 10);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        co_return std::nullopt;
    }
}

Task<std::optional<RpcReply>> NakamaAdmin::ClaimRewards(std::string key) {
    // The server takes a list of keys, here of one: the key abc gives {"keys":["abc"]}.
    return Call(CLAIM_REWARD_RPC, Wire::ObjectOf({{"keys", Wire::ArrayOf({key})}}).ToText());
}

Task<std::optional<RpcReply>> NakamaAdmin::AddMassRewards() {
    return Call(ADD_MASS_REWARDS_COLLECTION, {});
}

Task<bool> NakamaAdmin::IsLeaderboardsDisabled() {
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        const auto objects = co_await connection.Client()->ReadObjects(
            connection.Session,
            {{CHEATER_DATA_COLLECTION, CHEATER_DISABLE_LEADERBOARDS_KEY, connection.Session->UserId()}});
        if (objects.empty()) co_return false;
        // The server's modules can store nothing but objects.
        const Json value = Wire::ParseOrNull(objects[0].Value);
        // A bare true and an object such as {"value": true} both count as a ban.
        co_return value == Json(true) || value["value"] == Json(true);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        // The caller cannot tell a failed lookup from a player who is not banned.
        co_return false;
    }
}

}
