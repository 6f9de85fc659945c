/*
 * Two buttons that hold and show how a strip is ordered. The first keeps an index into the list
 * from SortingTypes() and writes the matching label; the second keeps a flag and shows one of two
 * sprites. Setting either from code only updates its look, while Toggle() also raises OnToggled.
 */
#include "app/Collection/Cards/SortingButtons.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Snorb {

void SortingTypeButton::SetType(SortingType type) {
    const std::vector<SortingType> types = SortingTypes();
    // A type that the list lacks gives an index equal to its size, which the remainder turns into
    // 0, the first type. The list must not be empty.
    _typeIndex = size_t(std::ranges::find(types, type) - types.begin()) % types.size();
    Refresh();
}

void SortingTypeButton::NextCategory() {
    // Wraps at the end: with four types, index 3 goes to 4 % 4 = 0.
    _typeIndex = (_typeIndex + 1) % SortingTypes().size();
    Refresh();
}

void SortingTypeButton::Refresh() {
    switch (Type()) {
    case SortingType::Name:
        return text->SetText(_localizedNameString);
    case SortingType::Size:
        return text->SetText(_localizedSizeString);
    case SortingType::Newest:
        return text->SetText(_localizedNewestString);
    case SortingType::Source:
        return text->SetText(_localizedSourceString);
    }
}

void SortingDirectionButton::SetDescending(bool defaultsDescending) {
    descending = defaultsDescending;
    icon->SetSprite(descending ? descendingSprite.Get() : ascendingSprite.Get());
}

void SortingDirectionButton::Toggle() {
    SetDescending(!descending);
    // Raised last, so listeners find the flag and icon already changed.
    OnToggled(descending);
}

DESCRIBE(SortingTypeButton) {
    Field<&Self::text>();
    Field<&Self::_localizedNameString>();
    Field<&Self::_localizedSizeString>();
    Field<&Self::_localizedNewestString>();
    Field<&Self::_localizedSourceString>();
}
DESCRIBE(SortingDirectionButton) {
    Field<&Self::OnToggled>();
    Field<&Self::descending>();
    Field<&Self::icon>();
    Field<&Self::ascendingSprite>();
    Field<&Self::descendingSprite>();
    Operation<&Self::Toggle>();
}

}
