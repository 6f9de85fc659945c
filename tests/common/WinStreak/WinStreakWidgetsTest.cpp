/*
 * Checks the win streak widgets by building them from their asset templates and reading back what
 * bar, texts and child objects show. A test writes a streak to DeviceStore, sets the widget up
 * with one of its Init methods and then steps the world through the animation. For the view after
 * a level, EndLevel must run before InitFromGame, because it creates the manager and gives it the
 * result. The fixture remembers the last widget made in bar, and the reading helpers look there.
 */
#include "common/Progression/WinStreakManager.h"
#include "common/WinStreak/WinStreakAlternateProgressBarUI.h"
#include "common/WinStreak/WinStreakCTAButton.h"
#include "common/WinStreak/WinStreakDescriptionDialogs.h"
#include "common/WinStreak/WinStreakProgressBarUI.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Slider.h"
#include "tests/common/Progression/ProgressionFixture.h"
#include "tests/engine/UI/Finger.h"

// A manager without side effects: bonuses do nothing, the alternate system is off, and a
// celebration is only counted so that a test can ask how often it came.
class NotedStreak : public WinStreakManager {
    DESCRIBED(NotedStreak, WinStreakManager)
public:
    bool UseAlternateSystem() override { return false; }
    void GiveStreakBonus() override {}
    void DoDelayedStreakBonus() override {}
    void CelebrateInGameStreakMax(SceneObject*, float) override { celebrations++; }
    int celebrations = 0;

protected:
    // Each new level registers itself on creation, before EndLevel calls SetWinStreak on it.
    void OnCreated() override { SetInstance(); }
};
DESCRIBE(NotedStreak) {}

namespace {

class WinStreakWidgets : public ProgressionFixture {
protected:
    // A level that begins with this streak and ends.
    NotedStreak& EndLevel(int streak, bool didWin) {
        // The old streak is stored and cached before SetWinStreak changes it. That is how a bar
        // can still show 2/3 after a lost level and then fall to 0/3.
        DeviceStore::SetInt(StatDescriptions::BONUS_WIN_STREAK, streak);
        store->SetAndCacheWinStreaks();
        NotedStreak* level = SceneObject::Create("Level")->AddComponent<NotedStreak>();
        level->SetWinStreak(didWin);
        return *level;
    }
    // T has to sit on the root object of the template, since the component found there is
    // dereferenced at once.
    template <class T>
    T& MakeBar(const char* name) {
        SceneObject* screen = SceneObject::Create("Screen");
        screen->AddComponent<Canvas>();
        bar = Instantiate(*Assets::Template(name), CopyOptions{.parent = screen});
        return *bar->GetComponent<T>();
    }
    // What bar and text say, and which child of that part is seen: "0.67 2/3 Gift2".
    std::string Shown(const char* text, const char* part) const {
        std::string all = Format("{0:F2} {1}", bar->FindChild("Bar")->GetComponent<Slider>()->Share(),
                                 bar->FindChild(text)->GetComponent<Text>()->GetText());
        // Adds every active child, so two pictures seen at the same time give two names and fail
        // the comparison.
        for (const SceneObject* child : bar->FindChild(part)->Children()) {
            if (child->ActiveSelf()) all += " " + child->Name();
        }
        return all;
    }
    // The number of the step that has the marker.
    std::string MarkedStep() const {
        // A step counts as marked when something hangs below its Behind object; the first such
        // step is the answer.
        for (const SceneObject* step : bar->FindChild("Steps")->Children()) {
            if (step->FindChild("Behind")->ChildCount() > 0) return step->Name();
        }
        return "none";
    }
    Ref<SceneObject> bar;
};

}

TEST_F(WinStreakWidgets, TheGiftGrowsAndIsLost) {
    auto& gift = MakeBar<WinStreakProgressBarUI>("WinStreak/GiftBar");
    DeviceStore::SetInt(StatDescriptions::BONUS_WIN_STREAK, 5);
    store->isStreakLocked = true;
    // While the streak is locked, setting up must leave the bar as it was, even though 5 is
    // already stored.
    const std::string before = Shown("Bar/Text", "Gifts");
    gift.InitFromMainMenu(true, nullptr, true);
    EXPECT_EQ(Shown("Bar/Text", "Gifts"), before);
    store->isStreakLocked = false;
    gift.InitFromMainMenu(true, nullptr, true);
    // A streak of 5 is capped at the 3 the bar can show, so the share is 1.00.
    EXPECT_EQ(Shown("Bar/Text", "Gifts"), "1.00 3/3 Gift3");

    EndLevel(2, false);
    gift.InitFromGame(false, false, nullptr, false);
    EXPECT_EQ(Shown("Bar/Text", "Gifts"), "0.67 2/3 Gift2");
    gift.UpdateProgressBar();
    // After 15 steps the bar is halfway down, from 0.67 to 0.33, while text and picture still show
    // the old streak. They change once the fall is over, which 35 steps cover.
    World::Steps(15);
    EXPECT_EQ(Shown("Bar/Text", "Gifts"), "0.33 2/3 Gift2");
    World::Steps(20);
    EXPECT_EQ(Shown("Bar/Text", "Gifts"), "0.00 0/3 Gift0");

    // With no pictures left the maximum is 0 as well, and the share must come out as 0.00 rather
    // than as a division by zero.
    for (SceneObject* picture : bar->FindChild("Gifts")->Children()) picture->Destroy();
    gift.InitFromMainMenu(true, nullptr, true);
    EXPECT_EQ(Shown("Bar/Text", "Gifts"), "0.00 0/0");
}

TEST_F(WinStreakWidgets, TheMarkerWalksTheSteps) {
    auto& steps = MakeBar<WinStreakAlternateProgressBarUI>("WinStreak/StepBar");
    steps.InitFromMainMenu(false, nullptr, true);
    EXPECT_TRUE(bar->FindChild("NoStreak")->ActiveSelf());
    EXPECT_EQ(MarkedStep(), "none");
    DeviceStore::SetInt(StatDescriptions::BONUS_WIN_STREAK, 3);
    steps.InitFromMainMenu(false, nullptr, true);
    EXPECT_FALSE(bar->FindChild("NoStreak")->ActiveSelf());
    EXPECT_EQ(MarkedStep(), "Step3");

    // The win turns 4 into 5, which fills the bar, lights the glow and celebrates exactly once.
    NotedStreak& won = EndLevel(4, true);
    steps.InitFromGame(true, false, nullptr, false);
    EXPECT_EQ(MarkedStep(), "Step3"); // until the bar has filled
    steps.UpdateProgressBar();
    World::Steps(35);
    EXPECT_EQ(MarkedStep(), "Step5");
    EXPECT_EQ(bar->FindChild("Text")->GetComponent<Text>()->GetText(), "5/5");
    EXPECT_TRUE(bar->FindChild("Multiplier/Glow")->ActiveSelf());
    EXPECT_EQ(won.celebrations, 1);

    // After a loss a separate marker stands at the x of the step that was lost, here Step3, and
    // the NoStreak part stays hidden.
    EndLevel(3, false);
    steps.InitFromGame(false, false, nullptr, false);
    EXPECT_TRUE(bar->FindChild("Loss/Marker")->ActiveSelf());
    EXPECT_FLOAT_EQ(bar->FindChild("Loss/Marker")->Position().x, bar->FindChild("Steps/Step3")->Position().x);
    EXPECT_FALSE(bar->FindChild("NoStreak")->ActiveSelf());
}

TEST_F(WinStreakWidgets, TheDescriptionTakesThePlaceOfTheDialog) {
    auto& gift = MakeBar<WinStreakProgressBarUI>("WinStreak/GiftBar");
    CanvasGroup* below = SceneObject::Create("Dialog")->AddComponent<CanvasGroup>();
    DeviceStore::SetInt(StatDescriptions::BONUS_WIN_STREAK, 2);
    gift.InitFromMainMenu(true, below, true);
    TapOn("Info");
    const SceneObject& description = World::Find<WinStreakDescriptionDialog>()->Owner();
    // The dialog below is made invisible and deaf to touches while the description is open;
    // closing that must restore both.
    EXPECT_TRUE(below->Alpha() == 0 && !below->BlocksTouches());
    EXPECT_FALSE(description.FindChild("Panel/Gifts/One")->ActiveSelf());
    EXPECT_TRUE(description.FindChild("Panel/Gifts/Two")->ActiveSelf());
    TapOn("Panel/Play");
    EXPECT_FALSE(description.ActiveSelf());
    EXPECT_TRUE(below->Alpha() == 1 && below->IsInteractable());
}

TEST_F(WinStreakWidgets, TheButtonCountsOneUpAfterAWin) {
    auto& button = MakeBar<WinStreakCTAButton>("WinStreak/Button");
    DeviceStore::SetInt(StatDescriptions::TOTAL_WIN_STREAK, 1000);
    const auto text = [this](const char* name) {
        return bar->FindChild(name)->GetComponent<Text>()->GetText();
    };
    int opened = 0;
    button.Init(true, [&] { opened++; });
    // Both texts start one below the total: "999" and "999" joined give "999999".
    EXPECT_EQ(text("Score") + text("Fading"), "999999");
    button.Animate();
    World::Steps(30);
    EXPECT_EQ(text("Score"), "1,000");
    EXPECT_TRUE(bar->FindChild("Fading")->ActiveSelf());
    World::Steps(40);
    EXPECT_FALSE(bar->FindChild("Fading")->ActiveSelf());
    // The count has already been shown, so a second Animate must not bring the fading number back.
    button.Animate();
    World::Steps(3);
    EXPECT_FALSE(bar->FindChild("Fading")->ActiveSelf());
    TapOn(bar->Name());
    EXPECT_EQ(opened, 1);
    button.Init(false, {});
    EXPECT_EQ(text("Score"), "1,000");
}

TEST_F(WinStreakWidgets, TheButtonMayBeSetUpUnderAnInactiveParent) {
    DeviceStore::SetInt(StatDescriptions::TOTAL_WIN_STREAK, 5);
    SceneObject* parent = SceneObject::Create("Hidden");
    parent->SetActive(false);
    auto* button = Instantiate(*Assets::Template<WinStreakCTAButton>("WinStreak/Button"), parent);
    button->Init(true, {});
    // Animate is called while the button is inactive in the scene; the total must still be there
    // after the parent is switched on.
    button->Animate();
    parent->SetActive(true);
    World::Steps(30);
    EXPECT_EQ(button->Owner().FindChild("Score")->GetComponent<Text>()->GetText(), "5");
}
