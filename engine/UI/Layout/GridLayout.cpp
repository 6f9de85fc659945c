/*
 * Places children in a grid: Cells settles the number of columns and rows, then Lay sets places
 * and sizes along one axis at a time. Measure goes through Cells too, so the size asked for and
 * the places given follow the same count. A flexible grid counts from the room along its start
 * axis, so what it needs across depends on the room it has there.
 */
#include "engine/UI/Layout/GridLayout.h"

#include "engine/Core/Describe.h"

namespace Engine {

static int Lines(int children, int inLine) {
    // Rounds up: 7 children with 3 in a line need 3 lines. A line must hold at least 1.
    return (children + inLine - 1) / inLine;
}

int GridLayout::Fitting(Axis axis) const {
    // A step is a cell with the gap after it. The last cell needs no gap, so one is added to the
    // room: cells of 100 with gaps of 10 in a room of 320 make 330 / 110 = 3.
    const float step = Along(cellSize + spacing, axis);
    // Cells cuts this down to the number of children before Lines adds to it, which would overflow
    // otherwise.
    if (step <= 0) return INT32_MAX;
    // The little more forgives what was lost in sums of fractions.
    const float fitting = std::floor((Room(axis) - PaddingOf(axis) + Along(spacing, axis) + 0.001f) / step);
    return int(Clamp(fitting, 1, 1e6f));
}

Vector2Int GridLayout::Cells(int children) const {
    if (children == 0) return {0, 0};
    const int fixed = std::max(count, 1);
    if (constraint == GridConstraint::Columns) return {std::min(fixed, children), Lines(children, fixed)};
    if (constraint == GridConstraint::Rows) return {Lines(children, fixed), std::min(fixed, children)};
    const int inLine = std::min(Fitting(startAxis), children), lines = Lines(children, inLine);
    return startAxis == Axis::Horizontal ? Vector2Int(inLine, lines) : Vector2Int(lines, inLine);
}

LayoutSize GridLayout::Measure(Axis axis) const {
    const Vector2Int cells = Cells(int(LaidOut().size()));
    const auto room = [&](int number) {
        return PaddingOf(axis) +
               (number > 0 ? float(number) * Along(cellSize + spacing, axis) - Along(spacing, axis) : 0);
    };
    const int wanted = axis == Axis::Horizontal ? cells.x : cells.y;
    // A flexible line can do with a single cell.
    const bool isFree = constraint == GridConstraint::Flexible && axis == startAxis;
    return {.minimum = room(isFree ? std::min(wanted, 1) : wanted), .preferred = room(wanted)};
}

void GridLayout::LayoutHorizontally() {
    Lay(Axis::Horizontal);
}
void GridLayout::LayoutVertically() {
    Lay(Axis::Vertical);
}

void GridLayout::Lay(Axis axis) {
    const std::vector<SceneObject*> children = LaidOut();
    const Vector2Int cells = Cells(int(children.size()));
    const int number = axis == Axis::Horizontal ? cells.x : cells.y;
    const int inLine = std::max(startAxis == Axis::Horizontal ? cells.x : cells.y, 1);
    // The corners count from 0 in the order of the enum: the odd ones lie on the right, those from
    // 2 on at the bottom.
    const bool isMirrored = axis == Axis::Horizontal ? int(startCorner) % 2 == 1 : int(startCorner) / 2 == 1;
    const float step = Along(cellSize + spacing, axis);
    const float begin = Begin(axis, float(number) * step - Along(spacing, axis));
    for (int i = 0; i < int(children.size()); i++) {
        // With 3 in a horizontal line, child 5 has column 5 % 3 = 2 and row 5 / 3 = 1; mirrored
        // among 3 columns it goes to column 0.
        const int index = axis == startAxis ? i % inLine : i / inLine;
        const int cell = isMirrored ? number - 1 - index : index;
        Place(*children[size_t(i)], axis, begin + float(cell) * step, Along(cellSize, axis));
    }
}

DESCRIBE(GridLayout) {
    Field<&Self::cellSize>();
    Field<&Self::spacing>();
    Field<&Self::startCorner>();
    Field<&Self::startAxis>();
    Field<&Self::constraint>();
    Field<&Self::count>();
}

}
