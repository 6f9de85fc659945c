/*
 * Checks that the fader covers the app and uncovers it again: behind a colour, behind a captured
 * picture, and by dissolving that picture over what comes next. The fixture loads the first scene
 * and keeps the overlay object, whose children hold the graphics. The tests call the static
 * functions of ScreenFader, step the world and read the state and the alpha. A step is a sixtieth
 * of a second, so a fade of 0.5 seconds takes 30 steps, and the tests go one or two further before
 * they expect its end.
 */
#include "common/Transitions/ScreenFader.h"

#include "common/Spare/Parts/FadeInAtStart.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/RawImage.h"
#include "engine/View/Drawing.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// The fader of the first scene.
class ScreenFaderTest : public testing::Test {
protected:
    ScreenFaderTest() {
        Scenes::Load("Boot", LoadMode::Single);
        World::Steps(3);
        _overlay = World::Find<ScreenFader>(true)->Owner().FindChild("Overlay");
    }
    float Alpha(const char* graphic) const {
        return _overlay->FindChild(graphic)->GetComponent<Graphic>()->Alpha();
    }
    // V: to be seen, H: hidden, > on its way to hidden, < on its way back.
    static char State() {
        // The order here must match the letters in the string below, because the index of the
        // first true entry picks the letter. If no entry is true the index is 4, which gives the
        // closing zero of the string and matches none of the letters.
        const bool states[] = {ScreenFader::IsApplicationVisible(), ScreenFader::IsApplicationHidden(),
                               ScreenFader::IsApplicationFadingOut(), ScreenFader::IsApplicationFadingIn()};
        EXPECT_EQ(std::count(std::begin(states), std::end(states), true), 1);
        return "VH><"[std::find(std::begin(states), std::end(states), true) - std::begin(states)];
    }

    Ref<SceneObject> _overlay;
};

}

// Uses no fixture, so no scene with a fader is loaded: the static calls must then do nothing and
// report a visible app.
TEST(ScreenFader, WithoutOneNothingIsHidden) {
    ScreenFader::FadeOutApplication_Coloured({});
    EXPECT_TRUE(ScreenFader::IsApplicationVisible());
    EXPECT_FALSE(ScreenFader::IsApplicationHidden() || ScreenFader::IsApplicationFadingOut() ||
                 ScreenFader::IsApplicationFadingIn());
}

TEST_F(ScreenFaderTest, HidesBehindAColourAndShowsAgain) {
    EXPECT_EQ(State(), 'V');
    EXPECT_FALSE(_overlay->IsActive());
    ScreenFader::FadeOutApplication_Coloured({1, 0, 0, 0.3f}, 0.5f);
    EXPECT_TRUE(_overlay->IsActive());
    World::Steps(15);
    EXPECT_EQ(State(), '>');
    // Halfway the alpha is 0.5, not 0.15: the 0.3 in the given colour does not limit how far the
    // overlay covers.
    EXPECT_NEAR(Alpha("Colour"), 0.5f, 0.01f);
    World::Steps(16);
    EXPECT_EQ(State(), 'H');
    World::Steps(5);
    ScreenFader::FadeInApplication(0); // takes a second
    World::Steps(30);
    EXPECT_EQ(State(), '<');
    World::Steps(31);
    EXPECT_EQ(State(), 'V');
    EXPECT_FALSE(_overlay->IsActive());
}

TEST_F(ScreenFaderTest, HidesBehindAPictureOfItself) {
    const RawImage* screenshot = _overlay->FindChild("Screenshot")->GetComponent<RawImage>();
    ScreenFader::FadeOutApplication_ScreenCaptured(0.5f);
    EXPECT_EQ(State(), '>');
    // The fade counts as begun at once, but the picture is only there after the next step. Until
    // then nothing may be drawn from it, and the alpha starts at 0 once it has come.
    EXPECT_EQ(screenshot->GetTexture(), nullptr);
    World::Step();
    EXPECT_NE(screenshot->GetTexture(), nullptr);
    EXPECT_EQ(Alpha("Screenshot"), 0);
    World::Steps(31);
    EXPECT_EQ(State(), 'H');
    ScreenFader::FadeInApplication(0.1f);
    World::Steps(8);
    EXPECT_EQ(State(), 'V');
    EXPECT_EQ(screenshot->GetTexture(), nullptr); // its memory is free

    // The fade in is asked for before a step has passed, so before the picture has been taken. The
    // late picture must not hide the app again.
    ScreenFader::FadeOutApplication_ScreenCaptured();
    ScreenFader::FadeInApplication(0.1f); // thought better of it
    World::Steps(8);
    EXPECT_EQ(State(), 'V');
}

TEST_F(ScreenFaderTest, TheNextScreenComesThroughAPictureOfTheLast) {
    const RawImage* screenshot = _overlay->FindChild("Screenshot")->GetComponent<RawImage>();
    ScreenFader::Dissolve(0.5f);
    EXPECT_NE(screenshot->GetTexture(), nullptr); // as it was when it was called
    EXPECT_EQ(Alpha("Screenshot"), 1);
    World::Steps(16);
    EXPECT_NEAR(Alpha("Screenshot"), 0.5f, 0.04f);
    World::Steps(16);
    EXPECT_EQ(State(), 'V');

    ScreenFader::FadeOutApplication_Coloured({}, 0.1f);
    ScreenFader::Dissolve(0.1f); // what is hidden stays so
    // Both last 6 steps, so 8 steps would be enough for a dissolve to have wrongly shown the app.
    World::Steps(8);
    EXPECT_EQ(State(), 'H');
}

TEST_F(ScreenFaderTest, ThePictureStaysUntilTheNextScreenIsWholeButNotForLong) {
    Drawing::Start({.width = 108, .height = 192, .surface = Window::Surface::Software});
    Drawing::SetWatched(true);
    ScreenFader::Dissolve(0.5f);
    Drawing::SetSkipped(true); // so nothing more is loaded
    // The dissolve alone would be over after 30 steps. At 60 the picture still covers fully,
    // because it waits for the next screen; by 160 it has given up waiting and faded.
    World::Steps(60);
    EXPECT_EQ(Alpha("Screenshot"), 1);
    World::Steps(100);
    EXPECT_EQ(State(), 'V');
}

TEST_F(ScreenFaderTest, ASceneCanShowTheAppWhenItStarts) {
    ScreenFader::FadeOutApplication_Coloured({}, 0.1f);
    World::Steps(8);
    EXPECT_EQ(State(), 'H');
    SceneObject::Create("scene")->AddComponent<FadeInAtStart>();
    World::Step();
    EXPECT_EQ(State(), '<');
}
