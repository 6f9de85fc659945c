/*
 * Fits cameras, canvases and rectangles to the screen's size and shape. The camera, match mode and
 * safe area are worked out once, at creation, and do not follow later changes of the screen. The
 * fill scale is worked out anew whenever its component is enabled or its rectangle changes.
 */
#include "common/ScreenFit/ScreenFitters.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/View/Camera.h"
#include "engine/View/Screen.h"

namespace Common {

void AdjustCameraToScreen::OnCreated() {
    // Half the visible height: 10 units across on 1080x1920 give about 8.89, which is also how far
    // the outer anchors lie from the middle.
    const float size = _desiredWidth * Screen::Size().y / Screen::Size().x / 2;
    _camera->SetSize(size);
    if (_top != nullptr) _top->SetLocalPosition({0, size});
    if (_middle != nullptr) _middle->SetLocalPosition({});
    if (_bottom != nullptr) _bottom->SetLocalPosition({0, -size});
}

void AutoClampCanvasScaler::OnEnabled() {
    CanvasScaler::OnEnabled();
    if (Canvas* canvas = GetComponent<Canvas>()) canvas->SetReferencePixelsPerUnit(_referencePixelsPerUnit);
}

// With the default sizes, ratios up to about 0.46 fix the canvas height at 2892, and those from
// 0.75 fix its width at 1740. Between them the tighter target side decides: 1080x1920 gives 1080 /
// 1334, about 0.81, so the canvas is 1334 by about 2372. The branches meet at their limits without
// a jump.
float AutoClampCanvasScaler::Factor() const {
    const Vector2 screen = Screen::Size(), target = _targetReferenceResolution,
                  most = _maxReferenceResolution;
    const float aspect = screen.x / screen.y;
    if (aspect <= target.x / most.y) return screen.y / most.y;
    if (aspect >= most.x / target.y) return screen.x / most.x;
    return aspect < target.x / target.y ? screen.x / target.x : screen.y / target.y;
}

void AutoMatchModeCanvasScaler::OnCreated() {
    match = reference.x / reference.y > Screen::Size().x / Screen::Size().y ? 1 : 0;
}

void SafeAreaAdjuster::OnCreated() {
    UIRect& rect = *Owner().GetRect();
    const Rect safe = Screen::SafeArea();
    // The top is left alone only when both flags are set.
    if (!_platformIsApplePhone || !_skipApplePhoneTopNotchAdjustment) {
        // Only the vertical offset is cleared; a side margin set in the scene remains.
        rect.SetOffsetMax({rect.OffsetMax().x, 0});
        rect.SetAnchorMax(safe.Max());
    }
    if (!_skipBottomAdjustment) {
        rect.SetOffsetMin({rect.OffsetMin().x, 0});
        rect.SetAnchorMin(safe.Min());
    }
}

float SafeAreaAdjuster::GetTopAreaAnchorY() const {
    return Screen::SafeArea().Top();
}

float SafeAreaAdjuster::GetAdditionalUnsafeDistance() const {
    return std::abs(Owner().GetRect()->SizeDelta().y);
}

void ScaleUpToFillRect::OnEnabled() {
    const Canvas* canvas = GetComponentInParent<Canvas>();
    if (_targetRect == nullptr && canvas != nullptr) _targetRect = &canvas->Owner();
    OnRectChanged();
}

void ScaleUpToFillRect::OnRectChanged() {
    if (_targetRect == nullptr) return;
    // A unit less, so that no seam shows.
    const Vector2 own = Owner().GetRect()->Size() - Vector2(1, 1), target = _targetRect->GetRect()->Size();
    // The larger ratio covers both axes, so the other may overhang. A 1000x2000 rectangle over
    // 1080x1920 gets 1080 / 999, about 1.08. The inner limit of 1 avoids dividing by zero or less
    // while the rectangle has no size.
    Owner().SetLocalScale(
        std::max({target.x / std::max(own.x, 1.0f), target.y / std::max(own.y, 1.0f), 1.0f}));
}

DESCRIBE(AdjustCameraToScreen) {
    Field<&Self::_camera>();
    Field<&Self::_top>();
    Field<&Self::_middle>();
    Field<&Self::_bottom>();
    Field<&Self::_desiredWidth>();
}
DESCRIBE(AutoClampCanvasScaler) {
    Field<&Self::_referencePixelsPerUnit>();
    Field<&Self::_targetReferenceResolution>();
    Field<&Self::_maxReferenceResolution>();
}
DESCRIBE(AutoMatchModeCanvasScaler) {}
DESCRIBE(SafeAreaAdjuster) {
    Field<&Self::_skipBottomAdjustment>();
    Field<&Self::_skipApplePhoneTopNotchAdjustment>();
    Field<&Self::_platformIsApplePhone>();
}
DESCRIBE(ScaleUpToFillRect) {
    Field<&Self::_targetRect>();
}

}
