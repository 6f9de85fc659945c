#pragma once
#include "common/Namespaces.h"
#include "engine/Effects/Curve.h"
#include "engine/Scene/Component.h"

namespace Common {

// Bends the line of text on its object along a curve: a title on a ribbon. Each letter is lifted and tilted,
// once, whenever the text has been set anew.
class WarpText : public Component {
    DESCRIBED(WarpText, Component)
public:
    Curve VertexCurve{{{0, 0}, {0.5f, 2}, {1, 0}}}; // the height, from the left end (0) to the right one (1)
    float CurveScale = 1;

protected:
    void OnEnabled() override { _forceUpdate = true; }
    void OnFrame() override;
    virtual float ScaleFor(float width) const { return CurveScale; }

private:
    bool _forceUpdate = false;
};

// One whose bow grows with the length of the text, so that short and long titles look alike.
class DynamicWarpText : public WarpText {
    DESCRIBED(DynamicWarpText, WarpText)
public:
    DynamicWarpText();

protected:
    float ScaleFor(float width) const override { return width / _curveAggressivenessFactor; }

private:
    float _curveAggressivenessFactor = 110;
};

}
