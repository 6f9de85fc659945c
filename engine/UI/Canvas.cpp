#include "engine/UI/Canvas.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Painter.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Graphic.h"
#include "engine/UI/Layout/LayoutGroup.h"
#include "engine/UI/Mask.h"
#include "engine/UI/UnderFinger.h"
#include "engine/View/Camera.h"
#include "engine/View/Drawing.h"
#include "engine/View/Screen.h"

namespace Engine {

static constexpr float PlaneDistance = 100; // of a canvas from its camera
static constexpr size_t LeastItemsOfABranch = 3;
static constexpr uint64_t LongestWait = 120; // steps

// The step in which something has come into sight, for as long as it waits to be seen.
static constexpr uint64_t Past = 0, ToCome = std::numeric_limits<uint64_t>::max();

// What lies on the canvas, in the order of its tree, and which masks and groups count for each. It holds for
// as long as no tree changes; whether something is switched on is asked when it is drawn.
struct Canvas::Sheet {
    struct Item {
        Graphic* graphic; // or a canvas inside this one
        Canvas* canvas;
        int mask, group;
        MaskBase* ownMask = nullptr; // on the same object: it may hide the graphic
        uint64_t arrival = ToCome;
    };
    // An object with several items on and below it, which can often be passed over together.
    struct Branch {
        const SceneObject* object;
        size_t begin, end; // of its items
        int mask;          // that cuts it all, where it is a cell of a list; else -1
        bool isOff = false;
    };
    template <class T>
    struct Above {
        int outer; // -1: none
        T* component;
    };

    std::vector<Item> items;
    std::vector<Branch> branches; // by their beginnings, the outer first
    std::vector<Above<MaskBase>> masks;
    std::vector<Above<CanvasGroup>> groups;
    // In this frame: how far each group lets its contents show, and where each mask does.
    std::vector<float> alphas;
    std::vector<Rect> windows;
    uint64_t version = 0;
    uint64_t arrival = ToCome; // of the whole canvas

    Painter::Found Prepare(Canvas& canvas, Painter& painter, float alpha);
    bool IsReady(Canvas& canvas, Painter& painter, float alpha);
    void DrawInside(Canvas& canvas, Masks& masks, float alpha); // of another canvas
    void KeepArrivals(const std::vector<Item>& before);
    void Add(const SceneObject& object, int mask, int group, bool isRoot);
};

void Canvas::Sheet::Add(const SceneObject& object, int mask, int group, bool isRoot) {
    int innerMask = mask;
    MaskBase* ownMask = nullptr;
    for (Component* component : object.Components()) {
        if (auto* found = As<CanvasGroup>(component)) {
            groups.push_back({group, found});
            group = int(groups.size()) - 1;
        } else if (auto* found = As<MaskBase>(component)) {
            masks.push_back({mask, found});
            innerMask = int(masks.size()) - 1;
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
    branches.push_back({&object, begin, begin, -1});
    for (Component* component : object.Components()) {
        if (auto* graphic = As<Graphic>(component)) items.push_back({graphic, nullptr, mask, group, ownMask});
    }
    for (int i = 0; i < object.ChildCount(); i++) Add(*object.Child(i), innerMask, group, false);
    if (items.size() < begin + LeastItemsOfABranch) return branches.resize(branch);
    branches[branch].end = items.size();
    const auto isCut = [](const Item& item) { return item.graphic != nullptr && item.graphic->IsMaskable(); };
    const bool isCell = mask >= 0 && object.Parent()->GetComponent<LayoutGroup>() != nullptr;
    if (isCell && std::all_of(items.begin() + ptrdiff_t(begin), items.end(), isCut))
        branches[branch].mask = mask;
}

// What had come before the tree changed has not come anew.
void Canvas::Sheet::KeepArrivals(const std::vector<Item>& before) {
    size_t next = 0;
    std::unordered_map<const Graphic*, size_t> places; // only needed where something was added or taken away
    for (Item& item : items) {
        if (item.graphic == nullptr) continue;
        while (next < before.size() && before[next].graphic == nullptr) next++;
        if (next >= before.size() || before[next].graphic != item.graphic) {
            for (size_t i = places.empty() ? 0 : before.size(); i < before.size(); i++)
                places[before[i].graphic] = i;
            const auto found = places.find(item.graphic);
            if (found == places.end()) continue;
            next = found->second;
        }
        item.arrival = before[next++].arrival;
    }
}

// One way over a canvas and those inside it. The masks that the painter has been given are only pushed for what they
// really cut. What has come into sight in the same step is seen once all of it is there, unless that takes too long.
struct Canvas::Masks {
    enum class Draws : uint8_t { WhatIsThere, All, Arrivals };

    Painter& painter;
    Canvas& canvas;
    float alpha;
    Draws draws = Draws::WhatIsThere;
    uint64_t step = 0; // of the arrivals
    bool waitsForNothing = false;
    std::vector<const MaskBase*> pushed{}, wanted{};
    std::vector<std::pair<uint64_t, bool>> answers{}; // whether what has come in a step may be seen

    void Draw() {
        canvas.DrawSheet(painter, alpha, *this);
        wanted.clear();
        Push();
    }

    bool Shows(const SceneObject& object, uint64_t& arrival) {
        constexpr float Nothing = 1e-6f; // from which panels grow
        if (draws == Draws::All) return true;
        if (arrival == ToCome) {
            if (object.World().right.Length() < Nothing) return false;
            arrival = World::StepNumber();
        }
        if (draws == Draws::Arrivals) return arrival == step;
        if (arrival != Past && !AreThere(arrival)) {
            UnderFinger::LeaveOut(object);
            return false;
        }
        arrival = Past;
        return true;
    }

    bool AreThere(uint64_t arrival) {
        if (waitsForNothing || World::StepNumber() - arrival > LongestWait) return true;
        const auto known = std::ranges::find(answers, arrival, &std::pair<uint64_t, bool>::first);
        if (known != answers.end()) return known->second;
        const std::vector<const MaskBase*> outer = std::exchange(wanted, {});
        Push();
        const Painter::Found found = painter.Prepare(painter.CurrentView().units.Center(), [&] {
            Masks{painter, canvas, alpha, Draws::Arrivals, arrival}.Draw();
        });
        wanted = outer;
        return answers.emplace_back(arrival, found != Painter::Found::Part).second;
    }

    void Want(const Sheet& sheet, int mask, size_t outer) {
        wanted.resize(outer);
        for (int i = mask; i >= 0; i = sheet.masks[size_t(i)].outer) {
            const MaskBase* found = sheet.masks[size_t(i)].component;
            if (found->IsActiveAndEnabled()) wanted.insert(wanted.begin() + ptrdiff_t(outer), found);
        }
    }
    void Push() {
        const auto [a, b] = std::mismatch(pushed.begin(), pushed.end(), wanted.begin(), wanted.end());
        const size_t same = size_t(a - pushed.begin());
        while (pushed.size() > same) {
            painter.PopMask();
            pushed.pop_back();
        }
        while (pushed.size() < wanted.size()) {
            pushed.push_back(wanted[pushed.size()]);
            pushed.back()->Push(painter);
        }
    }
};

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
    _openedAt = World::StepNumber();
    if (_sheet != nullptr) _sheet->arrival = ToCome;
    Follow();
    Layered::OnEnabled();
}

void Canvas::OnFrame() {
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
    if (_sheet->version == SceneObject::TreeVersion()) return *_sheet;
    const std::vector<Sheet::Item> before = std::exchange(_sheet->items, {});
    _sheet->items.reserve(before.size());
    _sheet->branches.clear();
    _sheet->masks.clear();
    _sheet->groups.clear();
    _sheet->Add(Owner(), -1, -1, true);
    _sheet->KeepArrivals(before);
    _sheet->version = SceneObject::TreeVersion();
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
    const float alpha = parent != nullptr ? CanvasGroup::AlphaOf(*parent) : 1;
    Contents();
    Masks masks{painter, *this, alpha};
    masks.waitsForNothing = _sheet->arrival != Past || !painter.Loading().left;
    if (_sheet->IsReady(*this, painter, alpha)) masks.Draw();
}

Painter::Found Canvas::Sheet::Prepare(Canvas& canvas, Painter& painter, float alpha) {
    const Painter::Found found = painter.Prepare(canvas.Owner().Position(), [&] {
        Masks{painter, canvas, alpha, Masks::Draws::All}.Draw();
    });
    if (found == Painter::Found::All) arrival = Past;
    return found;
}

bool Canvas::Sheet::IsReady(Canvas& canvas, Painter& painter, float alpha) {
    if (arrival == Past) return true;
    if (const std::optional<LoadingTime::Duration> before = painter.Loading().left) {
        const Painter::Found found = Prepare(canvas, painter, alpha);
        if (found == Painter::Found::Nothing) return false;
        // A frame that has loaded leaves the drawing to the next one.
        if (found == Painter::Found::All) return painter.Loading().left == before;
        if (arrival == ToCome) arrival = World::StepNumber();
        if (World::StepNumber() - arrival < LongestWait) {
            UnderFinger::LeaveOut(canvas.Owner());
            return false;
        }
    }
    arrival = Past;
    return true;
}

void Canvas::Sheet::DrawInside(Canvas& canvas, Masks& masks, float alpha) {
    const bool isNew = arrival != Past;
    if (isNew && !masks.Shows(canvas.Owner(), arrival)) return;
    // A page that is about to slide in lies out of sight yet.
    if (isNew && masks.draws != Masks::Draws::WhatIsThere) {
        Prepare(canvas, masks.painter, alpha);
        return;
    }
    const bool waited = std::exchange(masks.waitsForNothing, masks.waitsForNothing || isNew);
    canvas.DrawSheet(masks.painter, alpha, masks);
    masks.waitsForNothing = waited;
}

static constexpr Rect Everywhere(-1e9f, -1e9f, 2e9f, 2e9f);

// Where an object may be seen: letters and shadows may stand out of its rectangle, hardly by more than its
// size.
static Rect Reach(const SceneObject& object) {
    const UIRect* rect = object.GetRect();
    if (rect == nullptr) return Everywhere;
    const Rect own = rect->LocalRect();
    const float margin = 20 + std::max(own.width, own.height);
    return object.World().Bounds(
        {own.x - margin, own.y - margin, own.width + 2 * margin, own.height + 2 * margin});
}

void Canvas::DrawSheet(Painter& painter, float alpha, Masks& masks) {
    Contents();
    Sheet& sheet = *_sheet;
    sheet.alphas.clear();
    for (const auto& [outer, group] : sheet.groups) {
        const float own = group->IsEnabled() ? group->Alpha() : 1;
        const bool ignores = group->IsEnabled() && group->IgnoresOuterGroups();
        sheet.alphas.push_back(own * (ignores ? 1 : outer >= 0 ? sheet.alphas[size_t(outer)] : alpha));
    }
    sheet.windows.clear();
    for (const auto& [outer, mask] : sheet.masks) {
        const Rect around = outer >= 0 ? sheet.windows[size_t(outer)] : Everywhere;
        const UIRect* rect = mask->Owner().GetRect();
        const bool cuts = mask->IsActiveAndEnabled() && rect != nullptr;
        sheet.windows.push_back(cuts ? mask->Owner().World().Bounds(rect->LocalRect()).Overlap(around)
                                     : around);
    }
    const size_t outerMasks = masks.wanted.size();
    auto branch = sheet.branches.begin();
    const auto firstInSight = [&](size_t at) {
        for (; branch != sheet.branches.end() && branch->begin <= at; ++branch) {
            if (branch->begin < at) continue;
            const SceneObject& object = *branch->object;
            const bool wasOff = std::exchange(branch->isOff, !object.IsActive());
            if (branch->isOff && !wasOff) {
                for (size_t i = branch->begin; i < branch->end; i++) sheet.items[i].arrival = ToCome;
            }
            if (branch->isOff ||
                (branch->mask >= 0 && !Reach(object).Overlaps(sheet.windows[size_t(branch->mask)])))
                at = branch->end;
        }
        return at;
    };
    for (size_t i = firstInSight(0); i < sheet.items.size(); i = firstInSight(i + 1)) {
        Sheet::Item& item = sheet.items[i];
        const float visible = item.group >= 0 ? sheet.alphas[size_t(item.group)] : alpha;
        if (visible <= 0) continue;
        if (item.canvas != nullptr) {
            if (!item.canvas->IsActiveAndEnabled() || item.canvas->_overridesSorting) continue;
            masks.Want(sheet, item.mask, outerMasks);
            item.canvas->Contents();
            item.canvas->_sheet->DrawInside(*item.canvas, masks, visible);
            masks.wanted.resize(outerMasks);
            continue;
        }
        Graphic& graphic = *item.graphic;
        if (!graphic.IsActiveAndEnabled()) {
            item.arrival = ToCome;
            continue;
        }
        Color color = graphic.GetColor();
        color.a *= visible;
        if (color.a <= 0) continue;
        if (item.ownMask != nullptr && !item.ownMask->Shows(graphic)) continue;
        if (graphic.IsMaskable() && item.mask >= 0 &&
            !Reach(graphic.Owner()).Overlaps(sheet.windows[size_t(item.mask)]))
            continue;
        if ((item.arrival != Past || masks.draws == Masks::Draws::Arrivals) &&
            !masks.Shows(graphic.Owner(), item.arrival))
            continue;
        if (graphic.IsMaskable()) {
            masks.Want(sheet, item.mask, outerMasks);
            masks.Push();
            masks.wanted.resize(outerMasks);
        } else if (!masks.pushed.empty()) {
            const std::vector<const MaskBase*> outer = std::exchange(masks.wanted, {});
            masks.Push();
            masks.wanted = outer;
        }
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
