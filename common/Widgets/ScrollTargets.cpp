#include "common/Widgets/ScrollTargets.h"

#include "engine/UI/Canvas.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

float ScrollTargets::PlaceFor(ScrollView& list, const SceneObject& row) {
    Canvas::UpdateAll();
    list.StopMovement();
    const SceneObject& content = *list.Content();
    const float viewHeight = list.Viewport()->GetRect()->Size().y;
    const Rect rect = row.GetRect()->LocalRect();
    const float depth =
        -content.ToLocal(row.ToWorld({0, rect.Center().y, 0})).y; // the content hangs from its top
    return std::clamp(depth - viewHeight / 2, 0.f, std::max(0.f, content.GetRect()->Size().y - viewHeight));
}

void ScrollTargets::JumpTo(ScrollView& list, const SceneObject& row) {
    list.Content()->GetRect()->SetAnchoredPosition({0, PlaceFor(list, row)});
}

}
