/*
 * Fades a hint in while a list has more to show in its direction and out when it is scrolled far
 * enough. Each frame compares content, viewport and position anew, so a list that changes its size
 * needs no call.
 */
#include "app/Widgets/ScrollFadeIndicator.h"

#include "engine/Core/Describe.h"
#include "engine/Time/Clock.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Snorb {

bool ScrollFadeIndicator::ShouldBeVisible() const {
    const Vector2 hidden =
        _scrollRect->Content()->GetRect()->Size() - _scrollRect->Viewport()->GetRect()->Size();
    const Vector2 position = _scrollRect->NormalizedPosition();
    // More than one unit must be hidden, so rounding shows no hint. The threshold counts in
    // opposite ways: with 0.1, a position of 0.5 shows the vertical hint but not the horizontal
    // one.
    return _isHorizontal ? hidden.x > 1 && position.x < _fadeThreshold
                         : hidden.y > 1 && position.y > _fadeThreshold;
}

void ScrollFadeIndicator::OnFrame() {
    if (_scrollRect == nullptr || _scrollRect->Content() == nullptr || _indicatorCanvasGroup == nullptr)
        return;
    CanvasGroup& hint = *_indicatorCanvasGroup;
    // The speed is alpha per second: at 2, a full fade takes half a second.
    hint.SetAlpha(
        MoveTowards(hint.Alpha(), ShouldBeVisible() ? 1 : 0, _fadeSpeed * float(Clock::StepSeconds())));
    // A hint that has faded away must let touches through to the list beneath.
    hint.SetBlocksTouches(hint.Alpha() > 0.01f);
}

DESCRIBE(ScrollFadeIndicator) {
    Field<&Self::_scrollRect>("scrollRect");
    Field<&Self::_indicatorCanvasGroup>("indicatorCanvasGroup");
    Field<&Self::_fadeThreshold>("fadeThreshold");
    Field<&Self::_fadeSpeed>("fadeSpeed");
    Field<&Self::_isHorizontal>();
}

}
