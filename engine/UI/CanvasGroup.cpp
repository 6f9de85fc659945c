#include "engine/UI/CanvasGroup.h"

#include "engine/Core/Describe.h"

namespace Engine {

// Calls the visitor for each group that counts, from the inside outwards, until it answers false.
template <class Visit>
static void VisitGroups(const SceneObject& object, const Visit& visit) {
    for (const SceneObject* place = &object; place != nullptr; place = place->Parent()) {
        const CanvasGroup* group = place->GetComponent<CanvasGroup>();
        if (group == nullptr || !group->IsEnabled()) continue;
        if (!visit(*group) || group->IgnoresOuterGroups()) return;
    }
}

float CanvasGroup::AlphaOf(const SceneObject& object) {
    float alpha = 1;
    VisitGroups(object, [&alpha](const CanvasGroup& group) {
        alpha *= group.Alpha();
        return true;
    });
    return alpha;
}

bool CanvasGroup::IsInteractable(const SceneObject& object) {
    bool result = true;
    VisitGroups(object, [&result](const CanvasGroup& group) { return result = group.IsInteractable(); });
    return result;
}

bool CanvasGroup::BlocksTouches(const SceneObject& object) {
    bool result = true;
    VisitGroups(object, [&result](const CanvasGroup& group) { return result = group.BlocksTouches(); });
    return result;
}

DESCRIBE(CanvasGroup) {
    Field("alpha", &Self::_alpha);
    Field("interactable", &Self::_interactable);
    Field("blocksTouches", &Self::_blocksTouches);
    Field("ignoresOuterGroups", &Self::_ignoresOuterGroups);
}

}
