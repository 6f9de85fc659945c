/*
 * Writes a count as text and draws its share as a fill.
 */
#include "app/Seasons/Widgets/CountBar.h"

#include "engine/Core/Describe.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"

namespace Snorb {

void CountBar::UpdateBar(int current, int max) {
    _barText->SetText(Format("{0}/{1}", current, max));
    const float share = max > 0 ? Clamp01(float(current) / float(max)) : 1;
    // With a width of 200, 3 of 20 gives 30 - 200 = -170; a least width of 40 makes it -160. A max
    // of 0 counts as full.
    _barFill->GetRect()->SetOffsetMax({std::max(share * _barWidth, _minBarWidth) - _barWidth, 0});
    _barFill->SetActive(current > 0);
}

DESCRIBE(CountBar) {
    Field<&Self::_barText>("barText");
    Field<&Self::_barFill>("barFill");
}

}
