/*
 * Answers what the groups above an object come to by walking from the object to the root at each
 * question, so no result has to be kept up to date. Beside that, one shared record holds the step
 * of the last event that may change who reacts to touches, and HasAnySwitched reads it.
 */
#include "engine/UI/CanvasGroup.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

struct LastSwitch {
    uint64_t step = 0, parents = 0;
};

AppStatic<LastSwitch> lastSwitch;

void NoteSwitch() {
    lastSwitch->step = World::StepNumber();
}

}

void CanvasGroup::SetInteractable(bool interactable) {
    // Only a real change is noted, so setting the same value in each frame does not count as a
    // switch.
    if (std::exchange(_interactable, interactable) != interactable) NoteSwitch();
}

void CanvasGroup::OnEnabled() {
    NoteSwitch();
}
void CanvasGroup::OnDisabled() {
    NoteSwitch();
}

bool CanvasGroup::HasAnySwitched() {
    const uint64_t parents = SceneObject::ParentVersion();
    // An object hung elsewhere may come under other groups, so a changed parent version counts as
    // a switch in the step that notices it.
    if (std::exchange(lastSwitch->parents, parents) != parents) NoteSwitch();
    // A switch in step 10 is reported in steps 10 and 11: who asked in step 10 before it happened
    // still learns of it.
    return World::StepNumber() <= lastSwitch->step + 1;
}

// Calls the visitor for each group that counts, from the inside outwards, until it answers false.
template <class Visit>
static void VisitGroups(const SceneObject& object, const Visit& visit) {
    for (const SceneObject* place = &object; place != nullptr; place = place->Parent()) {
        const CanvasGroup* group = place->GetComponent<CanvasGroup>();
        if (group == nullptr || !group->IsEnabled()) continue;
        // A group that ignores outer ones still counts itself; only those above it are left out.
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
    // The assigned value is also the answer to the walk, so the first closed group ends it.
    VisitGroups(object, [&result](const CanvasGroup& group) { return result = group.IsInteractable(); });
    return result;
}

bool CanvasGroup::BlocksTouches(const SceneObject& object) {
    bool result = true;
    VisitGroups(object, [&result](const CanvasGroup& group) { return result = group.BlocksTouches(); });
    return result;
}

DESCRIBE(CanvasGroup) {
    Field<&Self::_alpha>("alpha");
    Field<&Self::_interactable>("interactable");
    Field<&Self::_blocksTouches>("blocksTouches");
    Field<&Self::_ignoresOuterGroups>("ignoresOuterGroups");
}

}
