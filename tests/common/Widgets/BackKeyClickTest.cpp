/*
 * Checks that the back key clicks the button a finger could reach and nothing that lies under
 * something else. Each button adds its name to a string when clicked, and Back presses the key
 * once and returns what was added.
 */
#include "common/Widgets/BackKeyClick.h"

#include "engine/UI/Widgets/Button.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Common;

class BackKeyClickTest : public ScreenTest {
protected:
    Button* AddButton(const char* name, Rect area, SceneObject* parent = nullptr) {
        Button* button = AddWidget<Button>(name, area, parent);
        button->AddComponent<BackKeyClick>();
        button->click.Add(*button, [this, name] { clicked += name; });
        return button;
    }
    std::string Back() {
        BackKeyClick::PressReachable();
        // Empties the string as it returns it, so one press is never counted in the next.
        return std::exchange(clicked, {});
    }
    std::string clicked;
};

TEST_F(BackKeyClickTest, ClicksOnlyWhatAFingerCouldReach) {
    AddButton("Menu", {100, 100, 100, 100});
    World::Step();
    EXPECT_EQ(Back(), "Menu");
    SceneObject* dialog = Add("Dialog", {0, 0, 1080, 1920});
    dialog->AddComponent<TouchArea>();
    Button* close = AddButton("Close", {800, 1500, 100, 100}, dialog);
    World::Step();
    EXPECT_EQ(Back(), "Close");
    // The dialog still covers the menu, so the key does nothing at all instead of falling through
    // to the button behind.
    close->SetInteractable(false);
    EXPECT_EQ(Back(), "");
    dialog->SetActive(false);
    EXPECT_EQ(Back(), "Menu");
}
