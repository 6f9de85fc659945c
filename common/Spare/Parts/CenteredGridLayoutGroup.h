#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Layout/GridLayout.h"

namespace Common {

// A grid whose last line, when it is not full, is aligned by itself: seven rewards lie three, three and one
// in the middle.
class CenteredGridLayoutGroup : public GridLayout {
    DESCRIBED(CenteredGridLayoutGroup, GridLayout)
protected:
    void LayoutHorizontally() override { LayAlong(Axis::Horizontal); }
    void LayoutVertically() override { LayAlong(Axis::Vertical); }

private:
    int CellsInLine(int children) const;
    void LayAlong(Axis axis);

    bool m_FlexibleConstraintBalanced = true; // a flexible grid stays about square
};

// Lets the layout on its object run for two steps whenever it is switched on, and then leaves the children
// alone.
class DisableLayoutGroupAfterOneFrame : public Component {
    DESCRIBED(DisableLayoutGroupAfterOneFrame, Component)
protected:
    void OnEnabled() override;

private:
    Routine Disable();
    RoutineHandle _disablingRoutine;
};

}
