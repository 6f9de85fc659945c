/*
 * Plays a table of states on an object: a step advances the time, calls the events passed, follows
 * at most one transition and writes the tracks' values into the bound targets. A change of state
 * goes through Go, which leaves the old state and enters the new one. Callbacks may destroy the
 * animator or change its state at many points, so code that calls out holds a Ref to itself and
 * compares _entries, which grows with each entry and reset. Targets are bound at the first pose,
 * and their values then are the rest to go back to.
 */
#include "engine/Animation/Animator.h"

#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

// The state's clip: the table's own, or that of the same name in the clips that replace it.
const AnimatorTable::State& ClipOf(const AnimatorTable& table, const AnimatorTable* clips, int state) {
    const AnimatorTable::State& own = table.states[size_t(state)];
    // States are matched by name, not by index. Tracks, events, length, speed and looping come
    // from the clip found here; transitions, number and destroys are still read from the table's
    // own state.
    const int other = clips != nullptr ? clips->FindState(own.name) : -1;
    return other >= 0 ? clips->states[size_t(other)] : own;
}

// The table's targets are bound first, those of the clips behind them. What both drive is the table's.
size_t BoundOf(const AnimatorTable::Track& track, const AnimatorTable& table,
               const AnimatorTable* replacing) {
    const size_t index = size_t(track.target);
    if (replacing == nullptr) return index;
    // With 3 targets in the table, a clip's target 1 that the table lacks is bound at 3 + 1 = 4.
    // One that equals the table's target 2 gives 2, so that a single Bound keeps the rest value
    // for both.
    const auto shared = std::find(table.targets.begin(), table.targets.end(), replacing->targets[index]);
    return size_t(shared - table.targets.begin()) + (shared == table.targets.end() ? index : 0);
}

}

// One thing that tracks drive. It remembers how it was at rest: a state that does not drive it puts it back there.
struct Animator::Bound {
    enum Kind { Missing, Position, Offset, Rotation, Scale, Active, Number, Vector, Flag, AssetField };

    Kind kind = Missing;
    Ref<SceneObject> object;
    Ref<Component> component; // whose field it is
    // Points into the component, so it may be used just while component is not null.
    void* field = nullptr;
    const ValueType* type = nullptr;
    // The number of floats in a Vector field; the other kinds leave it at 0.
    int count = 0;
    std::array<float, 4> rest{};
    Quaternion restRotation;
    Ref<Object> restAsset;
    // Whether the last pose drove it. Pose uses this to find what has to go back to rest.
    bool isDriven = false;

    void Find(SceneObject& owner, const AnimatorTable::Target& target);
    std::array<float, 4> Read() const;
    void Write(const std::array<float, 4>& value, int given);
    void Rest();
    // What others hear of when it changes, or what cannot be put back to the last digit.
    bool IsPlaceOrSwitch() const { return kind == Position || kind == Offset || kind == Active; }
};

// A target whose object or field is not found, or whose type fits no case, stays Missing, and
// writing to it does nothing.
void Animator::Bound::Find(SceneObject& owner, const AnimatorTable::Target& target) {
    object = target.path.empty() ? &owner : owner.FindChild(target.path);
    if (object == nullptr) return;
    static const std::pair<std::string_view, Kind> Own[] = {{"position", Position},
                                                            {"offset", Offset},
                                                            {"rotation", Rotation},
                                                            {"scale", Scale},
                                                            {"active", Active}};
    // These names come before the components' fields: a field called "scale" on a component is not
    // reached.
    for (const auto& [name, own] : Own) {
        if (name == target.property) kind = own;
    }
    if (kind == Missing) {
        // The first component that has such a field is taken, in the order of the object's
        // components.
        for (Component* candidate : object->Components()) {
            const Field* found = candidate->GetType().FindField(target.property);
            if (found == nullptr) continue;
            component = candidate;
            field = found->In(static_cast<Object*>(candidate));
            type = found->value;
            break;
        }
        if (type == nullptr) return;
        if (type->kind == ValueKind::Reference && type->type->IsA(Asset::StaticType)) {
            kind = AssetField;
            restAsset = *static_cast<Ref<Object>*>(field);
        } else if (type->kind == ValueKind::Bool) {
            kind = Flag;
        } else if (type->kind == ValueKind::Real || type->kind == ValueKind::Integer) {
            kind = Number;
        } else if (type->kind == ValueKind::Custom && type->isPlain && type->size <= 16) {
            kind = Vector; // or a colour
            count = int(type->size / sizeof(float));
        }
    }
    rest = Read();
    // Kept apart from the Euler angles in rest, so that Rest can put back the very same rotation
    // with no conversion.
    restRotation = object->LocalRotation();
}

std::array<float, 4> Animator::Bound::Read() const {
    std::array<float, 4> value{};
    const auto take = [&value](Vector3 v) { value = {v.x, v.y, v.z, 0}; };
    switch (kind) {
    case Position:
    case Offset:
        take(object->LocalPosition());
        break;
    case Rotation:
        take(object->LocalEulerAngles());
        break;
    case Scale:
        take(object->LocalScale());
        break;
    case Active:
        value[0] = object->ActiveSelf();
        break;
    case Flag:
        value[0] = *static_cast<bool*>(field);
        break;
    case Number:
        // A 4-byte real is read in place; other sizes and integers go through the type's own
        // conversion.
        value[0] = type->kind == ValueKind::Real && type->size == 4
                       ? *static_cast<float*>(field)
                       : float(WriteValue(*type, field).AsNumber());
        break;
    case Vector:
        std::memcpy(value.data(), field, type->size);
        break;
    default:
        break;
    }
    return value;
}

// Fewer numbers than the property has: the others keep their rest value. One number alone turns about z and scales evenly.
void Animator::Bound::Write(const std::array<float, 4>& value, int given) {
    // The object or the component may have been destroyed since it was bound, and field would then
    // point to nothing valid.
    if (object == nullptr || (field != nullptr && component == nullptr)) return;
    Vector3 v(value[0], given > 1 ? value[1] : rest[1], given > 2 ? value[2] : rest[2]);
    switch (kind) {
    case Position:
        object->SetLocalPosition(v);
        break;
    case Offset:
        // Counted from the rest position: at rest x = 100 a value of 5 puts it at 105, and numbers
        // that are not given add 0.
        object->SetLocalPosition(Vector3(rest[0], rest[1], rest[2]) +
                                 Vector3(value[0], given > 1 ? value[1] : 0, given > 2 ? value[2] : 0));
        break;
    case Rotation:
        // A single number arrives as value[0], which v would take for x, so it is moved to z here.
        object->SetLocalEulerAngles(given == 1 ? Vector3(rest[0], rest[1], value[0]) : v);
        break;
    case Scale:
        object->SetLocalScale(given == 1 ? Vector3(value[0], value[0], value[0]) : v);
        break;
    case Active:
        object->SetActive(value[0] != 0);
        break;
    case Flag:
        *static_cast<bool*>(field) = value[0] != 0;
        break;
    case Number:
        if (type->kind == ValueKind::Real && type->size == 4) {
            *static_cast<float*>(field) = value[0];
            break;
        }
        // Integers are rounded to the nearest: a mix of 2.6 becomes 3, not 2.
        ReadValue(*type, field,
                  type->kind == ValueKind::Integer ? Json(int64_t(std::lround(value[0]))) : Json(value[0]));
        break;
    case Vector:
        std::memcpy(field, value.data(), sizeof(float) * size_t(std::min(given, count)));
        break;
    default:
        break;
    }
}

void Animator::Bound::Rest() {
    if (kind == AssetField) {
        if (component != nullptr) *static_cast<Ref<Object>*>(field) = restAsset;
    } else if (kind == Offset) {
        // An offset of zero in all three directions is the rest position itself. Passing rest
        // would add it twice.
        Write({}, 3);
    } else if (kind == Rotation) {
        if (object != nullptr) object->SetLocalRotation(restRotation);
    } else {
        // Claims four numbers, so that a scale is not taken for a single even one and no part is
        // left out.
        Write(rest, 4);
    }
}

void Animator::OnCreated() {
    // Set may have been called before creation and filled the parameters; SetTable would put them
    // back to their defaults.
    if (_parameters.empty()) SetTable(_table);
}

AnimatorTable* Animator::Table() const {
    return _table;
}

// Drops the replacing clips too, so SetClips has to come after this.
void Animator::SetTable(AnimatorTable* table) {
    _table = table;
    _clips = nullptr;
    Rebind();
}

// What the table drives is not read anew: another animator may be holding it in a pose just now.
void Animator::SetClips(AnimatorTable* clips) {
    _clips = clips;
    // The state may now have another length or other tracks, so its transitions have to be looked
    // at again.
    _isWaiting = false;
    // Before the first pose the clips are just stored; Bind calls this again when the table's
    // targets are there.
    if (!_isBound || _table == nullptr) return;
    const size_t own = _table->targets.size();
    // What the old clips alone drove goes back to rest before its Bound, which holds the rest
    // values, is cut off.
    for (size_t i = own; i < _bound.size(); i++) {
        if (_bound[i].isDriven) _bound[i].Rest();
    }
    _bound.resize(own);
    if (clips == nullptr) return;
    for (const AnimatorTable::Target& target : clips->targets) _bound.emplace_back().Find(Owner(), target);
}

// Back to before the first state, with the parameters at their defaults. _bound is left as it is,
// since Bind still needs its rest values, and the raised _entries stops a pose or an event loop
// that is under way.
void Animator::Rebind() {
    _state = -1;
    _entries++;
    _isBound = _isWaiting = false;
    _parameters.clear();
    if (_table == nullptr) return;
    for (const AnimatorTable::Parameter& parameter : _table->parameters)
        _parameters.push_back(parameter.value);
}

bool Animator::HasParameter(std::string_view name) const {
    return _table != nullptr && _table->FindParameter(name) >= 0;
}

void Animator::Set(std::string_view name, int value) {
    if (_table == nullptr) return;
    if (_parameters.empty()) Rebind(); // before it was created
    const int index = _table->FindParameter(name);
    if (index < 0) {
        Log::Warning("The animator of " + Owner().Path() + " has no parameter " + std::string(name));
        return;
    }
    // A value that stays the same cannot change which transition holds, so a waiting animator is
    // woken by a real change alone.
    if (std::exchange(_parameters[size_t(index)], value) != value) _isWaiting = false;
}

int Animator::Get(std::string_view name) const {
    const int index = _table != nullptr ? _table->FindParameter(name) : -1;
    return index >= 0 && size_t(index) < _parameters.size() ? _parameters[size_t(index)] : 0;
}

const std::string& Animator::StateName() const {
    static const std::string None;
    return _table != nullptr && _state >= 0 ? _table->states[size_t(_state)].name : None;
}

// The time is a share of the clip: 0.5 in a clip of 2 seconds starts at 1 second.
void Animator::Play(std::string_view state, float normalizedTime) {
    const int index = _table != nullptr ? _table->FindState(state) : -1;
    if (index < 0) {
        Log::Warning("The animator of " + Owner().Path() + " has no state " + std::string(state));
        return;
    }
    Go(index, normalizedTime);
}

// What leaving calls may destroy us or send us elsewhere; then that counts.
void Animator::Go(int state, float normalizedTime) {
    Ref<Animator> self = this;
    const uint64_t entry = _entries;
    Leave();
    if (self != nullptr && _entries == entry) Enter(state, normalizedTime);
}

// ---- a step

void Animator::OnAnimate() {
    if (_table == nullptr) return;
    Ref<Animator> self = this; // whatever we call may destroy us
    if (_state < 0) {
        // The first step enters state 0 and goes on to its transitions at once, so a parameter set
        // earlier can lead on in the same step.
        Enter(0, 0);
        if (self == nullptr || _state < 0) return;
    } else {
        const AnimatorTable::State& clip = ClipOf(*_table, _clips, _state);
        const float before = _time;
        _time += float(World::StepSeconds) * _speed * clip.speed;
        if (!RunEvents(before, _time)) return;
        // Waiting skips the search for transitions but not the pose, as a looping clip has to keep
        // moving.
        if (_isWaiting) {
            if (!clip.tracks.empty()) Pose();
            return;
        }
    }
    // What follows reads the state anew, since the events or the transition may have changed it.
    if (!TryTransitions()) return;
    const AnimatorTable::State& state = _table->states[size_t(_state)];
    if (state.destroys && _time >= ClipOf(*_table, _clips, _state).length) {
        Owner().Destroy();
        return;
    }
    Pose();
}

// Calls the events passed since the last step, each once and in order. False when that has ended, switched off or reset
// the component.
bool Animator::RunEvents(float from, float to) {
    const AnimatorTable::State& clip = ClipOf(*_table, _clips, _state);
    // A clip that loops goes on even without events, because its time is wrapped below.
    if (clip.events.empty() && !clip.loop) return true;
    Ref<Animator> self = this;
    const uint64_t entry = _entries;
    // A loop of length 0 would have the round below repeat without end, so it runs as a plain
    // clip.
    const bool loops = clip.loop && clip.length > 0;
    while (true) {
        const float end = loops ? std::min(to, clip.length) : to;
        for (const AnimatorTable::TimedEvent& event : clip.events) {
            // Takes what lies after from, up to and including end. With length 1 and a step from
            // 0.9 to 1.2, the first round covers events after 0.9 up to 1, the second those from 0
            // to 0.2, and _time ends as 0.2.
            if (event.at <= from || event.at > end) continue;
            Call(event.call, event.argument, event.hasArgument);
            if (self == nullptr || !IsActiveAndEnabled()) return false;
            // An event has played another state: the rest of the old clip's events are dropped,
            // and the time that Enter set stays.
            if (_entries != entry) return _state >= 0;
        }
        if (!loops || to < clip.length) break;
        to -= clip.length;
        from = -1; // the events at time 0 belong to the new round
    }
    if (loops) _time = to;
    return true;
}

// Looks through the transitions from any state first, then the state's own; in each list the first
// that holds wins. Gives -1 when none does. With usesTriggers the chosen one uses up its triggers,
// while without it the search changes nothing.
int Animator::NextState(bool usesTriggers) {
    const auto holds = [this](const AnimatorTable::Transition& transition) {
        // Measured by the clip in use, so a replacing clip of another length moves the moment of
        // the transition.
        if (transition.atEnd && _time < ClipOf(*_table, _clips, _state).length) return false;
        for (const AnimatorTable::Condition& condition : transition.conditions) {
            const int value = _parameters[size_t(condition.parameter)];
            const bool fits =
                condition.comparison == AnimatorTable::Condition::Equal     ? value == condition.value
                : condition.comparison == AnimatorTable::Condition::Unequal ? value != condition.value
                : condition.comparison == AnimatorTable::Condition::Less    ? value < condition.value
                                                                            : value > condition.value;
            if (!fits) return false;
        }
        return true;
    };
    const AnimatorTable& table = *_table;
    const AnimatorTable::Transition* chosen = nullptr;
    // A flag that stays set must not enter its state again and again; a trigger may.
    for (const AnimatorTable::Transition& transition : table.any) {
        const auto isTrigger = [&table](const AnimatorTable::Condition& condition) {
            return table.parameters[size_t(condition.parameter)].kind ==
                   AnimatorTable::ParameterKind::Trigger;
        };
        if (holds(transition) &&
            (transition.to != _state || std::ranges::any_of(transition.conditions, isTrigger))) {
            chosen = &transition;
            break;
        }
    }
    if (chosen == nullptr) {
        const std::vector<AnimatorTable::Transition>& own = table.states[size_t(_state)].next;
        const auto found = std::find_if(own.begin(), own.end(), holds);
        if (found == own.end()) return -1;
        chosen = &*found;
    }
    if (!usesTriggers) return chosen->to;
    // Just the triggers of the chosen transition are cleared; others stay set until a transition
    // uses them.
    for (const AnimatorTable::Condition& condition : chosen->conditions) {
        int& value = _parameters[size_t(condition.parameter)];
        if (table.parameters[size_t(condition.parameter)].kind == AnimatorTable::ParameterKind::Trigger)
            value = 0;
    }
    return chosen->to;
}

// False when the component is gone or was reset.
bool Animator::TryTransitions() {
    const int next = NextState(true);
    if (next < 0) {
        const AnimatorTable::State& clip = ClipOf(*_table, _clips, _state);
        // From here on only a parameter or other clips can change the answer. A clip still running
        // may yet reach its end, and a state that destroys must go on to the check in OnAnimate.
        _isWaiting = (clip.loop || _time >= clip.length) && !_table->states[size_t(_state)].destroys;
        return true;
    }
    Ref<Animator> self = this;
    Go(next, 0);
    return self != nullptr && _state >= 0;
}

// If OnStateExited plays another state, that call of Go comes back here, returns at once and
// enters its state. The outer Go then sees the new _entries and does not enter its own.
void Animator::Leave() {
    if (_table == nullptr || _state < 0 || std::exchange(_isLeaving, true))
        return; // a callback may play another state
    const AnimatorTable::State& state = _table->states[size_t(_state)];
    Ref<Animator> self = this;
    AnimatorStateHandler* handler = state.number ? GetComponent<AnimatorStateHandler>() : nullptr;
    if (handler != nullptr) handler->OnStateExited(*state.number);
    if (self == nullptr) return;
    _isLeaving = false;
    // Such a state takes the object with it when it is left early too, not just at its end.
    if (state.destroys) Owner().Destroy();
}

void Animator::Enter(int index, float normalizedTime) {
    const AnimatorTable::State& state = _table->states[size_t(index)];
    const AnimatorTable::State& clip = ClipOf(*_table, _clips, index);
    _state = index;
    _isWaiting = false;
    _time = normalizedTime * clip.length;
    const uint64_t entry = ++_entries;
    // Posed before the handler hears of it, so listeners find the object as the new state begins.
    Pose();
    Ref<Animator> self = this;
    AnimatorStateHandler* handler = state.number ? GetComponent<AnimatorStateHandler>() : nullptr;
    if (handler != nullptr) handler->OnStateEntered(*state.number);
    // Entering in the middle of a clip skips the events at time 0.
    if (self == nullptr || _entries != entry || _time != 0) return;
    for (const AnimatorTable::TimedEvent& event : clip.events) {
        // Relies on the events being sorted by time. Those at 0 are called here because RunEvents
        // takes just what lies after its start.
        if (event.at > 0) break;
        Call(event.call, event.argument, event.hasArgument);
        if (self == nullptr || _entries != entry) return;
    }
}

void Animator::Call(const std::string& name, const Json& argument, bool hasArgument) {
    // Goes over a copy, as the operation may add or remove components. The first component that
    // has the operation gets the call, and no other.
    for (Component* component : std::vector(Owner().Components())) {
        const Operation* operation = component->GetType().FindOperation(name);
        if (operation == nullptr) continue;
        // An argument that does not fit is logged, and the animation goes on.
        try {
            operation->call(*component, hasArgument ? argument : Json());
        } catch (const JsonError& error) {
            Log::Error("The argument of the animation event " + name + " on " + Owner().Path() +
                       " does not fit: " + error.what());
        }
        return;
    }
    Log::Warning("No component of " + Owner().Path() + " has the operation " + name +
                 " that its animator calls");
}

// ---- the picture

void Animator::Bind() {
    // Set first, because SetClips at the end does not bind the clips' targets without it.
    _isBound = true;
    std::vector<Bound> before = std::move(_bound);
    for (Bound& bound : before) { // so that what is read as rest is not a pose
        if (bound.isDriven) bound.Rest();
    }
    _bound.assign(_table->targets.size(), {});
    for (size_t i = 0; i < _bound.size(); i++) _bound[i].Find(Owner(), _table->targets[i]);
    SetClips(_clips);
}

void Animator::Pose() {
    if (!_isBound) Bind();
    const AnimatorTable::State& clip = ClipOf(*_table, _clips, _state);
    // Set just when the clip really comes from the replacing clips, since its track indices then
    // count in another target list.
    const AnimatorTable* replacing = &clip != &_table->states[size_t(_state)] ? _clips.Get() : nullptr;
    const uint64_t entry = _entries;

    static thread_local std::vector<char> driven;
    driven.assign(_bound.size(), 0);
    for (const AnimatorTable::Track& track : clip.tracks) driven[BoundOf(track, *_table, replacing)] = 1;
    for (size_t i = 0; i < _bound.size(); i++) {
        Bound& bound = _bound[i];
        // Goes back to rest when the last pose drove it and this one does not; isDriven is brought
        // up to date on the way. This comes before the tracks write.
        if (std::exchange(bound.isDriven, driven[i] != 0) && !driven[i]) bound.Rest();
    }

    for (const AnimatorTable::Track& track : clip.tracks) {
        Bound& bound = _bound[BoundOf(track, *_table, replacing)];
        // The preview leaves out positions and activity, so HideBeginning has none of them to put
        // back.
        if (_isBeginning && bound.IsPlaceOrSwitch()) continue;
        const std::vector<AnimatorTable::Key>& keys = track.keys;
        size_t next = 0;
        while (next < keys.size() && keys[next].time <= _time) next++;
        // Stops next at the first key later than _time. With keys at 0 and 2 and a time of 0.5,
        // from is the first and to the second. Before the first key or after the last both are the
        // same key, whose value holds. A track needs at least one key.
        const AnimatorTable::Key& from = keys[next == 0 ? 0 : next - 1];
        const AnimatorTable::Key& to = keys[std::min(next, keys.size() - 1)];
        if (bound.kind == Bound::AssetField) {
            if (bound.component == nullptr) continue;
            // Loaded at first use and kept in the key, so later poses with this table do not load
            // it again.
            if (from.asset == nullptr && !from.text.empty())
                from.asset = Assets::Load(*bound.type->type, from.text);
            *static_cast<Ref<Object>*>(bound.field) = from.asset;
            continue;
        }
        std::array<float, 4> value = from.value;
        const bool jumps = bound.kind == Bound::Active || bound.kind == Bound::Flag;
        // Switches keep the earlier key's value until the next key is reached. The check of the
        // times also keeps equal ones from dividing by zero.
        if (!jumps && to.time > from.time) {
            // The easing is that of the key being approached. From 10 at time 0 to 20 at time 2, a
            // time of 0.5 is a quarter of the way and gives 12.5 if the easing is linear.
            const float share = Ease(to.easing, (_time - from.time) / (to.time - from.time));
            for (size_t i = 0; i < 4; i++) value[i] += (to.value[i] - value[i]) * share;
        }
        bound.Write(value, track.count);
        // Switching an object on may start something else.
        if (_entries != entry || !_isBound || (replacing != nullptr && replacing != _clips.Get())) return;
    }
}

// Shows how the object will look at the start without running it: no entry is counted, no handler
// or event is called and no trigger is used up. It does nothing once a state has been entered or
// targets are bound.
void Animator::ShowBeginning() {
    if (_table == nullptr || _state >= 0 || !_bound.empty()) return;
    _isBeginning = true;
    _state = 0;
    _time = 0;
    // Follows one transition that already holds, as the first real step would do after entering
    // state 0.
    if (const int next = NextState(false); next >= 0) _state = next;
    Pose();
}

void Animator::HideBeginning() {
    if (!std::exchange(_isBeginning, false)) return;
    for (Bound& bound : _bound) {
        if (bound.isDriven && !bound.IsPlaceOrSwitch()) bound.Rest();
    }
    // Cleared so that the first real pose binds afresh and reads the rest values as they are then.
    _bound.clear();
    _isBound = false;
    _state = -1;
}

DESCRIBE(Animator) {
    Field<&Self::_table>("table");
    Field<&Self::_clips>("clips");
    Field<&Self::_speed>("speed");
    FoundOnOwnObject();
}

}
