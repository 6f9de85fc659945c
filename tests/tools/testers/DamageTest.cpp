/*
 * Starts the game once for each entry of a fixed list of damages and reports each fault found. An
 * entry names the stage of the player's profile, the place that is damaged, the kind of harm and
 * the names it strikes. The profile is made for that stage first, and then the trial runs on it
 * with the damage.
 */
#include "engine/Store/ScratchProfile.h"
#include "tools/testers/Trial.h"

#include <gtest/gtest.h>

using namespace Snorb;

// A sample of each place and stage. tools/damage tries everything.
TEST(Damage, TheGameStartsAndGoesOn) {
    using enum Damage::Place;
    using enum Damage::Length;
    using enum Harm;
    using enum Stage;
    // The order is stage, place, harm, names and, where given, a length such as Social or Long.
    // The first entry, for example, takes a Settled profile and cuts four of its keys at once.
    const Damage cases[] = {
        {Settled, Key, Cut, {"CURRENT_OFFERS", "PicnicSale", "PulledAreaPrizes", "nakama.authToken"}},
        {Settled, Key, Garbage, {"nakama.deviceId"}},
        {Settled, Key, Huge, {"ClawMachineAreaPulls", "SeasonCurrency-SeasonToken"}},
        {Settled, Remote, Zero, {"Promo_NoAdsOffer"}},
        {Settled, Cloud, Negative, {"progression/InventoryProgression", "progression/SaveGame"}},
        {Settled, Cloud, Hollow, {"progression/SaveGame"}},
        {Settled, Answer, WrongValues, {"POST /v2/rpc/player_feed_list", "GET /v2/leaderboard/*"}, Social},
        {Settled,
         Answer,
         Cut,
         {"POST /v2/rpc/event_leaderboard_update", "POST /v2/rpc/event_leaderboard_claim"},
         Long},
        {Settled, Answer, Scattered, {"POST /v2/storage"}, Social},
        {Bonus, Key, WrongKind, {"BonusLevelRewardAmount", "BonusLevelRewardCurrency"}},
        {Learning, Key, Cut, {"CurrentMissions"}},
        {Hunting, Key, Garbage, {"MAGNETIZED_SNORB_NAME", "WishlistedCharactersKey"}},
        {Collecting, Key, Huge, {"SeasonClawMachinePaidPull", "CURRENT_TOP_POST"}},
        {Endless, Key, Huge, {"RandomLevel", "NakamaAuthType", "NUM_BLUE_STARS"}},
        {Endless, CloudAlone, Huge, {"events/CarnivalPass"}, Long},
    };
    // One folder serves the whole list, so the profile has to be made again before each run.
    const ScratchProfile profiles;
    for (const Damage& damage : cases) {
        Trial::MakeProfile(profiles.Folder(), damage.stage);
        for (const std::string& fault : Trial::Run(profiles.Folder(), damage))
            ADD_FAILURE() << damage.Title() << ": " << fault;
    }
}
