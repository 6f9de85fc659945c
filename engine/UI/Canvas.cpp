#include "engine/UI/Canvas.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/Layout/LayoutGroup.h"
#include "engine/UI/Mask.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/Screen.h"

#include <span>

namespace Engine {

static constexpr float PlaneDistance = 100; // of a canvas from its camera
static constexpr size_t LeastItemsOfABranch = 3;

// What lies on the canvas, in the order of its tree, and which masks and groups count for each (0: none). It holds for
// as long as no tree changes; whether something is switched on is asked in each frame.
struct Canvas::Sheet {
    struct Item {
        Graphic* graphic; // or a canvas inside this one
        Canvas* canvas;
        size_t mask, group;
        MaskBase* ownMask = nullptr; // on the same object: it may hide the graphic
    };
    // An object with several items on and below it, which can often be passed over together.
    struct Branch {
        const SceneObject* object;
        size_t begin, end; // of its items
        size_t mask;       // that cuts it all, where it is a cell of a list
    };
    struct Group {
        size_t outer;
        CanvasGroup* component;
        float alpha = 1; // in this frame, with those around it
    };
    struct Mask {
        size_t outer;
        MaskBase* component;
        size_t number = 0; // in this frame
    };

    std::vector<Item> items;
    std::vector<Branch> branches; // by their beginnings, the outer first
    std::vector<Group> groups;
    std::vector<Mask> masks;
    uint64_t version = 0;

    void Add(const SceneObject& object, size_t mask, size_t group, bool isRoot);
    void Draw(Painter& painter, float alpha, size_t mask, Masks& frame);
};

// Those of one frame, on a canvas and on those inside it, and which of them the painter has. 0 stands for none.
struct Canvas::Masks {
    struct Mask {
        const MaskBase* component;
        size_t outer; // a smaller number
        Rect window;
    };
    std::vector<Mask> all{{nullptr, 0, {-1e9f, -1e9f, 2e9f, 2e9f}}};
    size_t current = 0;

    size_t Add(const MaskBase& mask, size_t outer) {
        Rect window = all[outer].window;
        if (const UIRect* rect = mask.Owner().GetRect())
            window = window.Overlap(mask.Owner().World().Bounds(rect->LocalRect()));
        all.push_back({&mask, outer, window});
        return all.size() - 1;
    }

    // What is drawn next is cut by this one and those around it.
    void Use(size_t mask, Painter& painter) {
        for (; current > mask; current = all[current].outer) painter.PopMask();
        if (current == mask) return;
        Use(all[mask].outer, painter);
        all[mask].component->Push(painter);
        current = mask;
    }
};

void Canvas::Sheet::Add(const SceneObject& object, size_t mask, size_t group, bool isRoot) {
    size_t innerMask = mask;
    MaskBase* ownMask = nullptr;
    for (Component* component : object.Components()) {
        if (auto* found = As<CanvasGroup>(component)) {
            groups.push_back({group, found});
            group = groups.size() - 1;
        } else if (auto* found = As<MaskBase>(component)) {
            masks.push_back({mask, found});
            innerMask = masks.size() - 1;
            ownMask = found;
        }
    }
    if (!isRoot) {
        if (Canvas* canvas = object.GetComponent<Canvas>()) {
            items.push_back({nullptr, canvas, mask, group});
            return;
        }
    }
    const size_t begin = items.size(), branch = branches.size();
    branches.push_back({&object, begin, begin, 0});
    for (Component* component : object.Components()) {
        if (auto* graphic = As<Graphic>(component)) items.push_back({graphic, nullptr, mask, group, ownMask});
    }
    for (int i = 0; i < object.ChildCount(); i++) Add(*object.Child(i), innerMask, group, false);
    if (items.size() < begin + LeastItemsOfABranch) return branches.resize(branch);
    branches[branch].end = items.size();
    const auto isCut = [](const Item& item) { return item.graphic != nullptr && item.graphic->IsMaskable(); };
    const bool isCell = mask > 0 && object.Parent()->GetComponent<LayoutGroup>() != nullptr;
    if (isCell && std::all_of(items.begin() + ptrdiff_t(begin), items.end(), isCut))
        branches[branch].mask = mask;
}

Canvas::Canvas() {
    sortingLayer.id = DrawLayer::NotSet;
}
Canvas::~Canvas() = default;

Canvas* Canvas::Outer() const {
    const SceneObject* parent = Owner().Parent();
    return parent != nullptr ? parent->GetComponentInParent<Canvas>() : nullptr;
}

Canvas& Canvas::RootCanvas() {
    Canvas* canvas = this;
    while (Canvas* outer = canvas->Outer()) canvas = outer;
    return *canvas;
}

CanvasKind Canvas::Kind() const {
    const Canvas& root = const_cast<Canvas*>(this)->RootCanvas();
    return root._kind == CanvasKind::Camera && root.WorldCamera() == nullptr ? CanvasKind::Overlay
                                                                             : root._kind;
}

Engine::Camera* Canvas::WorldCamera() const {
    const Canvas& root = const_cast<Canvas*>(this)->RootCanvas();
    if (root._kind == CanvasKind::Overlay) return nullptr;
    return root._camera != nullptr ? root._camera.Get() : Engine::Camera::Main();
}

void Canvas::SetWorldCamera(Engine::Camera* camera) {
    _camera = camera;
}

// Whether it has a place of its own in the order, and is not hidden with an outer one.
bool Canvas::SortsItself() const {
    const Canvas* outer = Outer();
    if (outer == nullptr) return true;
    if (!_overridesSorting) return false;
    while (outer != nullptr && outer->IsActiveAndEnabled()) outer = outer->Outer();
    return outer == nullptr;
}

float Canvas::ScaleFactor() const {
    return const_cast<Canvas*>(this)->RootCanvas()._scaleFactor;
}

// ---- its place

// One that names no layer stands in that of the canvas around it.
void Canvas::OnCreated() {
    const Canvas* named = this;
    while (named != nullptr && named->sortingLayer.id == DrawLayer::NotSet) named = named->Outer();
    sortingLayer.id = named != nullptr ? named->sortingLayer.id : DrawLayer::Find("UI");
    Follow();
}

void Canvas::OnEnabled() {
    Drawing::ExpectMore();
    _openedAt = _unseenUntil = World::StepNumber();
    Follow();
    Layered::OnEnabled();
}

void Canvas::OnFrame() {
    const uint64_t last = World::StepNumber() - 1;
    if (_unseenUntil == last && !Drawing::IsWhole()) _unseenUntil++;
    Follow();
}

void Canvas::Follow() {
    isOverAll = Kind() == CanvasKind::Overlay;
    if (Outer() != nullptr) return;
    const Vector2 size = Screen::Size();
    SceneObject& owner = Owner();
    UIRect& rect = owner.MakeRect();
    rect.SetAnchorMin({0.5f, 0.5f});
    rect.SetAnchorMax({0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSizeDelta(size / _scaleFactor);
    if (isOverAll) {
        owner.SetLocalScale(_scaleFactor);
        owner.SetPosition(size / 2);
        return;
    }
    const Engine::Camera& camera = *WorldCamera();
    owner.SetLocalScale(2 * camera.Size() / size.y * _scaleFactor);
    owner.SetRotation(camera.Owner().Rotation());
    owner.SetPosition(camera.Owner().Position() + camera.Owner().Rotation() * Vector3(0, 0, PlaneDistance));
}

void Canvas::UpdateAll() {
    Layout::RebuildAll();
    World::UpdateLayout();
}

// ---- what lies on it

const Canvas::Sheet& Canvas::Contents() const {
    if (_sheet == nullptr) _sheet = std::make_unique<Sheet>();
    if (std::exchange(_sheet->version, SceneObject::TreeVersion()) == SceneObject::TreeVersion())
        return *_sheet;
    _sheet->items.clear();
    _sheet->branches.clear();
    _sheet->groups.assign(1, {});
    _sheet->masks.assign(1, {});
    _sheet->Add(Owner(), 0, 0, true);
    return *_sheet;
}

std::vector<Canvas*> Canvas::Among(const List& items) {
    std::vector<Canvas*> canvases;
    for (const Entry& entry : items) {
        Canvas* canvas = As<Canvas>(entry.item);
        if (canvas != nullptr && canvas->SortsItself()) canvases.push_back(canvas);
    }
    // Whatever one camera draws lies under what the next one draws.
    const auto depth = [](const Canvas* canvas) {
        const Engine::Camera* camera = canvas->WorldCamera();
        return camera != nullptr ? camera->Depth() : std::numeric_limits<float>::max();
    };
    std::stable_sort(canvases.begin(), canvases.end(),
                     [&](const Canvas* a, const Canvas* b) { return depth(a) < depth(b); });
    return canvases;
}

void Canvas::AddGraphics(std::vector<Graphic*>& graphics) const {
    for (const Sheet::Item& item : Contents().items) {
        if (item.graphic != nullptr) {
            if (item.graphic->IsActiveAndEnabled()) graphics.push_back(item.graphic);
        } else if (item.canvas->IsActiveAndEnabled() && !item.canvas->_overridesSorting) {
            item.canvas->AddGraphics(graphics);
        }
    }
}

std::vector<Graphic*> Canvas::Graphics() const {
    std::vector<Graphic*> graphics;
    AddGraphics(graphics);
    return graphics;
}

bool Canvas::IsTouchable() const {
    const Canvas* canvas = this;
    while (canvas != nullptr && canvas->_isTouchable) canvas = canvas->Outer();
    return canvas == nullptr;
}

SceneObject* Canvas::TouchedAt(Vector3 world) const {
    const std::vector<Graphic*> graphics = Graphics();
    const auto found = std::find_if(graphics.rbegin(), graphics.rend(), [world](const Graphic* graphic) {
        return graphic->Contains(world) && graphic->IsTouchTarget() && graphic->GetCanvas()->IsTouchable() &&
               CanvasGroup::BlocksTouches(graphic->Owner());
    });
    return found != graphics.rend() ? &(*found)->Owner() : nullptr;
}

// ---- drawing

void Canvas::Draw(Painter& painter, const Engine::Camera* camera) {
    if (WorldCamera() != camera || !SortsItself()) return;
    const SceneObject* parent = Owner().Parent();
    Masks masks;
    Contents();
    _sheet->Draw(painter, parent != nullptr ? CanvasGroup::AlphaOf(*parent) : 1, 0, masks);
    masks.Use(0, painter);
}

// Letters and shadows may stand out of an object's rectangle, hardly by more than its size.
static bool MayReachInto(const Rect& window, const SceneObject& object) {
    const UIRect* rect = object.GetRect();
    if (rect == nullptr) return true;
    const Rect own = rect->LocalRect();
    const float margin = 20 + std::max(own.width, own.height);
    return window.Overlaps(object.World().Bounds(
        {own.x - margin, own.y - margin, own.width + 2 * margin, own.height + 2 * margin}));
}

// What is in sight, the lowest first.
void Canvas::Sheet::Draw(Painter& painter, float alpha, size_t mask, Masks& frame) {
    groups[0].alpha = alpha;
    for (Group& group : std::span(groups).subspan(1)) {
        const bool counts = group.component->IsEnabled();
        const bool ignoresOuter = counts && group.component->IgnoresOuterGroups();
        group.alpha =
            (counts ? group.component->Alpha() : 1) * (ignoresOuter ? 1 : groups[group.outer].alpha);
    }
    masks[0].number = mask;
    for (Mask& inner : std::span(masks).subspan(1)) {
        inner.number = masks[inner.outer].number;
        if (inner.component->IsActiveAndEnabled()) inner.number = frame.Add(*inner.component, inner.number);
    }
    const auto isOutOfSight = [&](const SceneObject& object, size_t mask) {
        return mask > 0 && !MayReachInto(frame.all[masks[mask].number].window, object);
    };

    auto branch = branches.begin();
    for (size_t i = 0; i < items.size(); i++) {
        for (; branch != branches.end() && branch->begin <= i; ++branch) {
            if (branch->begin == i &&
                (!branch->object->IsActive() || isOutOfSight(*branch->object, branch->mask)))
                i = branch->end;
        }
        if (i >= items.size()) return;
        const Item& item = items[i];
        const float visible = groups[item.group].alpha;
        if (visible <= 0) continue;
        if (item.canvas != nullptr) {
            if (!item.canvas->IsActiveAndEnabled() || item.canvas->_overridesSorting) continue;
            item.canvas->Contents();
            item.canvas->_sheet->Draw(painter, visible, masks[item.mask].number, frame);
            continue;
        }
        Graphic& graphic = *item.graphic;
        if (!graphic.IsActiveAndEnabled()) continue;
        Color color = graphic.GetColor();
        color.a *= visible;
        if (color.a <= 0) continue;
        if (item.ownMask != nullptr && !item.ownMask->Shows(graphic)) continue;
        if (graphic.IsMaskable() && isOutOfSight(graphic.Owner(), item.mask)) continue;
        frame.Use(graphic.IsMaskable() ? masks[item.mask].number : 0, painter);
        graphic.Draw(painter, color);
    }
}

DESCRIBE(Canvas) {
    FoundOnOwnObject();
    Field<&Self::_kind>("kind");
    Field<&Self::_camera>("camera");
    Field<&Self::_overridesSorting>("overridesSorting");
    Field<&Self::_isTouchable>("touchable");
    Field<&Self::_scaleFactor>("scaleFactor");
}

}
