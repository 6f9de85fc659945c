/*
 * Runs the enabled layouts in the world's layout phase, leaving out those whose canvas is switched
 * off, or those of a single tree at once through Rebuild. Both ways end in RunAll, which puts
 * layouts that fit their content first, from the deepest outwards, and the others after them, from
 * the outside inwards. The horizontal pass is finished before the vertical one starts, because
 * heights, such as that of broken text, follow from widths.
 */
#include "engine/UI/Layout/Layout.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/LayoutElement.h"
#include "engine/UI/Layout/LayoutGroup.h"
#include "engine/UI/Text.h"

namespace Engine {

namespace {

// Canvases go by the same index as the enabled layouts and may be fewer until RebuildAll fills
// them up. Whoever changes the list of layouts has to clear them, or they would belong to the
// wrong ones.
struct State {
    std::vector<Ref<Layout>> enabled;
    // The canvas of each of them, as long as no tree changes.
    std::vector<const Canvas*> canvases;
    uint64_t treeVersion = 0;
    bool isStarted = false;
};

AppStatic<State> state;

int DepthOf(const SceneObject& object) {
    int depth = 0;
    for (const SceneObject* parent = object.Parent(); parent != nullptr; parent = parent->Parent()) depth++;
    return depth;
}

// What the object's own content needs, when no LayoutElement says otherwise.
LayoutSize ContentSize(const SceneObject& object, Axis axis) {
    // A picture beside a group is only its ground.
    const LayoutGroup* group = object.GetComponent<LayoutGroup>();
    if (group != nullptr && group->IsEnabled()) return group->Measure(axis);
    for (Component* component : object.Components()) {
        if (!component->IsEnabled()) continue;
        if (const Text* text = As<Text>(component)) {
            // The height depends on where the lines break.
            const float width = axis == Axis::Vertical ? object.GetRect()->Size().x : 0;
            return {.preferred = Along(text->PreferredSize(width), axis)};
        }
        if (const Image* image = As<Image>(component)) return {.preferred = Along(image->NativeSize(), axis)};
    }
    return {};
}

}

LayoutSize Layout::SizeOf(const SceneObject& object, Axis axis) {
    LayoutSize size = ContentSize(object, axis);
    const LayoutElement* element = object.GetComponent<LayoutElement>();
    if (element != nullptr && element->IsEnabled()) {
        const auto take = [axis](float& value, Vector2 wanted) {
            // A negative value leaves what the content asks for; 0 is a wish like others.
            if (Along(wanted, axis) >= 0) value = Along(wanted, axis);
        };
        take(size.minimum, element->Minimum());
        take(size.preferred, element->Preferred());
        take(size.flexible, element->Flexible());
    }
    // A minimum of 80 with a preferred size of 50 makes both 80.
    size.preferred = std::max(size.preferred, size.minimum);
    return size;
}

void Layout::OnEnabled() {
    Forget();
    state->enabled.push_back(this);
    state->canvases.clear();
    // The work is added with the first layout only; later ones just join the list.
    if (!std::exchange(state->isStarted, true)) World::AddWork(World::Phase::Layout, &Layout::RebuildAll);
}

void Layout::OnDisabled() {
    std::erase(state->enabled, Ref<Layout>(this));
    state->canvases.clear();
}

void Layout::RunAll(const std::vector<Ref<Layout>>& layouts) {
    std::vector<std::pair<int, Ref<Layout>>> order;
    order.reserve(layouts.size());
    for (const Ref<Layout>& layout : layouts) {
        const int depth = DepthOf(layout->Owner());
        // The sign parts the two sorts: fitters at depths 3 and 1 get -3 and -1, so the inner one
        // runs first. The added 1 keeps another layout at the root behind a fitter there, which
        // has 0.
        order.emplace_back(layout->FitsContent() ? -depth : depth + 1, layout);
    }
    std::stable_sort(order.begin(), order.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        for (const auto& [depth, layout] : order) {
            // An earlier run may have switched off or removed a layout, so each is asked again
            // just before its turn.
            if (layout != nullptr && layout->IsActiveAndEnabled()) layout->Run(axis);
        }
    }
}

void Layout::RebuildAll() {
    auto& [enabled, canvases, treeVersion, isStarted] = *state;
    // An object that was moved may lie on another canvas now, so a change of the tree drops all
    // that were found.
    if (std::exchange(treeVersion, SceneObject::TreeVersion()) != SceneObject::TreeVersion())
        canvases.clear();
    // A list of its own, because layouts that are switched on or off during the run change the
    // enabled ones.
    std::vector<Ref<Layout>> layouts;
    for (size_t i = 0; i < enabled.size(); i++) {
        // Looks up only what is not known yet; after a clear that is each layout in turn. Finding
        // no canvas is remembered too, and such a layout still runs.
        if (i == canvases.size()) canvases.push_back(enabled[i]->GetComponentInParent<Canvas>());
        if (canvases[i] == nullptr || canvases[i]->IsEnabled()) layouts.push_back(enabled[i]);
    }
    RunAll(layouts);
}

// Does not ask whether the canvas is open, so a tree on a closed one can be laid out too.
void Layout::Rebuild(SceneObject& tree) {
    std::vector<Ref<Layout>> layouts;
    for (Layout* layout : tree.GetComponentsInChildren<Layout>()) {
        if (!layout->IsActiveAndEnabled()) continue;
        layout->Forget();
        layouts.push_back(layout);
    }
    RunAll(layouts);
}

DESCRIBE(Layout) {}

}
