#include "common/Widgets/ScrollTargets.h"

#include "engine/UI/Canvas.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

// Where this share of the row's height, from its top, meets the same share of the view's.
static float PlaceAt(ScrollView& list, const SceneObject& row, float share) {
    Canvas::UpdateAll();
    list.StopMovement();
    const SceneObject& content = *list.Content();
    const float viewHeight = list.Viewport()->GetRect()->Size().y;
    const float y = row.GetRect()->LocalRect().Center().y + (0.5f - share) * row.GetRect()->Size().y;
    const float depth = -content.ToLocal(row.ToWorld({0, y, 0})).y; // the content hangs from its top
    return std::clamp(depth - viewHeight * share, 0.f,
                      std::max(0.f, content.GetRect()->Size().y - viewHeight));
}

float ScrollTargets::PlaceFor(ScrollView& list, const SceneObject& row) {
    return PlaceAt(list, row, 0.5f);
}

void ScrollTargets::JumpTo(ScrollView& list, const SceneObject& row) {
    list.Content()->GetRect()->SetAnchoredPosition({0, PlaceFor(list, row)});
}

void ScrollTargets::JumpToTop(ScrollView& list, const SceneObject& row) {
    list.Content()->GetRect()->SetAnchoredPosition({0, PlaceAt(list, row, 0.02f)});
}

}
