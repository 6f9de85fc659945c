/*
 * Checks how JSON texts for scenes, templates and tables turn into objects with components,
 * references and wired events. A test puts its texts under paths with Assets::AddFile, loads them
 * through Scenes or Assets, then looks at the objects that come out or at the error thrown. The
 * component types carry the fields, events and operations that the texts name, so their DESCRIBE
 * blocks and the JSON must change together. Some paths, such as templates/Base.json, are filled
 * anew by several tests with other contents, so a test has to add its files before it loads.
 */
#include "engine/Assets/Assets.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class Caption : public Component {
    DESCRIBED(Caption, Component)
public:
    std::string text;
    int size = 40;
};
DESCRIBE(Caption) {
    Field<&Self::text>();
    Field<&Self::size>();
    // A reference to a Caption that the content leaves out is filled with the Caption on the same
    // object, if there is one. The checks of own and the last test depend on this.
    FoundOnOwnObject();
}

class PriceTable : public DataAsset {
    DESCRIBED(PriceTable, DataAsset)
public:
    std::map<std::string, int> prices;
};
DESCRIBE(PriceTable) {
    Field<&Self::prices>();
}

class Panel : public Component {
    DESCRIBED(Panel, Component)
public:
    Event<> click;
    Event<int> chosen;
    Ref<Caption> title, own;
    Ref<SceneObject> place, sample;
    Ref<PriceTable> prices;
    // Both operations append here, so one string shows which panel was called, in what order and
    // with which number.
    std::string calls;
    void Close() { calls += "close "; }
    void Choose(int number) { calls += "choose" + std::to_string(number) + " "; }
};
DESCRIBE(Panel) {
    Field<&Self::click>();
    Field<&Self::chosen>();
    // The name in brackets is the one the JSON has to use. Fields without it, such as click, go by
    // their member name.
    Field<&Self::title>("_title");
    Field<&Self::own>("_own");
    Field<&Self::place>("_place");
    Field<&Self::sample>("_sample");
    Field<&Self::prices>("_prices");
    Operation<&Self::Close>();
    Operation<&Self::Choose>();
}

}

TEST(ObjectLoader, BuildsASceneWithTemplatesReferencesAndEvents) {
    Assets::AddFile("tables/Prices.json", R"({ "prices": { "hammer": 30 } })");
    Assets::AddFile("templates/Button.json", R"({
        "name": "Button", "components": { "Panel": { "_title": "Label" } },
        "children": [{ "name": "Label", "components": { "Caption": { "text": "press" } } }] })");
    // In "set", "Label.text" reaches a component's field on the child, and "Label.active" the
    // child object itself. A call is written object:component.operation; without the object, the
    // panel on the same object answers. "template:Button" refers to the template and not to a copy
    // in the scene. With "into", Extra is put below Second's Label instead of directly below
    // Second.
    Assets::AddFile("scenes/Menu.json", R"({ "objects": [
        { "name": "Root", "position": [1, 2],
          "components": { "Caption": {}, "Panel": { "_title": "Second/Label", "_place": "First", "_sample": "template:Button", "_prices": "Prices" } },
          "children": [
            { "name": "First", "template": "Button", "rect": { "anchor": "top", "size": [300, 100] },
              "set": { "Label.text": "first", "Label.active": false },
              "on": { "click": "Root:Panel.Close", "chosen": [{ "call": "Root:Panel.Choose", "argument": 7 }, "Panel.Choose"] } },
            { "name": "Second", "template": "Button", "into": "Label", "children": [{ "name": "Extra" }] } ] }] })");
    bool done = false;
    // The result is looked at after one World::Step, so the load may finish during that step. A
    // failed load leaves done false, and the ASSERT then stops the test before the lookups below
    // use null pointers.
    Scenes::Load("Menu", LoadMode::Single,
                 [&](LoadStatus status, Scene*) { done = status == LoadStatus::Succeeded; });
    World::Step();
    ASSERT_TRUE(done);

    Panel* root = World::FindObject("Root")->GetComponent<Panel>();
    Panel* first = World::FindObject("First")->GetComponent<Panel>();
    Panel* second = World::FindObject("Second")->GetComponent<Panel>();
    // Root reaches the Caption by the path "Second/Label", while Second has "Label" from its
    // template. That name must be resolved inside Second's own copy, or it could end at First's
    // Label.
    EXPECT_EQ(root->title, second->title);
    EXPECT_EQ(root->own, root->GetComponent<Caption>()); // left out, so the one beside it
    // A Button has its Caption on the child and none beside its Panel, so there is nothing to fill
    // the reference with.
    EXPECT_EQ(first->own, nullptr);
    EXPECT_EQ(root->place, &first->Owner());
    EXPECT_TRUE(root->sample->IsTemplate());
    EXPECT_EQ(root->prices->prices.at("hammer"), 30);
    EXPECT_EQ(first->title->text, "first");
    EXPECT_FALSE(first->title->Owner().ActiveSelf());
    // Second keeps the template's text, which shows that the "set" on First changed one copy and
    // not the template.
    EXPECT_EQ(second->title->text, "press");
    EXPECT_NE(second->title->Owner().FindChild("Extra"), nullptr);
    EXPECT_EQ(first->Owner().GetRect()->Size(), Vector2(300, 100));
    first->click();
    // The listener with a fixed argument gets 7 whatever is fired, and the plain one gets the 3.
    // So Root collects "close " and then "choose7 ", and First collects "choose3 ".
    first->chosen(3);
    EXPECT_EQ(root->calls, "close choose7 ");
    EXPECT_EQ(first->calls, "choose3 ");
}

TEST(ObjectLoader, AssetsAreChangedAsCopies) {
    Assets::AddFile("tables/Prices.json", R"({ "asset": "PriceTable", "prices": { "Hammer": 3 } })");
    PriceTable* table = Assets::Load<PriceTable>("Prices");
    // The copy has a map of its own: 4 written to it leaves the loaded table at 3. It still keeps
    // the path of the asset it came from.
    const std::unique_ptr<PriceTable> copy = Assets::Copy(*table);
    copy->prices["Hammer"] = 4;
    EXPECT_EQ(table->prices["Hammer"], 3);
    EXPECT_EQ(copy->Path(), "Prices");
}

TEST(ObjectLoader, NamesEachMistakeByPlace) {
    struct Case {
        const char* text;
        const char* message;
    } cases[] = {
        {"{ \"name\": \"A\",\n }}", "templates/Bad.json:2: "},
        {"{ \"colour\": 1 }", "templates/Bad.json:1: : unknown field \"colour\", expected one of: name, "},
        {"{ \"name\": \"A\", \"components\": { \"Captoin\": {} } }", "there is no component called Captoin"},
        {"{ \"name\": \"A\",\n\"components\": { \"Caption\": {\n\"sise\": 3 } } }",
         "templates/Bad.json:3: A: components: Caption.unknown field \"sise\" of Caption, expected one of: "
         "text, size"},
        {"{ \"name\": \"A\", \"components\": { \"Caption\": { \"size\": \"3\" } } }",
         "Caption.size: expected a whole number, found a text"},
        {"{ \"name\": \"A\", \"components\": { \"Panel\": { \"_title\": \"B\" } } }",
         "Panel._title: there is no object \"B\""},
        {"{ \"name\": \"A\", \"components\": { \"Panel\": { \"_title\": \"A\" } } }",
         "Panel._title: \"A\" has no Caption"},
        {"{ \"name\": \"A\", \"components\": { \"Panel\": { \"_prices\": \"None\" } } }",
         "there is no such PriceTable"},
        {"{ \"name\": \"A\", \"components\": { \"Panel\": {} }, \"on\": { \"click\": \"Panel.Shut\" } }",
         "Panel has no operation Shut"},
        {"{ \"name\": \"A\", \"components\": { \"Panel\": {} }, \"on\": { \"clack\": \"Panel.Close\" } }",
         "there is no event \"clack\" here, only: click, chosen"},
        {"{ \"name\": \"A\", \"components\": { \"Panel\": {} }, \"on\": { \"click\": { \"call\": "
         "\"Panel.Choose\", \"argument\": \"3\" } } }",
         "on: expected a whole number, found a text"},
        {"{ \"name\": \"A\", \"template\": \"Bad\" }", "the template contains itself"},
        {"{ \"name\": \"A\", \"rect\": { \"anchor\": \"middle\" } }", "expected an anchor of: center, top"},
        {"{ \"name\": \"A\", \"into\": \"B\", \"children\": [{}] }", "A: there is no object \"B\" below it"},
        {"[]", "expected an object with a name"},
    };
    for (const Case& c : cases) {
        // The same path is filled again in each round, so a text or failure remembered from the
        // round before would make the next case fail.
        Assets::AddFile("templates/Bad.json", c.text);
        try {
            Assets::RequireTemplate("Bad");
            ADD_FAILURE() << "accepted: " << c.text;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(c.message), std::string::npos) << error.what() << "\n"
                                                                                    << c.message;
        }
    }
    LogCapture log;
    // Template returns null and logs one line where RequireTemplate throws. The file still holds
    // the last case, "[]", and the capture starts after the loop so that earlier lines are not
    // counted.
    EXPECT_EQ(Assets::Template("Bad"), nullptr);
    EXPECT_EQ(log.Lines().size(), 1u);
}

namespace {

// Adds nothing to Panel; it is there so that "replace" has a derived type to put in Panel's place.
class WidePanel : public Panel {
    DESCRIBED(WidePanel, Panel)
};
DESCRIBE(WidePanel) {}

class Watcher : public Component {
    DESCRIBED(Watcher, Component)
public:
    Ref<Panel> panel;
};
DESCRIBE(Watcher) {
    Field<&Self::panel>("_panel");
}

}

TEST(ObjectLoader, TheUserOfATemplateReplacesRemovesAndAddsToItsParts) {
    Assets::AddFile("templates/Base.json", R"({
        "name": "Base", "components": { "Panel": { "_title": "Label" }, "Caption": {} },
        "on": { "click": "Panel.Close" },
        "children": [{ "name": "Label", "components": { "Caption": {}, "Watcher": { "_panel": "Base" } } }] })");
    // Three changes meet here: Panel becomes WidePanel, null removes the root's Caption, and Label
    // gains a Panel, a child and a listener. The "_place" of the new Panel names Dot, which the
    // same "set" adds, so references can be resolved only after the children exist. The call to
    // WidePanel.Choose names no object, and the root's panel answers although the event is on
    // Label.
    Assets::AddFile("templates/Wide.json", R"({
        "template": "Base", "replace": { "Panel": "WidePanel" }, "components": { "Caption": null },
        "set": { "Label.components": { "Panel": { "_place": "Dot" } }, "Label.children": [{ "name": "Dot" }],
                 "Label.on": { "click": { "call": "WidePanel.Choose", "argument": 2 } } } })");
    const SceneObject* wide = Instantiate(Assets::RequireTemplate("Wide"));
    ASSERT_EQ(wide->Components().size(), 1u);
    WidePanel* panel = wide->GetComponent<WidePanel>();
    const SceneObject* label = wide->FindChild("Label");
    EXPECT_EQ(panel->title.Get(), label->GetComponent<Caption>());
    // The Watcher was written against Base's Panel and must now point at the component that
    // replaced it.
    EXPECT_EQ(label->GetComponent<Watcher>()->panel.Get(), panel);
    EXPECT_EQ(label->GetComponent<Panel>()->place.Get(), label->FindChild("Dot"));
    // Base wired click to Panel.Close, and that must survive the replacement. The root's click
    // gives "close ", then Label's click gives "choose2 " on the same panel.
    panel->click();
    label->GetComponent<Panel>()->click();
    EXPECT_EQ(panel->calls, "close choose2 ");

    // Base has a Watcher on Label but none on its root, and removing a component that is not there
    // is an error.
    Assets::AddFile("templates/Wrong.json", R"({ "template": "Base", "components": { "Watcher": null } })");
    EXPECT_THROW(Assets::RequireTemplate("Wrong"), ContentError);
}

TEST(ObjectLoader, AReferenceThatATemplateLeavesEmptyIsNotFilledByItsUser) {
    // An explicit null differs from a member left out: "_own" is to stay empty, while "_title",
    // which is not mentioned, may be filled.
    Assets::AddFile("templates/Base.json",
                    R"({ "components": { "Panel": { "_own": null }, "Caption": {} } })");
    Assets::AddFile("templates/User.json", R"({ "template": "Base", "set": { "_place": "." } })");
    const Panel* panel = Instantiate(Assets::RequireTemplate("User"))->GetComponent<Panel>();
    // The Caption beside the panel fills title. Loading User goes over the panel again to set
    // "_place", and own must still be null afterwards.
    EXPECT_NE(panel->title, nullptr);
    EXPECT_EQ(panel->own, nullptr);
}
