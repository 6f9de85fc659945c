/*
 * Plays levels until the moves run out and checks what the continue dialog offers, what it charges
 * and what it brings. Begin skips the free continue and applies a remote configuration, which
 * Offers can build; scripts then run out of moves and tap the offers, and the tests compare
 * balances and moves. The later tests let the store answer late, or end the game in between, and
 * check that moves already paid for turn up in a following level. Such a script often leaves the
 * dialog open for the next one to go on from.
 */
#include "common/Carousels/CarouselScrollRect.h"
#include "common/Purchases/IAPShopItem.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "common/Rewards/Views/RewardIcon.h"
#include "common/States/StateMachine.h"
#include "engine/Journeys/Sight.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/MousePointer.h"
#include "match3/Continue/OfferItems.h"
#include "match3/EndGame/States/ShowContinueDialogEndGameState.h"
#include "match3/EndGame/States/ShowShopEndGameState.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Pieces/Piece.h"
#include "player/Inventory/InventoryService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

// A level of a player who has had his free continue.
class ContinueTest : public GameFixture {
protected:
    // The free continue must be marked as used before the level starts, or the first run_out would
    // lead to the free offer instead of a price. The remote text holds the members of a JSON
    // object without its braces, so an empty one is valid and configures nothing.
    void Begin(const std::string& remote, int levelsWon = 20) {
        DeviceStore::SetInt(ShowContinueDialogEndGameState::FreeContinuesKey, 1);
        EnterMenu(game, levelsWon);
        Play("tap Play\nlevel\ncoins 9000");
        RemoteConfiguration::Apply(Json::Parse("{" + remote + "}"));
    }
    // Both arguments are the contents of a JSON list, one entry for each step of the track. A step
    // may be a single offer, as in Top, or a list of offers in brackets of its own, as the bottom
    // track gets it in the tests below.
    static std::string Offers(const std::string& top, const std::string& bottom) {
        return R"("ContinueOffersConfig": { "Active": true, "TopTrack_NonSpender": [)" + top +
               R"(], "BottomTrack_NonSpender": [)" + bottom + "] }";
    }
    // Twice, with a store that takes its time and too few coins.
    void RunOutDuringCarnival() {
        // The first run_out is answered with the free continue, the second opens the dialog with
        // its paid offers and leaves it open. Callers must start their scripts from there. The
        // store's delay of 40 seconds is shorter than the minute or hour they let pass.
        Play(R"(
            settings {"local": {"store": {"outcome": "Defer", "deferredSeconds": 40}}}
            player 52
            menu
            carnival
            tap PassStart/Start
            menu
            coins 30
            tap Play
            run_out
            tap FreeOffer/Word
            tap FreeOffer/Gift
            run_out)");
    }
    static PKXProgressionHandler& Player() { return *PKXProgressionHandler::Instance(); }
    static int Moves() { return GameModeMatch3::Instance()->GetMovesRemaining(); }
    // The fraction is there on purpose: a cost of 10.9 is shown and charged as 10.
    static inline const std::string Top =
        R"({ "PurchaseType": "COINS", "PurchaseCost": 10.9, "MovesOffered": 4 })";
};

TEST_F(ContinueTest, WithoutATrackThePriceRisesToItsLastStepAndBringsBoosts) {
    Begin(Offers("", ""));
    // The coins are set to exactly the price, so a balance of 0 proves what was charged. The last
    // price appears twice to show that it does not rise further.
    for (const int price : {900, 1400, 1900, 1900}) {
        Play("run_out\ncoins " + std::to_string(price));
        const auto powerups = [] {
            const std::vector<Piece*> pieces = World::FindAll<Piece>();
            return std::count_if(pieces.begin(), pieces.end(),
                                 [](const Piece* piece) { return piece->IsPowerup(); });
        };
        // Counted after the moves have run out and before paying, so powerups already on the board
        // do not matter.
        const auto before = powerups();
        Play("tap PlayOn\nsteps 60");
        EXPECT_EQ(Player().GetNumCoins(), 0);
        EXPECT_EQ(Moves(), 5);
        // The prices 900, 1400, 1900 and 1900 bring 0, 1, 2 and 2 powerups.
        EXPECT_EQ(powerups() - before, (price - 900) / 500);
    }
}

TEST_F(ContinueTest, EveryCurrencyIsChargedAndTooLittleBuysNothing) {
    // The brackets make this a step with one offer in it. It promises 9 lives, more than fit, so
    // that the lives must end at their maximum.
    const auto offer = [](std::string type) {
        return R"([{ "PurchaseType": ")" + type +
               R"(", "PurchaseCost": 2, "MovesOffered": 7, "AdditionalRewards": [
            { "Type": "LivesReward", "Object": { "Quantity": 9 } }] }])";
    };
    const struct {
        std::string type;
        std::function<int()> balance;
    } cases[] = {{"COINS", [] { return Player().GetNumCoins(); }},
                 {"CASH", [] { return Player().GetNumGreenCash(); }},
                 {"TOKENS", [] { return Service<InventoryService>().GetSeasonCurrency(); }},
                 {"BOOSTS", [] { return Player().GetBoostCount(1); }}};
    Begin("");
    // Exactly the price of the one offer that asks for tokens.
    Service<InventoryService>().AddSeasonCurrency(SeasonCurrencyType{}, 2);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.type);
        // The offer is replaced while the level runs, so the next run_out already shows it in the
        // new currency.
        RemoteConfiguration::Apply(Json::Parse("{" + Offers(Top, offer(c.type)) + "}"));
        RunOutOfMoves(game);
        const int before = c.balance();
        game.Tap("CurrencyOffer/Buy");
        EXPECT_EQ(before - c.balance(), 2);
        EXPECT_EQ(Moves(), 7);
        EXPECT_EQ(Player().GetNumLives(), Player().GetMaxLives());
    }
    // The offer for boosts is still in force and costs 2, but there is now just one of kinds 2 and
    // 3. Touching it must change nothing, and the dialog must stay usable for the coin offer that
    // follows.
    Play("run_out\nboosts 2 1\nboosts 3 1\nsteps 60\ntouch CurrencyOffer/Buy\nsteps 30");
    EXPECT_EQ(Moves(), 0);
    const int coins = Player().GetNumCoins();
    game.Tap("PlayOn");
    EXPECT_EQ(coins - Player().GetNumCoins(), 10);
    EXPECT_EQ(Moves(), 4);
}

TEST_F(ContinueTest, ThePriceFollowsTheTrackToItsLastEntryForBeginners) {
    Begin(Offers(Top + R"(, { "PurchaseType": "COINS", "PurchaseCost": 50, "AdditionalRewards": [
                     { "Type": "PowerupReward", "Object": { "PowerupType": "HAMMER", "Quantity": 1 } }] })",
                 ""),
          7);
    // The third continue has no entry of its own and repeats the second, at 50. Having exactly the
    // price in hand each time shows that no other price was taken.
    for (const int price : {10, 50, 50}) {
        Play("run_out\ncoins " + std::to_string(price) + "\ntap PlayOn\nsteps 60");
        EXPECT_EQ(Player().GetNumCoins(), 0);
    }
}

TEST_F(ContinueTest, AnOfferThatWouldTakeFromThePlayerIsNotMade) {
    const std::string takesMoves = R"({ "PurchaseType": "COINS", "PurchaseCost": 50, "MovesOffered": -5 })",
                      takesCoins = R"({ "PurchaseType": "COINS", "PurchaseCost": 50, "AdditionalRewards": [
                          { "Type": "CoinsReward", "Object": { "Quantity": -500 } }] })";
    // Both bad offers sit in one step of the bottom track: one would take 5 moves away, the other
    // 500 coins. With both left out, the bottom offer vanishes while the top one stays at 10.
    Begin(Offers(Top, "[" + takesMoves + ", " + takesCoins + "]"));
    Play("run_out\nexpect PlayOn 10");
    EXPECT_FALSE(game.Sees("CurrencyOffer/Buy"));
    Play("tap PlayOn\nsteps 60");
    // The game's own price takes its place on top.
    RemoteConfiguration::Apply(Json::Parse("{" + Offers(takesMoves, "") + "}"));
    // The game's own prices run 900, 1400, 1900. One continue has been taken in this level, so the
    // second of them is due, even though the first was paid at a track's price.
    Play("run_out\nexpect PlayOn 1,400");
}

TEST_F(ContinueTest, AnOfferPromisesWhatItBrings) {
    Begin(Offers(R"({ "PurchaseType": "COINS", "PurchaseCost": 10, "MovesOffered": 5, "AdditionalRewards": [
                      { "Type": "InfiniteLivesReward", "Object": { "TimeSpan": { "Minute": 30 } } },
                      { "Type": "LivesReward", "Object": { "Quantity": 2 } }] })",
                 ""));
    // The offer brings 2 lives and 5 is the most he can have. With 2 lives it promises 2, with 4
    // it promises 1, and with 5 it does not mention lives.
    for (const int lives : {2, 4, 5}) {
        Play("lives " + std::to_string(lives));
        RunOutOfMoves(game);
        EXPECT_FALSE(game.Sees("InfiniteLivesRewardIcon")); // only the store's packs bring them
        if (lives < 5) {
            game.Expect("LivesRewardIcon/Amount", lives == 4 ? "1" : "2");
        } else {
            EXPECT_FALSE(game.Sees("LivesRewardIcon"));
        }
        Play("tap PlayOn\nsteps 60");
        EXPECT_EQ(Player().GetNumLives(), std::min(lives + 2, 5));
    }
}

TEST_F(ContinueTest, BackFromTheShopAnOfferIsWhatItWas) {
    Begin(R"("ContinueOffersConfig": { "Active": true,
        "TopTrack_NonSpender": [{ "PurchaseType": "COINS", "PurchaseCost": 9999, "AdditionalRewards": [
            { "Type": "LivesReward", "Object": { "Quantity": 1 } }] }],
        "TopTrack_Spender": [{ "PurchaseType": "COINS", "PurchaseCost": 10001 }] })");
    // He has 9000 coins and cannot pay 9999, so the tap leads to the shop. Buying there would put
    // him on the track for spenders, at 10,001, but the offer he left must return unchanged.
    Play("run_out\ntap PlayOn\ntap coins_2/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK\n"
         "expect MoreMoves/Coins 14,000\nexpect PlayOn 9,999");
    // One icon, not two: the reward is not added again when the dialog comes back.
    EXPECT_EQ(game.Wait("MoreMoves").GetComponentsInChildren<Common::RewardIcon>().size(), 1u);
}

TEST_F(ContinueTest, EachGroupShowsItsFirstProductThatCanBeBought) {
    Begin(R"("ContinueOffersConfig": { "Active": false },
             "ContinuePromoCarouselConfig": { "use_remote": true, "lives_threshold": 5, "nonpayer_level_min": 300,
                 "offer_groups": [{ "product_ids": ["bundle_snack", "coins_1", "bundle_party"] },
                                  { "product_ids": ["coins_1", "bundle_picnic"] }],
                 "offer_priority_order": ["bundle_party", "bundle_picnic"] })");
    RunOutOfMoves(game);
    const CarouselScrollRect& carousel = *World::Find<CarouselScrollRect>();
    const auto shown = [&] { return carousel.Pages()[size_t(carousel.CurrentPage())]->ProductID; };
    // The first group gives coins_1. The second lists coins_1 as well but gives bundle_picnic, so
    // no product appears twice. The picnic is shown first because the priority order names it and
    // not coins_1.
    ASSERT_EQ(carousel.Pages().size(), 2u);
    EXPECT_EQ(shown(), "bundle_picnic");
    // It turns by itself, and both ways round under the finger.
    game.Steps(330);
    EXPECT_EQ(shown(), "coins_1");
    game.Steps(30);
    EXPECT_FALSE(game.CanTap("Pocket/Buy")); // the finger may have meant the one before
    game.Steps(30);
    EXPECT_TRUE(game.CanTap("Pocket/Buy"));
    MousePointer::PointAt(Sight::Middle(game.Wait("Pocket/Buy")));
    // Almost twice the 330 steps after which it had turned by itself.
    game.Steps(600);
    EXPECT_EQ(shown(), "coins_1"); // it stays under the mouse
    MousePointer::PointAt({});
    Play("swipe MoreMoves/Offers right\nsteps 30");
    EXPECT_EQ(shown(), "bundle_picnic");
    Play("swipe MoreMoves/Offers right\nsteps 30");
    // Just 30 steps after a swipe the button works, whereas after the carousel turned by itself it
    // was still locked at that point.
    EXPECT_TRUE(game.CanTap("Pocket/Buy")); // he knows what he turns to

    Play("tap Pocket/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK\nlevel");
    EXPECT_EQ(Moves(), 5);
    // The pack adds 1000 coins to the 9000 from Begin, along with the 5 moves.
    EXPECT_EQ(Player().GetNumCoins(), 10000);
    EXPECT_EQ(GameModeMatch3::Instance()->IAPRetryCount, 1);
    // A continue bought in the store does not raise the price in coins, which is still at its
    // first step.
    Play("run_out\nexpect PlayOn 900");
}

// The store may answer when he has given up, in a later run, or as he wins without them.
TEST_F(ContinueTest, MovesThatNoLevelCouldTakeGoOnWithTheNextOne) {
    Begin("");
    Play("settings {\"local\": {\"store\": {\"outcome\": \"Defer\", \"deferredSeconds\": 40}}}\nrun_out");
    const struct {
        std::string end, moves;
    } cases[] = {{"tap MoreMoves/Close\ntap TryAgain/Close\nmenu\npass 1m\ntap PurchaseComplete/OK", "5"},
                 {"kill 1h\ntap PurchaseComplete/OK", "8"},
                 {"tap PlayOn\nwin\npass 1m\ntap PurchaseComplete/OK\ntap LevelComplete/Continue", "8"}};
    // Each round orders a pack whose approval comes late, ends the level in its own way and starts
    // another. It finishes with the dialog open, which the next round needs for its first tap.
    for (const auto& [end, moves] : cases) {
        SCOPED_TRACE(end);
        Play("tap StoreOffer/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseDeferred/OK\n" + end +
             "\nmenu\ntap Play\nlevel");
        // Brings the counter to exactly 1 whatever it was: with 20 moves left, it adds -19. The
        // next move is then the last, and the waiting moves must appear instead of the dialog.
        GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
        Play("move\nexpect Hud/Moves " + moves + "\nrun_out\nexpect PlayOn 900");
    }
    // The game ends suddenly before he has used any. Once he has, they are gone with the level.
    for (const std::string use : {"", "move\n", "tap Powerups/Hammer\naim\nlevel\n"}) {
        SCOPED_TRACE(use);
        Play("tap PlayOn\nexpect Hud/Moves 5\n" + use + "kill\nmenu\ntap Play\nlevel");
        GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
        // Unused moves come back as 5 in the new level. After a move or a hammer they count as
        // used, so the moves simply run out.
        Play(use.empty() ? "move\nexpect Hud/Moves 5\nrun_out" : "run_out");
    }
}

// A new player's start leads past the menu.
TEST_F(ContinueTest, MovesForTheFirstLevelOutlastTheRunToo) {
    // Without Begin the free continue is still to be had, and it is the source of the 5 moves that
    // must survive the kill.
    Play("run_out\ntap FreeOffer/Word\ntap FreeOffer/Gift\nexpect Hud/Moves 5\nkill\nlevel");
    GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
    Play("move\nexpect Hud/Moves 5");
}

// The parameter is the piece of script between ordering the pass and returning to the menu, so it
// decides when the game ends relative to the store's answer.
class MovesOfThePass : public ContinueTest, public testing::WithParamInterface<const char*> {};

TEST_P(MovesOfThePass, OutlastTheRunToo) {
    game.Allow("no organizer was found"); // the next start does not know the carnival
    // The order starts from the open dialog, where too few coins make PlayOn lead to the shop with
    // the pass.
    RunOutDuringCarnival();
    Play(std::string(R"(
        tap PlayOn
        tap PromoShop/More
        tap MovesPassItem/Buy
        tap PremiumPass/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseDeferred/OK
        )") +
         GetParam() + "\nmenu\ntap Play\nlevel");
    GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
    Play("move\nexpect Hud/Moves 5");
}

// The game ends before the store has answered, or before he has gone on with them.
INSTANTIATE_TEST_SUITE_P(, MovesOfThePass,
                         testing::Values("kill 1h\ntap PurchaseComplete/OK",
                                         "pass 1m\nwait PremiumPass/Continue\nkill"));

// He need not do without his tools.
TEST_F(ContinueTest, MovesMayComeJustAfterTheLastOne) {
    Begin("");
    GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
    // The 5 moves are added with no step in between, right after the counter has reached 0. The
    // tap on the hammer's shop must then still work, which it would not if the level were already
    // ending.
    Play("move");
    EXPECT_EQ(Moves(), 0);
    GameModeMatch3::Instance()->AddMovesRemaining(5);
    Play("tap Powerups/Hammer/Buy");
}

// The store approves a pack with more moves, and the level goes on with those.
TEST_F(ContinueTest, MovesOfThePassThatHeHasNotYetTakenWaitForTheNextTime) {
    RunOutDuringCarnival();
    // The pack is ordered while the store defers, the pass after it has been told to confirm at
    // once. So the pass is paid first, but the pack's approval arrives while Continue is still
    // untouched and closes the pass.
    Play(R"(
        tap StoreOffer/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseDeferred/OK
        settings {"local": {"store": {"outcome": "Confirm"}}}
        tap PlayOn
        tap PromoShop/More
        tap MovesPassItem/Buy
        tap PremiumPass/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        wait PremiumPass/Continue
        pass 1m
        gone PremiumPass
        expect Hud/Moves 5
        tap PurchaseComplete/OK
        steps 60)");
    // The 5 moves on show come from the pack. Those of the pass must follow when these are used
    // up.
    GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
    Play("move\nexpect Hud/Moves 5");
}

// The shop's brings fewer of them, and he looks at that one when the store approves his.
TEST_F(ContinueTest, ThePassBringsTheMovesWithWhichItWasOrdered) {
    RunOutDuringCarnival();
    // The film gives a first continue, so a second run_out is needed to reach the carousel. The
    // pass is ordered from its offer there, but it is the shop's entry that is open when the
    // approval comes.
    Play(R"(
        tap AdOffer/Buy
        tap HouseFilm/Close
        run_out
        swipe MoreMoves/Offers right
        steps 90
        tap PassOffer/Buy
        tap PremiumPass/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseDeferred/OK
        tap PremiumPass/Close
        tap PlayOn
        tap PromoShop/More
        tap MovesPassItem/Buy
        steps 60
        pass 1m
        tap PremiumPass/Continue
        expect Hud/Moves 5
        tap PurchaseComplete/OK
        steps 60)");
    // The level already went on with 5 moves after Continue. Once the last of them is used,
    // another 5 must be waiting.
    GameModeMatch3::Instance()->AddMovesRemaining(1 - Moves());
    Play("move\nexpect Hud/Moves 5");
}

TEST_F(ContinueTest, AStreakOutlivesAContinueAndIsNamedToWhoGivesUp) {
    // The streak has to be stored before Begin starts the game, so that the level is played with 2
    // wins behind it.
    DeviceStore::SetInt(Common::StatDescriptions::BONUS_WIN_STREAK, 2);
    Begin("", 31);
    Play("run_out\ntap MoreMoves/Close\nexpect MoreMoves/StreakOfSteps 2/5");
    // Called directly on the state, so no offer has to be tapped; the untouched 9000 coins show
    // that nothing was charged.
    World::Find<ShowShopEndGameState>()->DoFreeContinue();
    EXPECT_EQ(Moves(), 5);
    EXPECT_EQ(Player().GetNumCoins(), 9000);
    game.Steps(60);
    EXPECT_FALSE(game.Sees("Parcel"));
    // The win takes the streak from 2 to 3. Had the continue broken it, the count would have
    // started over.
    Play("win\nexpect BottomPanel 3/5");
}
