/*
 * Keeps the tree of objects and what follows from a place in it: activity, world matrix and
 * rectangle. Leave and Enter change the place alone, so callers refresh activity and mark the
 * placement afterwards where these may differ. Placement is lazy: setters mark a subtree as out of
 * date, and World and UIRect::Update compute when asked, parents first. Activity is immediate:
 * RefreshActive runs hooks inside the call, and these may change the tree before it returns.
 * Destruction runs the hooks at once, too, but leaves the memory to World::FreeLater.
 */
#include "engine/Scene/SceneObject.h"

#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"

namespace Engine {

SceneObject* SceneObject::Create(std::string name, SceneObject* parent) {
    SceneObject* object = new SceneObject();
    object->_name = std::move(name);
    if (parent != nullptr) object->_layer = parent->_layer;
    // Enter comes before RefreshActive, which reads the parent. Under a template the scene is
    // null, and as the parent isn't active, the new object isn't either.
    object->Enter(parent, parent != nullptr ? parent->_scene : &Scenes::Active());
    object->RefreshActive();
    return object;
}

// Takes the whole tree below along but doesn't remove the object from its parent's or scene's
// list; Leave must have done that.
SceneObject::~SceneObject() {
    for (Component* component : _components) delete component;
    for (SceneObject* child : _children) delete child;
}

// ---- activity

// Runs the hooks of objects that have just become active: all created hooks first, then all enabled ones.
void SceneObject::WakeUp(const std::vector<SceneObject*>& trees) {
    std::vector<Component*> components;
    // The flags of all trees are set before the first hook runs, so a hook sees the whole of them
    // active. A component that a hook adds to them is started by AddComponent itself and isn't in
    // this list.
    for (SceneObject* tree : trees) tree->Collect(components, true);
    // A hook may destroy or switch off what is still to come; its memory lives to the end of the frame.
    for (Component* component : components) {
        if (component->_owner->_active) component->Create();
    }
    for (Component* component : components) {
        if (component->_owner->_active && component->_enabled) component->SetRunning(true);
    }
}

// Sets the active flag of the tree and gathers the components of what has changed.
void SceneObject::Collect(std::vector<Component*>& found, bool active) {
    // An object switched off by its own flag keeps everything below it inactive, so the walk ends
    // here.
    if (!_activeSelf && active) return;
    // What is already inactive has nothing active below it, so switching off can end here as well.
    if (_active == active) return;
    _active = active;
    found.insert(found.end(), _components.begin(), _components.end());
    for (SceneObject* child : _children) child->Collect(found, active);
}

void SceneObject::RefreshActive() {
    // All four must hold: its own flag, awake, not destroyed, and an active parent or none. An
    // object switched on below an inactive parent stays inactive until the parent's change reaches
    // it through Collect.
    const bool active = _activeSelf && !_asleep && !_destroyed && (_parent == nullptr || _parent->_active);
    if (active == _active) return;
    if (active) return WakeUp({this});
    std::vector<Component*> components;
    // Clears the flags of the whole tree before the first component is stopped, so hooks that run
    // then already see it inactive.
    Collect(components, false);
    for (Component* component : components) {
        component->SetRunning(false);
        component->StopAllRoutines();
    }
}

void SceneObject::SetActive(bool active) {
    if (_activeSelf == active) return;
    _activeSelf = active;
    RefreshActive();
}

// ---- end

void SceneObject::MarkDestroyed() {
    // The whole tree is marked before any hook runs, so SetParent refuses to move a part of it or
    // to put something into it.
    _destroyed = true;
    for (SceneObject* child : _children) child->MarkDestroyed();
}

void SceneObject::ForgetTree() {
    Forget();
    for (Component* component : _components) component->Forget();
    for (SceneObject* child : _children) child->ForgetTree();
}

void SceneObject::Destroy() {
    // A hook may call Destroy again, on this object or one below it; the mark ends that here.
    if (_destroyed) return;
    MarkDestroyed();
    Leave();
    if (_asleep) { // a template's copies may be running, the template itself never was
        ForgetTree();
        World::FreeLater(*this);
        return;
    }
    // Finds the object destroyed and so switches the tree off, which stops running components
    // before they hear of their end.
    RefreshActive();
    std::vector<Component*> components;
    // Gathered before the first OnDestroyed, since a hook may change the component lists.
    VisitComponents<Component>(true, [&](Component* component) {
        components.push_back(component);
        return false;
    });
    for (Component* component : components) {
        // Only a component whose creation has run hears of its end. The flag is set before the
        // call, so a hook that leads back here can't bring a second one.
        if (component->_created && !std::exchange(component->_destroyed, true)) component->OnDestroyed();
        component->StopAllRoutines();
    }
    // After the last hook, so that the hooks can still use references into the tree.
    ForgetTree();
    World::FreeLater(*this);
}

void SceneObject::DestroyChildren() {
    for (SceneObject* child : Children()) child->Destroy();
}

void SceneObject::KeepAcrossScenes() {
    if (_parent != nullptr) {
        Log::Warning("Only an object without a parent can be kept across scenes: " + Path());
        return;
    }
    if (_scene == &Scenes::Kept() || _asleep || _destroyed) return;
    // Leave needs the old scene to find the list the object stands in. Activity needs no refresh,
    // as a root's doesn't depend on its scene.
    Leave();
    Enter(nullptr, &Scenes::Kept());
}

// ---- tree

std::vector<SceneObject*>& SceneObject::Siblings() const {
    // Needs a parent or a scene. A template's root has neither, so callers check for that first.
    return _parent != nullptr ? _parent->_children : _scene->_roots;
}

void SceneObject::Leave() {
    if (_parent == nullptr && _scene == nullptr) return;
    std::vector<SceneObject*>& siblings = Siblings();
    // The object must stand in the list, or erase would get the end. So a second Leave needs an
    // Enter in between; _scene keeps its value, by which Enter sees whether the tree changes
    // scenes.
    siblings.erase(std::find(siblings.begin(), siblings.end(), this));
    _parent = nullptr;
    _treeVersion++;
}

void SceneObject::Enter(SceneObject* parent, Scene* scene, int index) {
    _parent = parent;
    _treeVersion++;
    // Before Siblings, which for a root reads the list from _scene.
    if (_scene != scene) SetSceneOfTree(scene);
    if (parent == nullptr && scene == nullptr) return; // a template's root
    std::vector<SceneObject*>& siblings = Siblings();
    // The index is capped at the end: INT32_MAX among 3 siblings gives 3, the last place. It must
    // not be negative.
    siblings.insert(siblings.begin() + std::min<ptrdiff_t>(index, ptrdiff_t(siblings.size())), this);
}

void SceneObject::SetSceneOfTree(Scene* scene) {
    _scene = scene;
    for (SceneObject* child : _children) child->SetSceneOfTree(scene);
}

void SceneObject::SetParent(SceneObject* parent, Placement placement) {
    if (parent == _parent || _destroyed) return;
    // Moving an object into itself or its own subtree would close a ring, and walks up the parents
    // would not end.
    if (parent != nullptr && (parent->IsChildOf(*this) || parent->_destroyed)) {
        Log::Error("Can't move " + Path() + " into " + parent->Path());
        return;
    }
    // Taken as a copy before the move, since World's result is a reference to a matrix that is
    // computed anew under the new parent.
    const Matrix world = World();
    const Quaternion rotation = Rotation();
    _parentVersion++;
    Leave();
    // Without a parent a template belongs to no scene, and a living object goes to the active
    // scene, even if it stood in another one.
    Enter(parent, parent != nullptr ? parent->_scene : _asleep ? nullptr : &Scenes::Active());
    MarkMoved();
    if (_rect != nullptr) MarkResized();

    if (placement == Placement::Reset) {
        SetLocalPosition({});
        SetLocalRotation({});
        SetLocalScale(1);
    } else if (placement == Placement::KeepWorld) {
        const Vector3 outer = parent != nullptr ? parent->WorldScale() : Vector3(1, 1, 1);
        const auto part = [](float own, float outer) { return outer > 1e-9f ? own / outer : own; };
        const auto sign = [](float value) { return value < 0 ? -1.0f : 1.0f; };
        // Lengths carry no sign, so it comes from the old local scale. With local scale -1.5 under
        // a parent of scale 4 the world length is 6; under a new parent of scale 2 the result is
        // -6 / 2 = -3. An outer scale near 0 is not divided by.
        SetLocalScale({sign(_localScale.x) * part(world.right.Length(), outer.x),
                       sign(_localScale.y) * part(world.up.Length(), outer.y),
                       sign(_localScale.z) * part(world.forward.Length(), outer.z)});
        SetRotation(rotation);
        SetPosition(world.origin);
    }
    // Last, so that hooks find the object at its final placement.
    RefreshActive();
}

SceneObject* SceneObject::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (SceneObject* child : _children) {
        if (child->_name != name) continue;
        if (slash == path.npos) return child;
        // Children may share a name: if the first "Panel" has no "Title", the search for
        // "Panel/Title" goes on with the next "Panel".
        if (SceneObject* found = child->FindChild(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

bool SceneObject::IsChildOf(const SceneObject& other) const {
    const SceneObject* object = this;
    while (object != nullptr && object != &other) object = object->_parent;
    return object != nullptr;
}

SceneObject& SceneObject::Root() {
    SceneObject* object = this;
    while (object->_parent != nullptr) object = object->_parent;
    return *object;
}

int SceneObject::SiblingIndex() const {
    if (_parent == nullptr && _scene == nullptr) return 0;
    const std::vector<SceneObject*>& siblings = Siblings();
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    if (_destroyed || (_parent == nullptr && _scene == nullptr)) return;
    std::vector<SceneObject*>& siblings = Siblings();
    siblings.erase(std::find(siblings.begin(), siblings.end(), this));
    // The index counts places without the object itself: in A, B, C, moving A to 1 leaves B, C and
    // gives B, A, C. Values out of range go to the nearer end.
    siblings.insert(siblings.begin() + std::clamp<ptrdiff_t>(index, 0, ptrdiff_t(siblings.size())), this);
    _treeVersion++;
}

std::string SceneObject::Path() const {
    return (_parent != nullptr ? _parent->Path() + "/" : "") + _name;
}

Component* SceneObject::AddComponent(const Type& type) {
    // None if the type can't be made or is not a component.
    Component* component = As<Component>(type.Create());
    if (component == nullptr) {
        Log::Error("Can't add a " + type.Name() + " to " + Path());
        return nullptr;
    }
    component->_owner = this;
    _components.push_back(component);
    _treeVersion++;
    // Before Create, so that the hook finds its services in place. Components of templates get
    // none here.
    if (Container* services = Container::Built(); services != nullptr && !_asleep)
        services->Inject(*component);
    if (_active) {
        component->Create();
        // Asks for _active again, as the Create hook may have switched the object off or destroyed
        // it.
        if (component->_enabled && _active) component->SetRunning(true);
    }
    return component;
}

// ---- placement

void SceneObject::MarkMoved() {
    // Can stop here because an object out of date has everything below it out of date: World
    // brings the parent up to date before it clears a child's mark.
    if (_moved) return;
    _moved = true;
    for (SceneObject* child : _children) child->MarkMoved();
}

const Matrix& SceneObject::World() const {
    if (_moved) {
        const Matrix local = Matrix::Make(LocalPosition(), _localRotation, _localScale);
        _world = _parent != nullptr ? _parent->World() * local : local;
        _moved = false;
    }
    return _world;
}

Vector3 SceneObject::LocalPosition() const {
    if (_rect != nullptr) _rect->Update();
    return _localPosition;
}

void SceneObject::SetLocalPosition(Vector3 position) {
    if (_rect != nullptr) {
        _rect->Update();
        // Moves the anchored position by the same way, so that the next Update arrives at this
        // position. From 10 to 15 with an anchored x of 4 gives 9. Update has to come first, else
        // the way would count from an old position.
        _rect->_anchoredPosition += Vector2(position) - Vector2(_localPosition);
    }
    if (_localPosition == position) return;
    _localPosition = position;
    MarkMoved();
}

void SceneObject::SetLocalRotation(Quaternion rotation) {
    if (_localRotation == rotation) return;
    _localRotation = rotation;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vector3 scale) {
    if (_localScale == scale) return;
    _localScale = scale;
    MarkMoved();
}

void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(_parent != nullptr ? _parent->ToLocal(position) : position);
}

Quaternion SceneObject::Rotation() const {
    return _parent != nullptr ? _parent->Rotation() * _localRotation : _localRotation;
}

void SceneObject::SetRotation(Quaternion rotation) {
    // Rotation is parent times local, so the parent's inverse goes on the left.
    SetLocalRotation(_parent != nullptr ? _parent->Rotation().Inverse() * rotation : rotation);
}

// ---- rectangles

UIRect& SceneObject::MakeRect() {
    if (_rect == nullptr) {
        _rect.reset(new UIRect(*this));
        // With the default anchors and a parent 200 wide with pivot 0.5, Update adds -100 and 100
        // to this, so the object stays where it was.
        _rect->_anchoredPosition = _localPosition;
        _moved = _rect->_dirty = false; // so that marking reaches the children
        MarkMoved();
        MarkResized();
        if (!_asleep) World::ReportResize(*this);
    }
    return *_rect;
}

void SceneObject::MarkResized() {
    // An object without a rectangle ends the walk, since Update looks no further up than the
    // direct parent.
    if (_rect == nullptr || _rect->_dirty) return;
    _rect->_dirty = true;
    for (SceneObject* child : _children) child->MarkResized();
}

// The member is one of the rectangle's own fields. Size and place may both follow from it, so the
// rectangles below and the world matrices are marked.
void UIRect::Change(Vector2& member, Vector2 value) {
    if (member == value) return;
    member = value;
    _owner.MarkResized();
    _owner.MarkMoved();
    if (!_owner._asleep) World::ReportResize(_owner);
}

void UIRect::SetAnchoredPosition(Vector2 value) {
    Update();
    if (_anchoredPosition == value) return;
    const Vector2 way = value - _anchoredPosition;
    _anchoredPosition = value;
    // A shift leaves the size alone, so the place is corrected directly and no rectangle below
    // gets dirty. This holds only after Update, as the way is added to the current position.
    _owner._localPosition += Vector3(way);
    _owner.MarkMoved();
}

void UIRect::SetOffsets(Vector2 min, Vector2 max) {
    SetSizeDelta(max - min);
    // Undoes what OffsetMin computes: from 10 to 110 with pivot 0.5 gives size delta 100 and
    // position 10 + 50 = 60, and 60 - 50 is 10 again.
    SetAnchoredPosition(min + (max - min) * _pivot);
}

void UIRect::Update() const {
    if (!_dirty) return;
    const SceneObject* parent = _owner._parent;
    const UIRect* outer = parent != nullptr ? parent->_rect.get() : nullptr;
    // Size updates the outer rectangle first, and so on upwards. Without one, the size is the size
    // delta and the place the anchored position.
    const Vector2 outerSize = outer != nullptr ? outer->Size() : Vector2();
    // The parent's lower left corner as seen from its pivot, which is the origin of the child's
    // local position.
    const Vector2 outerMin = outer != nullptr ? -(outerSize * outer->_pivot) : Vector2();
    _dirty = false;
    // In a parent 800 wide, anchors 0.25 and 0.75 with a size delta of -20 give 800 * 0.5 - 20 =
    // 380. With both pivots at 0.5 the anchor lies at 400 and the parent's corner at -400, so an
    // anchored x of 10 gives a local x of 10.
    _size = outerSize * (_anchorMax - _anchorMin) + _sizeDelta;
    const Vector2 anchor = outerSize * (_anchorMin + (_anchorMax - _anchorMin) * _pivot);
    const Vector2 place = outerMin + anchor + _anchoredPosition;
    _owner._localPosition = {place.x, place.y, _owner._localPosition.z};
}

Vector2 UIRect::Size() const {
    Update();
    return _size;
}

void UIRect::SetSize(Vector2 value) {
    // Adds what is missing to the size delta: at size 380 with delta -20, a wish for 400 gives
    // delta 0, as the anchors alone span 400.
    SetSizeDelta(_sizeDelta + value - Size());
}

Rect UIRect::LocalRect() const {
    const Vector2 size = Size();
    return {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
}

std::array<Vector3, 4> UIRect::WorldCorners() const {
    const Rect r = LocalRect();
    const Matrix& world = _owner.World();
    return {world.Point({r.x, r.y}), world.Point({r.x, r.Top()}), world.Point({r.Right(), r.Top()}),
            world.Point({r.Right(), r.y})};
}

Rect UIRect::WorldRect() const {
    const std::array<Vector3, 4> corners = WorldCorners();
    // Measured along the diagonal, so for a rectangle turned by 180 degrees width and height are
    // negative.
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// No fields are described, so Copier::CopyObject copies the members by hand; a new member that
// copies should have must be added there.
DESCRIBE(SceneObject) {}

}
