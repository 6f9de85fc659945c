/*
 * Places the children of a grid one axis at a time, centring or aligning each line by its own
 * number of cells, and holds the component that switches a layout off again after it has run.
 * LayAlong works for both axes and gets the line length from CellsInLine.
 */
#include "common/Spare/Parts/CenteredGridLayoutGroup.h"

#include "engine/Core/Describe.h"

namespace Common {

int CenteredGridLayoutGroup::CellsInLine(int children) const {
    const Vector2Int cells = Cells(children);
    const int inLine = startAxis == Axis::Horizontal ? cells.x : cells.y;
    if (constraint != GridConstraint::Flexible || !m_FlexibleConstraintBalanced) return inLine;
    // Seven children have a root of about 2.65, so a line takes at most 3 cells, even if more
    // would fit.
    return std::min(inLine, int(std::ceil(std::sqrt(float(children)))));
}

void CenteredGridLayoutGroup::LayAlong(Axis axis) {
    const std::vector<SceneObject*> children = LaidOut();
    const int total = int(children.size()), inLine = std::max(CellsInLine(total), 1);
    // Corners 1 and 3 mirror the columns, corners 2 and 3 the rows.
    const bool isMirrored = axis == Axis::Horizontal ? int(startCorner) % 2 == 1 : int(startCorner) / 2 == 1;
    const float step = Along(cellSize + spacing, axis);
    for (int i = 0; i < total; i++) {
        const int line = i / inLine;
        // Along the start axis this counts the cells of this very line, across it the number of
        // lines. With seven children and 3 in a line, the last line has min(3, 7 - 6) = 1 cell,
        // and there are (7 + 2) / 3 = 3 lines.
        const int cells =
            axis == startAxis ? std::min(inLine, total - line * inLine) : (total + inLine - 1) / inLine;
        const int index = axis == startAxis ? i % inLine : line;
        // The last cell has no spacing after it, so one spacing is taken off the length.
        const float begin = Begin(axis, float(cells) * step - Along(spacing, axis));
        Place(*children[size_t(i)], axis, begin + float(isMirrored ? cells - 1 - index : index) * step,
              Along(cellSize, axis));
    }
}

void DisableLayoutGroupAfterOneFrame::OnEnabled() {
    GetComponent<LayoutGroup>()->SetEnabled(true);
    // A countdown left from an earlier enabling would switch the layout off too soon.
    _disablingRoutine.Stop();
    _disablingRoutine = StartRoutine(Disable());
}

Routine DisableLayoutGroupAfterOneFrame::Disable() {
    co_await NextFrame();
    co_await NextFrame();
    Layout::Rebuild(Owner()); // on a closed canvas it has not run yet
    GetComponent<LayoutGroup>()->SetEnabled(false);
}

DESCRIBE(CenteredGridLayoutGroup) {
    Field<&Self::m_FlexibleConstraintBalanced>();
}
DESCRIBE(DisableLayoutGroupAfterOneFrame) {}

}
