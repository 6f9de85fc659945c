/*
 * Gathers touches, letters, keys and wheel turns as they arrive and turns them into one steady
 * picture for each step of the world. The Feed methods store what comes in waiting lists; Sample,
 * run in the input phase, moves what fits into this step to the lists that the queries read and
 * leaves the rest for later steps. A script's actions are fed just before it, so they still count
 * in the same step. The first feed registers this work with the world, and later ones find it
 * done.
 */
#include "engine/Input/Input.h"

#include "engine/Core/AppStatic.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/World.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/UnderFinger.h"

namespace Engine {

namespace {

// Letters, and the key that follows them.
struct Typing {
    std::string text;
    // Closes the entry: what is typed after it starts another, which is read a step later.
    std::optional<Key> key;
};

struct State {
    std::vector<Touch> waiting, touches;
    // Merges measures from here. The next begin under the same id overwrites the place.
    std::map<int, Vector2> begins; // where each finger has gone down
    std::vector<Typing> waitingTyping;
    Typing typing;
    Vector2 wheel, wheelPosition;
    bool isStarted = false, isTextWanted = false;
};

AppStatic<State> state;

Touch* Find(int id) {
    const auto found = std::find_if(state->touches.begin(), state->touches.end(),
                                    [id](const Touch& t) { return t.id == id; });
    return found != state->touches.end() ? &*found : nullptr;
}

// What has no key yet.
Typing& TypingToCome() {
    std::vector<Typing>& waiting = state->waitingTyping;
    // "ab", Back and "c" become two entries, the first with Back as its key. Two keys in a row
    // take two steps.
    return waiting.empty() || waiting.back().key ? waiting.emplace_back() : waiting.back();
}

// Whether the touch can take this change in the step in which it has taken another. A slow computer reads a whole swipe
// at once: its begin goes in short ways, so that what it began on hears where to.
bool Merges(TouchPhase before, const Touch& next) {
    // A begin at 0 with moves to 30, 60, 90, 120 and 150 goes to 60 in its first moving step and
    // to 120 in the next. That lies beyond 80, so the step after takes all moves that are left.
    constexpr float FirstWay = 80;
    // A cancel overrides whatever phase the step has taken before it, even a begin.
    if (next.phase == TouchPhase::Canceled) return true;
    if (before != TouchPhase::Moved || next.phase != TouchPhase::Moved) return false;
    const Touch& touch = *Find(next.id);
    const Vector2 start = touch.position - touch.delta;
    return Distance(start, next.position) <= FirstWay || Distance(start, state->begins[next.id]) > FirstWay;
}

void Take(const Touch& change) {
    Touch* touch = Find(change.id);
    if (touch == nullptr) {
        // New touches go to the end, which keeps the oldest in front. What the touch met is kept
        // from here on, as later changes do not pass theirs on.
        state->touches.push_back(change);
        state->begins[change.id] = change.position;
        return;
    }
    const bool isLost = change.phase == TouchPhase::Canceled;
    // A cancel may lead to Nowhere, and counting that jump would look like an enormous swipe.
    if (!isLost) touch->delta += change.position - touch->position;
    touch->position = change.position;
    touch->phase = change.phase;
}

}

const std::vector<Touch>& Input::Touches() {
    return state->touches;
}

bool Input::FirstTouchBegan() {
    return !state->touches.empty() && state->touches.front().phase == TouchPhase::Began;
}

bool Input::FirstTouchEnded() {
    return !state->touches.empty() && state->touches.front().IsOver();
}

bool Input::PointerWentDown() {
    return std::any_of(state->touches.begin(), state->touches.end(),
                       [](const Touch& touch) { return touch.phase == TouchPhase::Began; });
}

bool Input::WentDown(Key key) {
    return state->typing.key == key;
}
void Input::Consume(Key key) {
    if (WentDown(key)) state->typing.key.reset();
}
const std::string& Input::TypedText() {
    return state->typing.text;
}
void Input::SetTextWanted(bool wanted) {
    state->isTextWanted = wanted;
}
bool Input::IsTextWanted() {
    return state->isTextWanted;
}

void Input::FeedTouch(int id, TouchPhase phase, Vector2 position) {
    Start();
    const SceneObject* met = phase == TouchPhase::Began ? UnderFinger::At(position) : nullptr;
    state->waiting.push_back({id, phase, position, {}, Ref(met).Id(), World::StepNumber()});
}

void Input::FeedKey(Key key) {
    Start();
    TypingToCome().key = key;
}

void Input::FeedText(std::string_view text) {
    Start();
    TypingToCome().text += text;
}

void Input::FeedWheel(Vector2 notches, Vector2 position) {
    Start();
    state->wheel += notches;
    state->wheelPosition = position;
}

// A begin that no step has seen yet vanishes with the waiting list. Only touches that are already
// listed need a cancel.
void Input::CancelTouches() {
    state->waiting.clear();
    for (const Touch& touch : state->touches) {
        if (!touch.IsOver()) state->waiting.push_back({touch.id, TouchPhase::Canceled, Nowhere, {}});
    }
}

// Without input there is no work to do.
void Input::Start() {
    if (std::exchange(state->isStarted, true)) return;
    World::AddWork(World::Phase::Input, [] {
        InputScript::FeedStep();
        Sample();
    });
}

void Input::Sample() {
    // These have been shown for their one step. Erasing them first frees the id for a new begin.
    std::erase_if(state->touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : state->touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }

    std::vector<Touch> later;
    std::map<int, TouchPhase> taken;
    for (const Touch& change : std::exchange(state->waiting, {})) {
        const auto before = taken.find(change.id);
        const bool isLater =
            std::any_of(later.begin(), later.end(), [&](const Touch& t) { return t.id == change.id; });
        // Once one change of a finger is put off, its later ones must queue behind it, or an end
        // could overtake a move. A begin and an end fed together thus show in two successive
        // steps, while other fingers go on.
        if (isLater || (before != taken.end() && !Merges(before->second, change))) {
            later.push_back(change);
            continue;
        }
        // A finger that never came down can't move: its begin was cancelled.
        if (change.phase != TouchPhase::Began && Find(change.id) == nullptr) continue;
        Take(change);
        taken[change.id] = change.phase;
    }
    state->waiting = std::move(later);

    // One entry a step. When none waits, the letters and key of the last step are cleared all the
    // same.
    state->typing = {};
    if (!state->waitingTyping.empty()) {
        state->typing = std::move(state->waitingTyping.front());
        state->waitingTyping.erase(state->waitingTyping.begin());
    }
    // Notches add up between steps and are handed over once, after the touches and the typing of
    // this step are in place.
    PointerEvents::Update(std::exchange(state->wheel, {}), state->wheelPosition);
}

}
