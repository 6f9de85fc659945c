/*
 * Pins down how scene objects and components live: the order of their hooks, destruction in the
 * middle of a step, copying, lookup, placement under a parent, rectangles and the loading of
 * scenes. Most of the hook tests read a shared log, which the test component writes to from its
 * hooks and which is emptied whenever it is read. Callbacks on that component let a test act from
 * inside a hook, where the order of things matters most.
 */
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"
#include "engine/Tasks/Routines.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

std::string told; // what the hooks below were called, in order

// Not a Component itself, so that lookups and references can be tried through a type that knows
// nothing of the engine.
class IGreeter {
public:
    virtual ~IGreeter() = default;
    virtual std::string Greet() const = 0;
};

// A record inside a list, to show that copying also reaches references nested this deep.
struct Inner {
    RECORD(Inner)
    int number = 0;
    Ref<SceneObject> object;
};

struct Note : Object {
    DESCRIBED(Note, Object)
public:
    std::string text;
};

// The interface stands before the base, so that the object's address is not the component's.
class Teller : public IGreeter, public Component {
    DESCRIBED(Teller, Component)
public:
    std::string Greet() const override { return "hello from " + Name(); }

    int count = 3;
    std::string label;
    Ref<Teller> friendly;
    std::vector<Ref<SceneObject>> objects;
    std::vector<Inner> inner;
    std::shared_ptr<Note> note;
    // Run after the hook has been logged, so whatever they cause shows up behind it in the log.
    std::function<void()> onCreated, onStarted, onFrame, onDisabled, onDestroyed;

protected:
    void Tell(const char* hook) { told += Name() + hook + " "; }
    void OnCreated() override {
        Tell(".created");
        if (onCreated) onCreated();
    }
    void OnEnabled() override { Tell(".enabled"); }
    void OnStarted() override {
        Tell(".started");
        if (onStarted) onStarted();
    }
    void OnFrame() override {
        Tell(".frame");
        if (onFrame) onFrame();
    }
    void OnLateFrame() override { Tell(".late"); }
    void OnDisabled() override {
        Tell(".disabled");
        if (onDisabled) onDisabled();
    }
    void OnDestroyed() override {
        Tell(".destroyed");
        if (onDestroyed) onDestroyed();
    }
};

// Writes nothing to the log, and serves as the other class in the lookups.
class Quiet : public Component {
    DESCRIBED(Quiet, Component)
};
class QuietTeller : public Teller {
    DESCRIBED(QuietTeller, Teller)
};

DESCRIBE(Inner) {
    Field<&Self::number>();
    Field<&Self::object>();
}
DESCRIBE(Note) {
    Field<&Self::text>();
}
DESCRIBE(Teller) {
    Field<&Self::count>();
    Field<&Self::label>();
    Field<&Self::friendly>();
    Field<&Self::objects>();
    Field<&Self::inner>();
    Field<&Self::note>();
}
DESCRIBE(Quiet) {}
DESCRIBE(QuietTeller) {}

// Reading empties the log, so an expectation covers just what happened since the last reading.
std::string Told() {
    return std::exchange(told, {});
}

Teller* Add(const char* name, SceneObject* parent = nullptr) {
    SceneObject* object = SceneObject::Create(name, parent);
    return object->AddComponent<Teller>();
}

class SceneTest : public testing::Test {
    // The log is global and would otherwise carry over what an earlier test left unread.
    void SetUp() override { told.clear(); }
};

}

TEST_F(SceneTest, HooksRunInTheirOrder) {
    Teller* a = Add("a");
    Add("b", &a->Owner());
    EXPECT_EQ(Told(), "a.created a.enabled b.created b.enabled ");
    // Starting comes before the first frame, and the frames of both components come before either
    // late frame.
    World::Step();
    EXPECT_EQ(Told(), "a.started b.started a.frame b.frame a.late b.late ");
    a->SetEnabled(false);
    World::Step();
    EXPECT_EQ(Told(), "a.disabled b.frame b.late ");
    a->SetEnabled(true);
    // Switching on what is already on must not call the hook again: one a.enabled is expected.
    a->SetEnabled(true);
    World::Step();
    EXPECT_EQ(Told(), "a.enabled a.frame b.frame a.late b.late "); // in order of creation again
    // Switching off the parent object disables the child's component as well. Both are thus
    // disabled already when the object is destroyed, and no second disabled hook comes.
    a->Owner().SetActive(false);
    World::Step();
    EXPECT_EQ(Told(), "a.disabled b.disabled ");
    a->Owner().Destroy();
    EXPECT_EQ(Told(), "a.destroyed b.destroyed ");
}

TEST_F(SceneTest, WhatIsInactiveFromBirthIsCreatedWhenItWakesUp) {
    SceneObject* parent = SceneObject::Create("parent");
    parent->SetActive(false);
    Teller* a = Add("a", parent);
    Add("b", parent);
    // The component knows its object and can be called, even though its created hook has yet to
    // run.
    EXPECT_EQ(a->Greet(), "hello from a");
    World::Step();
    EXPECT_EQ(Told(), "");
    parent->SetActive(true);
    // Both created hooks run before either enabled hook, so a component that is enabled finds its
    // siblings created.
    EXPECT_EQ(Told(), "a.created b.created a.enabled b.enabled ");
}

TEST_F(SceneTest, DestroyTakesHoldInsideTheCall) {
    Teller* a = Add("a");
    Teller* b = Add("b", &a->Owner());
    Teller* c = Add("c", &a->Owner());
    Ref<Teller> toB = b, toA = a;
    // Held through the interface, whose address differs from the component's, and must still turn
    // null with it.
    Ref<IGreeter> greeter = b;
    bool reached = false;
    // By now a and b have had their destroyed hooks, yet references to them and the link from
    // child to parent still hold. They turn null once the last hook is through.
    c->onDestroyed = [&] { reached = toB != nullptr && toB->Owner().Parent() == &toA->Owner(); };
    World::Step();
    Told();
    a->Owner().Destroy();
    EXPECT_TRUE(reached);
    EXPECT_EQ(Told(), "a.disabled b.disabled c.disabled a.destroyed b.destroyed c.destroyed ");
    EXPECT_EQ(toB, nullptr);
    EXPECT_EQ(greeter, nullptr);
    EXPECT_EQ(World::Find<Teller>(), nullptr);
    EXPECT_EQ(a->count, 3); // the memory lives to the end of the frame
    World::Step();
}

// As an icon that finds its event over while it is set up.
TEST_F(SceneTest, WhatIsDestroyedStartsNoRoutine) {
    const auto run = []() -> Routine {
        co_await NextFrame();
        ADD_FAILURE();
    };
    Teller* a = Add("a");
    a->Owner().Destroy();
    EXPECT_FALSE(a->StartRoutine(run()).IsRunning());
    // Two steps, so that a routine wrongly started would get past its wait for the next frame and
    // report the failure.
    World::Step();
    World::Step();
}

TEST_F(SceneTest, AComponentMayDestroyItselfAndOthersInItsStep) {
    Teller* a = Add("a");
    Teller* b = Add("b");
    Teller* c = Add("c");
    // b goes before its turn and gets no frame. d comes too late for this step and starts in the
    // next. a ends itself, then still writes to its own memory, which has to outlast the call.
    a->onFrame = [&] {
        b->Owner().Destroy();
        Add("d");
        a->Destroy();
        a->count = 4;
    };
    World::Step();
    EXPECT_EQ(Told(),
              "a.created a.enabled b.created b.enabled c.created c.enabled a.started b.started c.started "
              "a.frame b.disabled b.destroyed d.created d.enabled a.disabled a.destroyed c.frame c.late ");
    // c's turn comes after the changes made by a, and must be neither skipped nor repeated.
    EXPECT_EQ(c->IsActiveAndEnabled(), true);
    World::Step();
    EXPECT_EQ(Told(), "d.started c.frame d.frame c.late d.late ");
}

TEST_F(SceneTest, HooksMaySwitchAndDestroyTheirOwnComponent) {
    Teller* a = Add("a");
    // The switch off and on again happens between start and first frame; the frame must still
    // come, and just once.
    a->onStarted = [a] {
        a->SetEnabled(false);
        a->SetEnabled(true);
    };
    World::Step();
    EXPECT_EQ(Told(), "a.created a.enabled a.started a.disabled a.enabled a.frame a.late ");
    // Destroy is called again from inside itself. The inner call must not run the hooks a second
    // time or queue the memory twice.
    a->onDisabled = [a] { a->Destroy(); };
    a->Destroy();
    EXPECT_EQ(Told(), "a.disabled a.destroyed ");
    World::Step(); // frees it, once

    SceneObject* parent = SceneObject::Create("parent");
    parent->SetActive(false);
    Teller* b = Add("b", parent);
    Teller* c = Add("c", parent);
    // b's created hook removes c before c's own has run. What was not created is not told of its
    // end either, so c leaves nothing in the log.
    b->onCreated = [c] { c->Destroy(); };
    parent->SetActive(true);
    EXPECT_EQ(Told(), "b.created b.enabled "); // c was never there
}

TEST_F(SceneTest, CopiesPointAtCopies) {
    Teller* a = Add("a");
    Teller* b = Add("b", &a->Owner());
    Teller* outside = Add("outside");
    a->count = 7;
    a->label = "seven";
    // b lies under a and is copied along with it, so the copy has to point at its own b. The
    // object outside is not copied, and references to it stay as they are.
    a->friendly = b;
    b->friendly = outside;
    a->objects = {&b->Owner(), &outside->Owner(), nullptr};
    a->inner = {{1, &b->Owner()}, {2, &outside->Owner()}};
    a->note = std::make_shared<Note>();
    a->note->text = "own";
    Told();

    Teller* copy = Instantiate(*a);
    // Only the root gets a new name. The whole copied tree is created before any of it is enabled.
    EXPECT_EQ(Told(), "aClone.created b.created aClone.enabled b.enabled ");
    Teller* inner = copy->Owner().FindChild("b")->GetComponent<Teller>();
    EXPECT_EQ(copy->count, 7);
    EXPECT_EQ(copy->label, "seven");
    EXPECT_EQ(copy->friendly, inner);
    EXPECT_EQ(inner->friendly, outside);
    EXPECT_EQ(copy->objects[0], &inner->Owner());
    EXPECT_EQ(copy->objects[1], &outside->Owner());
    EXPECT_EQ(copy->inner[0].object, &inner->Owner());
    EXPECT_EQ(copy->inner[1].number, 2);
    // The note is copied too, not shared, so a change through the copy leaves the first one alone.
    copy->note->text = "another";
    EXPECT_EQ(a->note->text, "own");
}

TEST_F(SceneTest, LooksUpByClassBaseAndInterface) {
    SceneObject* object = SceneObject::Create("object");
    object->AddComponent<Quiet>();
    QuietTeller* teller = object->AddComponent<QuietTeller>();
    SceneObject* child = SceneObject::Create("child", object);
    child->AddComponent<Quiet>();
    EXPECT_EQ(object->GetComponent<Teller>(), teller);
    // The cast shifts the pointer to the interface part, and the lookup must give that same
    // address.
    EXPECT_EQ(object->GetComponent<IGreeter>(), static_cast<IGreeter*>(teller));
    EXPECT_EQ(child->GetComponent<Teller>(), nullptr);
    EXPECT_EQ(child->GetComponentInParent<Teller>(), teller);
    EXPECT_EQ(object->GetComponentsInChildren<Quiet>().size(), 2u);
    // An inactive child is left out of the search unless it is asked for with true, and a search
    // by path passes it over as well.
    child->SetActive(false);
    EXPECT_EQ(object->GetComponentsInChildren<Quiet>().size(), 1u);
    EXPECT_EQ(object->GetComponentsInChildren<Quiet>(true).size(), 2u);
    EXPECT_EQ(World::FindObject("object/child"), nullptr);
    child->SetActive(true);
    EXPECT_EQ(World::FindObject("object/child"), child);
}

TEST_F(SceneTest, ReparentingKeepsWhatIsAskedFor) {
    SceneObject* parent = SceneObject::Create("parent");
    parent->SetLocalPosition({10, 20, 0});
    parent->SetLocalScale(2);
    parent->SetLocalEulerAngles({0, 0, 90});
    SceneObject* object = SceneObject::Create("object");
    object->SetLocalPosition({1, 2, 3});
    // By default the object stays where it is in the world, so its local values make up for the
    // parent: a scale of 1 under a parent of scale 2 becomes 0.5.
    object->SetParent(parent);
    EXPECT_NEAR(Distance(object->Position(), {1, 2, 3}), 0, 1e-4);
    EXPECT_NEAR(object->LocalScale().x, 0.5f, 1e-5);
    EXPECT_NEAR(object->EulerAngles().z, 0, 1e-3);
    // The local values are carried over unchanged. The parent's scale of 2 had turned z = 3 into
    // 1.5, and that now counts as the world's z.
    object->SetParent(nullptr, Placement::KeepLocal);
    EXPECT_NEAR(object->Position().z, 1.5f, 1e-5);
    object->SetParent(parent, Placement::Reset);
    EXPECT_NEAR(Distance(object->Position(), {10, 20, 0}), 0, 1e-4);
}

TEST_F(SceneTest, RectanglesFollowTheirParentAtOnce) {
    SceneObject* canvas = SceneObject::Create("canvas");
    canvas->MakeRect().SetSizeDelta({1000, 2000});
    SceneObject* bar = SceneObject::Create("bar", canvas);
    UIRect& rect = bar->MakeRect();
    // Both anchors lie on the parent's top edge, one at either end: the width follows the parent,
    // the height does not.
    rect.SetAnchorMin({0, 1});
    rect.SetAnchorMax({1, 1});
    // The offsets are the lower left and upper right corners measured from the anchors. The width
    // is 1000 - 10 - 10 = 980. The top edge is at y = 1000, so the bar reaches from 890 to 990 and
    // its centre is at 940.
    rect.SetOffsets({10, -110}, {-10, -10});
    EXPECT_EQ(rect.Size(), Vector2(980, 100));
    EXPECT_EQ(Vector2(bar->Position()), Vector2(0, 940));
    // No step is needed in between. The top edge is now at 500 and the left one at -250, which
    // puts the lower left corner at (-240, 390).
    canvas->GetRect()->SetSizeDelta({500, 1000});
    EXPECT_EQ(rect.Size(), Vector2(480, 100));
    EXPECT_EQ(Vector2(bar->Position()), Vector2(0, 440));
    EXPECT_EQ(Vector2(rect.WorldCorners()[0]), Vector2(-240, 390));
    // Moving it in the world is turned back into a distance from the anchors, which are at y =
    // 500.
    bar->SetPosition({0, 0, 0});
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(0, -500));
    // The delta is what the size adds to the stretch between the anchors: 480 - 500 = -20 across,
    // and the full 50 upwards, where there is no stretch.
    rect.SetSize({480, 50});
    EXPECT_EQ(rect.SizeDelta(), Vector2(-20, 50));
}

TEST_F(SceneTest, ScenesLoadAfterTheCallAndReportEveryOutcome) {
    SceneObject::Create("kept")->KeepAcrossScenes();
    SceneObject::Create("old");
    std::string outcome;
    LogCapture log;
    // The load is only noted here; the outcome comes in the next step. As it fails, the present
    // scene has to stay, even though Single would have replaced it.
    Scenes::Load("Missing", LoadMode::Single, [&](LoadStatus status, Scene*) { outcome += NameOf(status); });
    EXPECT_TRUE(Scenes::IsBusy());
    World::Step();
    EXPECT_EQ(outcome, "Failed");
    EXPECT_FALSE(Scenes::IsBusy());
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_NE(World::FindObject("old"), nullptr);
    EXPECT_NE(World::FindObject("kept"), nullptr);
}

TEST_F(SceneTest, WhenTheActiveSceneGoesAnotherTakesItsPlace) {
    Assets::AddFile("scenes/One.json", R"({ "objects": [{ "name": "one" }] })");
    Assets::AddFile("scenes/Two.json", R"({ "objects": [{ "name": "two" }] })");
    Scenes::Load("One", LoadMode::Single);
    // Made active here, so that the component added below belongs to Two and goes with it.
    Scenes::Load("Two", LoadMode::Additive, [](LoadStatus, Scene* scene) { Scenes::SetActive(*scene); });
    World::Step();
    std::string changes;
    Scenes::ActiveChanged().Add([&](Scene* from, Scene* to) { changes += from->Name() + ">" + to->Name(); });
    // Creates an object while its scene is being taken down. The object must land in One, which
    // has become active by then, and not vanish with Two.
    Add("a")->onDestroyed = [] { SceneObject::Create("left behind"); };
    Scenes::Unload("Two");
    World::Step();
    EXPECT_EQ(changes, "Two>One");
    ASSERT_NE(World::FindObject("left behind"), nullptr);
    EXPECT_EQ(World::FindObject("left behind")->GetScene(), &Scenes::Active());
}

TEST_F(SceneTest, ARectangleFollowsOneThatItsParentGetsLater) {
    SceneObject* parent = SceneObject::Create("parent");
    UIRect& child = SceneObject::Create("child", parent)->MakeRect();
    child.SetAnchorMin({0, 0});
    child.SetAnchorMax({1, 1});
    child.SetSizeDelta({0, 0});
    // Without a rectangle above it there is nothing to stretch over, so the size is zero for now.
    EXPECT_EQ(child.Size(), Vector2());
    // The child was set up first and has to pick up the new rectangle without being touched again.
    parent->MakeRect().SetSizeDelta({300, 200});
    EXPECT_EQ(child.Size(), Vector2(300, 200));
}
