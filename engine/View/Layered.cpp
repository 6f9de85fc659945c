/*
 * Keeps everything that can be drawn in sorted lists and draws them from back to front. An enabled
 * item first waits; InOrder gives each waiting item its place, in the roots or in the list of the
 * nearest active group above it, then sorts all lists and returns the roots. Draw walks such a
 * list for one camera, and a group's own Draw comes back here with its members. Masks of the list
 * being drawn are shared through currentMasks, which each call restores before it returns.
 */
#include "engine/View/Layered.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Painter.h"
#include "engine/View/Camera.h"
#include "engine/View/SpriteMask.h"
#include "engine/View/SpriteRenderer.h"

namespace Engine {

// New items only wait here until somebody asks for the order, so a run that draws nothing pays next to
// nothing.
struct Layered::Order {
    List roots;
    std::vector<Layered*> waiting;
    // The last age given out, and the parent version for which the lists were last built.
    uint64_t lastAge = 0, parents = 0;
};

Layered::Order& Layered::GetOrder() {
    static AppStatic<Order> order;
    return *order;
}

// What is less is drawn earlier and so lies further back. Depth runs the other way round: an item
// at z 5 comes before one at z 2, which then covers it.
bool Layered::Entry::operator<(const Entry& other) const {
    if (layer != other.layer) return layer < other.layer;
    if (order != other.order) return order < other.order;
    if (depth != other.depth) return depth > other.depth;
    return age < other.age;
}

void Layered::SetSortingLayer(std::string_view name) {
    const int id = DrawLayer::Find(name);
    if (id == DrawLayer::NotSet) {
        Log::Error("There is no sorting layer " + std::string(name));
        return;
    }
    sortingLayer.id = id;
}

// The shift comes before the &: with mask 0b101, layer 2 gives 1 and layer 1 gives 0.
bool Layered::IsSeenBy(const Camera& camera) const {
    return camera.LayerMask() >> Owner().Layer() & 1;
}

// On the screen, what was opened last lies on top.
void Layered::OnEnabled() {
    // Ages start at 1, so 0 means never enabled. An item of the world keeps its age when it is
    // enabled again, and with it its place among equals.
    if (_age == 0 || isOverAll) _age = ++GetOrder().lastAge;
    Wait(*this);
}

void Layered::OnDisabled() {
    // The members must leave before the group goes, as their _list points into it.
    if (List* members = Members()) Regroup(*members);
    if (_list != nullptr) {
        std::erase_if(*_list, [this](const Entry& entry) { return entry.item == this; });
        _list = nullptr;
        return;
    }
    std::vector<Layered*>& waiting = GetOrder().waiting;
    // An item that is neither in a list nor waiting may still hold an old place, which can be
    // another's by now; so the pointer is compared too.
    if (_waitingPlace >= waiting.size() || waiting[_waitingPlace] != this) return;
    // The last one fills the gap, which saves moving the rest: taking A out of A, B, C leaves C,
    // B, and C's place becomes 0.
    waiting[_waitingPlace] = waiting.back();
    waiting[_waitingPlace]->_waitingPlace = _waitingPlace;
    waiting.pop_back();
}

void Layered::Wait(Layered& item) {
    std::vector<Layered*>& waiting = GetOrder().waiting;
    item._list = nullptr;
    item._waitingPlace = waiting.size();
    waiting.push_back(&item);
}

// Sends all that stand in the list, and in lists below it, to look for their place anew.
void Layered::Regroup(List& list) {
    for (const Entry& entry : std::exchange(list, {})) {
        if (List* members = entry.item->Members()) Regroup(*members);
        Wait(*entry.item);
    }
}

Layered::Entry Layered::MakeEntry() {
    // Layer 3 becomes 1048579, above ordinary layers. Depth is left at 0 there, so that only order
    // and age decide within a layer.
    constexpr int OverAll = 1 << 20; // layers higher
    return {sortingLayer.id + (isOverAll ? OverAll : 0), sortingOrder,
            isOverAll ? 0 : Owner().World().origin.z, _age, this};
}

void Layered::Place(Layered& item) {
    const bool isGroup = item.Members() != nullptr;
    List* list = &GetOrder().roots;
    // A group starts at its parent, or it would find itself and stand in its own list.
    const SceneObject* object = isGroup ? item.Owner().Parent() : &item.Owner();
    for (; object != nullptr && !item.isOverAll; object = object->Parent()) {
        SortingGroup* group = object->GetComponent<SortingGroup>();
        if (group == nullptr || !group->IsActiveAndEnabled()) continue;
        // Members is protected in SortingGroup, so it is reached through the base.
        list = static_cast<Layered*>(group)->Members();
        break;
    }
    item._list = list;
    list->push_back(item.MakeEntry());
}

// Entries are made anew in place, since layer, order and depth may have changed since the last
// frame. Comparing neighbours on the way spares the sort when the order still holds.
void Layered::Sort(List& list) {
    bool isSorted = true;
    for (size_t i = 0; i < list.size(); i++) {
        list[i] = list[i].item->MakeEntry();
        isSorted = isSorted && (i == 0 || list[i - 1] < list[i]);
    }
    if (!isSorted) std::sort(list.begin(), list.end());
    for (const Entry& entry : list) {
        if (List* members = entry.item->Members()) Sort(*members);
    }
}

const Layered::List& Layered::InOrder() {
    Order& order = GetOrder();
    // A changed parent can put any item under another group, so all of them look for their place
    // again.
    if (std::exchange(order.parents, SceneObject::ParentVersion()) != SceneObject::ParentVersion())
        Regroup(order.roots);
    // A group that came later than what stands below it takes that over.
    for (size_t i = 0; i < order.waiting.size(); i++) {
        if (order.waiting[i]->Members() == nullptr) continue;
        for (Layered* member : order.waiting[i]->Owner().GetComponentsInChildren<Layered>()) {
            // One without a list waits already; a second entry would place it twice.
            if (member->_list == nullptr) continue;
            std::erase_if(*member->_list, [member](const Entry& entry) { return entry.item == member; });
            Wait(*member);
        }
    }
    for (Layered* item : order.waiting) Place(*item);
    order.waiting.clear();
    Sort(order.roots);
    return order.roots;
}

// ---- drawing

static Rect Around(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

// The masks that cut what is being drawn: those of its list, or of the lists outside where it has none.
static std::vector<const SpriteMask*> currentMasks;

// Cutting takes a layer, and the masks hide next to nothing of what shows outside them: only what touches one needs it.
static bool IsCut(const Rect& bounds) {
    return std::any_of(currentMasks.begin(), currentMasks.end(), [&bounds](const SpriteMask* mask) {
        const Rect part = mask->Bounds().Overlap(bounds);
        return part.width > 0 && part.height > 0;
    });
}

// The items from this place on that are drawn through one layer: to the last that is cut, as long as none wants
// something else. None when the first is not cut.
struct CutRun {
    size_t end = 0;
    Rect bounds;
};
// If A and C touch a mask, B between them doesn't, and D after them doesn't either, the run ends
// after C and its bounds hold A, B and C. D is then drawn without a layer.
static CutRun FindCutRun(const Layered::List& list, size_t begin) {
    CutRun run;
    Rect bounds;
    for (size_t i = begin; i < list.size(); i++) {
        const SpriteRenderer* renderer = As<SpriteRenderer>(list[i].item);
        if (renderer == nullptr || renderer->Masking() != MaskInteraction::VisibleOutside) break;
        const Rect own = renderer->Bounds();
        bounds = i == begin ? own : Around(bounds, own);
        if (IsCut(own)) run = {i + 1, bounds};
        if (run.end == 0) break;
    }
    return run;
}

static void PushMasks(Painter& painter, const Rect* outsideBounds) {
    const bool outside = outsideBounds != nullptr;
    // A copy, as the function below keeps it while currentMasks may be swapped.
    const std::vector<const SpriteMask*> masks = currentMasks;
    if (masks.size() == 1 && masks[0]->IsPlain() && !outside) {
        painter.PushMask(masks[0]->LocalBounds(), masks[0]->Owner().World());
        return;
    }
    // Outside masks, the layer must hold the run that is drawn; inside, nothing shows beyond the
    // masks, so their common bounds are enough.
    Rect bounds = outside ? *outsideBounds : Rect();
    if (!outside && !masks.empty()) {
        bounds = masks[0]->Bounds();
        for (const SpriteMask* mask : masks) bounds = Around(bounds, mask->Bounds());
    }
    painter.PushMaskShape(
        bounds,
        [&painter, masks] {
            for (const SpriteMask* mask : masks) mask->DrawShape(painter);
        },
        outside);
}

void Layered::Draw(const List& list, Painter& painter, const Camera& camera) {
    MaskInteraction pushed = MaskInteraction::None;
    std::vector<const SpriteMask*> masks;
    // Masks are gathered before anything is drawn, so a mask's own place in the order doesn't
    // matter. A list without any leaves those of the outer list in force.
    for (const Entry& entry : list) {
        if (const SpriteMask* mask = As<SpriteMask>(entry.item)) masks.push_back(mask);
    }
    const bool hasMasks = !masks.empty();
    if (hasMasks) masks.swap(currentMasks);
    CutRun run;
    for (size_t i = 0; i < list.size(); i++) {
        Layered& item = *list[i].item;
        if (!item.IsSeenBy(camera)) continue;
        MaskInteraction wanted = item.Masking();
        bool isNewRun = false;
        if (wanted == MaskInteraction::VisibleOutside && i >= run.end) {
            run = FindCutRun(list, i);
            isNewRun = run.end > 0;
            if (!isNewRun) wanted = MaskInteraction::None;
        }
        // A new run has its own bounds. It can follow another with the mask still pushed, when
        // what ended the last run is not seen by this camera and was skipped.
        if (wanted != pushed || isNewRun) {
            if (pushed != MaskInteraction::None) painter.PopMask();
            pushed = wanted;
            if (wanted != MaskInteraction::None)
                PushMasks(painter, wanted == MaskInteraction::VisibleOutside ? &run.bounds : nullptr);
        }
        item.Draw(painter, &camera);
    }
    if (pushed != MaskInteraction::None) painter.PopMask();
    if (hasMasks) masks.swap(currentMasks);
}

void SortingGroup::Draw(Painter& painter, const Camera* camera) {
    if (camera != nullptr) Layered::Draw(_members, painter, *camera);
}

DESCRIBE(Layered) {
    Field<&Self::sortingLayer>();
    Field<&Self::sortingOrder>();
}
DESCRIBE(SortingGroup) {}

}
