#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Layout/Layout.h"

namespace Common {

// Makes a dialog's panel as high as the rows of its list need, and at most as high as it was made. The list stretches
// with the panel.
class PanelFitter : public Layout {
    DESCRIBED(PanelFitter, Layout)
protected:
    void OnCreated() override;
    void Run(Axis axis) override;
    bool FitsContent() const override { return true; }

private:
    float _most = 0;
};

}
