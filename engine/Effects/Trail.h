#pragma once
#include "engine/Effects/Curve.h"
#include "engine/Effects/Effect.h"
#include "engine/Effects/Ribbon.h"

namespace Engine {

// A band that its moving object leaves behind and that fades from the tail on. Stopped, it runs out; it is
// alive until then.
class Trail : public Effect {
    DESCRIBED(Trail, Effect)
public:
    // How long each bit of it stays.
    float Seconds() const { return _time; }
    void SetSeconds(float seconds) { _time = seconds; }
    // Along its length, the head first.
    void SetColors(std::vector<Color> colors) { _colors = std::move(colors); }
    float Length() const; // in the world

    void Draw(Painter& painter, Color visible) override;

protected:
    void Begin() override {}
    void Advance(float seconds) override;
    void Remove() override { _joints.clear(); }
    bool HasContent() const override { return !_joints.empty(); }

private:
    struct Joint {
        Vector2 position;
        float age;
    };

    float _time = 0.4f, _width = 0.3f;
    Curve _widthOverLength = *Curve::Preset("Shrink");
    std::vector<Color> _colors{{1, 1, 1, 1}, {1, 1, 1, 0}};
    Ref<Sprite> _sprite;
    bool _isAdditive = false;

    std::vector<Joint> _joints; // in the world, the oldest first
    Ribbon _ribbon;
};

}
