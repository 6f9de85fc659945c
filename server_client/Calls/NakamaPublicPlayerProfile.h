#pragma once
#include "common/Posts/FeedPost.h"
#include "engine/Tasks/Task.h"
#include "server_client/Namespaces.h"

namespace QuorNakama {

// The little that every player can read of another. A call that fails is logged and answers none.
class NakamaPublicPlayerProfile {
public:
    static constexpr const char* PublicPlayerProfileCollection = "public_player_profile";
    static constexpr const char* PublicPLayerProfileKey = "profile_progression";
    static constexpr const char* UpdateSquadPointsRpc = "update_public_squad_points";

    static Task<std::optional<PublicProfile>> GetProfile(std::string playerId);
    static Task<std::optional<PublicProfile>> GetOwnProfile();
    // Only an increase is sent; anything else answers none, too.
    static Task<std::optional<UpdateSquadPointsResponse>> UpdateSquadPoints(int squadPoints);
};

}
