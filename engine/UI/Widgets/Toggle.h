#pragma once
#include "engine/Core/Event.h"
#include "engine/UI/Widgets/Selectable.h"

namespace Engine {

class ToggleGroup;

// A switch that is on or off. Its listeners hear of every change, whoever made it. In a group only one is on.
class Toggle : public Selectable, public ClickHandler {
    DESCRIBED(Toggle, Selectable)
public:
    Event<bool> changed;

    bool IsOn() const { return _isOn; }
    void SetOn(bool on);
    ToggleGroup* Group() const;
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(PointerEvent& event) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnAnimate() override;

private:
    void Show();
    void MoveKnob(float step);

    bool _isOn = false;
    Ref<ToggleGroup> _group;
    Ref<SceneObject> _shownWhenOn, _shownWhenOff;
    Ref<SceneObject> _knob; // slides from the left anchor to the right one
};

}
