/*
 * Small helpers for event screens: a progress bar with its numbers, the scroll height that centres
 * a row, and the filling of reward slots.
 */
#include "common/Events/Screens/EventWidgets.h"

#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Layout/Layout.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Common {

void EventMeter::Show(int progress, int goal) const {
    Fill(float(progress), goal);
    Write(text, Format("{0:N0}/{1:N0}", progress, goal));
}

void EventMeter::Fill(float progress, int goal) const {
    if (fill != nullptr) fill->SetFillAmount(goal > 0 ? progress / float(goal) : 1);
}

float ScrollHeightThatCentres(ScrollView& view, const SceneObject& row) {
    // The sizes below are read from the layout, so it has to be brought up to date first.
    Layout::Rebuild(view.Owner());
    const float viewHeight = view.Viewport()->GetRect()->Size().y;
    const Rect content = view.Content()->GetRect()->LocalRect();
    const float depth = content.Top() - row.LocalPosition().y - row.GetRect()->LocalRect().Center().y;
    // With a view of 400 and content of 1000, a row centred 600 down gives 400. One at 100 gives
    // -100, raised to 0. Content shorter than the view always gives 0.
    return Clamp(depth - viewHeight / 2, 0, std::max(content.height - viewHeight, 0.f));
}

void FillRewardSlots(const std::vector<Ref<SceneObject>>& slots, const EventRewardList& rewards) {
    for (size_t i = 0; i < slots.size(); i++) {
        slots[i]->DestroyChildren();
        slots[i]->SetActive(i < rewards.size());
        if (i < rewards.size()) BaseEventRewardIcon::Create(rewards[i], *slots[i], false);
    }
}

DESCRIBE(EventMeter) {
    Field<&Self::fill>();
    Field<&Self::text>();
}

}
