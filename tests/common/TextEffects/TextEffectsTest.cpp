/*
 * Checks components that alter or react to a text label: bending, links, font keys, greying and
 * filled-in variables. Each test builds a widget from JSON with Make, changes it or its
 * surroundings, and reads the label afterwards. Effects that follow a change later are given a few
 * steps first.
 */
#include "common/Spare/Parts/UILinkClick.h"
#include "common/Styles/FontsManager.h"
#include "common/TextEffects/Labels.h"
#include "common/TextEffects/WarpText.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"
#include "tests/common/Widgets/WidgetFixture.h"

using namespace Common;
using TextEffects = WidgetTest;

TEST_F(TextEffects, ALineIsBentOnceAndAgainWhenItChanges) {
    auto& label = Make<Text>(R"({ "name": "Title", "rect": { "size": [800, 100] },
        "components": { "Text": { "text": "ooooo" }, "WarpText": { "CurveScale": 20 } } })");
    // Measures how far the middle letter stands above the first by comparing the same corner of
    // both. With five letters the middle one has index 2.
    const auto bow = [&] {
        Steps(3);
        const auto& letters = label.Characters();
        return letters[letters.size() / 2].corners[0].y - letters.front().corners[0].y;
    };
    const float first = bow();
    EXPECT_GT(first, 20);
    // More steps must not bend the line again, or the bow would grow with every frame.
    EXPECT_EQ(bow(), first);
    label.SetText("ooooooooo");
    EXPECT_GT(bow(), first);
}

TEST_F(TextEffects, EachLinkClicksItsOwnButton) {
    auto& label = Make<Text>(R"({ "name": "Words", "rect": { "size": [900, 100] },
        "components": { "Text": { "text": "<link=a>AA</link> and <link=b>BB</link>", "touchTarget": true }, "UILinkClick": { "_onClickEvents": ["a", "b"] } },
        "children": [{ "name": "a", "components": { "Button": {} } }, { "name": "b", "components": { "Button": {} } }] })");
    std::string clicked;
    for (SceneObject* action : made->Children())
        action->GetComponent<Button>()->click.Add([&clicked, action] { clicked += action->Name(); });
    const Rect bounds = label.Bounds();
    // The taps go from right to left: 95% of the width hits the link b, the middle falls on the
    // plain "and", and 5% hits a. Hence "ba".
    for (const float share : {0.95f, 0.5f, 0.05f})
        Tap(Vector2(made->Position()) + Vector2(bounds.x + bounds.width * share, bounds.Center().y));
    EXPECT_EQ(clicked, "ba");
}

TEST_F(TextEffects, ALabelTakesTheLookOfItsKey) {
    // Added before the label, so that the label's key can be resolved when it is created.
    canvas->AddComponent<FontsManager>();
    auto& label = Make<Text>(
        R"({ "name": "Words", "rect": {}, "components": { "Text": {}, "QuorText": { "_fontKey": "light" } } })");
    EXPECT_EQ(label.Style(), "Counter");
    made->GetComponent<QuorText>()->SetFont("");
    EXPECT_EQ(label.Style(), "Counter");
}

TEST_F(TextEffects, ALabelIsGreyOnlyWhileItsButtonIsOutOfReach) {
    auto& button = Make<Button>(
        R"({ "name": "Buy", "rect": {}, "components": { "Button": {}, "Text": { "style": "Button" },
        "GrayscaleButtonTextOnDisable": { "_buttonTexts": ["."], "_grayFontMaterial": "Body" } } })");
    // Disabling twice checks that the grey look is not remembered as the normal one. If it were,
    // the third round would bring back "Body" instead of "Button".
    for (const bool isInteractable : {false, false, true}) {
        button.SetInteractable(isInteractable);
        Steps(2);
        EXPECT_EQ(made->GetComponent<Text>()->Style(), isInteractable ? "Button" : "Body");
    }
}

namespace {

class VisitCount : public SetLocalizationVariableOnEnable {
    DESCRIBED(VisitCount, SetLocalizationVariableOnEnable)
protected:
    // Every call gives a higher number, so the label shows how often the value was asked for.
    std::optional<std::string> GetTextValue() override { return std::to_string(++_visits); }

private:
    int _visits = 0;
};
DESCRIBE(VisitCount) {}

}

TEST_F(TextEffects, AVariableIsFilledAnewWheneverItsLabelComesBack) {
    Make<VisitCount>(R"({ "name": "Label", "rect": {}, "components": { "Text": { "text": "Visit {n}" },
        "VisitCount": { "_locString": ".", "_variableName": "n" } } })");
    made->SetActive(false);
    // The second value can only appear if the text with its placeholder is kept, since "Visit 1"
    // has nothing left to fill.
    made->SetActive(true);
    EXPECT_EQ(made->GetComponent<Text>()->GetText(), "Visit 2");
}
