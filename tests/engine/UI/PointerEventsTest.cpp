/*
 * Feeds fingers to the fixture's canvas and checks who is told what, and in which order. Pressed,
 * Hovered and Dragged append "name.event " to one shared string, which Told hands over and
 * empties, so an expectation covers only what has happened since the last one. SetUp clears it,
 * because it outlives a single test. Questions about what lies under a point go through At, which
 * feeds no touch.
 */
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/Button.h"

#include "engine/Core/Describe.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Mask.h"
#include "engine/View/Camera.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

std::string told;

void Tell(const Component& component, const char* what) {
    told += component.Name() + "." + what + " ";
}
std::string Told() {
    return std::exchange(told, {});
}

class Pressed : public Component, public PressHandler, public ClickHandler {
    DESCRIBED(Pressed, Component)
public:
    void OnPointerDown(PointerEvent& event) override { Tell(*this, "down"); }
    void OnPointerUp(PointerEvent& event) override { Tell(*this, "up"); }
    void OnPointerClick(PointerEvent& event) override { Tell(*this, "click"); }
};
class Hovered : public Component, public HoverHandler {
    DESCRIBED(Hovered, Component)
public:
    void OnPointerEnter(PointerEvent& event) override { Tell(*this, "enter"); }
    void OnPointerExit(PointerEvent& event) override { Tell(*this, "exit"); }
};
class Dragged : public Component, public DragHandler {
    DESCRIBED(Dragged, Component)
public:
    void OnPotentialDrag(PointerEvent& event) override { Tell(*this, "potential"); }
    // Keeps the way the finger had gone when the drag began. Clearing the drag target here
    // declines the drag: no drag or end follows, and the object pressed keeps the finger.
    void OnBeginDrag(PointerEvent& event) override {
        Tell(*this, "begin");
        way = event.delta;
        if (refuses) event.dragTarget = nullptr;
    }
    void OnDrag(PointerEvent& event) override { Tell(*this, "drag"); }
    void OnEndDrag(PointerEvent& event) override { Tell(*this, "end"); }
    bool refuses = false;
    Vector2 way;
};
DESCRIBE(Pressed) {}
DESCRIBE(Hovered) {}
DESCRIBE(Dragged) {}

class PointerEventsTest : public ScreenTest {
protected:
    void SetUp() override { told.clear(); }
    static std::string At(Vector2 place) {
        const SceneObject* object = UnderFinger::At(place);
        return object != nullptr ? object->Name() : "";
    }
};

}

TEST_F(PointerEventsTest, TheForemostTakesTheTouch) {
    // Later siblings lie in front of earlier ones. The point (300, 300) is inside all three
    // widgets, so switching them off one after the other uncovers the next; (50, 50) is inside the
    // first alone.
    AddWidget<Pressed>("back", {0, 0, 400, 400});
    Pressed* front = AddWidget<Pressed>("front", {100, 100, 400, 400});
    SceneObject* group = Add("group", {200, 200, 400, 400});
    AddWidget<Pressed>("inner", {200, 200, 400, 400}, group);
    EXPECT_EQ(At({50, 50}), "back");
    EXPECT_EQ(At({300, 300}), "inner");
    EXPECT_EQ(At({900, 900}), "");

    group->AddComponent<CanvasGroup>()->SetBlocksTouches(false);
    EXPECT_EQ(At({300, 300}), "front");
    front->GetComponent<Graphic>()->SetTouchTarget(false);
    EXPECT_EQ(At({300, 300}), "back");
    SceneObject* page = Add("page", {0, 0, 400, 400});
    page->AddComponent<Canvas>();
    AddWidget<Pressed>("on the page", {0, 0, 400, 400}, page);
    EXPECT_EQ(At({300, 300}), "on the page");
    canvas->GetComponent<Canvas>()->SetTouchable(false); // and all that lies inside it
    EXPECT_EQ(At({300, 300}), "");
}

TEST_F(PointerEventsTest, WhatHasShrunkToNothingTakesNoTouch) {
    Pressed* button = AddWidget<Pressed>("button", {100, 100, 400, 400});
    button->Owner().GetRect()->SetPivot({0.5f, 0.5f});
    // A scale of zero has no inverse that could bring a touch into the rectangle. The point asked
    // for is far from the button's centre at (300, 300), so a calculation that breaks down and
    // hits everywhere would show.
    button->Owner().SetLocalScale({0, 0, 0});
    EXPECT_EQ(At({900, 900}), "");
}

TEST_F(PointerEventsTest, MasksAndClosedCanvasesStopTouches) {
    SceneObject* window = Add("window", {0, 0, 100, 100});
    window->AddComponent<RectMask>();
    // Ten times as high as its window: (50, 500) is inside the widget but outside the mask, and so
    // hits nothing.
    AddWidget<Pressed>("long", {0, 0, 100, 1000}, window);
    EXPECT_EQ(At({50, 50}), "long");
    EXPECT_EQ(At({50, 500}), "");

    SceneObject* top = Add("top", {0, 0, 1000, 1000});
    Canvas* nested = top->AddComponent<Canvas>();
    nested->SetOverridesSorting(true);
    nested->SetSortingOrder(10);
    AddWidget<Pressed>("above", {0, 0, 100, 100}, top);
    EXPECT_EQ(At({50, 50}), "above");
    nested->SetEnabled(false);
    EXPECT_EQ(At({50, 50}), "long");
    nested->SetEnabled(true);
    // Closing the outer canvas takes the nested one with it, even though that one is enabled and
    // sorts by its own order.
    canvas->GetComponent<Canvas>()->SetEnabled(false);
    EXPECT_EQ(At({50, 50}), "");
}

TEST_F(PointerEventsTest, APressGoesToTheNearestObjectThatTakesIt) {
    Pressed* button = AddWidget<Pressed>("button", {0, 0, 400, 200});
    button->AddComponent<Hovered>();
    // The label can be touched but handles nothing, so what happens on it goes up to the button,
    // its parent.
    Add("label", {100, 50, 200, 100}, &button->Owner())->AddComponent<TouchArea>();
    Tap({200, 100});
    EXPECT_EQ(Told(), "button.enter button.down button.up button.click button.exit ");
    World::Steps(30); // no double click
    Press({200, 100});
    // Released far from the button: it hears that the finger is up, but gets no click.
    Lift({800, 800});
    EXPECT_EQ(Told(), "button.enter button.down button.up button.exit ");
    // Only the press handler is off. The hover handler on the same object is still told.
    button->SetEnabled(false);
    Tap({200, 100});
    EXPECT_EQ(Told(), "button.enter button.exit ");
}

TEST_F(PointerEventsTest, AFingerMayRollOffTheEdge) {
    AddWidget<Pressed>("button", {100, 100, 200, 100});
    // The button ends at x 300. A release at 320, 20 beyond the edge, still clicks; one at 340
    // doesn't.
    Press({298, 150});
    Lift({320, 150});
    EXPECT_EQ(Told(), "button.down button.up button.click ");
    World::Steps(30); // no double click
    Press({298, 150});
    Lift({340, 150});
    EXPECT_EQ(Told(), "button.down button.up ");
    // But a dialog that has opened over it meanwhile gets what is its own.
    Press({298, 150});
    AddWidget<Pressed>("dialog", {0, 0, 1000, 1000});
    Lift({320, 150});
    EXPECT_EQ(Told(), "button.down button.up ");
}

TEST_F(PointerEventsTest, WhatHasNotBegunToShowOnlyCoversWhatLiesBehind) {
    AddWidget<Pressed>("back", {0, 0, 1000, 200});
    Pressed* front = AddWidget<Pressed>("front", {0, 0, 1000, 200});
    auto* group = front->AddComponent<CanvasGroup>();
    // Fully transparent, the front one gets no events itself and yet keeps them from the one
    // behind. An alpha of 0.1 is enough for it to be pressed.
    group->SetAlpha(0);
    Tap({500, 100});
    EXPECT_EQ(Told(), "");
    group->SetAlpha(0.1f);
    Tap({500, 100});
    EXPECT_EQ(Told(), "front.down front.up front.click ");
}

TEST_F(PointerEventsTest, ADoubleClickIsOneClickAlsoForWhatItHasUncovered) {
    AddWidget<Pressed>("back", {0, 0, 200, 200});
    for (const Vector2 place :
         {Vector2(100, 100), Vector2(500, 100)}) { // over the button, over the open world
        // Covers both places, while the one behind reaches only to x 200. Once the front is gone,
        // the same touch would fall on a button in the first pass and on the open world in the
        // second.
        Pressed* front = AddWidget<Pressed>("front", {0, 0, 1000, 200});
        Tap(place);
        Press({1000, 1500}, 1); // a thumb that comes to rest on the glass changes nothing
        Tap(place);
        EXPECT_EQ(Told(), "front.down front.up front.click ");
        front->Owner().Destroy();
        World::Steps(18);
        // Still so soon after the click that it counts as part of it. It must reach neither the
        // button behind nor the world, so WentDownOn has to deny even that it went down on
        // nothing.
        Press(place);
        EXPECT_FALSE(UnderFinger::WentDownOn(nullptr));
        Lift(place);
        EXPECT_EQ(Told(), "");
        Tap({20, 20}); // elsewhere it counts at once
        EXPECT_EQ(Told(), "back.down back.up back.click ");
        // Takes the resting thumb off, so that the next pass can put finger 1 down again.
        Lift({1000, 1500}, 1);
    }
    for (int click = 0; click < 2; click++) { // in the open world each counts
        Press({500, 100});
        EXPECT_TRUE(UnderFinger::WentDownOn(nullptr));
        Lift({500, 100});
    }
}

// A finger slips between its two taps, and a price is broad. Where the picture stalls, there are more than two.
TEST_F(PointerEventsTest, ADoubleClickIsOneClickWhereverOnAButton) {
    SceneObject* card = &AddWidget<Pressed>("card", {0, 0, 1000, 200})->Owner();
    AddWidget<Pressed>("price", {0, 0, 400, 200}, card);
    // With 0 steps between them all four taps are waiting before the world runs once, as when the
    // picture stalls; with 6 they arrive spread out. Either way they make one click.
    for (const int stepsBetween : {0, 6}) {
        for (const Vector2 place :
             {Vector2(100, 100), Vector2(160, 100), Vector2(100, 100), Vector2(300, 50)}) {
            Input::FeedTouch(0, TouchPhase::Began, place);
            // The finger slips by 50 during the tap and is back when it lifts, which must not cost
            // the click.
            Input::FeedTouch(0, TouchPhase::Moved, place + Vector2(50, 0));
            Input::FeedTouch(0, TouchPhase::Ended, place);
            World::Steps(stepsBetween);
        }
        World::Steps(30);
        EXPECT_EQ(Told(), "price.down price.up price.click ");
    }
    // The second tap follows at once but has a different target, the price instead of the card, so
    // it is a click of its own.
    Tap({700, 100});
    Tap({100, 100}); // another one, though it lies on the first
    EXPECT_EQ(Told(), "card.down card.up card.click price.down price.up price.click ");
    World::Steps(30);
    Press({1000, 1500}, 1); // a thumb that rests on the glass puts no later one off
    for (int click = 0; click < 3; click++) {
        Tap({100, 100});
        EXPECT_EQ(Told(), "price.down price.up price.click ");
        World::Steps(30);
    }
}

// A hand that trembles presses long, and touches once more as it leaves.
TEST_F(PointerEventsTest, ADoubleClickIsOneClickHoweverLongItsFirstPress) {
    AddWidget<Pressed>("price", {0, 0, 200, 200});
    Press({100, 100});
    // Far longer than the wait after a click. That the next tap is still ignored shows that the
    // wait runs from the release and not from the press.
    World::Steps(60);
    Lift({100, 100});
    EXPECT_EQ(Told(), "price.down price.up price.click ");
    // The presses come 13, 27 and 41 steps after the long one was released; the first two are
    // ignored and the third counts. If an ignored tap started the wait anew, the third would be
    // lost too, as it follows the second by only 14 steps.
    for (int again = 0; again < 2; again++) {
        World::Steps(12);
        Tap({100, 100});
        EXPECT_EQ(Told(), "");
    }
    World::Steps(12); // what did nothing does not put off the next one
    Tap({100, 100});
    EXPECT_EQ(Told(), "price.down price.up price.click ");
}

TEST_F(PointerEventsTest, ADragTakesTheFingerFromTheButton) {
    Dragged* list = AddWidget<Dragged>("list", {0, 0, 1000, 1000});
    AddWidget<Pressed>("button", {0, 0, 200, 200}, &list->Owner());
    Press({100, 100});
    // A move of 10 is not yet a drag; at 30 it begins. The button is then told that the finger is
    // up, without a click.
    Move({100, 110});
    EXPECT_EQ(Told(), "list.potential button.down ");
    Move({100, 130});
    EXPECT_EQ(Told(), "list.begin button.up list.drag ");
    // Measured from where the finger went down, not from the last move, which would give 20.
    EXPECT_EQ(list->way, Vector2(0, 30));
    World::Step();
    Move({100, 140});
    Lift({100, 140});
    EXPECT_EQ(Told(), "list.drag list.end ");

    list->refuses = true;
    Press({100, 100});
    Move({100, 150});
    // Having declined once, the list is not asked again by further moves, and the release clicks
    // the button as if there were no list.
    Move({100, 160});
    Lift({100, 160});
    EXPECT_EQ(Told(), "list.potential button.down list.begin button.up button.click ");
}

TEST_F(PointerEventsTest, LosingTheFocusEndsEverythingWithoutAClick) {
    Dragged* list = AddWidget<Dragged>("list", {0, 0, 1000, 1000});
    AddWidget<Pressed>("button", {0, 0, 200, 200}, &list->Owner());
    Press({100, 100});
    // The press ends with an up but without a click, and a drag that has begun still gets its end,
    // so that no handler is left waiting.
    Input::CancelTouches();
    World::Step();
    EXPECT_EQ(Told(), "list.potential button.down button.up ");
    Press({500, 500});
    Move({600, 500});
    Input::CancelTouches();
    World::Step();
    EXPECT_EQ(Told(), "list.potential list.begin list.drag list.end ");
}

TEST_F(PointerEventsTest, EachFingerHasItsOwnTarget) {
    AddWidget<Pressed>("a", {0, 0, 100, 100});
    AddWidget<Pressed>("b", {200, 0, 100, 100});
    // Both fingers are down at the same time, and each release goes to what its own finger
    // pressed.
    Press({50, 50});
    Press({250, 50}, 1);
    Lift({50, 50});
    Lift({250, 50}, 1);
    EXPECT_EQ(Told(), "a.down b.down a.up a.click b.up b.click ");
}

TEST_F(PointerEventsTest, TwoFingersThatTapAButtonTogetherClickItOnce) {
    Button* button = AddWidget<Button>("button", {0, 0, 200, 200});
    int clicks = 0;
    button->click.Add([&clicks] { clicks++; });
    for (const bool together : {true, false}) {
        Press({50, 50});
        Press({150, 50}, 1);
        // Fed without a step, so that both releases arrive in the same one when they are meant to
        // be together. Otherwise the second comes 3 steps later, and still adds no click.
        Input::FeedTouch(0, TouchPhase::Ended, {50, 50});
        if (!together) World::Steps(3);
        Lift({150, 50}, 1);
        EXPECT_EQ(std::exchange(clicks, 0), 1);
        World::Steps(60);
    }
}

TEST_F(PointerEventsTest, AFingerDoesNotPressWhatAnothersClickHasJustOpened) {
    Button* opener = AddWidget<Button>("opener", {0, 0, 100, 100});
    Pressed* opened = AddWidget<Pressed>("opened", {200, 0, 100, 100});
    opened->Owner().SetActive(false);
    opener->click.Add([opened] { opened->Owner().SetActive(true); });
    Press({50, 50});
    // No step here either: the release that opens the other widget and the second finger's press
    // are handled in the same step. That press was aimed at an empty place, so neither it nor its
    // release is told to the widget.
    Input::FeedTouch(0, TouchPhase::Ended, {50, 50});
    Press({250, 50}, 1);
    EXPECT_TRUE(opened->Owner().IsActive());
    Lift({250, 50}, 1);
    EXPECT_EQ(Told(), "");
}

TEST_F(PointerEventsTest, ATouchThatHadToWaitIsMeantForWhatLayThereWhenItWasMade) {
    Button* opener = AddWidget<Button>("opener", {0, 0, 100, 100});
    Pressed* opened = AddWidget<Pressed>("opened", {200, 0, 100, 100});
    opened->Owner().SetActive(false);
    opener->click.Add([opened] { opened->Owner().SetActive(true); });
    // Both taps are fed before the world runs. The first opens a widget where the second lands,
    // but nothing lay there when the second was made, so it must come to nothing even though it is
    // handled later.
    for (const Vector2 place : {Vector2(50, 50), Vector2(250, 50)}) {
        Input::FeedTouch(0, TouchPhase::Began, place);
        Input::FeedTouch(0, TouchPhase::Ended, place);
    }
    World::Steps(6);
    EXPECT_TRUE(opened->Owner().IsActive());
    EXPECT_EQ(Told(), "");

    AddWidget<Pressed>("frozen", {400, 0, 100, 100}); // who taps on while the picture stalls means it once
    for (int tap = 0; tap < 25; tap++) {
        Input::FeedTouch(0, TouchPhase::Began, {450, 50});
        Input::FeedTouch(0, TouchPhase::Ended, {450, 50});
    }
    World::Steps(60);
    EXPECT_EQ(Told(), "frozen.down frozen.up frozen.click ");
}

TEST_F(PointerEventsTest, CanvasesOfCamerasAreTouchedThroughThem) {
    Camera* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    camera->SetSize(4.8f);
    // Away from the origin, so that places in the world and on the screen differ and a conversion
    // that forgets the camera fails.
    camera->Owner().SetPosition({100, 50, 0});
    canvas->GetComponent<Canvas>()->SetKind(CanvasKind::Camera);
    canvas->GetComponent<Canvas>()->SetWorldCamera(camera);
    World::Step();
    // Not made with Add, which uses screen places as world positions; that doesn't hold for a
    // canvas seen through this camera. The middle is (540, 960), so an offset of 200 is expected
    // at x 740.
    SceneObject* object = SceneObject::Create("button", canvas);
    object->MakeRect().SetAnchoredPosition({200, 0}); // from the middle of the screen
    object->AddComponent<TouchArea>();
    EXPECT_EQ(At({740, 960}), "button");
    EXPECT_EQ(At({540, 960}), "");
    // The way back: from the position in the world to the same point of the screen.
    const Vector2 back = PointerEvents::ToScreen(*object, object->Position());
    EXPECT_NEAR(back.x, 740, 0.01f);
    EXPECT_NEAR(back.y, 960, 0.01f);
}
