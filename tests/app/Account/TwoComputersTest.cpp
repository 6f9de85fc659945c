#include "common/Posts/PlacementData.h"
#include "common/Progression/InGameStats.h"
#include "engine/Text/Format.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

constexpr const char
    *Offline = R"(settings {"local": {"server": {"offline": true}, "device": {"offline": true}}})",
    *Online = R"(settings {"local": {"server": {"offline": false}, "device": {"offline": false}}})";

class TwoComputers : public GameFixture {
protected:
    TwoComputers() {
        game.AddSettings(
            Format(R"({{"local": {{"server": {{"file": "{0}/server.db"}}}}}})", profile.Folder()));
    }
    void GoToOther() { game.GoTo(profile.Folder() + "/other"); }
    void GoToFirst(TimeSpan closedFor = {}) { game.GoTo(profile.Folder(), closedFor); }
};

}

TEST_F(TwoComputers, AnOfferThatComesOnceComesToNone) {
    Play(R"(
        player 60
        menu
        expect ExplorerIcon/Plate 1d 23h
        sign_in
        restart 3d
        menu
        gone ExplorerIcon
        gone InitialOfferButton
        steps 600)");
    GoToOther();
    Play(R"(
        player 3
        menu
        sign_in
        expect Play Level 61
        steps 600
        menu
        gone ExplorerIcon
        gone InitialOfferButton)");
}

TEST_F(TwoComputers, ABoughtPackIsOfferedNowhereOnceTheNetworkIsThere) {
    Play("player 52\nmenu\nsign_in");
    GoToOther();
    Play("player 3\nmenu\nsign_in\nwait InitialOfferButton");
    GoToFirst();
    Play(R"(
        menu
        tap InitialOfferButton
        tap InitialOffer/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        menu
        tap Tabs/Shop
        scroll Body/Store NoAdsBanner/Buy
        tap NoAdsBanner/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        steps 600)");
    Play(Offline);
    GoToOther();
    Play(R"(
        menu
        wait InitialOfferButton
        tap Tabs/Shop
        scroll Body/Store NoAdsBanner/Buy)");
    Play(Online);
    Play("gone NoAdsBanner\ntap Tabs/Home\nmenu\ngone InitialOfferButton");
}

TEST_F(TwoComputers, AnAreaIsLeftOnOneOnly) {
    Play("player 45\nmenu\nsign_in");
    GoToOther();
    Play("player 3\nmenu\nsign_in");
    GoToFirst();
    Play("menu\ntap Play\nwin\ntap LevelComplete/Continue\nclaw\npull\nwait Claw/BonusLevel\nsteps 600");
    GoToOther();
    Play("claw\nwait Claw/BonusLevel\nsteps 600");
    GoToFirst();
    Play("menu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nsteps 600");
    Play(Offline);
    GoToOther();
    Play("claw\nwait Claw/BonusLevel");
    Play(Online);
    Play("gone Claw/BonusLevel\nexpect Machine/Body/Sign Whistling Dunes\nexpect Play Level 48\nexpect "
         "WinStreak/Steps 2/5\nexpect WinStreak/Score 2");
}

TEST_F(TwoComputers, ALevelEndsWithItsOwnNumbersAndMovesNobodyPastTheNext) {
    Play("player 45\nmenu\nsign_in");
    GoToOther();
    Play("player 3\nmenu\nsign_in\nsteps 600");
    GoToFirst();
    Play("menu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nsteps 600");
    Play(Offline);
    GoToOther();
    Play("menu\nexpect Play Level 46\ntap Play\nlevel");
    Play(Online);
    auto& player = *PKXProgressionHandler::Instance();
    game.Until("the news", [&] { return player.GetLevelsCompleted(player.GameMode) == 46; });
    EXPECT_EQ(InGameStats::Instance()->StatsCache().Get<std::string>(Common::StatDescriptions::GAME_TYPE),
              "Match3");
    Play("win\ntap LevelComplete/Continue\nmenu\nexpect Play Level 47");
    EXPECT_EQ(player.GetNumStars(), 46);
}

TEST_F(TwoComputers, WhatComesOnceADayIsPaidOnOneOnly) {
    const auto claimMissions = [this] {
        Play("menu\ntap MissionsButton\nmissions_reached\nclaim_missions\nsteps 600\ntap Missions/Close");
    };
    const auto owned = [] {
        const auto& player = *PKXProgressionHandler::Instance();
        return std::pair(player.GetNumCoins(), player.GetNumGreenCash());
    };
    Play("player 52\nmenu\nsign_in");
    GoToOther();
    Play("player 3\nmenu\nsign_in\nsteps 600");
    Play(Offline);
    claimMissions();
    GoToFirst();
    claimMissions();
    PlacementData post;
    post.Characters.resize(1);
    EXPECT_EQ(Service<DailyCoinsService>().TryCompleteShareTask(post), 100);
    const auto earned = owned();
    Play(Online);
    Play("menu\nsteps 2400");
    GoToOther();
    Play("menu\nsteps 2400");
    EXPECT_EQ(owned(), earned);
    EXPECT_EQ(Service<DailyCoinsService>().TryCompleteShareTask(post), 0);
}

TEST_F(TwoComputers, WhatIsUnderWayOnOneGoesOnOnTheOther) {
    Play(R"(
        player 300
        menu
        sign_in
        pass 1d
        restart
        menu
        tap Play
        win
        tap LevelComplete/Continue
        menu
        expect SuperDiscoIcon/Plate 1/10
        expect StreakIcon/Score 1
        meet Pim
        tap SnorbelInfo/Magnet
        tap MagnetInfo/OK
        wait Claw/MagnetPanel
        tap SnorbelInfo/Close
        steps 30
        key Back
        tap Tabs/Shop
        scroll Body/Store lives_infinite/Buy
        tap lives_infinite/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        menu
        steps 600)");
    GoToOther();
    Play(R"(
        player 3
        menu
        sign_in
        expect SuperDiscoIcon/Plate 1/10
        expect StreakIcon/Score 1
        wait Claw/MagnetPanel
        gone Lives/Full
        tap Tabs/Collection
        gone Pim/New
        tap Tabs/Home
        tap Play
        win
        tap LevelComplete/Continue
        menu
        expect StreakIcon/Score 3)");
}
