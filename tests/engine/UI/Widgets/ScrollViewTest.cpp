/*
 * Drives a ScrollView by touch, wheel and code, and reads how far its content has moved. AddView()
 * puts the content's pivot and anchors at the upper left, so Y() is 0 at the top and grows on the
 * way down: 1000 units of content in a view of 400 end at 600. Gliding and springing back take
 * World steps, which is why tests step the world before they compare.
 */
#include "engine/UI/Widgets/ScrollView.h"

#include "engine/UI/Widgets/Button.h"
#include "tests/engine/ContentFields.h"
#include "tests/engine/UI/ScreenFixture.h"

using namespace Engine;

namespace {

class ScrollViewTest : public ScreenTest {
protected:
    ScrollViewTest() : view(AddView("list", {0, 0, 400, 400}, {400, 1000})) { view->SetHorizontal(false); }

    ScrollView* AddView(const char* name, Rect area, Vector2 size, SceneObject* parent = nullptr) {
        ScrollView* scroll = AddWidget<ScrollView>(name, area, parent);
        SceneObject* content = SceneObject::Create("content", &scroll->Owner());
        UIRect& rect = content->MakeRect();
        rect.SetPivot({0, 1});
        rect.SetAnchorMin({0, 1});
        rect.SetAnchorMax({0, 1});
        rect.SetSizeDelta(size);
        scroll->SetContent(content);
        World::Step();
        return scroll;
    }
    static float Y(const ScrollView* scroll) { return scroll->Content()->GetRect()->AnchoredPosition().y; }
    static float X(const ScrollView* scroll) { return scroll->Content()->GetRect()->AnchoredPosition().x; }

    ScrollView* view;
};

}

TEST_F(ScrollViewTest, FollowsTheFingerAndRestsWithIt) {
    EXPECT_EQ(view->NormalizedPosition(), Vector2(0, 1));
    int told = 0;
    view->scrolled.Add([&](Vector2) { told++; });
    Press({200, 100});
    Move({200, 150}); // from here on it follows
    Move({230, 350});
    // Counted from 150, where the drag began, not from the press at 100: 350 - 150 = 200. The 30
    // units sideways are dropped.
    EXPECT_FLOAT_EQ(Y(view), 200);
    EXPECT_EQ(X(view), 0);
    EXPECT_EQ(told, 1);
    // A finger that rests this long has lost its speed, so lifting it starts no glide.
    World::Steps(60);
    Lift({230, 350});
    World::Steps(10);
    EXPECT_NEAR(Y(view), 200, 0.5f);
}

TEST_F(ScrollViewTest, GlidesOnAndStopsAtItsEnd) {
    Press({200, 50});
    for (int i = 1; i <= 10; i++) Move({200, 50 + float(i) * 25});
    const float lifted = Y(view);
    Lift({200, 300});
    World::Steps(5);
    EXPECT_GT(Y(view), lifted + 10);
    view->SetVelocity({0, 20000});
    World::Steps(3);
    EXPECT_GT(Y(view), 600); // over the end, and back
    World::Steps(120);
    EXPECT_NEAR(Y(view), 600, 0.1f);
    EXPECT_EQ(view->Velocity(), Vector2());
}

// However many events the mouse sends of it.
TEST_F(ScrollViewTest, AQuickFlingKeepsItsSpeed) {
    view->Content()->GetRect()->SetHeight(20000);
    // Covers 540 units in six steps at either rate: one event of 90 units per step, or two of 45.
    // The speed per step is the same, so the glide should be about as long.
    const auto fling = [this](int events) {
        view->SetNormalizedPosition({0, 1});
        Press({200, 50});
        for (int i = 1; i <= 6 * events; i++) {
            Input::FeedTouch(0, TouchPhase::Moved, {200, 50 + 90 * float(i) / float(events)});
            if (i % events == 0) World::Step();
        }
        Lift({200, 590});
        World::Steps(60);
        return Y(view);
    };
    const float way = fling(1);
    EXPECT_NEAR(fling(2), way, way / 10);
}

TEST_F(ScrollViewTest, PullingBeyondTheEndGetsHarder) {
    Press({200, 390});
    Move({200, 350});
    Move({200, 150});
    // Both pulls are 200 units of the finger, the first counted from 350, yet the content follows
    // the second by less.
    const float first = -Y(view);
    Move({200, -50});
    const float second = -Y(view) - first;
    EXPECT_TRUE(first > 50 && first < 200 && second > 10 && second < first) << first << " " << second;
    Lift({200, -50});
    World::Steps(90);
    EXPECT_NEAR(Y(view), 0, 0.1f);
}

TEST_F(ScrollViewTest, NormalizedPositionsCountFromTheLowerLeft) {
    view->SetNormalizedPosition({0, 0});
    EXPECT_FLOAT_EQ(Y(view), 600);
    // 1 is the top and 0 the bottom of a way of 1000 - 400 = 600, so 0.75 gives 0.25 * 600 = 150.
    view->SetNormalizedPosition({0, 0.75f});
    EXPECT_FLOAT_EQ(Y(view), 150);
    EXPECT_FLOAT_EQ(view->NormalizedPosition().y, 0.75f);
    view->Content()->GetRect()->SetHeight(100); // all of it fits
    World::Steps(120);
    EXPECT_NEAR(Y(view), 0, 0.1f);
    EXPECT_EQ(view->NormalizedPosition().y, 1);
}

TEST_F(ScrollViewTest, CodeCanEndADrag) {
    Press({200, 100});
    Move({200, 150});
    Move({200, 200});
    view->EndDrag();
    view->StopMovement();
    Move({200, 300});
    EXPECT_FLOAT_EQ(Y(view), 50);
    EXPECT_FALSE(view->IsDragging());
    Lift({200, 300});
}

TEST_F(ScrollViewTest, HandsADragToTheViewAroundIt) {
    ScrollView* row = AddView("row", {0, 0, 400, 100}, {900, 100}, view->Content());
    SetFields(*row, R"({ "vertical": false })");
    int clicks = 0;
    AddWidget<Button>("item", {0, 0, 100, 100}, row->Content())->click.Add([&] { clicks++; });
    Press({50, 50});
    // 10 sideways and 50 up is mostly vertical, which the row can't do, so the view around it
    // takes the drag. The later pull goes sideways and stays with the row. Neither clicks the
    // button.
    Move({60, 100});
    Move({60, 150});
    Lift({60, 150});
    EXPECT_EQ(X(row), 0);
    EXPECT_GT(Y(view), 40);
    World::Steps(120);
    view->SetNormalizedPosition({0, 1});
    Press({50, 50});
    Move({10, 50});
    Move({-90, 50});
    Lift({-90, 50});
    EXPECT_NEAR(Y(view), 0, 0.01f);
    EXPECT_LT(X(row), -90);
    EXPECT_EQ(clicks, 0);
}

TEST_F(ScrollViewTest, ATapThatStopsItPressesNothing) {
    int clicks = 0;
    AddWidget<Button>("item", {0, -600, 400, 1000}, view->Content())->click.Add([&] { clicks++; });
    for (const float speed : {1000.f, 200.f}) { // the slower one is a fling's last second
        World::Steps(30);                       // else it is a double click
        clicks = 0;
        view->SetVelocity({0, speed});
        World::Step();
        // The first tap is used up by stopping the glide; the second finds the view at rest and
        // reaches the button.
        Tap({200, 200});
        EXPECT_EQ(clicks, 0);
        EXPECT_EQ(view->Velocity(), Vector2());
        Tap({200, 200});
        EXPECT_EQ(clicks, 1);
    }
}

TEST_F(ScrollViewTest, TheWheelScrollsUpToTheEnds) {
    Input::FeedWheel({0, -1}, {200, 200});
    World::Step();
    EXPECT_GT(Y(view), 100);
    // Far more than the way back, and still the wheel stops exactly at 0 instead of pulling beyond
    // the end.
    Input::FeedWheel({0, 50}, {200, 200});
    World::Step();
    EXPECT_EQ(Y(view), 0);
}
