/*
 * Plays one account on two computers and checks what becomes of levels, streaks, coins, purchases
 * and season passes when one computer's state meets the other's. The tests drive the game with
 * scripted orders: act on one computer, let steps pass so that the server hears of it, change over
 * with other_computer, and look there. Going offline before the change lets a computer open with
 * its old knowledge, and coming online again lets the news arrive in whatever is open at that
 * moment. Where a second computer would be a detour, the stored save in the built-in server's
 * database is rewritten instead. The order of the orders matters throughout, because they act on
 * whichever computer is current.
 */
#include "common/Progression/InGameStats.h"
#include "engine/Store/Profile.h"
#include "local/Server/BuiltInServer.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Collection/ItemData.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Shop/PKXIAPManager.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

// Both texts set the same two switches, so Online also undoes the shorter settings some tests use,
// where the server alone is offline.
constexpr const char
    *Offline = R"(settings {"local": {"server": {"offline": true}, "device": {"offline": true}}})",
    *Online = R"(settings {"local": {"server": {"offline": false}, "device": {"offline": false}}})";

// Gives the tests their common beginnings: a pair of signed-in computers, a full exchange between
// them, and news forged in the database.
class TwoComputers : public GameFixture {
protected:
    // The player signs in, and then on his other computer, where he stays.
    void SignInOnBoth(const std::string& player) {
        // The second computer begins with a player of its own at level 3, so the account's
        // progress has to replace something there. The 600 steps after each sign-in leave time for
        // the exchange; without the first of them the second computer might sign in before the
        // server has the save.
        Play(player + "\nsign_in\nsteps 600\nother_computer\nplayer 3\nmenu\nsign_in\nsteps 600");
    }
    // Each hears of the other.
    void Meet() {
        Play(Online);
        // Four turns give each computer two, and an even number ends on the computer where it
        // began. What the second sends in its first turn can reach the first in its second turn.
        // Callers rely on being back where they were.
        for (int computer = 0; computer < 4; computer++) Play("steps 2400\nother_computer\nseason");
    }
    // By what another computer has sent to the server.
    static void ChangeElsewhere(const std::string& name, int from, int to) {
        // The replacement is textual, so the save must hold exactly the old number, or the value
        // stays as it was while the version still changes. It also matches the beginning of a
        // longer number: from 1 to 4 would turn a stored 12 into 42. The '+' makes the version
        // differ from the one the game last saw, which marks the save as news.
        Local::BuiltInServer::Running().GetRealm().db.Run(
            "UPDATE objects SET value = replace(value, ?, ?), version = version || '+' WHERE key = "
            "'SaveGame'",
            {Format("\"{0}\":{1}", name, from), Format("\"{0}\":{1}", name, to)});
    }
    // It was 2.
    static void TurnStreakIntoFour() {
        // The streak is stored under two keys, and both are changed so that the save agrees with
        // itself. Tests must have a streak of 2 on the server by then, or nothing is replaced.
        for (const std::string name : {"BonusWinStreak", "TOTAL_WIN_STREAK"}) ChangeElsewhere(name, 2, 4);
    }
};

}

// The offer runs out on the first computer, which has been three days further on. The second
// computer has not shown it before and must not start it afresh; Level 61 proves that the
// account's progress has arrived there before the offer is looked for.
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
        steps 600
        other_computer
        player 3
        menu
        sign_in
        expect Play Level 61
        steps 600
        menu
        gone ExplorerIcon
        gone InitialOfferButton)");
}

// The first computer's folder is kept before the change, since it is needed later to go back to
// exactly that profile.
TEST_F(TwoComputers, AnOfferGoesOnThoughTheOthersClockWasBehind) {
    const std::string first = Profile::Folder();
    Play(R"(
        player 60
        menu
        sign_in
        wait ExplorerIcon
        steps 600
        other_computer
        player 3
        menu
        sign_in
        steps 600)");
    // The second computer runs four days behind when it opens the offer. The four days added on
    // the way back bring the first computer to its own time again, where the offer must still be
    // running and not count as long over or not yet begun.
    game.Restart(TimeSpan::FromDays(-4));
    Play("menu\nwait ExplorerIcon\nsteps 600");
    game.GoTo(first, TimeSpan::FromDays(4));
    Play("menu\nsteps 600\nmenu\nwait ExplorerIcon");
}

// Both purchases are made on the first computer. The second was signed in before them and so still
// knows both offers as open.
TEST_F(TwoComputers, ABoughtPackIsOfferedNowhereOnceTheNetworkIsThere) {
    SignInOnBoth("player 52\nmenu");
    Play(R"(
        wait InitialOfferButton
        other_computer
        menu
        tap Tabs/Shop
        scroll Body/Store NoAdsBanner/Buy
        tap NoAdsBanner/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        tap Tabs/Home
        menu
        tap InitialOfferButton
        tap InitialOffer/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        steps 600)");
    // The connection goes before the change of computer, so the second one really shows both
    // offers. Without that, their absence at the end could not be told from their never having
    // been shown.
    Play(Offline);
    Play(R"(
        other_computer
        menu
        wait InitialOfferButton
        tap Tabs/Shop
        scroll Body/Store NoAdsBanner/Buy)");
    // The shop is open when the network returns, so the banner has to vanish from a view that is
    // already built, and the button from the menu afterwards.
    Play(Online);
    Play("gone NoAdsBanner\ntap Tabs/Home\nmenu\ngone InitialOfferButton");
}

// The first computer wins a level and pulls until the bonus level waits in the claw; the second
// hears of that. Then the first wins again and leaves the area while the second is away.
TEST_F(TwoComputers, AnAreaIsLeftOnOneOnly) {
    SignInOnBoth("player 45\nmenu");
    Play(R"(
        other_computer
        menu
        tap Play
        win
        tap LevelComplete/Continue
        claw
        pull
        wait Claw/BonusLevel
        steps 600
        other_computer
        claw
        wait Claw/BonusLevel
        steps 600
        other_computer
        menu
        tap Play
        win
        tap LevelComplete/Continue
        menu
        steps 600)");
    // Offline, the second computer still shows the bonus level of the area that has been left,
    // which is the stale state the next orders must clear.
    Play(Offline);
    Play("other_computer\nclaw\nwait Claw/BonusLevel");
    Play(Online);
    // From 45 completed levels two wins make 47, so the next is 48, and the streak is 2. A bonus
    // level still open here would let the area be left a second time.
    Play("gone Claw/BonusLevel\nexpect Machine/Body/Sign Whistling Dunes\nexpect Play Level 48\nexpect "
         "WinStreak/Steps 2/5\nexpect WinStreak/Score 2");
}

// The game is closed before his next move.
TEST_F(TwoComputers, MovesThatALevelHasNotUsedAreThereOnTheOther) {
    // The coins are counted so that buying further moves leaves nothing: the other computer must
    // show 0, which proves that the payment has arrived along with the moves.
    SignInOnBoth("player 52\nmenu\ncoins 1400");
    Play(R"(
        other_computer
        menu
        tap Play
        run_out
        tap FreeOffer/Word
        tap FreeOffer/Gift
        run_out
        tap PlayOn
        expect Hud/Moves 5
        other_computer
        menu
        expect Bar/Coins 0
        tap Play
        level)");
    // The level is fetched after it has been opened, as the instance belongs to the running level.
    Match3::GameModeMatch3& level = *Match3::GameModeMatch3::Instance();
    // Leaves exactly one move whatever the level began with: with 20 left, 1 - 20 adds -19. The
    // next move uses it up, and the five paid for on the first computer must then appear instead
    // of the level's end.
    level.AddMovesRemaining(1 - level.GetMovesRemaining());
    Play("move\nexpect Hud/Moves 5");
}

TEST_F(TwoComputers, AStreakGoesOnWithWhatIsWonElsewhereWhileALevelIsLeftOpen) {
    Play("player 45\nstreak 2\nmenu\ntap Play\nlevel\nsteps 600"); // for the others nothing is lost yet
    TurnStreakIntoFour();
    // The news of 4 comes while the level is open, and the win is added to it: 4 + 1 = 5. Counting
    // on from the streak at the level's start would give 3.
    Play("steps 1900\nmove\nsteps 300\nwin\ntap LevelComplete/Continue\nmenu");
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetBonusWinStreak(), 5);
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetTotalWinStreak(), 5);
}

// The level is lost here before the news of 4 comes. The loss belongs to the old streak of 2, so
// it must not wipe out the one won elsewhere, although the dialog of the lost level is still open
// when the news arrives.
TEST_F(TwoComputers, AStreakWonElsewhereIsNotLostWithTheLevelThatWasLostHereBefore) {
    Play("player 45\nstreak 2\nmenu\ntap Play\nlose\nsteps 600");
    TurnStreakIntoFour();
    Play("steps 1900\ntap TryAgain/Booster#1\nsteps 300\ntap TryAgain/Close\nmenu\nexpect WinStreak/Score 4");
}

TEST_F(TwoComputers, ALevelThatWasLeftTakesNoBallOfAnotherWithoutAConnectionEither) {
    const std::string wins(Common::StatDescriptions::SUPER_DISCO_BALL_NUM_WINS_TOWARD_ACTIVE_KEY);
    // The first two numbers are written into the server's save, and the last is the ball's count
    // expected once both sides have met. In the first case the other computer has lost the ten
    // wins and begun again with two, which the level left here must not take. In the second
    // nothing was won elsewhere, so the loss here stands and leaves 0.
    const struct {
        const char* elsewhere;
        int levels, ball, left;
    } cases[] = {{"lost, and two won since", 112, 2, 2}, {"nothing was played", 110, 10, 0}};
    for (const auto& [elsewhere, levels, ball, left] : cases) {
        Play("player 110\nstreak 2\nmenu");
        // Set before the level begins, so that the ten are what is at stake in it, and so that the
        // server holds the 10 which the change below looks for.
        DeviceStore::SetInt(wins, 10);
        Play("tap Play\nmove\nsteps 600");
        ChangeElsewhere("Match3LevelsCompleted", 110, levels);
        // In the second case 10 is replaced by 10. The value stays, but the version changes, so
        // the computer still has to settle its loss against news.
        ChangeElsewhere(wins, 10, ball);
        Play(Offline);
        // The move made before counts the level as begun. Killing the game leaves it unfinished,
        // and the next start has to take the wins offline, without knowing yet what the server
        // holds.
        Play("kill\nmenu");
        EXPECT_EQ(DeviceStore::GetInt(wins), 0);
        Play(Online);
        Play("steps 2400");
        EXPECT_EQ(DeviceStore::GetInt(wins), left) << elsewhere;
    }
}

// The coins change on the server while the lesson is under way. Taking them in must not break off
// the lesson or lose the tool it hands out.
TEST_F(TwoComputers, ANewToolCanBeTriedAlsoWhenNewsComeInItsLesson) {
    Play("player 11\ncoins 500\nmenu\ntap Play\ntutorial\nsteps 600");
    ChangeElsewhere("NumOfCoins", 500, 600);
    Play("steps 1900\nfollow\nsteps 300");
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumCoins(), 600);
    // The tool is still usable after the news, and its count of 3 shows that the lesson's supply
    // was not overwritten by the save that came in between.
    Play("tap Powerups/Hammer\nfollow\nexpect Powerups/Hammer 3");
}

TEST_F(TwoComputers, NewsComeSoonAfterANetworkThatWakesLaterThanThePlayer) {
    Play("player 45\ncoins 500\nmenu\nsteps 600");
    ChangeElsewhere("NumOfCoins", 500, 600);
    Play(Offline);
    // The touch wakes the game after an hour, and for 180 steps there is no network to ask.
    Play("sleep 1h\ntouch Machine/Body/Sign\nsteps 180");
    Play(Online);
    // The tests before this one give news 1900 steps. Here 300 must do, so a try that finds no
    // network may not put the next one off for the usual time.
    Play("steps 300");
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumCoins(), 600);
}

TEST_F(TwoComputers, AfterTheLastLevelTheMenuStillFollowsWhatIsWonElsewhere) {
    Play("player 150\nmenu\ntap Play\nwin\ntap LevelComplete/Continue\nmenu\nexpect Plusk/Plate 1/10\nsteps "
         "600");
    // After the last level the progress runs in counters of its own. The one win has made both of
    // them 1, which is the number the replacement needs to find; the plate must then go from 1/10
    // to 4/10.
    ChangeElsewhere("RandomModeLevelsCompleted", 1, 4);
    ChangeElsewhere("NUM_BLUE_STARS", 1, 4);
    Play("steps 1900\ntap LevelPanel/Lives\nsteps 300\nkey Back\nexpect Plusk/Plate 4/10");
}

TEST_F(TwoComputers, ALevelEndsWithItsOwnNumbers) {
    SignInOnBoth("player 45\nmenu");
    Play(R"(
        other_computer
        menu
        tap Play
        win
        tap LevelComplete/Continue
        menu
        tap Play
        win
        tap LevelComplete/Continue
        menu
        steps 600)");
    // The second computer has not heard of the two wins, so it opens level 46, which the first has
    // already won.
    Play(Offline);
    Play("other_computer\nmenu\nexpect Play Level 46\ntap Play\nlevel");
    Play(Online);
    auto& player = *PKXProgressionHandler::Instance();
    // Waits for the news itself instead of a fixed number of steps, because the level must still
    // be open when the completed count jumps from 45 to 47.
    game.Until("the news", [&] { return player.GetLevelsCompleted(player.GameMode) == 47; });
    // The statistics of the running level must outlive the news; if they were cleared, its end
    // would be reported without a game type.
    EXPECT_EQ(InGameStats::Instance()->StatsCache().Get<std::string>(Common::StatDescriptions::GAME_TYPE),
              "Match3");
    // The result names the level that was played, 46, while the streak goes on from the account:
    // two wins there and one here make 3.
    Play("win\nexpect LevelComplete/Panel/Level Level 46\ntap LevelComplete/Continue\nmenu\n"
         "expect WinStreak/Steps 3/5\nexpect WinStreak/Score 3");
    // The replayed level must not bring a star without a level or a level without a star.
    EXPECT_EQ(player.GetNumStars(), player.GetLevelsCompleted(player.GameMode));

    Play("tap Play\ntap LevelSelect/Start");
    // The count changes between the tap on Start and the level's appearance. The level has to take
    // its number from what is known when it is there: 49 completed gives Level 50, and winning it
    // leads to 51.
    player.SetMatch3LevelsCompleted(49); // heard of before the level is there
    Play("level\nexpect Top/Level Level 50\nwin\ntap LevelComplete/Continue\nmenu\nexpect Play Level 51");
}

TEST_F(TwoComputers, MissionsArePaidOnEach) {
    // The same orders run on both computers, so both earn the same amounts and the sums can be
    // compared.
    constexpr const char* ClaimMissions =
        "menu\ntap MissionsButton\nmissions_reached\nclaim_missions\nsteps 600\ntap Missions/Close";
    SignInOnBoth("player 20\nmenu");
    Play(Offline);
    Play(ClaimMissions);
    Play("other_computer");
    Play(ClaimMissions);
    // This is what one computer has after its own claims, before it knows of the other's.
    Play("menu\nexpect Bar/Coins 1,160\nexpect Bar/Cash 620");
    Play(Online);
    // The meeting adds 160 coins and 120 cash, from 1,160 to 1,320 and from 620 to 740. Taking the
    // larger of the two balances would leave the numbers where they were and lose one computer's
    // missions.
    Play("menu\nsteps 2400\nother_computer\nmenu\nsteps 2400\nexpect Bar/Coins 1,320\nexpect Bar/Cash 740");
}

TEST_F(TwoComputers, SquadPointsCountOnceThoughTheProfileTellsOfThemFirst) {
    Play("player 52\nmenu\nsteps 900");
    auto& score = Service<CollectionScoreService>();
    const int before = score.CollectionScore();
    // Unlike the helper of the fixture this names no key, so both names are replaced in whichever
    // objects hold them, and the versions of the whole table change.
    for (const std::string name : {"CollectionScore", "squadPoints"})
        Local::BuiltInServer::Running().GetRealm().db.Run(
            "UPDATE objects SET value = replace(value, ?, ?), version = version || '+'",
            {Format("\"{0}\":{1}", name, before), Format("\"{0}\":{1}", name, before + 50)});
    CollectionScoreService::Validate();
    Play("steps 900");
    // Profile and squad both tell of the same 50 points. Adding them from each would give before +
    // 100.
    EXPECT_EQ(score.CollectionScore(), before + 50);
}

TEST_F(TwoComputers, WhatIsDoneThereIsSeenHere) {
    // The first orders are done on one computer, the second open a view on the other while it is
    // offline, and the third say what that view must show once the network is back. The cases
    // build on one another: the first claims the 10 tokens that the second spends, so their order
    // cannot be changed.
    const struct {
        const char *there, *open, *then;
    } cases[] = {
        {"tap SeasonPassButton\ntap Step#1/Free/Claim\nsteps 300\ntap SeasonPassModal/Close",
         "tap SeasonButton\nwait SeasonCollectionModal/NoPull",
         "wait SeasonCollectionModal/Pull\nexpect SeasonCollectionModal/Balance 10\n"
         "tap SeasonCollectionModal/Close"},
        {"tap SeasonButton\ntap SeasonCollectionModal/Pull\ntap NewCharacter/Continue\n"
         "tap SeasonCollectionModal/Close",
         "tap SeasonButton\nwait SeasonCollectionModal/Pull",
         "wait SeasonCollectionModal/NoPull\nexpect SeasonCollectionModal/Balance 0\n"
         "tap SeasonCollectionModal/Close"},
        {"tap Score/Claim\ntap Step#1/Claim\nsteps 600\ntap RewardRoad/Close", "",
         "steps 2400\ntap Score/Claim\nwait Step#1/Done\ntap RewardRoad/Close"},
        {"tap Tabs/Collection\ntap Index/Wishlist\ntap Slot1/Buy\ntap BuyWish/Buy\n"
         "tap NewCharacter/Continue\ntap List/Close",
         "",
         "steps 2400\ntap Tabs/Collection\ntap Index/Wishlist\nwait List/Close\ngone Slot1/Buy\ntap "
         "List/Close"},
        {"meet Sockrates\ntap SnorbelInfo/Wish\ntap Slot1/Buy\ntap BuyWish/Buy\n"
         "tap NewCharacter/Continue\nsteps 300\nrestart",
         "",
         "steps 2400\ntap Tabs/Shop\ntap SnorbelsTab\nexpect Sockrates/Owned Owned: 1\ngone "
         "Sockrates/New\ntap Tabs/Home"},
        {"tap Play\nlose\ntap TryAgain/Close", "wait Double/Tag\nexpect WinStreak/Tag x2",
         "steps 2400\ntap Play\nexpect LevelSelect/Steps/Text 0/5\ntap LevelSelect/Close\ngone Double/Tag\n"
         "tap LevelPanel/WinStreak\nexpect WinStreakInfo/Amount 0\ntap WinStreakInfo/OK"},
        {"collect 12", "expect EventBar/Meter/Amount 0/*", "expect EventBar/Meter/Amount 12/*"},
        {"tap Play\nlevel\ntap Hammer/Buy\ntap PowerupShop/Buy\naim\nlevel\nlose\ntap TryAgain/Close",
         "tap Play\nlevel\ntap Hammer/Buy\nexpect PowerupShop/Coins 1,200",
         "expect PowerupShop/Coins 500\ntap PowerupShop/Close\nexpect Hammer/Count 2"},
        {"tap Play\ntap Booster#1\ntap LevelSelect/Start\nlose\ntap TryAgain/Close",
         "tap Play\nlose\nexpect TryAgain/Booster#1 3", "expect TryAgain/Booster#1 2\ntap TryAgain/Close"},
        {"coins 5000", "lives 0\ntap LevelPanel/Lives\nwait OutOfLives/Missing",
         "expect OutOfLives/Coins 5,000\ngone OutOfLives/Missing\ntap OutOfLives/Close"},
    };
    // Provides what the cases use up: a point for the first step, a streak to lose and a
    // wished-for character. It leaves the second computer current, which is the one that acts in
    // the rounds below.
    Play(R"(
        player 140
        season
        points 1
        streak 5
        meet Origor
        tap SnorbelInfo/Wish
        restart
        menu
        sign_in
        steps 600
        other_computer
        player 3
        menu
        sign_in)");
    // A round changes computers twice, so the second one acts and the first one watches in each of
    // them.
    for (const auto& each : cases) {
        SCOPED_TRACE(each.open);
        Play(std::string("menu\nsteps 600\nmenu\n") + each.there + "\nmenu\nsteps 600");
        // Cut off after the deeds have been sent and before the change, so that the watching
        // computer opens its view with the old state.
        Play(Offline);
        Play(std::string("other_computer\nmenu\n") + each.open);
        Play(Online);
        // The view stays open while the news comes. The 600 steps afterwards send what was done
        // here before the other computer begins the next case.
        Play(std::string(each.then) + "\nsteps 600\nother_computer");
    }
}

// Both computers buy the pass for the same season without knowing of each other. One payment
// covers this season, and the other must not be lost but serve the next.
TEST_F(TwoComputers, OfTwoPassesForOneSeasonOneIsForTheNext) {
    constexpr const char* Buy = R"(
        menu
        tap SeasonPassButton
        tap Heads/Activate
        tap Offer/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        tap Thanks/Continue
        tap SeasonPassModal/Close
        menu)";
    SignInOnBoth("player 52\nseason\npoints 4");
    // Cuts off the server and leaves the device's own switch alone, since the purchase has to go
    // through to its end on both computers.
    Play(R"(settings {"local": {"server": {"offline": true}}})");
    Play(Buy);
    Play("other_computer");
    Play(Buy);
    Play(Online);
    // Both computers get their turn to exchange before 31 days lead into the next season. Its
    // windows are closed in the order in which they come up, and the pass must then be active
    // without another purchase.
    Play(R"(
        steps 2400
        other_computer
        menu
        steps 2400
        popups
        steps 2
        restart 31d
        tap EventStart/Close
        tap EarlyGift/Close
        tap SeasonRewards/Continue
        tap TokenConversion/Swap
        tap TokenConversion/Claim
        tap SeasonIntro/Continue
        menu
        tap SeasonPassButton
        wait Heads/Vip)");
}

TEST_F(TwoComputers, APassThatWaitsIsForOneSeasonWhicheverTurnsIt) {
    SignInOnBoth("player 52\nseason");
    Play("other_computer\nseason");
    // The first pair of brackets fetches the event and the second raises it, as a completed
    // payment would. The first payment is for the running season, and the second has to wait.
    for (int payment = 0; payment < 2; payment++) PKXIAPManager::OnSeasonPassVipIAPPurchased()();
    for (const bool isPaid : {true, false}) {
        // Changes computers in both rounds, so the season is turned once on the computer that did
        // not pay and once on the one that did. The waiting pass must serve the first new season
        // and be used up in the second.
        Play("steps 600\nother_computer\nseason\nsteps 600\nrestart 31d\nseason");
        Service<SeasonProgressService>().ChangeSeason();
        EXPECT_EQ(Service<InventoryService>().IsSeasonPassVipActive(), isPaid);
    }
}

// Three payments must give three seasons. The first computer pays twice, for the running season
// and for the next; the second pays in that next season without knowing that it is covered
// already.
TEST_F(TwoComputers, APassThatIsBoughtBesideOneThatHasWaitedIsForTheNextSeason) {
    const auto pay = [] { PKXIAPManager::OnSeasonPassVipIAPPurchased()(); };
    SignInOnBoth("player 52\nseason");
    Play(Offline);
    Play("other_computer\nseason");
    for (int payment = 0; payment < 2; payment++) pay();
    Play("restart 31d\nseason");
    Service<SeasonProgressService>().ChangeSeason();
    Play("other_computer\nseason");
    // Still offline, the second computer turns the season by itself and finds no pass, which is
    // why a payment makes sense to it.
    Service<SeasonProgressService>().ChangeSeason();
    pay();
    Play(Online);
    // Three changes leave the other computer current, so the third season is turned on the one
    // that did not make the last payment.
    for (int computer = 0; computer < 3; computer++) Play("steps 2400\nother_computer\nseason");
    Play("restart 31d\nseason");
    Service<SeasonProgressService>().ChangeSeason();
    EXPECT_TRUE(Service<InventoryService>().IsSeasonPassVipActive());
}

// Ordered in a season without points, and approved on each after its end.
TEST_F(TwoComputers, PassesThatWaitOnBothAreForTheNextTwoSeasons) {
    SignInOnBoth("player 52\nseason");
    // In the first order each computer pays and turns the season alone. In the second both
    // payments meet before the season is turned. The result must be the same.
    for (const char* acts : {"pay turn other pay turn", "pay other pay meet turn"}) {
        SCOPED_TRACE(acts);
        Play(Offline);
        // Moves the clock past the season's end without turning the season yet, so that the
        // payments that follow fall into a season that is already over.
        Play("restart 31d\nseason");
        std::istringstream words(acts);
        for (std::string act; words >> act;) {
            if (act == "pay") PKXIAPManager::OnSeasonPassVipIAPPurchased()();
            if (act == "turn") Service<SeasonProgressService>().ChangeSeason();
            if (act == "other") Play("other_computer\nseason");
            if (act == "meet") Meet();
        }
        Meet();
        EXPECT_TRUE(Service<InventoryService>().IsSeasonPassVipActive());
        // The check above has used the first pass. The second must serve one more season, and then
        // nothing is left, which also gives the next order of acts a clean beginning.
        for (const bool isPaid : {true, false}) {
            Play("restart 31d\nseason");
            Service<SeasonProgressService>().ChangeSeason();
            EXPECT_EQ(Service<InventoryService>().IsSeasonPassVipActive(), isPaid);
            Meet();
        }
    }
}

// With the film before it. What lies behind it is free.
constexpr const char* BuyDeal = R"(
    menu
    tap DealsIcon
    tap Step0/Buy
    tap Step1/Buy
    tap HouseFilm/Close
    tap Step2/Buy
    tap PurchaseSheet/Confirm
    tap PurchaseComplete/OK)";

// After a purchase gifts remain that nobody has taken. They come when the event closes, first on
// the computer that did not buy and then on the one that did.
TEST_F(TwoComputers, GiftsThatAreLeftAtAnEventsEndComeOnceWhicheverClosesIt) {
    SignInOnBoth("player 40\nmenu");
    Play("restart 5d");
    for (const bool buyerCloses : {false, true}) {
        Play(BuyDeal);
        Play(R"(
            tap EndlessDeals/Close
            steps 300
            other_computer
            menu
            steps 300)");
        // Without this change the other computer closes the event. In both rounds the balance is
        // read on the computer that did not close it.
        if (buyerCloses) Play("other_computer");
        Play("menu\npass 3d\nmenu\nsteps 300\nother_computer\nmenu\nsteps 300");
        // The first round ends at 900, the balance one deal also leaves in a later test, and the
        // second adds another 150. The 11 days lead to the next event, without which there would
        // be no deal to buy in the second round.
        Play(buyerCloses ? "expect Bar/Cash 1,050" : "expect Bar/Cash 900\nrestart 11d");
    }
}

TEST_F(TwoComputers, ADealThatIsPaidForOnBothBringsItsGiftsTwice) {
    // Goes on through the free steps behind the paid one, so no gift is left over for the event's
    // end to hand out.
    const auto buy = [this] {
        Play(BuyDeal);
        Play(R"(
            tap Step3/Buy
            tap Step4/Buy
            wait Step5/Buy
            tap EndlessDeals/Close
            menu)");
    };
    SignInOnBoth("player 40\nmenu");
    Play(R"(
        restart 5d
        settings {"local": {"server": {"offline": true}}})");
    buy();
    Play("other_computer");
    buy();
    Play(Online);
    // The three turns give one computer two and the other one, so what the second tells can come
    // back to the first. Two payments must bring two sets of gifts: 1,050 cash, where a single
    // deal leaves 900.
    for (int computer = 0; computer < 3; computer++) Play("restart\nmenu\nsteps 900\nother_computer");
    Play("menu\nexpect Bar/Coins 2,300\nexpect Bar/Cash 1,050");
}

// The first two steps are taken on one computer, and the other opens the list offline, where it
// still begins with the step already taken.
TEST_F(TwoComputers, DealsThatAreTakenThereLeaveTheNextOnesHere) {
    SignInOnBoth("player 40\nmenu");
    Play(R"(
        restart 5d
        menu
        tap DealsIcon
        tap Step0/Buy
        tap Step1/Buy
        tap HouseFilm/Close
        gone Step1
        tap EndlessDeals/Close
        steps 600)");
    Play(Offline);
    Play("other_computer\nmenu\ntap DealsIcon\nwait Step0/Buy");
    Play(Online);
    // The open list has to move on to the paid step by itself. The 900 cash at the end is the sum
    // for one deal, so the steps taken elsewhere have not paid again.
    Play(R"(
        tap Step2/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        tap Step3/Buy
        tap Step4/Buy
        wait Step5/Buy
        tap EndlessDeals/Close
        menu
        expect Bar/Cash 900)");
}

TEST_F(TwoComputers, TokensAndAPassStayInTheirSeason) {
    SignInOnBoth("player 52\nseason\ntokens 95");
    Service<InventoryService>().PurchaseSeasonPassVip();
    Meet();
    Play("restart 31d\nseason");
    // The old tokens are exchanged before the season is turned, while they still belong to the
    // running one.
    Service<SeasonProgressService>().ClaimTokenToCashConversionReward();
    Service<SeasonProgressService>().ChangeSeason();
    Service<InventoryService>().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 10);
    // The other computer still knows the 95 old tokens and the old pass. Should it bring them
    // back, the balance would be 105 instead of 10; three changes let both of them try.
    for (int computer = 0; computer < 3; computer++) {
        Play("steps 2400\nother_computer\nseason\nsteps 2400");
        EXPECT_EQ(Service<InventoryService>().GetSeasonCurrency(), 10) << computer;
        EXPECT_FALSE(Service<InventoryService>().IsSeasonPassVipActive()) << computer;
    }
}

TEST_F(TwoComputers, WhatWasClaimedCanBeClaimedAgainWhenTheThemeComesBack) {
    const auto status = [] {
        return Service<SeasonPassService>().GetStatus(0, SeasonPassRewardType::Free, 0);
    };
    // Gives the days to the first run in the list that has theme 0 and still lies ahead, or 0 when
    // there is none. The days are whole numbers, so a start 40.5 days away counts as 40, and the
    // two added days carry the clock safely past it to day 42.
    const auto daysUntilItIsBack = [] {
        for (const SeasonRemoteConfig& run : SeasonConfigs::GetRemoteConfigs()->seasons) {
            if (run.LegacyType() == 0 && run.StartTime() > Clock::UtcNow())
                return (run.StartTime() - Clock::UtcNow()).Days() + 2;
        }
        return 0;
    };
    Play("player 52\nseason\nsign_in\nsteps 600");
    Service<SeasonPassService>().ClaimReward(0, SeasonPassRewardType::Free, 0);
    Play("steps 600\nother_computer\nplayer 3\nmenu\nsign_in\nseason");
    // In the first pass the other computer takes part in each season, and in the second it sleeps
    // through them and still holds the claim from the theme's earlier run.
    for (const bool rests : {false, true}) { // the other computer, until the theme is back
        EXPECT_EQ(status(), SeasonPassRewardStatus::Claimed);
        // A season of another theme comes first, so that the theme really goes away before it
        // returns.
        for (const bool isBack : {false, true}) {
            Play(Format("restart {0}d\nseason", isBack ? daysUntilItIsBack() : 31));
            Service<SeasonProgressService>().ChangeSeason();
            Play("steps 600");
            // Changes computers twice and thus ends on the one that turned the season.
            if (!rests) Play("other_computer\nseason\nsteps 2400\nother_computer\nseason\nsteps 2400");
        }
        for (int computer = 0; computer < 2; computer++) {
            EXPECT_EQ(SeasonProgressService::SeasonIndexCache(), 0);
            EXPECT_EQ(status(), SeasonPassRewardStatus::Claimable) << computer;
            Play("other_computer\nseason");
        }
        // Claims again so that the next pass begins with the status its first check expects, on
        // both computers once they have met.
        Service<SeasonPassService>().ClaimReward(0, SeasonPassRewardType::Free, 0);
        Meet();
    }
}

// The points are collected on one computer alone. The other passes the event's end offline, so the
// result it shows afterwards has to come from what the server knows of the account.
TEST_F(TwoComputers, APlaceReachedOnOneComesAlsoWhereTheEventHasEndedWithoutAConnection) {
    SignInOnBoth("player 70\nmenu");
    Play("menu\nsteps 600\ncollect 9000\nmenu\nwait RankBar\nsteps 900");
    Play(Offline);
    Play("other_computer\nrestart 6d\nmenu\nsteps 300");
    Play(Online);
    Play("steps 1500\ntap EventResults/Claim");
}

TEST_F(TwoComputers, WhatIsUnderWayOnOneGoesOnOnTheOther) {
    // The second computer starts as a player of level 3 and must take over the running ball,
    // streak, magnet and endless lives. The last win shows that the streak really goes on: it
    // reads 3, while the first win of a new one read 1.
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
        steps 600
        other_computer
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

TEST_F(TwoComputers, AHuntGoesOnWhereTheOneBeforeHasEndedUnheardAndItsMagnetComesBack) {
    // Asked for anew at each use, as the computers change in between.
    const auto player = [] { return PKXProgressionHandler::Instance(); };
    SignInOnBoth("player 52\nmenu");
    player()->MagnetizeSnorb("Pim", CharacterSource::AreaClaw);
    Play("steps 600");
    Play(Offline);
    Play("restart\nmenu");
    // The hunt for Pim ends while offline, and the computers change before any steps have passed
    // online, so the other one still takes it to be running.
    player()->MagnetSuccess();
    Play(Online);
    // Thirteen hours let the old hunt run out on the computer that has not heard of its success;
    // then a new one can begin there.
    Play("other_computer\nmenu\nsteps 600\npass 13h\nsteps 600");
    player()->MagnetizeSnorb("Sipsy", CharacterSource::AreaClaw);
    Play("steps 600");
    // The first computer must take over the hunt for Sipsy although its own last word was the end
    // of the hunt for Pim.
    for (int computer = 0; computer < 2; computer++) {
        Play("other_computer\nmenu\nsteps 600\nwait Claw/MagnetPanel");
        EXPECT_EQ(player()->MagnetizedSnorbName(), "Sipsy");
    }
    Play("pass 13h\nsteps 600\nother_computer\nmenu\nsteps 600");
    // Once the second hunt has run out too, exactly one magnet is there again; counting the return
    // on both computers would give two.
    EXPECT_EQ(player()->GetNumMagnets(), 1);
}

TEST_F(TwoComputers, AMagnetCountsThePullsOfBoth) {
    // The save made here builds on a version that has been replaced on the server, so its version
    // check fails once, and that message has to be allowed.
    Play("allow version check failed\nplayer 52\nmenu\nsteps 600");
    const std::string pulls = "ClawMachineMagnetSpentPullKey";
    ChangeElsewhere(pulls, 0, 1);
    // Both sides count from the same 0: one pull there and two here. The result must be the sum,
    // 3, and not the larger number, 2.
    DeviceStore::SetInt(pulls, 2);
    Play("steps 600");
    EXPECT_EQ(Service<ClawMachineService>().SpentMagnetPulls(), 3);
}
