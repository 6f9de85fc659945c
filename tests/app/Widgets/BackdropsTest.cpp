/*
 * Builds small objects from JSON templates, steps the world and checks a blur steered by static
 * calls and closing dialogs, and a switch that finds its image by a global name. The blur blends
 * over time, so it is read after stepping. For names, the order of creation counts: the newest
 * holder wins.
 */
#include "app/Debug/GlobalReference.h"
#include "app/Debug/SwitchGlobalSprite.h"
#include "app/Widgets/BgBlurManager.h"
#include "engine/Assets/Assets.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/BackdropBlur.h"
#include "engine/UI/Image.h"

#include <gtest/gtest.h>

using namespace Snorb;

// The counter gives each template its own asset name, so no call replaces an earlier one's.
static SceneObject* Make(const std::string& text) {
    static int number = 0;
    const std::string name = "Test" + std::to_string(++number);
    Assets::AddFile("templates/" + name + ".json", text);
    return Instantiate(Assets::RequireTemplate(name));
}

TEST(BgBlurManager, BlendsToTheLatestWishAndGoesOnWhenItIsRepeated) {
    SceneObject* object = Make(
        R"({ "name": "Blur", "rect": {}, "components": { "BackdropBlur": {}, "BgBlurManager": { "BlurPanel": "." } } })");
    World::Steps(2);
    const BgBlurManager& manager = *object->GetComponent<BgBlurManager>();
    // Speed 2 over 15 steps of 1/60 second gives 2 * 15 / 60 = 0.5.
    BgBlurManager::SetBlurPercent(1, {}, 2);
    World::Steps(15);
    EXPECT_NEAR(manager.CurrentBlurPercent(), 0.5f, 0.01f);
    EXPECT_NEAR(object->GetComponent<BackdropBlur>()->Strength(), 0.5f, 0.01f);
    // The repeat must carry on from 0.5 to 1 and not start the blend again.
    BgBlurManager::SetBlurPercent(1, {}, 2);
    World::Steps(15);
    EXPECT_NEAR(manager.CurrentBlurPercent(), 1, 0.01f);

    // A dialog that goes takes its blur along.
    SceneObject* dialog =
        Make(R"({ "name": "Dialog", "components": { "BgBlurOnDestroy": { "BlurSpeed": 4 } } })");
    World::Steps(2);
    EXPECT_NEAR(manager.CurrentBlurPercent(), 1, 0.01f);
    dialog->Destroy();
    // Speed 4 takes 15 steps from 1 to 0, so 17 leave two to spare.
    World::Steps(17);
    EXPECT_EQ(manager.CurrentBlurPercent(), 0);
}

TEST(SwitchGlobalSprite, ShowsOnePictureAfterAnotherOnTheLatestOfThatName) {
    Make(
        R"({ "name": "Old", "rect": {}, "components": { "Image": {}, "GlobalReference": { "name": "Back", "component": "." } } })");
    SceneObject* back = Make(
        R"({ "name": "New", "rect": {}, "components": { "Image": {}, "GlobalReference": { "name": "Back" } } })");
    EXPECT_EQ(GlobalReference::Get<GlobalReference>("Back")->Name(), "NewClone");
    // The newer holder names no component, and the older one's image does not stand in for it.
    EXPECT_EQ(GlobalReference::Get<Image>("Back"), nullptr);
    EXPECT_EQ(GlobalReference::Get<GlobalReference>("Front"), nullptr);

    back = Make(
        R"({ "name": "Image", "rect": {}, "components": { "Image": {}, "GlobalReference": { "name": "Back", "component": "." } } })");
    auto* button =
        Make(
            R"({ "name": "Switch", "components": { "SwitchGlobalSprite": { "globalReferenceName": "Back", "sprites": ["UI/Coin", "UI/Heart", "UI/Star"], "currentIndex": 1 } } })")
            ->GetComponent<SwitchGlobalSprite>();
    // Starting at index 1, the presses reach 2, wrap to 0 and return to 1.
    for (const char* name : {"UI/Star", "UI/Coin", "UI/Heart"}) {
        button->SwitchBackground();
        EXPECT_EQ(back->GetComponent<Image>()->GetSprite(), Assets::Load<Sprite>(name));
    }
}
