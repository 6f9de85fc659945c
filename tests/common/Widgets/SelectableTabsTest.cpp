/*
 * Covers two widgets built from JSON templates: a row of tabs, which tells its callback of clicks
 * but not of selections made by code, and an effect that puts a camera's picture on an image of
 * the canvas. NotedTab stands in for a real tab and just remembers whether it was shown as
 * selected.
 */
#include "common/Widgets/SelectableTabs.h"

#include "common/Spare/Parts/RenderParticlesEffect.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/RawImage.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/View/Camera.h"
#include "engine/View/RenderTexture.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

class NotedTab : public SelectableTab {
    DESCRIBED(NotedTab, SelectableTab)
public:
    void ShowSelected(bool selected) override { isSelected = selected; }
    bool isSelected = false;
};
DESCRIBE(NotedTab) {}

SceneObject* Make(const char* text) {
    // The template is only the pattern to copy from and is deleted here; the returned copy is what
    // lives in the world.
    SceneObject* source = ObjectLoader::ReadTemplate(text, "test");
    SceneObject* copy = Instantiate(*source);
    delete source;
    return copy;
}

}

TEST(SelectableTabs, SelectOneAndTellOnlyOfThePlayersChoice) {
    const SceneObject* object =
        Make(R"({ "name": "Tabs", "components": { "SelectableTabs": {} }, "children": [
        { "name": "a", "components": { "Button": {}, "NotedTab": {} } },
        { "name": "b", "components": { "Button": {}, "NotedTab": {} } },
        { "name": "off", "active": false, "components": { "Button": {}, "NotedTab": {} } } ] })");
    SelectableTabs* tabs = object->GetComponent<SelectableTabs>();
    // Three tabs are in the template, but the inactive one is not counted.
    ASSERT_EQ(tabs->Tabs().size(), 2u);
    std::string chosen;
    tabs->SetCallback([&](SelectableTab& tab) { chosen += tab.Name(); });
    const auto selected = [&] {
        std::string all;
        // Inactive children are included, so the text has three places, with the tab that is off
        // last.
        for (const NotedTab* tab : object->GetComponentsInChildren<NotedTab>(true))
            all += tab->isSelected ? tab->Name() : "-";
        return all;
    };
    tabs->Select(1);
    EXPECT_EQ(selected(), "-b-");
    // Select, called by code, changes the tabs without telling the callback; the click below does
    // both.
    EXPECT_EQ(chosen, "");
    object->FindChild("a")->GetComponent<Button>()->Click();
    EXPECT_EQ(selected(), "a--");
    EXPECT_EQ(chosen, "a");
}

TEST(RenderParticlesEffect, BringsTheCamerasPictureToTheCanvas) {
    SceneObject* object = Make(R"({ "name": "Effect", "components": { "Camera": {}, "RenderParticlesEffect":
        { "_width": 128, "_targetImage": "Picture" } }, "children": [{ "name": "Picture", "rect": {}, "components": { "RawImage": {} } }] })");
    const RawImage* image = object->GetComponentInChildren<RawImage>();
    ASSERT_NE(image->GetTexture(), nullptr);
    EXPECT_EQ(image->GetTexture()->Width(), 128);
    // The template gives just the width, and the height of the texture is set by the effect.
    EXPECT_EQ(image->GetTexture()->Height(), 256);
    EXPECT_EQ(object->GetComponent<Camera>()->Target(), image->GetTexture());
    object->GetComponent<RenderParticlesEffect>()->Destroy();
    // The picture is taken from the image only when the destruction is carried out, which needs a
    // step.
    World::Step();
    EXPECT_EQ(image->GetTexture(), nullptr);
}
