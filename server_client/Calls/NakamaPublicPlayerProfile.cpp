/*
 * Reads public profiles from the server's storage and raises the player's own squad points there
 * through a remote call. UpdateSquadPoints first reads the own profile, which goes through
 * GetProfile with the session's user id, and calls the server only if the new number is higher or
 * no profile could be read. Standard exceptions are logged and answered with none.
 */
#include "server_client/Calls/NakamaPublicPlayerProfile.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "server_client/Handler/NakamaHandler.h"

namespace QuorNakama {

Task<std::optional<PublicProfile>> NakamaPublicPlayerProfile::GetProfile(std::string playerId) {
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        const auto objects = co_await connection.Client()->ListObjects(
            connection.Session, PublicPlayerProfileCollection, playerId, 1);
        for (const StorageObject& object : objects) {
            // One object is asked for, and it counts only if both its key and its owner are the
            // wanted ones.
            if (object.Key != PublicPLayerProfileKey || object.UserId != playerId) continue;
            PublicProfile profile;
            FromJson(profile, object.Value);
            co_return profile;
        }
    } catch (const std::exception& error) {
        Log::Warning(Format("Error while getting public player profile: {0}", error.what()));
    }
    // A player without a profile and a failed read both end here.
    co_return std::nullopt;
}

Task<std::optional<PublicProfile>> NakamaPublicPlayerProfile::GetOwnProfile() {
    try {
        // GetProfile catches its own failures; this try is for SignedInConnection, which is called
        // before it.
        co_return co_await GetProfile(NakamaHandler::SignedInConnection().Session->UserId());
    } catch (const std::exception& error) {
        Log::Warning(Format("Error while getting own public player profile: {0}", error.what()));
        co_return std::nullopt;
    }
}

Task<std::optional<UpdateSquadPointsResponse>> NakamaPublicPlayerProfile::UpdateSquadPoints(int squadPoints) {
    const std::optional<PublicProfile> profile = co_await GetOwnProfile();
    // With 120 points stored, 120 or 90 sends nothing and 121 is sent. Without a profile there is
    // nothing to compare with, so the points are sent even if that is only because the read
    // failed.
    if (profile && profile->SquadPoints >= squadPoints) {
        Log::Info("No update needed, squad points are already up to date.");
        co_return std::nullopt;
    }
    try {
        const NakamaGameConnection& connection = NakamaHandler::SignedInConnection();
        const RpcReply reply = co_await connection.Client()->Rpc(
            connection.Session, UpdateSquadPointsRpc, ToJson(UpdateSquadPointsRequest{squadPoints}));
        Log::Info(Format("UpdateSquadPointsRpc called successfully: {0}", reply));
        UpdateSquadPointsResponse response;
        // Read inside the try, so an exception over a malformed reply also answers none, although
        // the server may already have taken the points.
        FromJson(response, reply.Payload);
        co_return response;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        Log::Info("Nakama error while updating squad points");
        co_return std::nullopt;
    }
}

}
