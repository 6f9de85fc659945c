#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Type.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {

class Component;
class Scene;
class SceneObject;

// What becomes of an object's placement when its parent changes.
enum class Placement {
    KeepWorld, // it stays where it is on the screen
    KeepLocal, // it keeps its placement relative to the parent
    Reset,     // it goes to the parent's origin, unturned, at scale 1
};

// The rectangle of an object on a canvas, in units of its parent rectangle: anchors say which fractions of the parent
// the rectangle hangs on, size and position count from there. Owned by its object; its size and place are computed when
// somebody asks, so they are right at once after any change.
class UIRect {
public:
    Vector2 AnchorMin() const { return _anchorMin; }
    Vector2 AnchorMax() const { return _anchorMax; }
    Vector2 Pivot() const { return _pivot; }
    Vector2 AnchoredPosition() const { return _anchoredPosition; }
    Vector2 SizeDelta() const { return _sizeDelta; }
    void SetAnchorMin(Vector2 value) { Change(_anchorMin, value); }
    void SetAnchorMax(Vector2 value) { Change(_anchorMax, value); }
    void SetPivot(Vector2 value) { Change(_pivot, value); }
    void SetAnchoredPosition(Vector2 value);
    void SetSizeDelta(Vector2 value) { Change(_sizeDelta, value); }
    // Distances of the lower left and upper right corners from their anchors.
    Vector2 OffsetMin() const { return _anchoredPosition - _sizeDelta * _pivot; }
    Vector2 OffsetMax() const { return _anchoredPosition + _sizeDelta * (Vector2(1, 1) - _pivot); }
    void SetOffsets(Vector2 min, Vector2 max);
    void SetOffsetMin(Vector2 value) { SetOffsets(value, OffsetMax()); }
    void SetOffsetMax(Vector2 value) { SetOffsets(OffsetMin(), value); }

    Vector2 Size() const;
    // Gives the rectangle this size whatever its anchors are.
    void SetSize(Vector2 value);
    void SetWidth(float value) { SetSize({value, Size().y}); }
    void SetHeight(float value) { SetSize({Size().x, value}); }
    // Relative to the pivot, which is the object's local origin.
    Rect LocalRect() const;
    // World places of the corners: lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;
    // The axis-aligned rectangle from the lower left to the upper right corner.
    Rect WorldRect() const;

private:
    friend class SceneObject;
    friend class Copier;
    friend class World;
    explicit UIRect(SceneObject& owner) : _owner(owner) {}
    void Change(Vector2& member, Vector2 value);
    void Update() const;

    SceneObject& _owner;
    Vector2 _anchorMin{0.5f, 0.5f}, _anchorMax{0.5f, 0.5f}, _pivot{0.5f, 0.5f};
    Vector2 _anchoredPosition, _sizeDelta{100, 100};
    mutable Vector2 _size;
    mutable bool _dirty = true;    // then all rectangles below are dirty too
    bool _listed = false;          // waits for the layout phase to report a new size
    Vector2 _reportedSize{-1, -1}; // what OnRectChanged was last told of
};

// One thing in the scene: a name, a placement, children and components. The scene or its parent owns it. A template is
// the same tree asleep: it answers look-ups and calls but runs no hooks and is never found by searches of the scene.
class SceneObject final : public Object {
    DESCRIBED(SceneObject, Object)
public:
    // Without a parent it stands in the active scene.
    static SceneObject* Create(std::string name = "", SceneObject* parent = nullptr);
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    const std::string& Tag() const { return _tag; }
    // 0 to 31; cameras, rays and hit queries choose layers by mask.
    int Layer() const { return _layer; }
    void SetLayer(int layer) { _layer = uint8_t(layer); }

    // The object's own flag; it is active when all its parents are, too.
    bool ActiveSelf() const { return _activeSelf; }
    bool IsActive() const { return _active; }
    void SetActive(bool active);
    bool IsDestroyed() const { return _destroyed; }
    bool IsTemplate() const { return _asleep; }

    // Takes hold inside the call: when it returns, every reference to the tree reads as none. The memory lives on to the
    // end of the frame, so that code may destroy its own object and go on.
    void Destroy();
    void DestroyChildren();
    // Stays when scenes are loaded over one another. Only for objects without a parent.
    void KeepAcrossScenes();

    SceneObject* Parent() const { return _parent; }
    void SetParent(SceneObject* parent, Placement placement = Placement::KeepWorld);
    int ChildCount() const { return int(_children.size()); }
    SceneObject* Child(int index) const { return _children[size_t(index)]; }
    // A copy, so that a loop may destroy or move what it visits.
    std::vector<SceneObject*> Children() const { return _children; }
    // A direct child by name, or one deeper down by path: "Panel/Title". None when there is none.
    SceneObject* FindChild(std::string_view path) const;
    bool IsChildOf(const SceneObject& other) const; // an object is its own child here
    SceneObject& Root();
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(INT32_MAX); }
    // "Canvas/Panel/Title", for messages.
    std::string Path() const;

    Vector3 LocalPosition() const;
    Quaternion LocalRotation() const { return _localRotation; }
    Vector3 LocalScale() const { return _localScale; }
    void SetLocalPosition(Vector3 position);
    void SetLocalRotation(Quaternion rotation);
    void SetLocalScale(Vector3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vector3(scale, scale, scale)); }
    Vector3 LocalEulerAngles() const { return _localRotation.ToEuler(); }
    void SetLocalEulerAngles(Vector3 degrees) { SetLocalRotation(Quaternion::FromEuler(degrees)); }

    const Matrix& World() const;
    Vector3 Position() const { return World().origin; }
    void SetPosition(Vector3 position);
    Quaternion Rotation() const;
    void SetRotation(Quaternion rotation);
    Vector3 EulerAngles() const { return Rotation().ToEuler(); }
    void SetEulerAngles(Vector3 degrees) { SetRotation(Quaternion::FromEuler(degrees)); }
    Vector3 WorldScale() const {
        return {World().right.Length(), World().up.Length(), World().forward.Length()};
    }
    Vector3 Up() const { return World().up.Normalized(); }
    Vector3 Right() const { return World().right.Normalized(); }
    // Turns the object so that its up axis points there.
    void SetUp(Vector3 direction) { SetRotation(Quaternion::FromTo({0, 1, 0}, direction)); }
    Vector3 ToWorld(Vector3 local) const { return World().Point(local); }
    Vector3 ToLocal(Vector3 world) const { return World().Inverse().Point(world); }

    // None for an object that does not lie on a canvas.
    UIRect* GetRect() const { return _rect.get(); }
    UIRect& MakeRect();

    template <class T>
    T* AddComponent() {
        static_assert(Described<T>, "The class lacks its DESCRIBED line.");
        return static_cast<T*>(AddComponent(T::StaticType));
    }
    Component* AddComponent(const Type& type);

    // These take a class, a base or an interface, answer in tree order, and none where nothing is found.
    // They stand in engine/Scene/Component.h.
    template <class T>
    T* GetComponent() const;
    template <class T>
    std::vector<T*> GetComponents() const;
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const; // itself and below
    template <class T>
    std::vector<T*> GetComponentsInChildren(bool includeInactive = false) const;
    template <class T>
    T* GetComponentInParent() const; // itself and above
    const std::vector<Component*>& Components() const { return _components; }

    Scene* GetScene() const { return _scene; }

    // Grows whenever any object enters, leaves or changes its place in a tree, or any component comes or goes: who keeps
    // a list of what stands in a tree knows by it when to make the list anew.
    static uint64_t TreeVersion() { return _treeVersion; }
    // The same for objects that got another parent while they were alive.
    static uint64_t ParentVersion() { return _parentVersion; }

private:
    friend class Component;
    friend class Copier;
    friend class ObjectLoader;
    friend class Scene;
    friend class Scenes;
    friend class UIRect;
    friend class World;

    SceneObject() = default;
    static void WakeUp(const std::vector<SceneObject*>& trees);
    void Collect(std::vector<Component*>& found, bool active);
    void RefreshActive();
    void Leave();
    void Enter(SceneObject* parent, Scene* scene, int index = INT32_MAX);
    void SetSceneOfTree(Scene* scene);
    std::vector<SceneObject*>& Siblings() const;
    void MarkMoved();
    void MarkResized();
    void MarkDestroyed();
    void ForgetTree();
    template <class Visit>
    void VisitTree(const Visit& visit) {
        visit(*this);
        for (SceneObject* child : _children) child->VisitTree(visit);
    }
    template <class T, class Visit>
    bool VisitComponents(bool includeInactive, const Visit& visit) const;

    // They outlive a run: nobody asks for their values.
    static inline uint64_t _treeVersion = 1, _parentVersion = 1;

    std::string _name, _tag;
    SceneObject* _parent = nullptr;
    Scene* _scene = nullptr;
    std::vector<SceneObject*> _children;
    std::vector<Component*> _components;

    mutable Vector3 _localPosition; // of a rectangle: computed from its anchors
    Vector3 _localScale{1, 1, 1};
    Quaternion _localRotation;
    mutable Matrix _world;
    mutable bool _moved = true; // _world is out of date, and so it is for all children
    std::unique_ptr<UIRect> _rect;

    uint8_t _layer = 0;
    bool _activeSelf = true, _active = false, _destroyed = false, _asleep = false;
};

}
