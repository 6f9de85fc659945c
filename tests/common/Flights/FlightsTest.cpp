/*
 * Measures flights of widgets to a target: how long they take, how far they dip, where they end
 * and when they are destroyed. MakeFlyer builds a widget whose animator adds no wait of its own,
 * and Fly starts it, steps the world and returns what it saw as an Arrival. The simpler flight
 * without an animator is tested directly, and the last test uses a coin from the game's own
 * templates. Times are counted in steps of a sixtieth of a second.
 */
#include "common/Flights/FlyToTargetUI.h"
#include "common/Flights/FlyToUISimple.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// An animator that lets the widget fly at once, and lands it in a quarter of a second.
FlyToTargetUI* MakeFlyer(const char* fields) {
    // START leads to the flight and POSTMOVE to the landing, which runs for its quarter of a
    // second and then passes by itself to the final state.
    Assets::AddFile("animators/Flyer.json",
                    R"({ "parameters": { "START": "trigger", "POSTMOVE": "trigger" }, "states": [
        { "name": "Waiting", "next": [{ "to": "Fly", "when": "START" }] },
        { "name": "Fly", "number": 3, "next": [{ "to": "Land", "when": "POSTMOVE" }] },
        { "name": "Land", "number": 5, "length": 0.25, "next": [{ "to": "Done", "atEnd": true }] },
        { "name": "Done", "number": 6, "final": true } ] })");
    SceneObject* source = ObjectLoader::ReadTemplate(
        Format(
            R"({ "name": "Flyer", "components": { "FlyToTargetUI": {0}, "Animator": { "table": "Flyer" }, "AnimatorStateHandler": {} },
                  "children": [{ "name": "Picture", "position": [0, 5], "components": { "Image": {} } }] })",
            fields),
        "test");
    SceneObject* made = Instantiate(*source);
    delete source;
    return made->GetComponent<FlyToTargetUI>();
}

struct Arrival {
    // The lowest height starts at 0, where the flyer begins, and so stays 0 if there is no dip.
    float seconds = 0, lowest = 0;
    Vector3 place;
};

// Flies from the origin and tells how.
Arrival Fly(FlyToTargetUI& flyer, SceneObject* destination, const std::function<void()>& underWay = {}) {
    bool hasArrived = false;
    Arrival arrival;
    SceneObject& object = flyer.Owner();
    // Set before the start so that no arrival is missed. The place is taken inside the callback
    // because the object may be destroyed soon after; the locals it refers to outlive the loop
    // below.
    flyer.SetCompleteCallback([&] {
        hasArrived = true;
        arrival.place = object.Position();
    });
    flyer.StartAnimation();
    while (flyer.CurrentState() != FlyToTargetUI::AnimationState::MOVING) World::Step();
    // Runs once the widget is moving but before its flight time is counted.
    if (underWay) underWay();
    // A limit of about 33 seconds, well over the longest flight of 10, so a widget that does not
    // arrive fails the test instead of hanging it.
    for (int i = 0; i < 2000 && !hasArrived; i++) {
        World::Step();
        arrival.seconds += 1 / 60.0f;
        // The position is read only until the arrival, as the object may no longer exist after it.
        if (!hasArrived) arrival.lowest = std::min(arrival.lowest, object.Position().y);
    }
    return arrival;
}

}

TEST(FlyToTargetUI, TakesItsTimeAndItsDip) {
    SceneObject* target = SceneObject::Create("Target");
    target->SetPosition({100, 0, 40});
    // The way is 100 long, since the target's depth of 40 does not count: at speed 50 it takes 2
    // seconds, and at the 100 given to Init it takes 1. A fixed run time overrules the speed, so
    // 0.5 stays 0.5 in spite of 3. The lowest point lies at half the dip amount: 40 gives -20.
    struct {
        const char* fields;
        std::optional<float> speed;
        float seconds, lowest;
    } cases[] = {
        {R"({ "_moveSpeed": 50 })", {}, 2, -5},
        {"{}", {}, 10, -5},
        {R"({ "_dipAmount": 40 })", 100, 1, -20},
        {R"({ "_fixRunTime": true, "_fixedRunTime": 0.5 })", 3, 0.5f, -5},
    };
    for (const auto& test : cases) {
        FlyToTargetUI* flyer = MakeFlyer(test.fields);
        flyer->Init(target, false, test.speed);
        const Arrival arrival = Fly(*flyer, target);
        // The tolerance is a little over two steps.
        EXPECT_NEAR(arrival.seconds, test.seconds, 0.04f) << test.fields;
        EXPECT_NEAR(arrival.lowest, test.lowest, 0.1f) << test.fields;
        EXPECT_EQ(arrival.place, Vector3(100, 0, 0)) << test.fields; // in its own depth
    }
}

TEST(FlyToTargetUI, BeginsAtItsPictureAndEndsWhereTheTargetWas) {
    SceneObject* target = SceneObject::Create("Target");
    target->SetPosition({0, 60, 0});
    FlyToTargetUI* flyer = MakeFlyer(R"({ "_image": "Picture", "_dipAmount": 0, "_fixRunTime": true })");
    const SceneObject& object = flyer->Owner();
    flyer->Init(target, false);
    // The target is gone before the flight starts, so the flyer has to go by the place it noted in
    // Init.
    target->Destroy();
    const Arrival arrival = Fly(*flyer, nullptr, [&] {
        // The object has moved to where its picture was and the picture to the object's origin, so
        // nothing jumps on the screen.
        EXPECT_EQ(object.Position(), Vector3(0, 5, 0));
        EXPECT_EQ(object.FindChild("Picture")->LocalPosition(), Vector3());
    });
    EXPECT_EQ(arrival.place, Vector3(0, 60, 0));
    World::Step();
    EXPECT_EQ(World::FindObject("FlyerClone"), nullptr);
}

TEST(FlyToTargetUI, LandsBeforeItGoes) {
    SceneObject* target = SceneObject::Create("Target");
    target->SetPosition({10, 0, 0});
    // A Ref, so that it turns null when the widget is destroyed and can be compared afterwards.
    const Ref<FlyToTargetUI> flyer =
        MakeFlyer(R"({ "_destroyOnComplete": false, "_controlScale": true, "_scaleDipAmount": -2 })");
    flyer->InitAndControlRotationAndScale(target, {0.5f, 0.5f}, 20);
    Fly(*flyer, target);
    EXPECT_EQ(Vector2(flyer->Owner().LocalScale()), Vector2(0.5f, 0.5f));
    // The landing lasts 15 steps: after 10 the widget is still there, after 20 it has gone,
    // although _destroyOnComplete is false.
    World::Steps(10);
    ASSERT_NE(flyer, nullptr);
    World::Steps(10);
    EXPECT_EQ(flyer, nullptr);
}

TEST(FlyToUISimple, TellsOnceAndStays) {
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    SceneObject* target = SceneObject::Create("Target", canvas);
    SceneObject* object = SceneObject::Create("Object", canvas);
    target->SetPosition(object->Position() + Vector3(0, 500));
    int arrived = 0;
    FlyToUISimple* flight = object->AddComponent<FlyToUISimple>();
    flight->Init(*target, [&] { arrived++; }, false);
    World::Steps(5);
    EXPECT_EQ(arrived, 0); // without a time it never leaves
    flight->Init(*target, [&] { arrived++; }, true);
    EXPECT_FLOAT_EQ(flight->RunTime(), 0.5f); // ten times 100 units of the canvas a second
    // The half second is 30 steps; the rest shows that the callback is not called a second time.
    World::Steps(40);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(object->Position(), target->Position());
    flight->Init(*target, [&] { arrived++; }, true); // it is there already
    // With no distance left the arrival is still reported, and once only.
    World::Steps(2);
    EXPECT_EQ(arrived, 2);
}

TEST(FlyToTargetUI, StartedUnderAnInactiveParentItFliesOnceThatIsShown) {
    SceneObject* parent = SceneObject::Create("Hidden");
    parent->SetActive(false);
    FlyToTargetUI* coin = Instantiate(*Assets::Template<FlyToTargetUI>("Rewards/FlyingCoin"), parent);
    bool hasArrived = false;
    coin->Init(SceneObject::Create("Target"), false);
    coin->SetCompleteCallback([&] { hasArrived = true; });
    // Started while the parent is inactive: the start has to be remembered until the parent is
    // shown, as nothing calls it again.
    coin->StartAnimation();
    parent->SetActive(true);
    World::Steps(200);
    EXPECT_TRUE(hasArrived);
}
