#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

// An area of the world that queries find (engine/Physics/Hits.h) while it is enabled and its object active.
// It moves, turns and grows with its object, whose layer and tag are its own. It holds nothing back: there
// are no collisions.
class HitShape : public Component {
    DESCRIBED(HitShape, Component)
public:
    // Of its centre, from the object's origin.
    Vector2 Offset() const { return _offset; }
    void SetOffset(Vector2 offset) { _offset = offset; }
    Vector2 Center() const { return Owner().World().Point(_offset); }

    // A circle on its straight way; a ray has no radius, a point no length either.
    struct Path {
        Vector2 from, direction; // of length 1
        float length, radius;
    };
    // How far the circle comes before it touches, 0 when it does at the start. Less than 0 when it never
    // does.
    virtual float Reach(const Path& path) const = 0;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    Vector2 _offset;
};

class HitBox : public HitShape {
    DESCRIBED(HitBox, HitShape)
public:
    Vector2 Size() const { return _size; }
    void SetSize(Vector2 size) { _size = size; }

    float Reach(const Path& path) const override;

private:
    Vector2 _size{1, 1};
};

class HitCircle : public HitShape {
    DESCRIBED(HitCircle, HitShape)
public:
    void SetRadius(float radius) { _radius = radius; }
    float WorldRadius() const;

    float Reach(const Path& path) const override;

private:
    float _radius = 0.5f;
};

}
