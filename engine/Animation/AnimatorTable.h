#pragma once
#include "engine/Animation/Easing.h"
#include "engine/Assets/Asset.h"
#include "engine/Core/Json.h"

namespace Engine {

// The states of an animator, from content/animators. Many animators share one table.
//
//   { "parameters": { "START": "trigger", "Matched": "bool", "SHIMMY": "int" },
//     "any":    [{ "to": "Burst", "when": "Matched" }],
//     "states": [
//       { "name": "Idle", "number": 0, "length": 1.2, "loop": true,
//         "tracks": { ".scale": [[0, 1], [0.6, 1.05], [1.2, 1]], "Body.rotation": [[0, 0], [0.3, 8, "OutBack"]] },
//         "next": [{ "to": "Jump", "when": { "SHIMMY": 2 } }] },
//       { "name": "Jump", "number": 1, "length": 0.5,
//         "events": [{ "at": 0.25, "call": "OnTop", "argument": 3 }], "next": [{ "to": "Idle", "atEnd": true }] },
//       { "name": "Burst", "number": 2, "length": 0.3, "destroy": true } ] }
//
// A track drives "child path.property": position, offset (from where the object rests), rotation, scale, active, or any
// field of a component there (color, picture). A key is [time, value] or [time, value, easing].
class AnimatorTable : public Asset {
    DESCRIBED(AnimatorTable, Asset)
public:
    enum class ParameterKind { Trigger, Bool, Int };
    struct Parameter {
        std::string name;
        ParameterKind kind;
        int value; // at the start
    };
    struct Condition {
        int parameter;
        enum { Equal, Unequal, Less, Greater } comparison;
        int value;
    };
    struct Transition {
        int to;
        bool atEnd = false;
        std::vector<Condition> conditions; // all must hold
    };
    struct TimedEvent {
        float at;
        std::string call;
        Json argument;
        bool hasArgument = false;
    };
    struct Key {
        float time;
        std::array<float, 4> value{};
        std::string text;          // of an asset: a picture
        mutable Ref<Object> asset; // found when it is first shown
        Easing easing = Easing::Smooth;
    };
    struct Target {
        std::string path, property;
        bool operator==(const Target&) const = default;
    };
    struct Track {
        int target;
        int count; // numbers in a key
        std::vector<Key> keys;
    };
    struct State {
        std::string name;
        std::optional<int> number;
        float length = 0;
        float speed = 1;
        bool loop = false;
        bool destroys = false; // the object ends when this state is left, or over
        bool isFinal = false;  // meant to have no way out
        bool isPlayed = false; // entered by name only, with Animator::Play
        std::vector<Track> tracks;
        std::vector<TimedEvent> events; // in order of time
        std::vector<Transition> next;
    };

    std::vector<Parameter> parameters;
    std::vector<Target> targets;
    std::vector<Transition> any;
    std::vector<State> states;

    int FindState(std::string_view name) const;     // -1 for none
    int FindParameter(std::string_view name) const; // -1 for none

    // States that no transition leads to, and states without a way out: each as a sentence.
    std::vector<std::string> Mistakes() const;

    // Throws JsonError.
    void Read(const Json& json);

private:
    void ReadState(const Json& json, State& state);
    Transition ReadTransition(const Json& json) const;
    Track ReadTrack(const std::string& name, const Json& json);
};

}
