#pragma once
#include "common/Events/EventTypes.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
class ScrollView;
class Text;
}

namespace Common {

// A bar with "1,200/5,000" on it.
struct EventMeter {
    RECORD(EventMeter)
    Ref<Image> fill;
    Ref<Text> text;

    void Show(int progress, int goal) const;
    void Fill(float progress, int goal) const; // a goal of nothing is reached
};

// The height of a column's content at which the row is in the middle of the view, or as near as the ends allow.
float ScrollHeightThatCentres(ScrollView& view, const SceneObject& row);

// As many rewards as there are slots, without their amounts. Slots that are left over are hidden.
void FillRewardSlots(const std::vector<Ref<SceneObject>>& slots, const EventRewardList& rewards);

}
