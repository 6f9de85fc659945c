/*
 * Turns the JSON text of an animator into a table of parameters, states, tracks and transitions,
 * and refuses what does not fit with the line where it stands. The loader fetches the text and
 * hands it to Read, which works in a fixed order: parameters, the names of the states, their
 * contents, then the transitions from any state. Names become indices on the way, so each list
 * must be filled before something refers to it. Mistakes looks at a finished table for states that
 * are well formed but badly connected.
 */
#include "engine/Animation/AnimatorTable.h"

#include "engine/Assets/Assets.h"
#include "engine/Assets/ContentError.h"
#include "engine/Core/Describe.h"

#include <charconv>

namespace Engine {

namespace {

// Throws at the first member that is not in the list, so that a misspelt field is reported with
// the names allowed there and does not silently leave a default in place.
void CheckNames(const Json& json, std::initializer_list<std::string_view> known) {
    for (const auto& [name, value] : json.Members()) {
        if (std::find(known.begin(), known.end(), name) != known.end()) continue;
        std::string list;
        for (std::string_view item : known) list += (list.empty() ? "" : ", ") + std::string(item);
        throw JsonError("unknown field \"" + name + "\", expected one of: " + list, value.Line());
    }
}

// A missing file gives null, while a file that cannot be read as a table throws. The JSON error
// knows only its line, so it is thrown again with the file's name. Until release hands the table
// to the caller, the unique_ptr frees it if Read throws.
Asset* LoadAnimatorTable(const Type&, const std::string& path) {
    const std::string file = "animators/" + path + ".json";
    const std::optional<std::string> text = Assets::Text(file);
    if (!text) return nullptr;
    auto table = std::make_unique<AnimatorTable>();
    try {
        table->Read(Json::Parse(*text));
    } catch (const JsonError& error) {
        throw ContentError(file, error.line, error.what());
    }
    return table.release();
}

const Assets::Kind animators(AnimatorTable::StaticType, LoadAnimatorTable);

}

int AnimatorTable::FindState(std::string_view name) const {
    for (size_t i = 0; i < states.size(); i++) {
        if (states[i].name == name) return int(i);
    }
    return -1;
}

int AnimatorTable::FindParameter(std::string_view name) const {
    for (size_t i = 0; i < parameters.size(); i++) {
        if (parameters[i].name == name) return int(i);
    }
    return -1;
}

// Appends to the lists without clearing them, so it is meant for a fresh table.
void AnimatorTable::Read(const Json& json) {
    CheckNames(json, {"parameters", "any", "states"});
    if (const Json* list = json.Find("parameters")) {
        for (const auto& [name, value] : list->Members()) {
            // A parameter is either its kind alone, as in "START": "trigger", or an object with
            // "kind" and "start". Without a start it begins at 0; a start of true is kept as 1.
            const Json& kind = value.IsObject() ? value["kind"] : value;
            const std::optional<ParameterKind> parsed = ParseEnum<ParameterKind>(kind.AsText(), true);
            if (!parsed) throw JsonError(name + ": expected trigger, bool or int", value.Line());
            const Json& start = value["start"];
            const int number = start.IsNull()     ? 0
                               : start.IsNumber() ? int(start.AsInteger())
                                                  : int(start.AsBool());
            parameters.push_back({name, *parsed, number});
        }
    }
    const std::vector<Json>& list = json["states"].Items();
    if (list.empty()) throw JsonError("an animator needs a state", json.Line());
    for (const Json& item : list) { // the names first, since transitions lead forward too
        states.emplace_back().name = item["name"].AsText();
        // FindState returns the first match, so a repeated name yields an earlier index than the
        // one just added: with Idle, Jump, Idle the third finds 0, not 2.
        if (FindState(states.back().name) != int(states.size()) - 1) {
            throw JsonError("two states are called " + states.back().name, item.Line());
        }
    }
    // The list of states no longer grows here, so the reference passed to ReadState stays valid,
    // and index i means the same state in both lists.
    for (size_t i = 0; i < list.size(); i++) {
        try {
            ReadState(list[i], states[i]);
        } catch (const JsonError& error) {
            // Puts the state's name before the message; an error without a line of its own, given
            // as 0, takes the line where the state begins.
            throw JsonError(states[i].name + ": " + error.what(),
                            error.line != 0 ? error.line : list[i].Line());
        }
    }
    if (const Json* all = json.Find("any")) {
        for (const Json& item : all->Items()) any.push_back(ReadTransition(item));
    }
}

void AnimatorTable::ReadState(const Json& json, State& state) {
    CheckNames(json, {"name", "number", "length", "speed", "loop", "destroy", "final", "played", "tracks",
                      "events", "next"});
    if (const Json* value = json.Find("number")) state.number = int(value->AsInteger());
    if (const Json* value = json.Find("length")) state.length = float(value->AsNumber());
    if (const Json* value = json.Find("speed")) state.speed = float(value->AsNumber());
    if (const Json* value = json.Find("loop")) state.loop = value->AsBool();
    if (const Json* value = json.Find("destroy")) state.destroys = value->AsBool();
    if (const Json* value = json.Find("final")) state.isFinal = value->AsBool();
    if (const Json* value = json.Find("played")) state.isPlayed = value->AsBool();
    if (const Json* tracks = json.Find("tracks")) {
        for (const auto& [name, value] : tracks->Members()) {
            state.tracks.push_back(ReadTrack(name, value));
            // Without a "length" the state lasts as long as its longest track: tracks ending at
            // 0.6 and 1.2 give 1.2. The last key is the latest, since ReadTrack demands at least
            // one key and keeps them in order. This has to happen before the events, which are
            // checked against the length.
            if (json.Find("length") == nullptr)
                state.length = std::max(state.length, state.tracks.back().keys.back().time);
        }
    }
    if (const Json* events = json.Find("events")) {
        for (const Json& item : events->Items()) {
            CheckNames(item, {"at", "call", "argument"});
            TimedEvent event{float(item["at"].AsNumber()), item["call"].AsText(), item["argument"],
                             item.Find("argument") != nullptr};
            // Both ends are allowed: in a state of length 0.5 an event may stand at 0 or at 0.5.
            if (event.at < 0 || event.at > state.length) {
                throw JsonError("the event " + event.call + " lies outside the state's length", item.Line());
            }
            state.events.push_back(std::move(event));
        }
        // Stable, so events at the same time keep their order from the file.
        std::stable_sort(state.events.begin(), state.events.end(),
                         [](const TimedEvent& a, const TimedEvent& b) { return a.at < b.at; });
    }
    if (const Json* next = json.Find("next")) {
        for (const Json& item : next->Items()) state.next.push_back(ReadTransition(item));
    }
}

AnimatorTable::Transition AnimatorTable::ReadTransition(const Json& json) const {
    CheckNames(json, {"to", "when", "atEnd"});
    // An unknown name gives -1, which is refused on the next line; a finished transition therefore
    // always holds a valid index of a state.
    Transition transition{FindState(json["to"].AsText()), false, {}};
    if (transition.to < 0) throw JsonError("there is no state " + json["to"].AsText(), json.Line());
    if (const Json* value = json.Find("atEnd")) transition.atEnd = value->AsBool();

    const auto parameter = [&](const std::string& name) {
        const int found = FindParameter(name);
        if (found < 0) throw JsonError("there is no parameter " + name, json.Line());
        return found;
    };
    const Json& when = json["when"];
    if (when.IsText()) {
        // A bare name asks for any value but 0, which fits a set trigger, a true bool and a
        // nonzero number alike.
        transition.conditions.push_back({parameter(when.AsText()), Condition::Unequal, 0});
    } else if (when.IsObject()) {
        for (const auto& [name, value] : when.Members()) {
            Condition condition{parameter(name), Condition::Equal, 0};
            if (value.IsText()) { // "<3", ">0", "!2"
                const std::string& text = value.AsText();
                // The place of the sign in this string is the value of the comparison's enum, so
                // both must keep the same order. "<3" finds 2, which is Less, and leaves 3 as the
                // number. An empty text searches for a space and finds nothing.
                const size_t kind = std::string_view("=!<>").find(text.empty() ? ' ' : text[0]);
                const char* const end = text.data() + text.size();
                // The number must reach to the end of the text: "<" alone and "<3x" are both
                // refused, while "<-1" passes.
                if (kind == std::string_view::npos || text.size() < 2 ||
                    std::from_chars(text.data() + 1, end, condition.value).ptr != end) {
                    throw JsonError("expected a number, \"<3\", \">3\" or \"!3\"", value.Line());
                }
                condition.comparison = static_cast<decltype(condition.comparison)>(kind);
            } else {
                // A plain value asks for equality: { "SHIMMY": 2 } holds at exactly 2, and true is
                // compared as 1.
                condition.value = value.IsNumber() ? int(value.AsInteger()) : int(value.AsBool());
            }
            transition.conditions.push_back(condition);
        }
    } else if (!when.IsNull()) {
        throw JsonError("expected a parameter's name or an object", when.Line());
    }
    if (!transition.atEnd && transition.conditions.empty()) {
        throw JsonError("a transition needs \"when\" or \"atEnd\"", json.Line());
    }
    return transition;
}

AnimatorTable::Track AnimatorTable::ReadTrack(const std::string& name, const Json& json) {
    // The last dot divides, so the path before it may contain dots itself. ".scale" has an empty
    // path.
    const size_t dot = name.rfind('.');
    if (dot == name.npos)
        throw JsonError("expected \"child path.property\", found \"" + name + "\"", json.Line());
    const Target target{name.substr(0, dot), name.substr(dot + 1)};
    // Tracks of different states that drive the same property share one target. They keep its
    // index, as the list may still grow and move its elements.
    auto found = std::find(targets.begin(), targets.end(), target);
    if (found == targets.end()) found = targets.insert(targets.end(), target);

    Track track{int(found - targets.begin()), 0, {}};
    for (const Json& item : json.Items()) {
        const std::vector<Json>& parts = item.Items();
        if (parts.size() < 2 || parts.size() > 3)
            throw JsonError(name + ": expected [time, value] or [time, value, easing]", item.Line());
        Key key{.time = float(parts[0].AsNumber()), .text = {}};
        const Json& value = parts[1];
        int count = 1;
        if (value.IsText()) {
            key.text = value.AsText();
            // A text that reads as a color becomes four numbers to blend; any other text counts as
            // one number, left at 0, and is carried by key.text.
            if (const std::optional<Color> color = ParseColor(key.text)) {
                key.value = {color->r, color->g, color->b, color->a};
                count = 4;
            }
        } else if (value.IsArray()) {
            count = int(value.Size());
            if (count < 1 || count > 4) throw JsonError(name + ": expected 1 to 4 numbers", value.Line());
            for (int i = 0; i < count; i++) key.value[size_t(i)] = float(value.Items()[size_t(i)].AsNumber());
        } else {
            key.value[0] = value.IsNumber() ? float(value.AsNumber()) : float(value.AsBool());
        }
        // The first key settles how many numbers the track has. A later one that differs is
        // refused, so a track cannot mix [1, 2] with a single 1.
        if (track.keys.empty()) track.count = count;
        if (count != track.count)
            throw JsonError(name + ": all keys need as many numbers as the first", item.Line());
        // Two keys may share a time; only going backwards is an error.
        if (!track.keys.empty() && key.time < track.keys.back().time)
            throw JsonError(name + ": keys must stand in order of time", item.Line());
        if (parts.size() > 2) {
            const std::optional<Easing> easing = ParseEnum<Easing>(parts[2].AsText(), true);
            if (!easing) throw JsonError(name + ": there is no easing " + parts[2].AsText(), item.Line());
            key.easing = *easing;
        }
        track.keys.push_back(std::move(key));
    }
    if (track.keys.empty()) throw JsonError(name + ": a track needs a key", json.Line());
    return track;
}

// Follows the transitions from the first state, the states marked as played and the targets of
// "any". Needs at least one state, which Read ensures.
std::vector<std::string> AnimatorTable::Mistakes() const {
    std::vector<std::string> mistakes;
    std::vector<bool> reached(states.size());
    std::vector<int> open = {0};
    for (size_t i = 0; i < states.size(); i++) {
        if (states[i].isPlayed) open.push_back(int(i));
    }
    for (const Transition& transition : any) open.push_back(transition.to);
    while (!open.empty()) {
        const int index = open.back();
        open.pop_back();
        // Transitions may run in circles, as from Idle to Jump and back; skipping a state already
        // seen ends the walk.
        if (reached[size_t(index)]) continue;
        reached[size_t(index)] = true;
        for (const Transition& transition : states[size_t(index)].next) open.push_back(transition.to);
    }
    for (size_t i = 0; i < states.size(); i++) {
        const State& state = states[i];
        // Two states that lead only to each other are both reported, since neither is reached from
        // a starting point.
        if (!reached[i])
            mistakes.push_back("no transition leads to the state " + state.name +
                               "; say \"played\": true if code enters it");
        // An entry in "any" counts as a way out of every state, and a table with a single state
        // needs none. Looping or destroying states are passed over too.
        if (state.next.empty() && any.empty() && states.size() > 1 && !state.isFinal && !state.destroys &&
            !state.loop) {
            mistakes.push_back("the state " + state.name +
                               " has no way out; say \"final\": true if that is meant");
        }
    }
    return mistakes;
}

DESCRIBE(AnimatorTable) {}

}
