#pragma once
#include "engine/Scene/Component.h"
#include "engine/View/DrawLayer.h"

namespace Engine {

enum class MaskInteraction { None, VisibleInside, VisibleOutside };

class Camera;
class Painter;

// Base of everything that has a place of its own in the order of drawing: renderers of the world, sorting
// groups and canvases. First the sorting layer counts, then the order in it, then how far away it is, and at
// last its age.
class Layered : public Component {
    DESCRIBED(Layered, Component)
public:
    const std::string& SortingLayer() const { return DrawLayer::Name(sortingLayer.id); }
    // An unknown name is logged and changes nothing.
    void SetSortingLayer(std::string_view name);
    int SortingLayerId() const { return sortingLayer.id; }
    void SetSortingLayerId(int id) { sortingLayer.id = id; }
    int SortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order) { sortingOrder = order; }

    // What is drawn in order. Asking for it puts it in order first, which is quick when little has changed.
    struct Entry {
        int layer, order;
        float depth;
        uint64_t age;
        Layered* item;

        bool operator<(const Entry& other) const;
        bool operator==(const Entry&) const = default;
    };
    using List = std::vector<Entry>;
    // Everything that stands in no sorting group.
    static const List& InOrder();

    virtual void Draw(Painter& painter, const Camera* camera) = 0;
    // Whether this camera shows it at all.
    virtual bool IsSeenBy(const Camera& camera) const;
    // Whether sprite masks cut it.
    virtual MaskInteraction Masking() const { return MaskInteraction::None; }
    static void Draw(const List& list, Painter& painter, const Camera& camera);

protected:
    // Subclasses that have these hooks call them first.
    void OnEnabled() override;
    void OnDisabled() override;
    // The list of what it draws itself, for sorting groups.
    virtual List* Members() { return nullptr; }

    // Read anew for every frame, so that animators may drive them.
    DrawLayer sortingLayer;
    int sortingOrder = 0;
    bool isOverAll = false; // on the screen, over all that cameras see

private:
    struct Order;
    static Order& GetOrder();
    static void Sort(List& list);
    static void Wait(Layered& item);
    static void Place(Layered& item);
    static void Regroup(List& list);
    Entry MakeEntry();

    List* _list = nullptr;    // that it stands in; none while it waits for one
    size_t _waitingPlace = 0; // among those that wait
    uint64_t _age = 0;
};

// Keeps everything below it together: from outside it has one place in the order, whatever the layers and
// orders inside.
class SortingGroup : public Layered {
    DESCRIBED(SortingGroup, Layered)
public:
    void Draw(Painter& painter, const Camera* camera) override;
    bool IsSeenBy(const Camera&) const override { return true; } // its members are asked

protected:
    List* Members() override { return &_members; }

private:
    List _members;
};

}
