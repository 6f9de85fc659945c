/*
 * Plays with an example panel of small interface parts that is laid over the main menu, and checks
 * what the player would see. Each test starts from a fresh menu and panel, then taps or waits by
 * script and compares labels, scene objects and saved values.
 */
#include "common/Hud/CTAButton.h"
#include "common/Hud/CurrencyHUDViews.h"
#include "common/Hud/CurrencyUI.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Progression/InGameStats.h"
#include "engine/App/Links.h"
#include "engine/Assets/Assets.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Save/PKXProgressionHandler.h"
#include "tests/app/GameFixture.h"

using namespace Snorb;

namespace {

// The example lies over the main menu.
class SmallParts : public GameFixture {
protected:
    void SetUp() override {
        EnterMenu(game);
        parts = Instantiate(Assets::RequireTemplate("Examples/SmallParts"));
    }
    // The template must hold a T: the result is dereferenced unchecked.
    template <class T>
    T& Part() const {
        return *parts->GetComponentInChildren<T>();
    }

    SceneObject* parts = nullptr;
};

}

TEST_F(SmallParts, LabelsShowWhatThePlayerHas) {
    InGameStats::Instance()->StatsCache().Set("SCORE", 4200);
    game.Expect("SmallParts/Score", "4200");
    game.Expect("SmallParts/Stars", std::to_string(PKXProgressionHandler::Instance()->GetNumStars()));
    game.Expect("SmallParts/Currency", "1,000");
    // Spending is only shown here: the label drops to 1000 - 150 = 850 while the saved coins stay
    // at 1000.
    Part<CurrencyHUDView>().ShowAmountSpent(150);
    game.Expect("SmallParts/Currency", "850");
    EXPECT_EQ(PKXProgressionHandler::Instance()->GetNumCoins(), 1000);

    Part<PurchaseButtonDisplay>().SetText("Free");
    Part<PurchaseButtonDisplay>().SetIcon(nullptr);
    Play("expect SmallParts/Price Free\ngone SmallParts/Price/Icon\ntap SmallParts/Price");
    EXPECT_EQ(parts->FindChild("Price/Sparkles")->ChildCount(), 1);
}

TEST_F(SmallParts, APowerupWindsUpBeforeItShowsAndActs) {
    const SceneObject& powerup = *parts->FindChild("Powerup/Look/Script");
    game.Steps(30);
    EXPECT_FALSE(game.Sees("Powerup/Look"));
    Play("wait Powerup/Look\ngone Powerup/Windup");
    // It must not have turned while it was still hidden.
    EXPECT_EQ(powerup.LocalEulerAngles().z, 0);
    game.Until("it turns", [&] { return powerup.LocalEulerAngles().z != 0; });
}

TEST_F(SmallParts, ButtonsLeadWhereTheirActionsSay) {
    // Shared and captured by value, so the text lives as long as any listener that still holds it.
    const auto heard = std::make_shared<std::string>();
    Links::Opened().Add([heard](std::string link) { *heard += link; });
    CTAButton& call = Part<CTAButton>();
    call.AddOnClickListener([heard] { *heard += " called"; });
    Play("tap Ways/Link\ntap Ways/Call");
    call.RemoveAllListeners();
    // With its listeners gone this tap adds nothing, so "called" appears once below.
    game.Tap("Ways/Call");
    EXPECT_EQ(*heard, "https://example.org/ called");
    AllMainMenuCTAs::Instance()->ShowCTA(call, AllMainMenuCTAs::CTALocation::LEFT);
    EXPECT_EQ(call.Owner().Parent()->Name(), "LeftIcons");

    game.Tap("Ways/Page");
    EXPECT_EQ(MainMenuInputController::Instance()->GetCurrentPageName(), "CollectionPage");
    game.Tap("Ways/Prizes");
    // The prizes dialog must still close after the panel that opened it is gone.
    parts->Destroy();
    game.Tap("EventPrizes/Close");
}
