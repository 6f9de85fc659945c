/*
 * Plays a small state table on an object with one child and checks states, events, tracks and
 * callbacks step by step. The table reaches the Ear component by name: tracks write its fields and
 * events call its operations. Played builds the object and loads the table afresh for each test,
 * which then sets parameters and steps the world. No state is entered until the first step or a
 * call to Play, so many step counts below begin with 1 for entering. A step lasts a sixtieth of a
 * second.
 */
#include "engine/Animation/Animator.h"

#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

class Ear : public Component {
    DESCRIBED(Ear, Component)
public:
    std::string heard;
    float loudness = 1;
    Color color;
    void Hear(int number) { heard += std::to_string(number); }
    void Leave() { Owner().Destroy(); }
    void Reset() { GetComponent<Animator>()->Rebind(); }
};
// Table files find these members by their described names, so renaming one also means changing the
// "call" entries and track names in the tables.
DESCRIBE(Ear) {
    Field<&Self::loudness>();
    Field<&Self::color>();
    Operation<&Self::Hear>();
    Operation<&Self::Leave>();
    Operation<&Self::Reset>();
}

// Run gives no length and lasts until its last key at 0.5 s, which is 30 steps. Its two
// transitions are tried in order: with level below 3 it returns to Idle, otherwise the second
// leads to Gone.
const char* const Table = R"({
    "parameters": { "GO": "trigger", "Sleeping": "bool", "level": { "kind": "int", "start": 1 } },
    "any": [{ "to": "Asleep", "when": "Sleeping" }],
    "states": [
      { "name": "Idle", "number": 0, "length": 0.1, "loop": true,
        "events": [{ "at": 0, "call": "Hear", "argument": 1 }, { "at": 0.1, "call": "Hear", "argument": 2 }],
        "next": [{ "to": "Run", "when": "GO" }] },
      { "name": "Run", "number": 1, "tracks": { ".scale": [[0, 1], [0.5, 2, "linear"]], "Body.offset": [[0, [5, 0]]],
            ".loudness": [[0, 3]], ".color": [[0, "#ff000080"]], "Body.active": [[0, true], [0.25, false], [0.5, true]] },
        "next": [{ "to": "Idle", "atEnd": true, "when": { "level": "<3" } }, { "to": "Gone", "atEnd": true }] },
      { "name": "Asleep", "next": [{ "to": "Idle", "when": { "Sleeping": false } }] },
      { "name": "Gone", "number": 7, "length": 0.05, "destroy": true }] })";

struct Played : testing::Test {
    Animator* animator = nullptr;
    Ear* ear = nullptr;
    AnimatorStateHandler* handler = nullptr;
    SceneObject* body = nullptr;

    void SetUp() override {
        Assets::AddFile("animators/Test.json", Table);
        SceneObject* object = SceneObject::Create("object");
        body = SceneObject::Create("Body", object);
        // A position other than zero shows that Body.offset is added to it: x becomes 1 + 5 = 6
        // and later returns to 1.
        body->SetLocalPosition({1, 2, 0});
        ear = object->AddComponent<Ear>();
        handler = object->AddComponent<AnimatorStateHandler>();
        animator = object->AddComponent<Animator>();
        animator->SetTable(Assets::Load<AnimatorTable>("Test"));
    }
};

}

TEST_F(Played, WhatHasNotRunYetIsSeenAsItWillBegin) {
    const Quaternion turned = Quaternion::FromEuler({0, 0, 33});
    // No track turns the body, yet its rotation is compared exactly, so showing and hiding may not
    // leave even a rounding error in it.
    body->SetLocalRotation(turned);
    animator->SetTrigger("GO");
    // With GO set the first step would pass through Idle into Run, so the first keys of Run are
    // shown: loudness 3 and the colour with alpha 0x80, which is 128 of 255.
    animator->ShowBeginning();
    EXPECT_EQ(ear->loudness, 3);
    EXPECT_EQ(ear->color, Color(1, 0, 0, 128 / 255.0f));
    animator->HideBeginning();
    EXPECT_EQ(ear->loudness, 1);
    EXPECT_EQ(ear->color, Color());
    EXPECT_EQ(body->LocalRotation(), turned);
    // Both are empty: the preview has neither called an event nor entered a state.
    EXPECT_EQ(ear->heard + animator->StateName(), "");

    World::Step();
    EXPECT_TRUE(animator->IsInState("Run")) << "the trigger is still there";
    animator->ShowBeginning(); // it runs already
    animator->HideBeginning();
    EXPECT_TRUE(animator->IsInState("Run"));
}

TEST_F(Played, EventsAreCalledOnceAndInOrder) {
    World::Step(); // enters
    EXPECT_EQ(ear->heard, "1");
    World::Steps(6); // 0.1 s: the end of the first round and the start of the next
    EXPECT_EQ(ear->heard, "121");
    // One step now covers 18 / 60 = 0.3 s, three whole rounds of Idle. Each adds "21", the end of
    // one round and the start of the next, and none may be skipped.
    animator->SetSpeed(18); // 0.3 s a step
    World::Step();
    EXPECT_EQ(ear->heard, "121212121");
}

TEST_F(Played, ATriggerSetEarlyIsKeptAndStatesAreReported) {
    std::string states;
    handler->AddListener(0, [&] { states += "+0 "; });
    handler->AddListenerExit(0, [&] { states += "-0 "; });
    handler->AddListener(1, [&] { states += "+1 "; });
    animator->SetTrigger("GO");
    EXPECT_EQ(states, "");
    World::Step();
    // A single step enters Idle, uses the waiting trigger to leave it and enters Run, with each
    // change reported in that order.
    EXPECT_EQ(states, "+0 -0 +1 ");
    EXPECT_TRUE(animator->IsInState("Run"));
    World::Steps(31);
    EXPECT_EQ(states, "+0 -0 +1 +0 ");
    EXPECT_TRUE(animator->IsInState("Idle")); // the trigger was used up
}

TEST_F(Played, TracksPoseAndLetGoAgain) {
    animator->SetTrigger("GO");
    // At 0.25 s the linear scale track is halfway from 1 to 2, hence 1.5.
    World::Steps(1 + 15); // a quarter of a second
    EXPECT_NEAR(animator->Owner().LocalScale().x, 1.5f, 1e-4);
    EXPECT_EQ(Vector2(body->LocalPosition()), Vector2(6, 2));
    EXPECT_EQ(ear->loudness, 3);
    EXPECT_EQ(ear->color, Color(1, 0, 0, 128 / 255.0f));
    // The key that hides the body lies exactly at 0.25 s, so one more step gets clearly past it.
    World::Step();
    EXPECT_FALSE(body->ActiveSelf());
    animator->SetBool("Sleeping", true);
    World::Steps(5);
    EXPECT_TRUE(animator->IsInState("Asleep"));
    // Asleep has no tracks, so everything that Run had posed must return to its earlier value,
    // including the active flag.
    EXPECT_EQ(animator->Owner().LocalScale().x, 1);
    EXPECT_EQ(Vector2(body->LocalPosition()), Vector2(1, 2));
    EXPECT_EQ(ear->loudness, 1);
    EXPECT_TRUE(body->ActiveSelf());
    animator->SetBool("Sleeping", false);
    World::Step();
    EXPECT_TRUE(animator->IsInState("Idle"));
}

TEST_F(Played, MayEndItsObjectFromAnywhere) {
    Ref<Animator> reference = animator;
    animator->SetInteger("level", 3);
    animator->SetTrigger("GO");
    // One step to enter, 31 to get through the 30 of Run, and 3 for the 0.05 s of Gone, which
    // destroys the object at its end.
    World::Steps(1 + 31 + 3);
    EXPECT_EQ(reference, nullptr);

    SetUp();
    // Here the object is destroyed from a callback while its own animator is still changing
    // states.
    handler->AddListener(0, ear, &Ear::Leave);
    reference = animator;
    World::Step();
    EXPECT_EQ(reference, nullptr);
}

TEST_F(Played, PlayEntersAtOnce) {
    World::Step();
    int entries = 0;
    handler->AddListener(1, [&] { entries++; });
    // The 0.5 is a share of the length, not seconds: half of 0.5 s gives scale 1.5, where 0.5 s
    // would give 2.
    animator->Play("Run", 0.5f);
    EXPECT_EQ(entries, 1);
    EXPECT_NEAR(animator->Owner().LocalScale().x, 1.5f, 1e-4);
    animator->Restart();
    EXPECT_EQ(entries, 2);
    EXPECT_NEAR(animator->Owner().LocalScale().x, 1, 1e-4);
}

TEST_F(Played, CallbacksAndEventsMayPlayOrResetIt) {
    int exits = 0;
    handler->AddListenerExit(0, [&] {
        exits++;
        // Play is called in the middle of the change from Idle to Run and must win over it,
        // without reporting the exit again.
        animator->Play("Asleep");
    });
    World::Step();
    animator->SetTrigger("GO");
    World::Step();
    EXPECT_EQ(exits, 1);
    EXPECT_TRUE(animator->IsInState("Asleep"));

    Assets::AddFile(
        "animators/Reset.json",
        R"({ "states": [{ "name": "A", "length": 9, "events": [{ "at": 0.01, "call": "Reset" }] }] })");
    animator->SetTable(Assets::Load<AnimatorTable>("Reset"));
    // This step enters A; the next passes 0.01 s and the event rebinds the animator in the middle
    // of its update, which leaves no state until the third step.
    World::Step();
    World::Step();
    EXPECT_EQ(animator->StateName(), "");
    World::Step();
    EXPECT_TRUE(animator->IsInState("A"));
}

TEST(AnimatorTable, FindsStatesThatCannotBeReachedOrLeft) {
    AnimatorTable table;
    table.Read(Json::Parse(
        R"({ "states": [{ "name": "A", "next": [{ "to": "B", "atEnd": true }] }, { "name": "B" }, { "name": "C" }] })"));
    // A is the first state and needs no transition leading to it. B is reached from A but cannot
    // be left, and C fails on both counts.
    EXPECT_EQ(table.Mistakes(),
              (std::vector<std::string>{
                  "the state B has no way out; say \"final\": true if that is meant",
                  "no transition leads to the state C; say \"played\": true if code enters it",
                  "the state C has no way out; say \"final\": true if that is meant"}));
}
