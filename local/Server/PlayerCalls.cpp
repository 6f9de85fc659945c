/*
 * Answers small calls about rewards, squad points and counts. Pending rewards are stored objects
 * that AddMassRewards puts and ClaimRewards deletes. Squad points go through PutProfile, which
 * Population uses for its players too.
 */
#include "local/Server/PlayerCalls.h"

#include "local/Server/Population.h"
#include "local/Server/Storage.h"

namespace Local::PlayerCalls {

using namespace Wire;

Json HealthCheck(Call&) {
    return ObjectOf({{"success", true}});
}

Json CountUnderAge(Call& call) {
    call.realm.SetCounter("under age", call.realm.Counter("under age") + 1);
    return {};
}

Json AddMassRewards(Call& call) {
    for (const auto& [key, value] : Population::Table().massRewards) {
        // The grant outlasts the reward: a second call inserts no row, so a reward that was
        // claimed does not come back.
        if (call.db.Run("INSERT OR IGNORE INTO grants VALUES (?, ?)", {call.userId, key}) > 0)
            Storage::Put(call.db, {call.userId, "pending_rewards", key, value});
    }
    return {};
}

Json ClaimRewards(Call& call) {
    for (const Json& key : ItemsOf(call.body["keys"])) {
        // No deleted row means that the reward was not pending, as when it was claimed before or
        // its key is named twice.
        if (call.db.Run(
                "DELETE FROM objects WHERE user_id = ? AND collection = 'pending_rewards' AND key = ?",
                {call.userId, key.AsText()}) == 0)
            throw Refusal(NotFound, "Reward not found.");
    }
    return {};
}

Json UpdateSquadPoints(Call& call) {
    const int64_t points = NumberOf(call.body["squadPoints"]);
    if (points < 0 || points > std::numeric_limits<int>::max())
        throw Refusal(InvalidArgument, "Invalid squad points.");
    PutProfile(call.db, call.userId, points);
    return ObjectOf({{"userId", call.userId}, {"squadPoints", points}});
}

void PutProfile(Database& db, const std::string& userId, int64_t squadPoints) {
    Storage::Put(db, {userId, "public_player_profile", "profile_progression",
                      ObjectOf({{"squadPoints", squadPoints}}).ToText(), 2});
}

}
