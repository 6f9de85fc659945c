/*
 * Checks how touches, keys and text that are fed at any moment become the state of single steps.
 * Input::Feed... only queues; World::Step takes from the queue what one step may show, and the
 * getters then describe that step until the next one. InputScript feeds the same queue from lines
 * of text that name the step they belong to, so its tests read the results in the same way.
 */
#include "engine/Input/Input.h"

#include "engine/Assets/ContentError.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The phases of all touches in the next steps: "B.M.E" with one letter for each touch.
std::string Phases(int steps) {
    // A step without touches adds no letter but keeps its dot, so ".B" means that the touch began
    // in the second step.
    std::string phases;
    for (int i = 0; i < steps; i++) {
        World::Step();
        if (i > 0) phases += '.';
        for (const Touch& touch : Input::Touches()) phases += NameOf(touch.phase)[0];
    }
    return phases;
}

}

TEST(Input, ATapWithinOneStepIsNotLost) {
    Input::FeedTouch(0, TouchPhase::Began, {1, 1});
    Input::FeedTouch(0, TouchPhase::Moved, {2, 2});
    Input::FeedTouch(0, TouchPhase::Moved, {3, 3});
    Input::FeedTouch(0, TouchPhase::Ended, {3, 3});
    Input::FeedTouch(0, TouchPhase::Began, {9, 9});
    // A touch shows one phase in each step. The two moves merge into one M, the second Began waits
    // until E has been seen, and then the finger rests as S.
    EXPECT_EQ(Phases(6), "B.M.E.B.S.S");
}

TEST(Input, MovesOfOneStepAreOne) {
    Input::FeedTouch(0, TouchPhase::Began, {1, 1});
    World::Step();
    Input::FeedTouch(0, TouchPhase::Moved, {2, 2});
    Input::FeedTouch(0, TouchPhase::Moved, {5, 1});
    World::Step();
    // Measured from the last step's position: (5, 1) - (1, 1) = (4, 0). The place in between, (2,
    // 2), leaves no trace.
    EXPECT_EQ(Input::Touches().front().delta, Vector2(4, 0));
    World::Step();
    EXPECT_EQ(Input::Touches().front().delta, Vector2());
}

TEST(Input, OnlyTheFirstTouchCountsAsFirst) {
    Input::FeedTouch(0, TouchPhase::Began, {1, 1});
    World::Step();
    EXPECT_TRUE(Input::FirstTouchBegan() && Input::PointerWentDown());
    Input::FeedTouch(1, TouchPhase::Began, {2, 2});
    World::Step();
    EXPECT_FALSE(Input::FirstTouchBegan());
    // PointerWentDown counts a second finger too, unlike FirstTouchBegan.
    EXPECT_TRUE(Input::PointerWentDown());
    Input::FeedTouch(1, TouchPhase::Ended, {2, 2});
    World::Step();
    EXPECT_FALSE(Input::FirstTouchEnded());
}

TEST(Input, LostTouchesEndNowhere) {
    Input::FeedTouch(0, TouchPhase::Began, {500, 500});
    World::Step();
    Input::FeedTouch(0, TouchPhase::Moved, {600, 500});
    // Called before the step, so the cancelling replaces the waiting move. Nowhere keeps the lost
    // touch from ending over something that could be pressed.
    Input::CancelTouches();
    World::Step();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches().front().phase, TouchPhase::Canceled);
    EXPECT_EQ(Input::Touches().front().position, Input::Nowhere);
    Input::FeedTouch(0, TouchPhase::Moved, {600, 500}); // the finger is still on the glass
    World::Step();
    // A move for a touch that has not begun again must not bring it back.
    EXPECT_TRUE(Input::Touches().empty());
}

TEST(Input, KeysLastOneStep) {
    Input::FeedKey(Key::Back);
    // Feeding alone changes nothing that can be read; the step does.
    EXPECT_FALSE(Input::WentDown(Key::Back));
    World::Step();
    EXPECT_TRUE(Input::WentDown(Key::Back));
    World::Step();
    EXPECT_FALSE(Input::WentDown(Key::Back));
}

TEST(Input, LettersAndKeysKeepTheirOrder) {
    Input::FeedText("ab");
    Input::FeedKey(Key::Backspace);
    Input::FeedKey(Key::Backspace);
    Input::FeedText("c");
    std::string typed;
    for (int i = 0; i < 4; i++) {
        World::Step();
        // Text is written before the key of the same step. If "c" came in the step of the second
        // Backspace, the result would be "ab<c<". The two Backspaces need a step each, as WentDown
        // can tell of only one.
        typed += Input::TypedText() + (Input::WentDown(Key::Backspace) ? "<" : "");
    }
    EXPECT_EQ(typed, "ab<<c");
}

TEST(InputScript, PlaysItsStepsInTime) {
    // Steps count from 1 and the lines need not be in their order. The drag begins in step 2,
    // moves in 3 and 4 and ends in 5; the tap is down in 6, rests in 7 and ends in 8.
    InputScript::Play("# a comment\n"
                      "\n"
                      "6 tap 540 300\r\n"
                      "2 drag 0 0 100 0 2\n"
                      "3 text Ada Lovelace\n"
                      "3 key back\n"
                      "7 touch 1 began 5 5\n");
    EXPECT_EQ(Phases(3), ".B.M");
    EXPECT_EQ(Input::TypedText(), "Ada Lovelace");
    EXPECT_TRUE(Input::WentDown(Key::Back));
    // These are steps 4 to 9. In step 7 the tap rests while touch 1 begins, hence "SB"; in step 8
    // the tap ends while touch 1 rests, hence "ES".
    EXPECT_EQ(Phases(6), "M.E.B.SB.ES.S");
}

TEST(InputScript, MistakesAreNamedByLine) {
    // Lines count from 1, and a mistake in the second is reported even though the first is in
    // order.
    const std::pair<const char*, const char*> cases[] = {
        {"tap 1 2", "moves.txt:1: expected a step number"},
        {"1 tap 1 2\n-5 tap 1 2", "moves.txt:2: expected a step number from 1 on"},
        {"1 swipe 1 2", "moves.txt:1: expected touch, tap, drag, key, text or wheel, found \"swipe\""},
        {"1 tap 1", "moves.txt:1: expected a place: x y"},
        {"1 tap 1 2 3", "moves.txt:1: expected the end of the line"},
        {"1 touch 0 pushed 1 2", "moves.txt:1: expected a phase: began, moved, ended or canceled"},
        {"1 drag 0 0 9 9 0", "moves.txt:1: expected a number of steps from 1 on"},
    };
    for (const auto& [text, message] : cases) {
        try {
            InputScript::Play(text, "moves.txt");
            ADD_FAILURE() << "accepted: " << text;
        } catch (const ContentError& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}
