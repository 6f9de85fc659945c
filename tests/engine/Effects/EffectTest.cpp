/*
 * Runs particle effects and trails in a World, step by step, and checks how many particles fly,
 * where they are and when an effect counts as over. Make builds a template from snippets of JSON
 * and instantiates it, then World::Steps moves time on, and Places reads the positions back so
 * that flights can be compared. The last test repeats one flight with a window open and holds it
 * against a run that had none.
 */
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Effects/EffectRenderer.h"
#include "engine/Effects/ParticleEffect.h"
#include "engine/Effects/Trail.h"
#include "engine/Graphics/Painter.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/RenderTexture.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Effects : testing::Test {
    // Tests leave their objects to this, so that none of them lives on into the next test.
    void TearDown() override { World::Shutdown(); }

    // A copy of a template with these components and children.
    ParticleEffect* Make(const std::string& particles, const std::string& children = "",
                         SceneObject* parent = nullptr) {
        // The count starts at 0 again in each test, as gtest builds a new fixture for each, so the
        // names differ only within one test.
        const std::string name = "Test" + std::to_string(_made++);
        // The particles text is pasted between the braces of the component, so it has to be bare
        // members without braces of their own, while children are whole objects.
        Assets::AddFile("templates/" + name + ".json",
                        R"({ "name": "Effect", "components": { "EffectRenderer": {}, "ParticleEffect": {)" +
                            particles + "} }, \"children\": [" + children + "] }");
        return Instantiate(*Assets::Template(name), parent)->GetComponent<ParticleEffect>();
    }

    static std::vector<Vector2> Places(const ParticleEffect& effect) {
        std::vector<Vector2> places;
        for (int i = 0; i < effect.Count(); i++) places.push_back(effect.ParticlePosition(i));
        return places;
    }

private:
    int _made = 0;
};

}

TEST_F(Effects, EmitsInTime) {
    // A step is a sixtieth of a second, so a life of 0.5 ends near step 30, and the counts are
    // taken at 29 and 32 to stay clear of the edge. At step 15, or 0.25 s, two of the three bursts
    // at 0.1, 0.2 and 0.3 s have come, which makes 4. The looping burst comes at 0, 0.255, 0.51
    // and 0.765 s, so 4 times in one second.
    const struct {
        const char* text;
        int steps, count;
    } cases[] = {
        {R"("bursts": [{ "count": 5 }], "life": 0.5)", 1, 5},
        {R"("bursts": [{ "count": 5 }], "life": 0.5)", 29, 5},
        {R"("bursts": [{ "count": 5 }], "life": 0.5)", 32, 0},
        {R"("bursts": [{ "time": 0.1, "count": 2, "times": 3, "interval": 0.1 }], "life": 9)", 15, 4},
        {R"("bursts": [{ "time": 0.1, "count": 2, "times": 3, "interval": 0.1 }], "life": 9)", 60, 6},
        {R"("bursts": [{ "count": 5 }], "delay": 0.5, "life": 9)", 29, 0},
        {R"("bursts": [{ "count": 5 }], "delay": 0.5, "life": 9)", 32, 5},
        {R"("rate": 30, "duration": 0.51, "life": 9)", 120, 15},
        {R"("rate": 600, "duration": 2, "life": 9, "limit": 40)", 60, 40},
        {R"("bursts": [{ "count": 1 }], "loop": true, "duration": 0.255, "life": 9)", 60, 4},
        {R"("rate": 10, "loop": true, "prewarm": true, "duration": 1, "life": 1.04)", 1, 10},
    };
    for (const auto& [text, steps, count] : cases) {
        ParticleEffect* effect = Make(text);
        World::Steps(steps);
        // The second character of the text is the first letter after the quote, so 'r' stands for
        // the cases with a rate. Those may be one off by rounding; bursts have to be exact, and so
        // does the rate that has run into its limit of 40.
        EXPECT_NEAR(effect->Count(), count, text[1] == 'r' && count < 40 ? 1 : 0)
            << text << " after " << steps;
    }
}

TEST_F(Effects, RemovesItselfWithItsLastParticle) {
    // A Ref turns equal to nullptr when its object is destroyed, which a plain pointer could not
    // tell.
    const Ref<ParticleEffect> effect = Make(
        R"("destroyWhenDone": true, "bursts": [{ "count": 3 }], "life": 0.2)",
        R"({ "name": "Late", "components": { "ParticleEffect": { "delay": 0.3, "bursts": [{ "count": 1 }], "life": 0.2 } } })");
    const Ref<ParticleEffect> kept = Make(R"("bursts": [{ "count": 3 }], "life": 0.2)");
    // After 28 steps, 0.47 s, its own particles have been gone since 0.2 s, but the child's flies
    // from 0.3 to 0.5 s and keeps the whole effect. Six steps later that one is over too.
    World::Steps(28);
    ASSERT_NE(effect, nullptr);
    EXPECT_EQ(effect->Count(), 0);
    EXPECT_TRUE(effect->IsAlive()); // the child is
    World::Steps(6);
    EXPECT_EQ(effect, nullptr);
    ASSERT_NE(kept, nullptr);
    EXPECT_FALSE(kept->IsAlive());
    // An effect that is not destroyed when done can be played again from its start.
    kept->Play();
    World::Step();
    EXPECT_EQ(kept->Count(), 3);
}

TEST_F(Effects, StopsAndClearsWithItsChildren) {
    ParticleEffect* effect = Make(
        R"("rate": 60, "loop": true, "life": 0.5)",
        R"({ "name": "Below", "components": { "ParticleEffect": { "rate": 60, "loop": true, "life": 0.5 } } })");
    ParticleEffect* below = effect->Owner().Child(0)->GetComponent<ParticleEffect>();
    World::Steps(10);
    const int count = below->Count();
    ASSERT_GT(count, 5);

    // Stop ends the emission of the children too but lets flying particles live out their time. At
    // step 11 of a life of 30 steps none has died yet, so the count has to stand still.
    effect->Stop();
    World::Step();
    EXPECT_EQ(below->Count(), count);
    EXPECT_TRUE(effect->IsAlive());
    // Clear takes away the flying particles as well, and the steps after it show that the child
    // does not begin to emit again.
    effect->Clear();
    EXPECT_FALSE(effect->IsAlive());
    World::Steps(5);
    EXPECT_EQ(below->Count(), 0);
}

TEST_F(Effects, WaitsForItsParentToPlay) {
    ParticleEffect* effect =
        Make(R"("playOnEnable": false, "destroyWhenDone": true, "bursts": [{ "count": 2 }])",
             R"({ "name": "Below", "components": { "ParticleEffect": { "bursts": [{ "count": 2 }] } } })");
    ParticleEffect* below = effect->Owner().Child(0)->GetComponent<ParticleEffect>();
    // The child does not ask to wait, yet it holds back as long as its parent has not played. The
    // parent in turn must not count as done before it ever played, or destroyWhenDone would remove
    // it here and leave both pointers dangling.
    World::Steps(5);
    EXPECT_EQ(below->Count(), 0);
    effect->Play();
    World::Step();
    EXPECT_EQ(below->Count(), 2);
}

TEST_F(Effects, NothingOldShowsWhenSwitchedOnAgain) {
    ParticleEffect* effect = Make(R"("bursts": [{ "count": 2 }], "life": 9)");
    World::Step();
    effect->Owner().SetActive(false);
    World::Steps(3);
    effect->Owner().SetActive(true);
    // Switching off drops the old particles, and the burst starts anew with the next step: 2
    // afterwards, not 4.
    EXPECT_EQ(effect->Count(), 0);
    World::Step();
    EXPECT_EQ(effect->Count(), 2);
}

TEST_F(Effects, SameSeedSameFlightAndTheGamesChanceIsLeftAlone) {
    const char* const text =
        R"("bursts": [{ "count": 20 }], "speed": [1, 9], "life": [1, 2], "shape": "Disc")";
    // The first value after seed 5 is noted, then the seed is set again. If making or stepping the
    // effects drew from the shared source, the value at the end would be another one.
    Random::Seed(5);
    const float expected = Random::Value();
    Random::Seed(5);
    ParticleEffect* effects[] = {Make(text), Make(text), Make(text)};
    // A seed set after Make but before the first step still decides the whole flight. The third
    // effect gets none and has to fly differently.
    effects[0]->SetSeed(3);
    effects[1]->SetSeed(3);
    World::Steps(20);
    EXPECT_EQ(Places(*effects[0]), Places(*effects[1]));
    EXPECT_NE(Places(*effects[0]), Places(*effects[2]));
    EXPECT_EQ(Random::Value(), expected);
}

TEST_F(Effects, FliesOnInTheWorldOrGoesAlong) {
    for (const bool inWorld : {true, false}) {
        ParticleEffect* effect =
            Make(std::string(R"("bursts": [{ "count": 1 }], "speed": 0, "life": 9, "inWorld": )") +
                 (inWorld ? "true" : "false"));
        effect->Owner().SetPosition({2, 0, 0}); // after it was made, before its first step
        World::Step();
        EXPECT_EQ(effect->ParticlePosition(0), Vector2(2, 0));
        effect->Owner().SetPosition({7, 0, 0});
        World::Step();
        // In the world a particle stays where it was born, at 2; otherwise it moves with its
        // object to 7.
        EXPECT_EQ(effect->ParticlePosition(0), Vector2(inWorld ? 2 : 7, 0));
    }
}

TEST_F(Effects, GravityPullsDownHoweverTheObjectIsTurned) {
    for (const char* inWorld : {"true", "false"}) {
        ParticleEffect* effect = Make(
            std::string(
                R"("bursts": [{ "count": 1 }], "speed": 0, "life": 9, "gravity": [0, -10], "inWorld": )") +
            inWorld);
        // Were gravity taken in the object's own axes, this quarter turn would send the particle
        // sideways along x.
        effect->Owner().SetLocalEulerAngles({0, 0, 90});
        effect->Owner().SetLocalScale(2);
        // The burst comes with the first step, and the other 60 make one second of falling: 0.5 *
        // 10 * 1² = 5, doubled by the scale. The tolerance takes up the error of moving in steps.
        World::Steps(61);
        EXPECT_NEAR(effect->ParticlePosition(0).x, 0, 0.01f);
        EXPECT_NEAR(effect->ParticlePosition(0).y, -10, 0.3f); // twice the half of 10
    }
}

TEST_F(Effects, TrailFollowsAndRunsOut) {
    SceneObject* object = SceneObject::Create("Rocket");
    Trail* trail = object->AddComponent<Trail>();
    trail->SetSeconds(0.25f);
    for (int i = 0; i < 60; i++) {
        object->SetPosition({float(i) / 10, 0, 0});
        World::Step();
    }
    // The object moves 0.1 per step, and 0.25 s are 15 steps, so the trail holds about 14 to 15
    // pieces of 0.1.
    EXPECT_NEAR(trail->Length(), 1.4f, 0.11f);
    trail->Stop();
    // Once stopped, the trail runs out by age: 8 steps are 0.13 s and leave a part of it, 17 steps
    // are 0.28 s and leave nothing.
    World::Steps(8);
    EXPECT_TRUE(trail->IsAlive());
    World::Steps(9);
    EXPECT_FALSE(trail->IsAlive());
}

// What is seen: the same flight without a window, and pixels where the particles are, in the world and on a
// canvas, from the burst on.
TEST_F(Effects, LooksTheSameInTheWorldAndOnACanvas) {
    const char* const text =
        R"("seed": 4, "bursts": [{ "count": 9 }], "speed": [50, 90], "life": 2, "size": 150)";
    // One white sprite serves the run without a window and both runs with one, so that only the
    // place of drawing differs.
    SpritePage page([] { return std::optional(Bitmap(8, 8, 0xFFFFFFFF)); });
    const Sprite white("White", &page, {0, 0, 8, 8}, {}, {8, 8});
    ParticleEffect* effect = Make(text);
    effect->SetSprite(&white);
    World::Steps(20);
    // Taken before a window is opened, as the measure for both runs below.
    const std::vector<Vector2> headless = Places(*effect);
    World::Shutdown();

    for (const bool onCanvas : {false, true}) {
        ASSERT_TRUE(Drawing::Start({.width = 108, .height = 192, .surface = Window::Surface::Software}));
        SceneObject::Create("Camera")->AddComponent<Camera>()->SetBackground({0, 0, 0, 1});
        SceneObject* canvas = nullptr;
        if (onCanvas) {
            canvas = SceneObject::Create("Canvas");
            canvas->AddComponent<Canvas>();
        }
        effect = Make(text, "", canvas);
        effect->SetSprite(&white);
        const auto countBright = [] {
            const Bitmap frame = Drawing::Window()->Renderer().Read();
            // The lowest byte is blue. The background is black, so a bright pixel can only come
            // from the white sprite.
            return std::ranges::count_if(frame.pixels, [](uint32_t pixel) { return (pixel & 0xFF) > 128; });
        };
        Drawing::Capture();
        EXPECT_GT(countBright(), 20) << "before its first step, on canvas: " << onCanvas;
        // On a canvas the object does not stand at the origin as it does in the world, so its own
        // place is taken off before the flights are compared.
        const Vector2 middle = onCanvas ? Vector2(effect->Owner().Position()) : Vector2();
        World::Steps(20);
        const std::vector<Vector2> places = Places(*effect);
        // This has to stop the test on failure, as the loop below reads both lists with one index.
        ASSERT_EQ(places.size(), headless.size());
        for (size_t i = 0; i < places.size(); i++)
            EXPECT_LT(Distance(places[i] - middle, headless[i]), 0.01f);
        Drawing::Capture();
        EXPECT_GT(countBright(), 20) << "on canvas: " << onCanvas;
        World::Shutdown();
        Drawing::Stop();
    }
}
