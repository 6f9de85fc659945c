/*
 * Fits a panel's height to its list, with the height at creation as the limit.
 */
#include "common/Dialogs/PanelFitter.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

void PanelFitter::OnCreated() {
    _most = Owner().GetRect()->Size().y;
}

void PanelFitter::Run(Axis axis) {
    if (axis == Axis::Horizontal) return;
    const ScrollView& list = *Owner().GetComponentInChildren<ScrollView>();
    UIRect& panel = *Owner().GetRect();
    // Negative where there is room to spare. Content 500 in a viewport of 400 turns a panel of 600
    // into 700.
    const float missing = list.Content()->GetRect()->Size().y - list.Viewport()->GetRect()->Size().y;
    panel.SetHeight(std::min(panel.Size().y + missing, _most));
}

DESCRIBE(PanelFitter) {}

}
