/*
 * Finds objects by what is shown, feeds touches, keys and text to Input, and steps the session so
 * that the world can answer. Waiting goes through Until and stepping through Steps, where a logged
 * error or the end of the app breaks off the run. Tap, Drag and Swipe first ask Reach for a place
 * and then play the finger there as touch 0. Settings added on the way are kept and put back by
 * Arrange, which is registered with the session while the driver lives.
 */
#include "engine/Journeys/Driver.h"

#include "engine/App/Session.h"
#include "engine/App/Settings.h"
#include "engine/Journeys/RestartHook.h"
#include "engine/Journeys/Sight.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/UnderFinger.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Engine {

namespace {

constexpr int Patience = 60 * 60; // steps
constexpr int Glance = 3;         // steps from one look at the screen to the next

// Goes on to the next match when one is covered or disabled, so a path that fits several objects
// can be touched as soon as one of them can.
std::optional<Vector2> FirstPlaceToTouch(std::string_view path) {
    for (const SceneObject* object : Sight::Find(path)) {
        if (const std::optional<Vector2> place = Sight::PlaceToTouch(*object)) return place;
    }
    return std::nullopt;
}

// There a finger that slips scrolls.
bool IsOnList(Vector2 place) {
    const SceneObject* object = UnderFinger::At(place);
    const ScrollView* list = object != nullptr ? object->GetComponentInParent<ScrollView>() : nullptr;
    return list != nullptr && (list->IsHorizontal() || list->IsVertical());
}

}

Driver::Driver(Session& session) : _session(session) {
    // The session now holds a call to this object, so the destructor must take it back.
    _session.SetArrangement([this] { Arrange(); });
}

Driver::~Driver() {
    _session.SetArrangement({});
}

void Driver::Fail(std::string_view what) const {
    throw Failure(Format("{0}\nOn the screen:\n{1}", what, Sight::Describe()));
}

void Driver::Steps(int count) {
    for (int i = 0; i < count; i++) {
        if (!_session.Step()) throw AppEnded();
        // Errors are looked at after each step, so the failure describes the screen on which they
        // came up. An allowed text may stand anywhere in the error.
        for (const std::string& error : _errors.Take()) {
            const auto isIn = [&](const std::string& allowed) { return error.find(allowed) != error.npos; };
            if (std::none_of(_allowed.begin(), _allowed.end(), isIn)) Fail("An error was logged: " + error);
        }
    }
}

void Driver::Until(std::string_view what, const std::function<bool()>& holds) {
    // The condition is asked before the first step, so what is true already costs no time. Then it
    // is asked every 3 steps, for the last time after 3600.
    for (int steps = 0; !holds(); steps += Glance) {
        if (steps >= Patience) Fail(Format("After a minute it has not come true that {0}.", what));
        Steps(Glance);
    }
}

// ---- looking

bool Driver::Sees(std::string_view path) const {
    return !Sight::Find(path).empty();
}

bool Driver::CanTap(std::string_view path) const {
    return FirstPlaceToTouch(path).has_value();
}

SceneObject& Driver::Wait(std::string_view path) {
    Until(Format("{0} is seen", path), [&] { return Sees(path); });
    return *Sight::Find(path).front();
}

void Driver::Gone(std::string_view path) {
    Until(Format("{0} is gone", path), [&] { return !Sees(path); });
}

void Driver::Expect(std::string_view path, std::string_view text) {
    Until(Format("{0} reads \"{1}\"", path, text), [&] {
        for (const SceneObject* object : Sight::Find(path)) {
            for (const std::string& seen : Sight::Texts(*object)) {
                if (Sight::Matches(seen, text)) return true;
            }
        }
        return false;
    });
}

// ---- touching

Vector2 Driver::Reach(std::string_view path) {
    constexpr float Still = 6; // a button may breathe, but not fly
    std::optional<Vector2> place;
    Until(Format("{0} can be touched", path), [&] {
        // Keeps the place from the look before. The first look has none to compare with, so even a
        // still object takes two looks, 3 steps apart. One that went from x 100 to 110 in between
        // is not still yet.
        const std::optional<Vector2> before = std::exchange(place, FirstPlaceToTouch(path));
        return before && place && Distance(*before, *place) <= Still && UnderFinger::WouldCount(*place);
    });
    return *place;
}

void Driver::TapAt(Vector2 place) {
    Hand hand = _hand;
    if (IsOnList(place)) hand.slip = {};
    // With again at 12 the finger goes down twice: 12 steps pass after the first release and 1
    // after the second.
    for (int taps = hand.again > 0 ? 2 : 1; taps > 0; taps--) {
        Input::FeedTouch(0, TouchPhase::Began, place);
        Steps(hand.steps);
        if (hand.slip != Vector2()) {
            Input::FeedTouch(0, TouchPhase::Moved, place + hand.slip);
            Steps(1);
        }
        Input::FeedTouch(0, TouchPhase::Ended, place + hand.slip);
        Steps(taps > 1 ? hand.again : 1);
    }
}

void Driver::DragBetween(Vector2 from, Vector2 to, int steps) {
    Input::FeedTouch(0, TouchPhase::Began, from);
    Steps(1);
    for (int i = 1; i <= steps; i++) {
        // The last i equals steps, so the finger has arrived at the end before it lets go.
        Input::FeedTouch(0, TouchPhase::Moved, Lerp(from, to, float(i) / float(steps)));
        Steps(1);
    }
    Input::FeedTouch(0, TouchPhase::Ended, to);
    Steps(1);
}

void Driver::Tap(std::string_view path) {
    TapAt(Reach(path));
}

void Driver::Touch(std::string_view path) {
    TapAt(Sight::Middle(Wait(path)));
}

void Driver::Drag(std::string_view from, std::string_view to) {
    const Vector2 start = Reach(from);
    DragBetween(start, Sight::Middle(Wait(to)));
}

void Driver::Swipe(std::string_view path, Vector2 way) {
    const Vector2 start = Reach(path);
    DragBetween(start, start + way, 8);
}

void Driver::ScrollTo(std::string_view list, std::string_view path) {
    constexpr int Turns = 300; // from one end of the longest list to the other
    const Vector2 place = Reach(list);
    int turns = 0;
    Until(Format("{0} is scrolled to", path), [&] {
        if (CanTap(path)) return true;
        // One turn a look: 300 looks, or 900 steps, go one way, then the wheel turns back for what
        // is left of the 3600 steps, so that an object on either side can be reached.
        Input::FeedWheel({0, turns++ < Turns ? -2.f : 2.f}, place);
        return false;
    });
}

void Driver::Type(std::string_view text) {
    Input::FeedText(text);
    Steps(1);
}

void Driver::Press(Key key) {
    Input::FeedKey(key);
    Steps(1);
}

// ---- the world around the app

void Driver::Pass(TimeSpan time) {
    Clock::Pass(time);
    Steps(1);
}

void Driver::Sleep(TimeSpan time) {
    Clock::Sleep(time);
    Steps(1);
}

void Driver::Restart(TimeSpan closedFor) {
    _session.Restart(Session::End::Clean, closedFor);
}

void Driver::Kill(TimeSpan closedFor) {
    _session.Restart(Session::End::Sudden, closedFor);
}

void Driver::GoTo(const std::string& profile, TimeSpan closedFor) {
    _session.SetProfile(profile);
    Restart(closedFor);
}

void Driver::Arrange() {
    // AddSettings puts each text back into _settings, so the list is emptied first; otherwise it
    // would grow while the loop walks it.
    for (const std::string& json : std::exchange(_settings, {})) AddSettings(json);
    for (void (*hook)() : RestartHook::All()) hook();
}

void Driver::AddSettings(std::string_view json) {
    // Only settings that could be read are kept for later starts.
    if (const std::string mistake = Settings::Read(json); !mistake.empty()) throw Failure(mistake);
    _settings.emplace_back(json);
}

void Driver::Allow(std::string_view error) {
    _allowed.emplace_back(error);
}

void Driver::Shoot(const std::string& file) {
    _session.Shoot(file);
}

}
