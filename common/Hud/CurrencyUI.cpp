/*
 * Switches a screen's currency entries on or off and fills in the face of a purchase button. Both
 * list methods go over every entry and compare its currency with the wanted ones, so each call
 * replaces the earlier choice.
 */
#include "common/Hud/CurrencyUI.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void CurrencyUI::Highlight(bool on) {
    if (Canvas* canvas = GetComponent<Canvas>()) canvas->SetEnabled(on);
}

void CurrencyUIOptions::Show(const Types& currencyTypes) {
    // An entry whose currency is not listed is hidden, so an empty list hides them all.
    for (CurrencyUI* entry : _currencyUIs)
        entry->Owner().SetActive(std::ranges::count(currencyTypes, entry->CurrencyType) > 0);
}

// Touches only the canvas of an entry, not whether its object is active: a hidden entry stays
// hidden.
void CurrencyUIOptions::Highlight(const Types& currencyTypes) {
    for (CurrencyUI* entry : _currencyUIs)
        std::ranges::count(currencyTypes, entry->CurrencyType) > 0 ? entry->ShowHighlight()
                                                                   : entry->HideHighlight();
}

void PurchaseButtonDisplay::SetText(std::string text) {
    _text->SetText(std::move(text));
}

void PurchaseButtonDisplay::SetIcon(const Sprite* sprite) {
    _icon->Owner().SetActive(sprite != nullptr);
    if (sprite != nullptr) _icon->SetSprite(sprite);
}

DESCRIBE(CurrencyUI) {
    Field<&Self::CurrencyType>();
}
DESCRIBE(CurrencyUIOptions) {
    Field<&Self::_currencyUIs>();
}
DESCRIBE(PurchaseButtonDisplay) {
    Field<&Self::_icon>();
    Field<&Self::_text>();
}

}
