/*
 * Fills the collection dialogs from a collection's data. CollectionDialog is given its collection
 * by Init and fills its parts in OpenDialog, while NestedCollectionsDialog does all its filling in
 * Show and is opened by its caller afterwards.
 */
#include "common/Spare/Collection/CollectionDialogs.h"

#include "common/Hud/CurrencyUI.h"
#include "common/ScreenFit/ScreenFitters.h"
#include "common/Spare/Collection/CollectionCards.h"
#include "common/Spare/Collection/CollectionSection.h"
#include "common/Styles/IconManager.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"

namespace Common {

void CollectionDialog::OpenDialog() {
    // Init must have come first, since _collection is dereferenced below.
    OneTimeDialog::OpenDialog();
    _section->HideHeader();
    _section->Initialize(*_collection, "", "", CollectionRewardSource::SOURCE);
    _section->Show();
    _progressBar->Show(*_collection);
    _titleText->SetText(_collection->GetDisplayName());
}

void UnsafeTopArea::Adjust() {
    Owner().GetRect()->SetAnchorMin({0, _safeArea->GetTopAreaAnchorY()});
    Owner().GetRect()->SetOffsetMin({0, _safeArea->GetAdditionalUnsafeDistance()});
}

void NestedCollectionsDialog::Show(const NestedCollection& collection) {
    _titleText->SetText(ToUpper(collection.GetDisplayName()) + "\n COLLECTIONS");
    _cards->Show(collection.GetCollections());
    _currencies->Show(collection.GetPurchaseCurrencies(CollectionRewardSource::SOURCE));
    IconManager::TrySetIcon(_cardImage, collection.GetConfig()->Images.Hero);
    // Without the strip there is no top image to stretch either, so the rest is skipped.
    if (_unsafeTopArea == nullptr) return;
    _unsafeTopArea->Adjust();
    // Adjust has to run before this, because GetHeight reads the size that the new anchor and
    // offset give.
    _topImage->GetRect()->SetHeight(_topImage->GetRect()->Size().y + _unsafeTopArea->GetHeight());
}

// _collection is not listed, as it comes from Init at run time.
DESCRIBE(CollectionDialog) {
    Field<&Self::_progressBar>();
    Field<&Self::_titleText>();
    Field<&Self::_section>();
}
DESCRIBE(UnsafeTopArea) {
    Field<&Self::_safeArea>();
}
DESCRIBE(NestedCollectionsDialog) {
    Field<&Self::_cards>();
    Field<&Self::_titleText>();
    Field<&Self::_currencies>();
    Field<&Self::_cardImage>();
    Field<&Self::_unsafeTopArea>();
    Field<&Self::_topImage>();
}
DESCRIBE(CustomCollectionDialog) {}

}
