/*
 * Checks the loading screen's bar, step texts and download meter by reading what its Text and
 * Image parts show. Show() puts up a new screen and keeps it in _screen, TextOf() reads a label by
 * its path, and World::Steps() gives the bar and the texts time to move. The target that the bar
 * runs after is static, so it does not belong to a single screen.
 */
#include "common/Loading/LoadingScreenUI.h"

#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// The game's own screen, with simple steps.
class LoadingScreenUITest : public testing::Test {
protected:
    LoadingScreenUI& Show() {
        _screen = Instantiate(*Assets::Template("Loading/LoadingScreen"));
        return *_screen->GetComponent<LoadingScreenUI>();
    }
    std::string TextOf(const char* path) const {
        return _screen->FindChild(path)->GetComponent<Text>()->GetText();
    }
    std::string Amount() const { return TextOf("Progress/Bar/Amount"); }

    Ref<SceneObject> _screen;
};

LoadingScreenUI::LoadingStep Step(int progress, const char* text = "Loading/step_7") {
    return {progress, LocalisedText(std::string_view(text)), false};
}

}

TEST_F(LoadingScreenUITest, TheBarRunsAfterTheStepsThatAreDone) {
    LoadingScreenUI& screen = Show();
    EXPECT_EQ(Amount(), "0/100");
    screen.ShowLoadingProgress(Step(40));
    World::Steps(8);
    // Eight steps of a sixtieth of a second make 20; the twelve after that would bring 30 more,
    // but the bar stops at the target of 40.
    EXPECT_EQ(Amount(), "20/100"); // 150 a second
    World::Steps(12);
    EXPECT_EQ(Amount(), "40/100");
    EXPECT_FLOAT_EQ(_screen->FindChild("Progress/Bar/Fill")->GetComponent<Image>()->FillAmount(), 0.4f);
    screen.ShowLoadingProgress(Step(30), true);
    EXPECT_EQ(LoadingScreenUI::TargetLoadingAmount(), 40); // counts when it has ended
    screen.StartLoadingStep(99);
    screen.FinishParallelLoadingStep(-1);
    EXPECT_EQ(LoadingScreenUI::TargetLoadingAmount(), 42);
    // 42 and 80 would make 122; the target ends at 100.
    screen.ShowLoadingProgress(Step(80));
    EXPECT_EQ(LoadingScreenUI::TargetLoadingAmount(), 100);
}

TEST_F(LoadingScreenUITest, TheNextViewGoesOnWhereTheLastOneStood) {
    Show().ShowLoadingProgress(Step(40, "Loading/step_6"));
    const Ref<LoadingScreenUI> first = LoadingScreenUI::Instance();
    LoadingScreenUI& second = Show();
    // The new screen takes the place of the first, whose Ref turns null, and it shows the 40
    // without a single step for the bar to run.
    EXPECT_EQ(first, nullptr);
    EXPECT_EQ(LoadingScreenUI::Instance(), &second);
    EXPECT_EQ(Amount(), "40/100");
    EXPECT_EQ(TextOf("Progress/Step"), LocalisedText("Loading", "step_6").Text());
}

TEST_F(LoadingScreenUITest, EachTextStaysForAMomentAndTheLastSceneFillsTheBar) {
    LoadingScreenUI& screen = Show();
    screen.ShowLoadingProgress(Step(30, "Loading/step_7"));
    screen.ShowLoadingProgress(Step(30, "Loading/step_6"));
    screen.LoadingComplete("Area");
    screen.LoadingComplete("MainMenuScene");
    // Both texts were asked for in the same frame; the second waits until the first has had its
    // time, which ends between 5 and 19 steps.
    World::Steps(5);
    EXPECT_EQ(TextOf("Progress/Step"), LocalisedText("Loading", "step_7").Text());
    World::Steps(14);
    EXPECT_EQ(TextOf("Progress/Step"), LocalisedText("Loading", "step_6").Text());
    EXPECT_NE(Amount(), "100/100");
    World::Steps(10);
    EXPECT_EQ(Amount(), "100/100");
}

TEST_F(LoadingScreenUITest, DownloadsHaveTheirOwnMeter) {
    LoadingScreenUI& screen = Show();
    screen.ShowDownloadProgress(1.5f, 12);
    EXPECT_EQ(TextOf("Download/Bar/Amount"), "1.5/12.00MB");
    EXPECT_FALSE(_screen->FindChild("Progress")->IsActive());
    screen.DownloadComplete(false);
    // The progress bar comes back after a pause: not yet after 2 steps, but after 8.
    World::Steps(2);
    EXPECT_FALSE(_screen->FindChild("Progress")->IsActive());
    World::Steps(6);
    EXPECT_TRUE(_screen->FindChild("Progress")->IsActive());
    EXPECT_FALSE(_screen->FindChild("Download")->IsActive());
}
