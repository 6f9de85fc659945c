#pragma once
#include "common/Services/OptionalService.h"

namespace Common {

// A widget's small celebration: an animation, a sound and particles. The component that plays it is one of
// these.
class IFlourish {
public:
    virtual ~IFlourish() = default;
    // A pooled one takes particles again that are done.
    virtual void Play(bool isPooled, bool playAnimation) = 0;
};

// The flourishes of the main menu's tabs.
class IMenuFlourishes : public OptionalService<IMenuFlourishes> {
public:
    // Nothing happens for a tab that has none.
    virtual void ShowFlourish(int tabIndex) = 0;
};

}
