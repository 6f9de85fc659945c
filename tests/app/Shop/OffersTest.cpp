/*
 * Checks what the shop sells and what its buyers and visitors receive: promotions, event sales,
 * the limited time store, the gift for early players and the survey. Many tests feed a remote
 * configuration as JSON and initialize the promotions again, since a new configuration is taken in
 * only by that call. Purchases then run through the practice store's sheet by scripted orders,
 * with kills, restarts and jumps in time between the steps. The results are read from the player's
 * balances, from the services and from the screen.
 */
#include "app/Shop/Campaigns/CampaignButtons.h"
#include "app/Shop/PreRegService.h"
#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Events/Offers/EventPurchases.h"
#include "common/Events/Offers/IAPEventStepData.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Purchases/IAPManager.h"
#include "common/RemoteConfig/RemoteConfiguration.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "player/Consent/LocaleUtility.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Shop/LimitedTimeStoreService.h"
#include "player/Shop/PKXIAPManager.h"
#include "player/Shop/PlayerSurveyService.h"
#include "player/Shop/PromoService.h"
#include "player/Signals/Signals.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

class OffersTest : public GameFixture {
protected:
    static int Coins() { return PKXProgressionHandler::Instance()->GetNumCoins(); }
    // "A,B*,C," where B is claimed.
    static std::string Offers() {
        std::string text;
        for (const SnorbOffer& offer : Service<LimitedTimeStoreService>().SnorbOffers().Offers)
            text += offer.CharacterName + (offer.Claimed ? "*," : ",");
        return text;
    }
};

}

TEST_F(OffersTest, APromotionIsBoughtThroughTheStoreAndRemembered) {
    EnterMenu(game);
    const std::string id = PromoService::InitialOfferId;
    // Noted before the purchase, to show at the end that neither buying nor an hour's absence
    // starts the promotion's time anew.
    const DateTime firstSeen = Service<PromoService>().GetPromoStartTime(id);
    const PromoConfigScriptableData promo = *Service<PromoService>().GetPromoConfig(id);
    EXPECT_EQ(promo.ExpireDuration(), TimeSpan::FromDays(3));

    const int coins = Coins();
    // The store answers only after a while, and until then it knows no product that could be
    // bought.
    game.Until("the store", [&] { return IAPManager::Instance()->GetProduct(promo.ProductID) != nullptr; });
    IAPManager::Instance()->PurchaseProduct(promo.ProductID, {}, {}, {});
    // The game is killed after the sheet has closed but before the thanks are confirmed. They have
    // to be shown again an hour later, and the 2000 coins must have been paid once, not twice.
    Play("tap PurchaseSheet/Confirm\ngone PurchaseSheet\nsteps 10\nkill 1h\ntap PurchaseComplete/OK");
    EXPECT_EQ(Coins() - coins, 2000);
    EXPECT_TRUE(Service<PromoService>().IsPromoPurchased(id));
    EXPECT_EQ(Service<PromoService>().GetPromoStartTime(id), firstSeen);
}

TEST_F(OffersTest, APromotionPaysWhatWasOrderedThoughItIsGoneByThen) {
    // The store is told to defer, so the order stays open after the player has confirmed it and
    // has been told to wait.
    Play(R"(settings {"local": {"store": {"outcome": "Defer"}}}
        player 40
        menu
        tap InitialOfferButton
        tap InitialOffer/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseDeferred/OK)");
    const int coins = Coins();
    // The offer is switched off and the products are built anew while the order is open. The
    // approval a minute later must still pay the 2000 coins that were ordered, whatever the
    // configuration says by then.
    RemoteConfiguration::Apply(
        Json::Parse(R"({"Promo_InitialOffer": {"_promoID": "Promo_InitialOffer", "_enabled": false}})"));
    PromoService::Initialize();
    dynamic_cast<PKXIAPManager&>(*IAPManager::Instance()).InitializeProductsFromRemote();
    Play("pass 1m\ntap PurchaseComplete/OK");
    EXPECT_EQ(Coins(), coins + 2000);
}

TEST_F(OffersTest, APromotionCanNotTakeTheProductsOfOthers) {
    EnterMenu(game);
    game.Allow("stays as it was");
    // Three attempts: a known promotion reaches for a coin pack, a new one reaches for the product
    // of another promotion, and a third names a product that does not exist.
    RemoteConfiguration::Apply(Json::Parse(
        R"({"Promo_InitialOffer": {"_promoID": "Promo_InitialOffer", "_productID": "coins_2"},
            "Promo_Copy": {"_promoID": "Promo_Copy", "_productID": "promo_no_ads"},
            "Promo_Misspelt": {"_promoID": "Promo_Misspelt", "_productID": "promo_ads", "_promoRewards": [{"RewardQuantity": 1}]}})"));
    PromoService::Initialize();
    // A promotion without a product of its own is left out altogether.
    EXPECT_EQ(Service<PromoService>().GetPromoConfig("Promo_Misspelt"), nullptr);
    dynamic_cast<PKXIAPManager&>(*IAPManager::Instance()).InitializeProductsFromRemote();
    game.Steps(120); // the store takes its time
    // The two contested products must still pay what they paid before: coins for the pack, and the
    // original promotion for the other.
    for (const auto& [product, payout] :
         {std::pair{"coins_2", "Coins"}, {"promo_no_ads", "Promo_NoAdsOffer"}})
        EXPECT_EQ(IAPManager::Instance()->GetProduct(product)->definition.payouts.front().subtype, payout);
}

TEST_F(OffersTest, WhatIsPaidForBringsWhatItPromises) {
    EnterMenu(game);
    game.Allow("stays as it was");
    // The first round sends an empty list of rewards, the second a single reward that can't be
    // matched to anything.
    for (const std::string rewards :
         {"", R"({"EventReward": "Custom", "CustomReward": "Snorbels-Misspelt"})"}) {
        RemoteConfiguration::Apply(Json::Parse(R"({"SeasonPassProductId": "coins_1", "Promo_InitialOffer": {
                                "_promoID": "Promo_InitialOffer", "_promoRewards": [)" +
                                               rewards + "]}}"));
        PromoService::Initialize();
        // The remote lists hold one reward at most, so finding more than one shows that the
        // packaged rewards were kept.
        EXPECT_GT(Service<PromoService>().GetPromoConfig(PromoService::InitialOfferId)->PromoRewards.size(),
                  1u)
            << rewards;
    }
    // The configuration also tried to sell the pass as coins_1, and the default product must have
    // stayed in place.
    EXPECT_EQ(SeasonPassService::SeasonPassProductId(), SeasonPassService::SeasonPassProductIdDefault);
}

// As in an event that goes on after an update, since the player has begun it.
TEST_F(OffersTest, WhatTheGameCanNotGiveIsNotSold) {
    EnterMenu(game);
    game.Until("the store", [] { return IAPManager::Instance()->GetProduct("picnic_1") != nullptr; });
    IAPEventStepData offer;
    offer.ProductID = "picnic_1";
    // A reward that the game has no means to hand out, attached to a product that the store does
    // know. So the refusal is due to the reward and not to a missing product.
    offer.StepRewards = {EventRewardParameter::Of(EventRewardType::ExtraMaxLives, 3)};
    bool isRefused = false;
    EventPurchases::Buy(offer, "", *IAPManager::Instance(), {}, [&] { isRefused = true; });
    EXPECT_TRUE(isRefused);
    game.Wait("PurchaseFailed/OK");
}

TEST_F(OffersTest, ASalesCashIsCreditedOnceAndASkinThatItOwesIsPresentedAfterIt) {
    // The 8 days bring the clock to a time at which the sale is on, so that its icon can be tapped
    // below.
    Play("player 40\nmenu\nrestart 8d\nmenu");
    const int cash = PKXProgressionHandler::Instance()->GetNumGreenCash();
    EventRewardParameter skin = EventRewardParameter::Of(EventRewardType::IdleSkin, 1);
    skin.IdleBusinessName = skin.IdleDecorationName = skin.IdleSkinName = "Parasol";
    // The skin is owed before anything is bought, so it is already waiting when the cash arrives.
    CustomRewardsHandler::SaveIdlePayout("PicnicSale", skin, "", "");
    Play("tap PicnicIcon\ntap Offer2/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK");
    // The owed skin is struck off once it has been presented, which makes this the sign to wait
    // for.
    game.Until("the skin is presented", [] { return !CustomRewardsHandler::HasIdlePayout("PicnicSale"); });
    Play("tap Tabs/Home\nmenu");
    game.Expect("Bar/Cash", ToText(cash + 1500, "N0"));
    // A second start must neither lose the 1500 nor credit them again.
    Play("kill\nmenu");
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumGreenCash(), cash + 1500);
}

TEST_F(OffersTest, AFreeDealsCashIsReportedLikeItsOtherRewards) {
    Play("player 40\nmenu\nrestart 5d\nmenu");
    const auto& deals = dynamic_cast<const IAPEventDataAsset&>(
        EventManager::FindOrganizer("TreasureEvent_EndlessDeals")->BaseEventData());
    // The packaged event data is changed in place, so that its first, free step gives cash and the
    // report can be checked for that currency.
    const_cast<IAPEventStepData&>(deals.IAPEventSteps()[0]).StepRewards = {
        EventRewardParameter::Of(EventRewardType::GreenCash, 5)};
    // Created before the deal is taken, since it has to be listening when the report is written.
    const LogCapture log;
    Play("tap DealsIcon\ntap Step0/Buy\ngone Step0");
    EXPECT_EQ(std::ranges::count_if(log.Lines(),
                                    [](const LogCapture::Line& line) {
                                        return line.text.find("currencyName: cash | source: homeScreen | "
                                                              "subsource: endlessDeals") != line.text.npos;
                                    }),
              1);
}

TEST_F(OffersTest, APromotionShowsByItsWindowOrByTheLevel) {
    EnterMenu(game, 20);
    // The clock stands on the first of January, and dates are written day first. A timed promotion
    // follows its window alone, so level 99 does not hold it back, while a start on the second is
    // still to come. An untimed one follows the level alone: the player is at 20, so 20 shows it
    // and 21 does not. Being disabled outweighs an open window.
    const std::pair<const char*, bool> cases[] = {
        {R"("_startTimeUTC": "01.01.2026 00:00:00", "_levelUnlock": 99)", true},
        {R"("_startTimeUTC": "01.01.2026 00:00:00", "_enabled": false)", false},
        {R"("_startTimeUTC": "02.01.2026 00:00:00")", false},
        {R"("_timed": false, "_levelUnlock": 20)", true},
        {R"("_timed": false, "_levelUnlock": 21)", false},
    };
    for (const auto& [members, canBeShown] : cases) {
        // It takes the place of the packaged one.
        RemoteConfiguration::Apply(Json::Parse(
            std::string(
                R"({"my_promo": {"_promoID": "Promo_CashExchange", "_hardCurrencyPurchasable": true, "_promoRewards": [{"RewardQuantity": 1}], )") +
            members + "}}"));
        PromoService::Initialize();
        EXPECT_EQ(Service<PromoService>().GetPromoConfig("Promo_CashExchange")->CanBeShown(), canBeShown)
            << members;
    }
}

TEST_F(OffersTest, AnOfferCountsDownToTheEndOfItsCampaign) {
    EnterMenu(game);
    RemoteConfiguration::Apply(Json::Parse(R"({"Promo_InitialOffer": {"_promoID": "Promo_InitialOffer",
        "_productID": "promo_initial_offer", "_startTimeUTC": "01.01.2026 00:00:00", "_endTimeUTC": "03.01.2026 00:00:00",
        "_expireDuration": "03:00:00:00", "_promoRewards": [{"RewardQuantity": 1}]}})"));
    PromoService::Initialize();
    // Two limits compete. Three days from the first look would reach into the fourth of January,
    // but the campaign closes on the third, and the earlier moment counts.
    EXPECT_EQ(World::Find<InitialOfferEnterButton>()->End(), DateTime(2026, 1, 3));
}

TEST_F(OffersTest, TheLimitedStoreKeepsItsOffersForFourHours) {
    EnterMenu(game);
    // Looks the offers up each time it is called, so the second call below works on whatever the
    // store holds at that moment.
    const auto claimFirst = [] {
        LimitedTimeStoreService& store = Service<LimitedTimeStoreService>();
        store.Claim(*Service<ResourceService>().GetCharacter(store.SnorbOffers().Offers.at(0).CharacterName));
    };
    claimFirst();
    const std::string offers = Offers();
    EXPECT_EQ(std::ranges::count(offers, ','), 3);
    EXPECT_EQ(std::ranges::count(offers, '*'), 1);
    // One hour short of the four, so the same three offers and the claim among them must come back
    // from the save.
    game.Restart(TimeSpan::FromHours(3));
    WaitForMenu(game);
    EXPECT_EQ(Offers(), offers);

    // A claim in the very moment in which the time is over still names what was bought.
    std::string claimed;
    Service<SignalBus>().On<LimitedTimeStoreUpdatedSignal>().Add(
        [&](const LimitedTimeStoreUpdatedSignal& signal) {
            if (signal.UpdatedOffer != nullptr) claimed = signal.UpdatedOffer->CharacterName + "*";
        });
    // Three hours have passed with the restart, and this one completes the four exactly.
    Clock::SetUtcNow(Clock::UtcNow().AddHours(1));
    claimFirst();
    // The old list begins with the claimed name and its star, so the signal must name that offer
    // and not the first of the new list.
    EXPECT_TRUE(!claimed.empty() && offers.starts_with(claimed));
    // The new offers start unclaimed, and their time runs for the full four hours again.
    EXPECT_EQ(Offers().find('*'), std::string::npos);
    EXPECT_EQ(Service<LimitedTimeStoreService>().GetRefreshTimeRemaining(), TimeSpan::FromHours(4));
}

TEST_F(OffersTest, TheEarlyPlayersGiftIsPaidOnce) {
    EnterMenu(game, 20);
    PreRegService& gift = Service<PreRegService>();
    // The gift exists, but it is not shown to a player of level 20. The claim below works on it
    // all the same.
    EXPECT_FALSE(gift.GetPreRegConfig().value().CanBeShown());
    // What comes while he looks at it changes nothing.
    RemoteConfiguration::Apply(
        Json::Parse(R"({"PreReg": {"_rewards": [{"EventReward": "Coins", "RewardQuantity": 200}]}})"));
    const int coins = Coins();
    gift.ClaimPreRegReward({});
    // A second claim must do nothing, so its callback fails the test if it is ever called.
    gift.ClaimPreRegReward([] { ADD_FAILURE(); });
    // The 500 are those of the gift as it was before the configuration lowered it to 200.
    EXPECT_EQ(Coins() - coins, 500);
    EXPECT_EQ(Service<InventoryService>().GetOwnedCharacterAmount("Earlybird", PlacementType::None), 1);
    EXPECT_FALSE(gift.GetPreRegConfig());
}

TEST_F(OffersTest, TheSurveyRunsInItsCountriesAndItsTeaserComesFirst) {
    EnterMenu(game, 20);
    PlayerSurveyService& survey = Service<PlayerSurveyService>();
    // The teaser asks for level 20 and the survey itself for 21, so a player of level 20 is
    // between the two.
    Json members =
        Json::Parse(R"({"PlayerSurvey_2": {"_enabled": true, "_teaserLevelUnlock": 20, "_levelUnlock": 21,
        "_startTimeUTC": "01.01.2026 00:00:00", "_endTimeUTC": "01.02.2026 00:00:00"}})");
    RemoteConfiguration::Apply(members);
    PlayerSurveyConfig config = survey.GetPlayerSurveyConfig().value();
    config.LocalesToShowIn = {LocaleUtility::GetCountryCode()};
    EXPECT_TRUE(config.CanTeaserBeShown());
    EXPECT_FALSE(config.CanBeShown());
    // Level and dates still fit, so only the country can be what hides the teaser now.
    config.LocalesToShowIn = {"XX"};
    EXPECT_FALSE(config.CanTeaserBeShown());

    // Having seen one of the two is noted apart from the other: true is marked here and false must
    // stay unseen.
    survey.SetPlayerSurveySeen(true);
    EXPECT_TRUE(survey.IsPlayerSurveySeen(true));
    EXPECT_FALSE(survey.IsPlayerSurveySeen(false));
}
