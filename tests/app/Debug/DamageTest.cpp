/*
 * Runs a short trial of the game for each of a few kinds of damaged data. The scratch profile has
 * to be filled before the first trial, and all trials start from its folder. Each fault becomes a
 * failure of its own under the damage's title, so one bad case does not hide the next.
 */
#include "app/Debug/Damage/Trial.h"
#include "engine/Store/ScratchProfile.h"

#include <gtest/gtest.h>

using namespace Snorb;

// A sample of each place, and what has stopped the game before. tools/damage tries everything.
TEST(Damage, TheGameStartsAndGoesOn) {
    using enum Damage::Place;
    using enum Harm;
    const Damage cases[] = {
        {Key, Cut, {"CURRENT_OFFERS", "PicnicSale", "PulledAreaPrizes", "nakama.authToken"}},
        {Key, Huge, {"ClawMachineAreaPulls", "SeasonCurrency-SeasonToken"}},
        {Remote, Zero, {"Promo_NoAdsOffer"}},
        {Cloud, Negative, {"progression/InventoryProgression", "progression/SaveGame"}},
        {Cloud, Hollow, {"progression/SaveGame"}},
        {Answer, WrongValues, {"POST /v2/rpc/player_feed_list", "GET /v2/leaderboard/*"}},
    };
    const ScratchProfile profile;
    Trial::MakeProfile(profile.Folder());
    for (const Damage& damage : cases) {
        for (const std::string& fault : Trial::Run(profile.Folder(), damage, Trial::Length::Short))
            ADD_FAILURE() << damage.Title() << ": " << fault;
    }
}
