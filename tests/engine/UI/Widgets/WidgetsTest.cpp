/*
 * Covers Button, Toggle, ToggleGroup and Slider, by touch and by calls from code. The fixtures
 * record signals: `clicks` counts them, while Told() returns the names of toggles with + or - and
 * empties the record. The button tests look at who may click, at the selected object, and at how
 * its look gives back scale and colour. Toggles and the slider have to tell a change once and in
 * order.
 */
#include "engine/Assets/Assets.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Slider.h"
#include "engine/UI/Widgets/Toggle.h"
#include "engine/UI/Widgets/ToggleGroup.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

class ButtonTest : public ScreenTest {
protected:
    ButtonTest() : button(AddWidget<Button>("Play", {100, 100, 200, 100})) {
        button->click.Add([this] { clicks++; });
    }
    Button* button;
    int clicks = 0;
};

class ToggleTest : public ScreenTest {
protected:
    Toggle* AddToggle(const char* name, float x, ToggleGroup* group = nullptr) {
        Toggle* toggle = AddWidget<Toggle>(name, {x, 0, 100, 100});
        toggle->SetGroup(group);
        toggle->changed.Add([this, toggle](bool on) { told += toggle->Name() + (on ? "+" : "-"); });
        return toggle;
    }
    std::string Told() { return std::exchange(told, {}); }
    std::string told;
};

}

TEST_F(ButtonTest, OnlyThePlayerNeedsItInteractable) {
    Tap({200, 150});
    EXPECT_EQ(clicks, 1);
    button->SetInteractable(false);
    Tap({200, 150});
    EXPECT_EQ(clicks, 1);
    button->Click();
    EXPECT_EQ(clicks, 2);
    button->SetInteractable(true);
    // The button itself is interactable again, but the group on the canvas above it still forbids
    // taps and gives it the disabled look.
    canvas->AddComponent<CanvasGroup>()->SetInteractable(false);
    Tap({200, 150});
    EXPECT_EQ(clicks, 2);
    EXPECT_EQ(button->CurrentLook(), Selectable::Look::Disabled);
}

TEST_F(ButtonTest, AClickMayDestroyTheButton) {
    Ref<Button> reference = button;
    // The button goes away in the middle of its own click. Afterwards the Ref equals null, nothing
    // is selected, and a tap at the same place counts nothing.
    button->click.Add([this] { button->Owner().Destroy(); });
    Tap({200, 150});
    EXPECT_EQ(reference, nullptr);
    EXPECT_EQ(PointerEvents::SelectedName(), "");
    Tap({200, 150});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ButtonTest, ThePressedWidgetIsTheSelectedObject) {
    EXPECT_EQ(PointerEvents::SelectedName(), "");
    Press({200, 150});
    EXPECT_EQ(PointerEvents::SelectedName(), "Play");
    Lift({200, 150});
    EXPECT_EQ(PointerEvents::SelectedName(), "Play");
    Tap({800, 800});
    EXPECT_EQ(PointerEvents::SelectedName(), "");
}

TEST_F(ButtonTest, GivesWayUnderTheFingerAndComesBack) {
    button->Owner().SetLocalScale(2);
    Press({200, 150});
    World::Steps(30);
    // A pressed button shrinks to 0.94 of its own scale: 2 * 0.94 = 1.88.
    EXPECT_NEAR(button->Owner().LocalScale().x, 1.88f, 0.001f);
    button->Owner().SetLocalScale(1); // an animation sets it anew
    World::Steps(30);
    Lift({200, 150});
    World::Steps(60);
    // Putting back the 2 from before the press would undo the scale that was set meanwhile.
    EXPECT_EQ(button->Owner().LocalScale(), Vector3(1, 1, 1));
}

TEST_F(ScreenTest, TheLookOfAButtonKeepsWhatOthersSet) {
    Assets::AddFile("templates/Tinted.json", R"({ "rect": {}, "components": {
        "Image": {}, "Button": { "interactable": false, "disabledTint": [0.5, 0.5, 0.5, 1] } } })");
    Button* button = Instantiate(*Assets::Template<Button>("Tinted"), canvas);
    Image* image = button->GetImage();
    EXPECT_EQ(image->GetColor(), Color(0.5f, 0.5f, 0.5f));
    // Copied while the tint is on. The copy has to know the untinted colour as well, or it would
    // stay grey once it is enabled.
    Button* copy = Instantiate(*button, canvas);
    copy->SetInteractable(true);
    World::Steps(20);
    EXPECT_EQ(copy->GetImage()->GetColor(), Color());
    EXPECT_EQ(copy->GetImage()->Grey(), 0);

    // Set while the button is still disabled: this becomes the colour to return to, in place of
    // the old one.
    image->SetColor({0, 1, 0});
    button->SetInteractable(true);
    World::Steps(20);
    EXPECT_EQ(image->GetColor(), Color(0, 1, 0));
    EXPECT_EQ(image->Grey(), 0);
}

TEST_F(ToggleTest, TellsOfEveryChangeOnce) {
    Toggle* toggle = AddToggle("a", 0);
    Tap({50, 50});
    toggle->SetOn(true);
    toggle->SetOn(false);
    EXPECT_EQ(Told(), "a+a-");
}

TEST_F(ToggleTest, InAGroupOneIsOn) {
    ToggleGroup* group = canvas->AddComponent<ToggleGroup>();
    Toggle* a = AddToggle("a", 0, group);
    Toggle* b = AddToggle("b", 200, group);
    a->SetOn(true);
    Tap({250, 50});
    // The toggle that gives way tells first, then the one that was tapped.
    EXPECT_EQ(Told(), "a+a-b+");
    World::Steps(30); // no double click
    Tap({250, 50});   // the last one stays
    EXPECT_EQ(Told(), "");
    EXPECT_TRUE(b->IsOn());
    // While inactive, b doesn't count in the group but stays on, so a can go on without a "b-".
    // When b comes back, still on, it turns a off.
    b->Owner().SetActive(false);
    a->SetOn(true);
    EXPECT_EQ(Told(), "a+");
    b->Owner().SetActive(true); // who comes last wins
    EXPECT_EQ(Told(), "a-");
}

TEST_F(ScreenTest, ASliderStaysBetweenItsEnds) {
    Slider* slider = AddWidget<Slider>("volume", {100, 100, 200, 50});
    std::string told;
    slider->changed.Add([&](float value) { told += std::to_string(int(std::round(value * 100))) + " "; });
    const auto next = [&] { return std::exchange(told, {}); };
    // The slider spans x 100 to 300: 200 is half, 250 is 0.75, and 900 is cut to 1. The move to
    // 950 changes nothing and so tells nothing. During a drag the finger may leave the slider's
    // height.
    Press({200, 120});
    EXPECT_EQ(next(), "50 ");
    Move({250, 300});
    Move({900, 300});
    Move({950, 300});
    Lift({950, 300});
    EXPECT_EQ(next(), "75 100 ");
    // The value 1 is cut to the new maximum 0.5, and that is told as a change.
    slider->SetRange(-1, 0.5f);
    EXPECT_EQ(next(), "50 ");
    slider->SetValue(-7);
    EXPECT_EQ(next(), "-100 ");
    slider->SetInteractable(false);
    Tap({290, 120});
    EXPECT_EQ(next(), "");
}
