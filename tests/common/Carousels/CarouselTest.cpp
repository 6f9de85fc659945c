/*
 * Plays the offer carousel in a menu the way a player would: a test template is added to the
 * assets, instantiated, and then bought from by a script of taps. The first test follows a queue
 * of pages from what is skipped at the start to what is left after each sale. The second works on
 * templates directly and looks at the warning for an empty carousel, the copying of a page's state
 * and the removal of a button with nothing to restore.
 */
#include "common/Carousels/CarouselScrollRect.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Purchases/IAPShopItem.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

using CarouselTest = GameFixture;

TEST_F(CarouselTest, AQueueSkipsWhatIsSoldOutAndASaleLeavesNoGap) {
    // With coins_1 owned, Sold is passed over and Single and Group fill the two pages that
    // _maxCarouselPages allows, so TooMany stays out. Group holds one owned and one unowned
    // product, which is enough to keep it in.
    Assets::AddFile("templates/Test/Queue.json",
                    R"({ "name": "Queue", "components": { "Canvas": { "sortingOrder": 800 } }, "children": [
        { "template": "Offers/Carousel", "rect": { "anchor": "center" },
          "replace": { "CarouselScrollRect": "CarouselScrollRect_Instantiated" },
          "set": { "_carouselIsOneTimePurchase": true, "_maxCarouselPages": 2, "_timeToAutoScroll": 100,
                   "_pageQueue": ["Sold", "Single", "Group", "TooMany"] } },
        { "name": "Blanks", "active": false, "children": [
            { "name": "Sold", "template": "Offers/Product", "set": { "ProductID": "coins_1" } },
            { "name": "Single", "template": "Offers/Product", "set": { "ProductID": "coins_2" } },
            { "name": "Group", "rect": {}, "components": { "MultiIAPShopItem": { "_shopItems": ["Gone", "Left"] } }, "children": [
                { "name": "Gone", "template": "Offers/Product", "set": { "ProductID": "coins_1" } },
                { "name": "Left", "template": "Offers/Product", "set": { "ProductID": "coins_3" } }] },
            { "name": "TooMany", "template": "Offers/Product", "set": { "ProductID": "coins_4" } }] }] })");
    EnterMenu(game, 5);
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // Comes before the carousel is made, so that Sold and Gone count as bought from the start.
    player.AddOneTimePurchase("coins_1");
    auto& carousel = *Instantiate(Assets::RequireTemplate("Test/Queue"))
                          ->GetComponentInChildren<CarouselScrollRect_Instantiated>();
    int sales = 0;
    // The counter goes up once for a finished purchase, which lets the test tell a sale from a
    // mere tap.
    carousel.Initialize([&] { carousel.PauseDuringPurchases([&] { sales++; }); });
    ASSERT_EQ(carousel.Pages().size(), 2u);

    Play("expect Single Purse of Coins\ntap Single/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK");
    EXPECT_EQ(sales, 1);
    EXPECT_TRUE(player.GetOneTimePurchasesHashSet().contains("coins_2"));
    // The sold page goes and Group remains; TooMany does not move up into the free place.
    EXPECT_EQ(carousel.Pages().size(), 1u);
    Play("gone Group/Gone\ntap Left/Buy\ntap PurchaseSheet/Confirm\ntap PurchaseComplete/OK");
    EXPECT_EQ(sales, 2);
}

TEST_F(CarouselTest, OneWithoutPagesWarnsAndACopiedPageTakesOverFromItsModel) {
    EnterMenu(game, 5);
    auto& carousel = *Instantiate(*Assets::Template<CarouselScrollRect>("Offers/Carousel"));
    const LogCapture warnings;
    carousel.ValidateCarouselItems();
    EXPECT_TRUE(warnings.Has(Format(
        "[CarouselScrollRect] There are not enough pages for a carousel on {0}, it should be disabled.",
        carousel.Name())));

    const IAPShopItemBase& blank = *Assets::Template<IAPShopItemBase>("Offers/Product");
    IAPShopItemBase &model = *Instantiate(blank), &copy = *Instantiate(blank);
    model.SetProductActive(false);
    copy.CopyInternalsFrom(&model);
    EXPECT_FALSE(copy.IsProductActive());

    const Ref<SceneObject> restore = SceneObject::Create("Restore"); // nothing that is sold can be restored
    restore->AddComponent<IAPRestorePurchasesButton>();
    // The Ref compares equal to null because adding the component has destroyed the object,
    // without a world step in between.
    EXPECT_EQ(restore, nullptr);
}
