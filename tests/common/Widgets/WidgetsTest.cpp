/*
 * Tries the shared widgets one by one: effects, switches, buttons, slides, counters, timers,
 * layouts, tabs, fades and lists. Each test builds its widget from a JSON template through Make,
 * acts as a finger or as the calling code, steps the world and compares what is then shown or
 * reported. Movement takes time, so the number of steps before a check matters: 60 of them make a
 * second. Positions are measured in canvas units, and taps at 540, 960 hit a widget that is
 * anchored to the centre.
 */
#include "common/Flourishes/UIFlourish.h"
#include "common/Flourishes/UIParticleFactory.h"
#include "common/Hud/CurrencyUI.h"
#include "common/Hud/NewLivesTimerView.h"
#include "common/Menu/HorizontalPageSwipingScrollRect.h"
#include "common/Spare/Parts/CenteredGridLayoutGroup.h"
#include "common/Spare/Parts/MaskableGraphicOffscreenCallbackHandler.h"
#include "common/Spare/Parts/ScoreMeterUI.h"
#include "common/Spare/Parts/SlideAnimatedCanvas.h"
#include "common/Spare/Parts/TOSHandler.h"
#include "common/Spare/Parts/TabGroup.h"
#include "common/Spare/Parts/UISlideAnimateRunner.h"
#include "common/Transitions/FadingBackground.h"
#include "common/Widgets/AnimatedNumberCounter.h"
#include "common/Widgets/TimerView.h"
#include "common/Widgets/ToggleSwitch.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Slider.h"
#include "tests/common/Widgets/WidgetFixture.h"

using namespace Common;

namespace {

// Records the calls that a group makes to its tabs, so that the test can ask each one for its
// state.
class NotedToggle : public TabToggle {
    DESCRIBED(NotedToggle, TabToggle)
public:
    void Select() override { isSelected = true; }
    void Deselect() override { isSelected = false; }
    bool isSelected = false;
};
DESCRIBE(NotedToggle) {}

using Widgets = WidgetTest;

}

TEST_F(Widgets, AFlourishKeepsItsPoolSmallAndClearsUpSingleEffects) {
    canvas->AddComponent<UIParticleFactory>();
    auto& flourish = Make<UIFlourish>(
        R"({ "name": "Icon", "rect": {}, "children": [{ "name": "Sparkles", "rect": {} }], "components": {
        "UIFlourish": { "_particlesParent": "Sparkles", "_uiParticleTemplate": "template:Hud/Sparkle", "_poolLimit": 3 } } })");
    // Plays the effect the given number of times, a step apart, and returns how many effect
    // objects then exist.
    const auto play = [&](int times, bool isPooled) {
        for (; times > 0; times--, Steps(1)) flourish.Play(isPooled, false);
        return Part("Sparkles").ChildCount();
    };
    // Eight pooled plays share 3 objects, the limit of the pool. Two single ones add an object
    // each, which makes 5. After 300 steps the single ones are gone, and another pooled play
    // reuses what is there, so 3 remain.
    EXPECT_EQ(play(8, true), 3);
    EXPECT_EQ(play(2, false), 5);
    Steps(300);
    EXPECT_EQ(play(1, true), 3);
}

TEST_F(Widgets, ASwitchTellsOfATapOnceItsKnobHasArrived) {
    auto& toggle = Make<ToggleSwitch>(R"({ "template": "Buttons/Switch", "rect": { "anchor": "center" } })");
    std::vector<bool> heard;
    toggle.valueChanged.Add([&](bool isOn) { heard.push_back(isOn); });
    // A change made by code is not reported: only the false from the tap is in the list at the
    // end.
    toggle.SetToggle(true);
    Tap({540, 960});
    // Comes before the knob has arrived and is ignored. If it counted, the switch would be back on
    // or a second value would be heard.
    Tap({540, 960}); // while it slides
    EXPECT_TRUE(heard.empty());
    Steps(30);
    EXPECT_EQ(heard, std::vector<bool>{false});
    EXPECT_FALSE(toggle.IsOn());
}

TEST_F(Widgets, WhatSpendsAtOnceTakesNoFingerInItsFirstMomentAndThenEachTap) {
    auto& button = Make<Button>(R"({ "template": "Buttons/Price", "rect": { "anchor": "center" } })");
    int spent = 0;
    button.click.Add([&] { spent++; });
    // Pairs of steps to wait and clicks expected so far. The pauses add up, so the first two taps
    // come after about 20 and 40 steps and are refused, and the third, after about 50, is taken.
    // From then on each tap counts.
    const std::pair<int, int> taps[] = {{20, 0}, {20, 0}, {10, 1}, {40, 2}, {40, 3}};
    for (const auto& [pause, expected] : taps) {
        Steps(pause);
        Tap({540, 960});
        EXPECT_EQ(spent, expected);
    }
    Steps(40);
    Press({540, 960});
    // The finger is lifted 100 units beside the place where it went down, so no click follows,
    // although the pause was long enough.
    Lift({640, 960}); // a swipe
    EXPECT_EQ(spent, 3);
}

TEST_F(Widgets, ASlideThatIsCalledBackEndsFirstAndThenReturns) {
    auto& runner = Make<UISlideAnimateRunner>(
        R"({ "name": "Bar", "rect": {}, "children": [{ "name": "Item", "rect": { "position": [10, 0] } }],
        "components": { "UISlideAnimateRunner": { "_itemsToAnimate": [
          { "ElementRect": "Item", "OffscreenTranslation": [500, 0], "WindupTranslation": [-30, 0] }] } } })");
    std::string story;
    const auto note = [&](const char* what) {
        // The name is copied, since it is a parameter of note and gone by the time the slide calls
        // back. The story outlives the slides and is used by reference.
        return [&, what] {
            story += Format("{0}@{1} ", what, int(std::round(Part("Item").GetRect()->AnchoredPosition().x)));
        };
    };
    runner.SlideOutUI(note("leaves"), note("gone"));
    Steps(5);
    // The slide out has run for just 5 steps. It is finished at once, so gone is told at 510, the
    // rest position of 10 plus 500, and only then does the return begin, from that same place.
    runner.SlideInUI(note("returns"), note("back"));
    Steps(120);
    EXPECT_EQ(story, "leaves@10 gone@510 returns@510 back@10 ");
    EXPECT_FALSE(runner.IsAnimating());
}

TEST_F(Widgets, ASidePanelIgnoresWishesWhileItMovesAndStepsBackWhenItIsOut) {
    auto& panel =
        Make<SlideAnimatedCanvas>(R"({ "name": "Side", "components": { "Canvas": { "sortingOrder": 3 },
        "Animator": { "table": "Widgets/SidePanel" }, "AnimatorStateHandler": {}, "SlideAnimatedCanvas": {} },
        "children": [{ "name": "Panel" }] })");
    panel.SlideIn(true, 50);
    // The panel is still moving in, so this wish is dropped. The one after 60 steps is followed.
    panel.SlideOut(true);
    Steps(60);
    panel.SlideOut(true);
    // The raised order of 50 stays while the panel moves out, so that it is not covered on its
    // way; the 3 from the template comes back at the end.
    EXPECT_EQ(made->GetComponent<Canvas>()->SortingOrder(), 50);
    Steps(60);
    EXPECT_EQ(made->GetComponent<Canvas>()->SortingOrder(), 3);
}

TEST_F(Widgets, ACounterEndsExactlyOnItsNumberInTime) {
    auto& counter = Make<AnimatedNumberCounter>(
        R"({ "name": "Count", "rect": {}, "components": { "AnimatedNumberCounter": { "_numberFormat": "N0" }, "Text": {} } })");
    const Text& label = *made->GetComponent<Text>();
    const std::tuple<int, int, const char*> cases[] = {
        {0, 1234, "+1,234"}, {100, 93, "+93"}, {-2'000'000'000, 2'000'000'000, "+2,000,000,000"}};
    for (const auto& [from, to, shown] : cases) {
        counter.StartRoutine(counter.CountText(made->GetComponent<Text>(), from, to, "+{0}"));
        // Right after the start the label must not show the end yet; 50 steps later it must show
        // it exactly, without a rounding error from the steps between.
        EXPECT_NE(label.GetText(), shown);
        Steps(50);
        EXPECT_EQ(label.GetText(), shown);
    }
}

TEST_F(Widgets, TimesTakeTheShortestFormThatHoldsThem) {
    auto& timer = Make<TimerView>(
        R"({ "name": "Timer", "rect": {}, "components": { "Text": {}, "TimerView": { "_hoursTimerText": ".", "_daysTimerText": "." } } })");
    const std::tuple<int, const char*, const char*> cases[] = {{59, "00:00:59", "00:59"},
                                                               {3600, "01:00:00", "01:00:00"},
                                                               {86399, "23:59:59", "23:59:59"},
                                                               {86400 + 7500, "1d 2h", "01:02:05:00"}};
    for (const auto& [seconds, ofEvent, ofLives] : cases) {
        timer.UpdateTimerText(TimeSpan::FromSeconds(seconds));
        EXPECT_EQ(made->GetComponent<Text>()->GetText(), ofEvent);
        EXPECT_EQ(NewLivesTimerView::TimeText(TimeSpan::FromSeconds(seconds)), ofLives);
    }
    // A time that is already over shows as zero and not as a negative number.
    EXPECT_EQ(NewLivesTimerView::TimeText(TimeSpan::FromSeconds(-5)), "00:00");
    // Parts of a second are rounded up, so 59.1 counts as 60.
    EXPECT_EQ(NewLivesTimerView::TimeText(TimeSpan::FromSeconds(59.1)), "01:00"); // as every countdown
}

TEST_F(Widgets, AGridCentresItsLastLine) {
    Make<CenteredGridLayoutGroup>(R"({ "name": "Grid", "rect": { "size": [900, 900] },
        "components": { "CenteredGridLayoutGroup": { "cellSize": [100, 100], "alignment": "MiddleCenter" } } })");
    for (int i = 0; i < 7; i++) SceneObject::Create("Cell", made)->MakeRect();
    Steps(1);
    std::vector<float> places;
    for (const SceneObject* cell : made->Children()) places.push_back(cell->LocalPosition().x);
    // Seven cells make lines of 3, 3 and 1. The places are measured from the middle, so the single
    // cell of the last line stands at 0, where a line filled from the left would put it at -100.
    EXPECT_EQ(places, (std::vector<float>{-100, 0, 100, -100, 0, 100, 0}));
}

TEST_F(Widgets, AScoreMeterPutsItsMarksWhereTheThresholdsAre) {
    auto& meter = Make<ScoreMeterUI>(R"({ "name": "Meter", "rect": {}, "components": { "Slider": {},
        "ScoreMeterUI": { "_progressMeter": ".", "_tierIconsParent": "Marks", "_meterSpacerTemplate": "Spacer", "_meterIconTemplate": "Mark" } },
        "children": [{ "name": "Marks", "rect": { "size": [1000, 50] }, "components": { "HorizontalLayout": { "setsWidth": true } } },
          { "name": "Spacer", "rect": {}, "components": { "LayoutElement": {} } }, { "name": "Mark", "rect": { "size": [0, 0] } }] })");
    meter.Init({100, 400});
    meter.UpdateMeter(900);
    Steps(1);
    // The first threshold is 100 of 400, a quarter of the row's 1000 units: 250 from the left
    // edge, which is -250 from the middle. Child 1 is its mark.
    EXPECT_NEAR(Part("Marks").Child(1)->LocalPosition().x, -250, 1);
    // The score of 900 is beyond the last threshold, and the meter stops at full.
    EXPECT_EQ(made->GetComponent<Slider>()->Value(), 1);
}

TEST_F(Widgets, OneTabOfAGroupIsSelected) {
    const std::string tab = R"("components": { "TouchArea": {}, "Toggle": {}, "NotedToggle": {} } })";
    Make<TabGroup>(
        R"({ "name": "Tabs", "rect": {}, "components": { "ToggleGroup": {}, "TabGroup": { "_tabToggles": ["a", "b"] } }, "children": [
        { "name": "a", "rect": { "size": [100, 100] }, )" +
        tab + R"(, { "name": "b", "rect": { "position": [200, 0], "size": [100, 100] }, )" + tab + "] }");
    // The second tap goes back to the other tab, so the test also sees a selected tab being
    // deselected.
    for (const char* chosen : {"b", "a"}) {
        Tap(Part(chosen).Position());
        for (const SceneObject* each : made->Children())
            EXPECT_EQ(each->GetComponent<NotedToggle>()->isSelected, each->Name() == chosen);
    }
}

TEST_F(Widgets, OnlyTheChosenCurrenciesAreSeen) {
    auto& options = Make<CurrencyUIOptions>(
        R"({ "name": "Bar", "components": { "CurrencyUIOptions": { "_currencyUIs": ["a", "b"] } }, "children": [
        { "name": "a", "components": { "CurrencyUI": { "CurrencyType": "CURRENCY_1" } } }, { "name": "b", "components": { "CurrencyUI": { "CurrencyType": "CURRENCY_2" } } }] })");
    // The type is taken from the part itself, so exactly the entry with that currency has to stay.
    options.Show(Part("b").GetComponent<CurrencyUI>()->CurrencyType);
    EXPECT_TRUE(!Part("a").ActiveSelf() && Part("b").ActiveSelf());
}

TEST_F(Widgets, AFadeTurnsRoundFromWhereItIs) {
    auto& fade = Make<FadingBackground>(
        R"({ "name": "Dim", "rect": {}, "components": { "Image": { "color": "white/0" },
        "FadingBackground": { "_fadeInTargetColor": "white", "_fadeOutTargetColor": "white/0", "_duration": 1 } } })");
    const Image& image = *made->GetComponent<Image>();
    fade.FadeIn();
    Steps(30);
    fade.FadeOut();
    Steps(30);
    // The fade in has reached 0.5 after half of its second. The fade out starts there and takes a
    // full second of its own, so after 30 steps half of that is left, 0.25. Had it jumped to full
    // white first, it would be 0.5 now.
    EXPECT_NEAR(image.GetColor().a, 0.25, 0.05);
    // Makes 65 steps of fading out, just past the 60 it needs.
    Steps(35);
    EXPECT_TRUE(image.GetColor().a == 0 && !fade.IsFading());
}

TEST_F(Widgets, TheTermsStandUntilTheyAreAccepted) {
    auto& terms = Make<TOSHandler>(
        R"({ "name": "Terms", "components": { "Canvas": { "enabled": false }, "TOSHandler": {} } })");
    // The checkpoint returns true while the terms are still to be accepted, and opens the canvas,
    // which is disabled in the template. After acceptance it returns false and the canvas stays
    // closed.
    EXPECT_TRUE(terms.RunTOSCheckpoint() && made->GetComponent<Canvas>()->IsEnabled());
    terms.AcceptTOS();
    EXPECT_FALSE(terms.RunTOSCheckpoint() || made->GetComponent<Canvas>()->IsEnabled());
}

TEST_F(Widgets, AFrozenLayoutLeavesItsChildrenAloneUntilItComesBack) {
    Make<DisableLayoutGroupAfterOneFrame>(R"({ "name": "Row", "rect": { "size": [600, 100] },
        "components": { "HorizontalLayout": {}, "DisableLayoutGroupAfterOneFrame": {} },
        "children": [{ "name": "A", "rect": { "size": [100, 100] } }, { "name": "B", "rect": { "size": [100, 100] } }] })");
    Steps(5);
    const float first = Part("A").Position().x, second = Part("B").Position().x;
    // With a working layout B would now move up into the place of A. The layout has been switched
    // off after its first frame, so B stays.
    Part("A").SetActive(false);
    Steps(5);
    EXPECT_EQ(Part("B").Position().x, second);
    made->SetActive(false);
    // Switching the row off and on lets the layout run once more. A is still hidden, so B now gets
    // the first place.
    made->SetActive(true);
    Steps(5);
    EXPECT_EQ(Part("B").Position().x, first);
}

TEST_F(Widgets, ARowTellsOnceThatItHasComeIntoViewAndOnceThatItHasLeft) {
    auto& row =
        Make<MaskableGraphicOffscreenCallbackHandler>(R"({ "name": "List", "rect": { "size": [300, 300] },
        "components": { "RectMask": {} }, "children": [{ "name": "Row", "rect": { "position": [0, -500], "size": [100, 100] },
        "components": { "Image": { "sprite": "UI/White" }, "MaskableGraphicOffscreenCallbackHandler": {} } }] })");
    std::string heard;
    row.SetOnVisibleCallback([&] { heard += "in "; });
    row.SetOnInvisibleCallback([&] { heard += "out "; });
    // The list is 300 high, so at 0 the row is inside and at 500 wholly outside. It comes and goes
    // twice, but each callback is called just the first time.
    for (const float y : {0, 500, 0, 500}) {
        row.Owner().GetRect()->SetAnchoredPosition({0, y});
        Steps(2);
    }
    EXPECT_EQ(heard, "in out ");
}

TEST_F(Widgets, AnInnerListHandsOnTheDragsThatItCannotFollow) {
    Make<NestedScrollRect>(R"({ "name": "Outer", "rect": { "anchor": "stretch" },
        "components": { "TouchArea": {}, "ScrollView": { "content": "Row", "vertical": false } },
        "children": [{ "name": "Row", "rect": { "size": [4000, 1920] }, "children": [
            { "name": "Inner", "rect": { "size": [2000, 1000] },
              "components": { "TouchArea": {}, "NestedScrollRect": { "content": "Column", "horizontal": false, "_parentScrollRect": "Outer" } },
              "children": [{ "name": "Column", "rect": { "size": [2000, 4000] } }] } ] }] })");
    // Drags in four moves, each by the given way, and tells whether the outer row and the inner
    // column are away from 0. The lists are not put back between two drags.
    const auto drag = [&](Vector2 way) {
        const Vector2 from{540, 960};
        Press(from);
        for (int i = 1; i <= 4; i++) Move(from + way * float(i));
        Lift(from + way * 4);
        return std::pair(Part("Row").GetRect()->AnchoredPosition().x != 0,
                         Part("Row/Inner/Column").GetRect()->AnchoredPosition().y != 0);
    };
    EXPECT_EQ(drag({10, 40}), std::pair(false, true));
    // Mostly sideways, which the inner list cannot follow, so the outer row moves. The column
    // still counts as moved because of the drag before.
    EXPECT_EQ(drag({40, 10}), std::pair(true, true));
}
