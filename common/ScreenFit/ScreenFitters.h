#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Layout/CanvasScaler.h"

namespace Engine {
class Camera;
}

namespace Common {

// Lets a camera show just so many world units across, and puts three anchors at its edges and middle.
class AdjustCameraToScreen : public Component {
    DESCRIBED(AdjustCameraToScreen, Component)
protected:
    void OnCreated() override;

private:
    Ref<Camera> _camera;
    Ref<SceneObject> _top, _middle, _bottom; // each may be missing
    float _desiredWidth = 10;
};

// Scales a canvas so that it is at least as large as the target resolution and, as far as the screen's shape
// allows, no larger than the greatest one.
class AutoClampCanvasScaler : public CanvasScaler {
    DESCRIBED(AutoClampCanvasScaler, CanvasScaler)
protected:
    void OnEnabled() override;
    float Factor() const override;

private:
    float _referencePixelsPerUnit = 100;
    Vector2 _targetReferenceResolution{1334, 2320}, _maxReferenceResolution{1740, 2892};
};

// Scales by height on screens that are narrower than its reference, else by width: the sheet fills the screen.
class AutoMatchModeCanvasScaler : public CanvasScaler {
    DESCRIBED(AutoMatchModeCanvasScaler, CanvasScaler)
protected:
    void OnCreated() override;
};

// Hangs its rectangle, once, on the part of the screen that no notch covers.
class SafeAreaAdjuster : public Component {
    DESCRIBED(SafeAreaAdjuster, Component)
public:
    float GetTopAreaAnchorY() const; // as a share of the screen
    float GetAdditionalUnsafeDistance() const;

protected:
    void OnCreated() override;

private:
    bool _skipBottomAdjustment = false;
    bool _skipApplePhoneTopNotchAdjustment = false, _platformIsApplePhone = false;
};

// Scales its rectangle up, never down, until it covers another: that of its canvas unless one is named.
class ScaleUpToFillRect : public Component {
    DESCRIBED(ScaleUpToFillRect, Component)
protected:
    void OnEnabled() override;
    void OnRectChanged() override;

private:
    Ref<SceneObject> _targetRect;
};

}
