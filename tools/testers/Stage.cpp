/*
 * Keeps for each stage its dates, the journey that makes the player's past, and the patterns of
 * names to damage again, and hands them out by the stage's number. The journeys are text with one
 * order to a line; nothing is run or checked here. Their lines build on each other, as a dialog
 * must be open before its buttons can be tapped, and the last ones leave the player in the state
 * that the stage stands for.
 */
#include "tools/testers/Stage.h"

namespace Snorb {

namespace {

// The plan goes from 12 on the 8th to 15 on the 9th, 27 hours, which leaves room for the 22h of
// the last line.
constexpr const char* SettledPast = R"(
    player 52
    season
    tap DealsIcon
    tap Step0/Buy
    tap EndlessDeals/Close
    tap Tabs/Shop
    tap Offer1/Buy
    tap NewCharacter/Continue
    scroll Body/Store coins_1/Buy
    tap coins_1/Buy
    tap PurchaseSheet/Confirm
    tap PurchaseComplete/OK
    menu
    tap Score/Claim
    tap Step#1/Claim
    wait Step#1/Done
    key Back
    points 3
    tokens 30
    tickets 2
    tap SeasonPassButton
    tap Step#1/Free/Claim
    wait Step#1/Free/Done
    tap SeasonPassModal/Tabs/Claw
    tap SeasonCollectionModal/Pull
    tap NewCharacter/Continue
    tap SeasonCollectionModal/Close
    tap LastChanceButton
    tap LastChanceModal/Pull
    tap NewCharacter/Continue
    tap LastChanceModal/Close
    collect 9000
    menu
    popups
    restart 22h)";

// Waits for the chest's button but does not tap it, since the stage wants the chest unopened.
constexpr const char* BonusPast = R"(
    player 6
    stars 2
    claw
    pull
    tap Claw/BonusLevel
    win
    tap LevelComplete/Continue
    wait RewardChest/Claim)";

constexpr const char* LearningPast = R"(
    player 11
    tap PowerupUnlocked/OK
    tap Play
    win
    tap LevelComplete/Continue
    menu
    tutorials
    obey 2
    tap Missions/Close
    missions_reached
    popups)";

// The 10 steps at the end are few because the player is to be left in the middle of a pull, and a
// longer wait could see it finished.
constexpr const char* HuntingPast = R"(
    player 52
    season
    tap Play
    win
    tap LevelComplete/Continue
    menu
    tap Tabs/Shop
    tap PassBanner/Open
    tap PurchaseModal/Offer/Buy
    tap PurchaseSheet/Confirm
    tap PurchaseComplete/OK
    restart
    menu
    cash 900
    tap Tabs/Shop
    tap SnorbelsTab
    scroll Body/Snorbels Sockrates/Buy
    tap Sockrates/Buy
    tap NewCharacter/Continue
    tap Tabs/Collection
    tap CollectionPage/Tabs/Mine
    scroll Squad/Grid Squad/Pim
    tap Squad/Pim#1
    tap SnorbelInfo/Favorite
    tap SnorbelInfo/Close
    tap Tabs/Home
    tap MissionsButton
    missions_reached
    claim_missions
    wait Missions/All/Complete
    tap Missions/Close
    meet Origor
    tap SnorbelInfo/Wish
    tap List/Close
    tap SnorbelInfo/Close
    meet Conkle
    tap SnorbelInfo/Magnet
    steps 200
    restart
    stars 4
    claw
    popups
    tap Claw/Pull
    steps 10)";

// The post is shared before the restart of 3h and its prize claimed after it; from 11 that makes
// 14, still before the plan's end at 15.
constexpr const char* CollectingPast = R"(
    player 52
    season
    tap DealsIcon
    tap Step0/Buy
    tap EndlessDeals/Close
    tap Score/Claim
    tap Step#1/Claim
    wait Step#1/Done
    tap Step#4/ClaimSpecial
    tap NewSticker/Claim
    wait Step#4/Done
    tap RewardRoad/Close
    snorbels Pim 4
    tap Tabs/Crafting
    tap CraftingPage/Craft
    drag Strip/StripCard#1 Slots/Left
    drag Strip/StripCard#2 Slots/Right
    tap Controls/Craft
    steps 300
    restart
    menu
    tap Tabs/Posts
    tap Goals/Share1
    tap Cards/CloverMeadow
    tap Tabs/Snorbels
    steps 5
    place Cards/Picture#1 0 -100
    tap Share
    wait Card/NewPost
    restart 3h
    menu
    tap Tabs/Posts
    tap NewTopPost/Claim
    tap Tabs/Home
    season
    meet Dottie
    tap SnorbelInfo/Magnet
    steps 200
    restart
    season
    tokens 60
    popups
    tap SeasonPassButton
    tap SeasonPassModal/Tabs/Claw
    tap SeasonCollectionModal/Pull
    steps 10)";

// The same three that EndlessPast sets going, started again because a run does not keep them.
constexpr const char* RareEvents = R"(
    event Stones
    event Buddy
    carnival)";

// SignedIn has to come and go before the restart, so that signing in is not cut short.
constexpr const char* EndlessPast = R"(
    player 300
    menu
    tap TopBar/Settings
    tap SettingsDialog/SaveProgress
    tap Games/SignIn
    tap SignInPrompt/Confirm
    wait SignedIn
    gone SignedIn
    restart
    menu
    tap MatineeIcon
    tap Matinee/Play
    tap HouseFilm/Close
    menu
    event Buddy
    tap BringABuddy/Invite
    menu
    carnival
    tap PassStart/Start
    menu
    event Stones
    tap Stones/Play
    win
    tap LevelComplete/Continue
    menu
    restart
    blue_stars 10
    claw
    popups
    tap Claw/Pull
    steps 10)";

// The year matters, as weekdays hang on it: 1 January 2026 is a Thursday, which makes the 9th a
// Friday.
DateTime January(int day, int hour) {
    return DateTime(2026, 1, day, hour, 0, 0);
}

}

// The 9th is a Friday, when most events run; the 2nd has the streak cup, the 7th the deals, and the 13th the matinee.
const StagePlan& StagePlan::Of(Stage stage) {
    // In the order of Stage, whose number is the index: Collecting is 4 and gets the fifth entry.
    // A new stage needs its entry at the same place, or the lookup finds a wrong plan or reads
    // past the end. Settled has no earlier stage, so its list is empty.
    static const StagePlan plans[] = {
        {January(8, 12), January(9, 15), SettledPast, {}},
        {January(9, 14), January(9, 15), BonusPast, {"Bonus*", "ClawMachine*", "NUM_STARS"}},
        {January(9, 14), January(9, 15), LearningPast, {"Tutorial*", "*Missions*"}},
        {January(2, 14),
         January(2, 15),
         HuntingPast,
         {"*Magnet*", "NextAreaPrize", "LastPullType", "ClawMachineAreaP*", "SeasonPassVip*", "AllTasks*"}},
        {January(7, 11), January(7, 15), CollectingPast, {"*Season*Pull*", "Next*SeasonPrize", "*/Owned*"}},
        {January(13, 14),
         January(13, 15),
         EndlessPast,
         {"Match3Levels*", "NUM_STARS", "ClawMachine*", "NextAreaPrize", "LAST_GAME_MODE", "Nakama*",
          "SuperDisco*", "*/SaveGame"},
         RareEvents},
    };
    return plans[size_t(stage)];
}

}
