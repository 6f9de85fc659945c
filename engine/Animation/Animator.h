#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class AnimatorTable;

// Plays the states of a table on its object and the children below. It is part of the rules: code waits for its numbered
// states (AnimatorStateHandler) and its timed events, so it runs without a display and on hidden canvases just the same.
// Never ask it which picture it shows; ask the component that decides.
class Animator : public Component {
    DESCRIBED(Animator, Component)
public:
    AnimatorTable* Table() const;
    void SetTable(AnimatorTable* table); // starts anew
    // Takes tracks, events and lengths from the states of the same names there; states, numbers and parameters stay.
    void SetClips(AnimatorTable* clips);

    // A trigger stays set until a transition has used it.
    void SetTrigger(std::string_view name) { Set(name, 1); }
    void ResetTrigger(std::string_view name) { Set(name, 0); }
    void SetBool(std::string_view name, bool value) { Set(name, value); }
    bool GetBool(std::string_view name) const { return Get(name) != 0; }
    void SetInteger(std::string_view name, int value) { Set(name, value); }
    int GetInteger(std::string_view name) const { return Get(name); }
    bool HasParameter(std::string_view name) const;

    // Enters the state at once, also when it is the current one. The time is a share of its length.
    void Play(std::string_view state, float normalizedTime = 0);
    void Restart() { Play(StateName()); }
    // The first state and the start values again; children are looked up anew.
    void Rebind();

    const std::string& StateName() const;
    bool IsInState(std::string_view name) const { return StateName() == name; }
    float Speed() const { return _speed; }
    void SetSpeed(float speed) { _speed = speed; }

    // What was made in this step runs from the next on, but it is seen already. Around a drawing these let it stand as
    // its table begins, but for places and switches, and put it back: the rules never see a difference.
    void ShowBeginning();
    void HideBeginning();

protected:
    void OnCreated() override;
    void OnAnimate() override;

private:
    struct Bound; // what a track drives: see the source

    void Set(std::string_view name, int value);
    int Get(std::string_view name) const;
    bool RunEvents(float from, float to);
    bool TryTransitions();
    int NextState(bool usesTriggers); // -1: it stays
    void Go(int state, float normalizedTime);
    void Enter(int state, float normalizedTime);
    void Leave();
    void Bind();
    void Pose();
    void Call(const std::string& operation, const class Json& argument, bool hasArgument);

    Ref<AnimatorTable> _table, _clips;
    float _speed = 1;

    int _state = -1;
    float _time = 0;
    uint64_t _entries = 0; // grows with every entry and reset: tells whether a call has changed the state
    std::vector<int> _parameters;
    std::vector<Bound> _bound;
    bool _isBound = false, _isLeaving = false, _isBeginning = false;
    bool _isWaiting = false; // in a state that time alone will not end, as most are most of the time
};

}
