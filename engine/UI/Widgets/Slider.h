#pragma once
#include "engine/Core/Event.h"
#include "engine/UI/Widgets/Selectable.h"

namespace Engine {

// A knob on a bar, which chooses a number between two others. The fill ends where the knob stands; both are
// moved by their anchors, so that they may have any size.
class Slider : public Selectable, public DragHandler {
    DESCRIBED(Slider, Selectable)
public:
    Event<float> changed;

    float Value() const { return _value; }
    // Held between the ends.
    void SetValue(float value);
    float Minimum() const { return _minimum; }
    void SetRange(float minimum, float maximum);
    float Share() const; // of the way from minimum to maximum

    void OnPointerDown(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override { event.usesThreshold = false; }
    void OnDrag(PointerEvent& event) override;

protected:
    void OnCreated() override;

private:
    float Allowed(float value) const;
    void Follow(const PointerEvent& event);
    void Show();

    float _minimum = 0, _maximum = 1, _value = 0;
    Ref<SceneObject> _fill, _knob;
};

}
