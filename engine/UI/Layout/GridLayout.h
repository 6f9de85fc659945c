#pragma once
#include "engine/UI/Layout/LayoutGroup.h"

namespace Engine {

enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };
enum class GridConstraint {
    Flexible, // as many cells in a line as there is room for
    Columns,  // a fixed number
    Rows,
};

// Gives all children the same size and places them in lines of cells. Its height follows from its width: put
// a SizeFitter beside it where it should grow with its children.
class GridLayout : public LayoutGroup {
    DESCRIBED(GridLayout, LayoutGroup)
public:
    LayoutSize Measure(Axis axis) const override;

    Vector2 CellSize() const { return cellSize; }
    void SetCellSize(Vector2 size) { cellSize = size; }
    Vector2 Spacing() const { return spacing; }
    void SetSpacing(Vector2 value) { spacing = value; }
    void SetConstraint(GridConstraint value, int cells) {
        constraint = value;
        count = cells;
    }

protected:
    void LayoutHorizontally() override;
    void LayoutVertically() override;

    // How many cells lie along each axis: columns and rows.
    Vector2Int Cells(int children) const;
    int Fitting(Axis axis) const; // cells that there is room for

    Vector2 cellSize{100, 100}, spacing;
    Corner startCorner = Corner::UpperLeft;
    Axis startAxis = Axis::Horizontal; // lines fill along it
    GridConstraint constraint = GridConstraint::Flexible;
    int count = 2; // of columns or rows, where they are fixed

private:
    void Lay(Axis axis);
};

}
