#pragma once
#include "common/Posts/PlacementData.h"
#include "local/Server/PopulationTable.h"
#include "local/Server/Realm.h"

// The made-up players of the built-in server. Nothing runs for them in the background: what they have done is worked
// out from the time when somebody asks, and comes out the same whenever that is.
namespace Local::Population {

const PopulationTable& Table();
// The same ones for the same seed.
std::vector<const MadeUpPlayer*> Some(int count, std::string_view seed);

// Gives them accounts, and brings their profiles up to the hour.
void Settle(Realm& realm);
int64_t SquadPoints(Realm& realm, const MadeUpPlayer& player);

// Adds their posts of the last week and of the rest of this day, which show as their times come.
void Post(Realm& realm);
void AddPost(Database& db, const MadeUpPlayer& player, const std::string& id, int64_t time,
             const std::string& guest = {});
// How many of them will come to like a post.
int AdmirersOf(const PlacementData& picture, std::string_view postId);

struct Standing {
    std::string userId, username;
    int64_t score = 0;
};
// The others of a cohort, so many milliseconds after it began. What the player won first there tells how strong he is.
std::vector<Standing> Rivals(const CohortRules& rules, const std::string& seed, int64_t age,
                             int64_t firstScore);

}
