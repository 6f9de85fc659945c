/*
 * Raises a purchase sheet over the game, waits for an answer and lowers it again. Ask is a routine
 * that polls _answer, and Answer fills it from outside.
 */
#include "local/Store/PurchaseSheet.h"

#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Platform/Store.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Local {

// The caller's isAgreed must outlive the routine, since it is written only after the wait. _answer
// is not cleared, so one sheet serves one question.
Routine PurchaseSheet::Ask(const ProductMetadata& product, const Sprite* picture, bool& isAgreed) {
    _title->SetText(product.localizedTitle);
    _description->SetText(product.localizedDescription);
    _price->SetText(product.localizedPriceString);
    _picture->SetSprite(picture);

    co_await Tween(0.3f, Easing::Out, [this](float t) { SetRisen(t); });
    co_await Until([this] { return _answer.has_value(); });
    isAgreed = *_answer;
    co_await Tween(0.22f, Easing::In, [this](float t) { SetRisen(1 - t); });
}

void PurchaseSheet::Answer(bool agrees) {
    // The first answer stands; a second tap changes nothing.
    if (!_answer) _answer = agrees;
}

void PurchaseSheet::SetRisen(float share) {
    _dim->SetAlpha(share);
    UIRect& rect = *_panel->Owner().GetRect();
    rect.SetAnchoredPosition({0, (share - 1) * rect.Size().y});
}

DESCRIBE(PurchaseSheet) {
    Field<&Self::_dim>();
    Field<&Self::_panel>();
    Field<&Self::_picture>();
    Field<&Self::_title>();
    Field<&Self::_description>();
    Field<&Self::_price>();
    Operation<&Self::Answer>();
}

}
