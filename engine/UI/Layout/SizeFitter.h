#pragma once
#include "engine/UI/Layout/Layout.h"

namespace Engine {

// Makes its object as large as what is on it wants to be: a bubble round its text, a list of its rows.
class SizeFitter : public Layout {
    DESCRIBED(SizeFitter, Layout)
protected:
    void Run(Axis axis) override;
    bool FitsContent() const override { return true; }

private:
    bool _fitsWidth = false, _fitsHeight = false;
};

// Keeps the shape of its object: a width for each height.
class AspectFitter : public Layout {
    DESCRIBED(AspectFitter, Layout)
public:
    enum class Mode {
        HeightFollows, // the width
        WidthFollows,  // the height
        Inside,        // as large as the parent allows
        Cover,         // as small as it can be without leaving any of the parent free
    };
    void SetRatio(float ratio) { _ratio = ratio; }
    void SetMode(Mode mode) { _mode = mode; }

protected:
    void Run(Axis axis) override;
    bool FitsContent() const override { return _mode == Mode::HeightFollows || _mode == Mode::WidthFollows; }

private:
    float _ratio = 1;
    Mode _mode = Mode::HeightFollows;
};

}
