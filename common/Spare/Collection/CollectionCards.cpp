/*
 * Draws the collections page: showing the page rebuilds a card for each visible collection, and
 * each card fills itself and its progress bar from the collection it is given. A press opens a
 * dialog or, on an expandable card, grows the card in place. The expandable cards share one static
 * reference to the grown card, which is how growing one shrinks another. Show has to come first on
 * cards and bars, since the other methods work on the collection it stores.
 */
#include "common/Spare/Collection/CollectionCards.h"

#include "common/Menu/MainMenuInputController.h"
#include "common/Sound/SoundManager.h"
#include "common/Spare/Collection/CollectionDialogs.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "common/Spare/Collection/CollectionSection.h"
#include "common/Spare/Collection/MilestoneViews.h"
#include "common/Styles/IconManager.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Toggle.h"

namespace Common {

void CollectionProgressBar::Show(Collection& collection) {
    _collection = &collection;
    UpdateView();
}

void CollectionProgressBar::OnFrame() {
    // Frames may pass before Show has supplied a collection, and UpdateView does not check for one
    // itself.
    if (_updateEveryFrame && _collection != nullptr) UpdateView();
}

void CollectionProgressBar::UpdateView() {
    const int collected = _collection->CalculateCollectedCount(), total = _collection->GetTotalItemCount();
    // The floor of 1 avoids dividing by zero: an empty collection gives 0 / 1, an empty bar, and
    // its text still reads 0/0. With 3 of 12 collected the fill is 0.25.
    if (_fill != nullptr) _fill->SetFillAmount(float(collected) / float(std::max(total, 1)));
    if (_progressText != nullptr) _progressText->SetText(Format("{0}/{1}", collected, total));
}

// ---- cards

static void ShowImage(Image* image, const std::string& key) {
    if (image == nullptr) return;
    image->Owner().SetActive(true);
    // With an empty key the image is still switched on and keeps the sprite it already has.
    if (!key.empty()) IconManager::TrySetIcon(image, key);
}

void CollectionCardDisplay::Show(Collection& collection) {
    _collection = &collection;
    _titleText->SetText(collection.GetDisplayName());
    _progressBar->Show(collection);
    ShowImage(_heroImage, collection.GetConfig()->Images.Icon);
    ShowImage(_backgroundImage, collection.GetConfig()->Images.Hero);
    if (_notifier != nullptr) _notifier->SetActive(!CollectionManager::Instance()->WasSeen(collection));
    // The hook runs last, so an override finds the collection stored and the common parts filled.
    ShowInternal();
}

void CollectionCardDisplay::OnInfoClicked() {
    // Nested collections go to the manager's dialog; only single ones use this card's own
    // template.
    if (NestedCollection* nested = As<NestedCollection>(_collection.Get()))
        return CollectionManager::Instance()->ShowNestedCollectionDialog(*nested);
    SingleCollection* single = As<SingleCollection>(_collection.Get());
    if (single == nullptr) return;
    CollectionDialog* dialog = Instantiate(*_dialogTemplate);
    // The dialog must know its collection before it opens.
    dialog->Init(*single);
    dialog->OpenDialog();
}

// Switches everything that differs between the two states except the height, which Expand and
// Collapse handle because it depends on the items.
void ExpandableCollectionCardDisplay::ShowParts(bool isExpanded) {
    *_currentlyExpanded = isExpanded ? this : nullptr;
    _background->SetSprite(isExpanded ? _expandedBackground.Get() : _notExpandedBackground.Get());
    SoundManager::TryPlay(isExpanded ? "collection_click" : "collection_back");
    isExpanded ? _section->Show() : _section->Hide();
    _goalParent->SetActive(isExpanded);
    if (_expandedIcon != nullptr) _expandedIcon->SetActive(isExpanded);
    if (_collapsedIcon != nullptr) _collapsedIcon->SetActive(!isExpanded);
}

void ExpandableCollectionCardDisplay::Expand() {
    constexpr float GoalHeight = 110;
    SingleCollection* single = As<SingleCollection>(_collection.Get());
    if (single == nullptr) return;
    // The other card must shrink before ShowParts(true) stores this one in the shared reference.
    // Afterwards CurrentlyExpanded() would be this card, and it would collapse itself.
    if (CurrentlyExpanded() != nullptr) CurrentlyExpanded()->Collapse();
    ShowParts(true);
    _rewardUI->Show(*single);
    // The section is filled at the first growth only, while the reward view above is refreshed
    // every time.
    if (!std::exchange(_initialized, true)) {
        _section->Initialize(*single, "Source", "Details", CollectionRewardSource::SOURCE);
        _section->HideHeader();
    }
    UIRect& rect = *Owner().GetRect();
    _heightBefore = rect.Size().y;
    // A card 200 high whose section needs 300 becomes 200 + 300 + 110 = 610 high, and Collapse
    // takes it back to 200.
    rect.SetHeight(_heightBefore + CollectionSection::CalculateHeight(single->GetTotalItemCount()) +
                   GoalHeight);
}

void ExpandableCollectionCardDisplay::Collapse() {
    ShowParts(false);
    // Relies on an Expand before it; _heightBefore starts at 0.
    Owner().GetRect()->SetHeight(_heightBefore);
}

void AllMainCollectionCardDisplays::Show(const std::vector<Collection*>& collections) {
    // The cards are made anew on each call, so a grown card does not stay grown.
    _cardsParent->DestroyChildren();
    for (Collection* collection : collections) {
        if (collection->IsHiddenCollection()) continue;
        const SingleCollection* single = As<SingleCollection>(collection);
        // Only a single collection can ask to expand; a nested one gets the plain card whatever it
        // contains.
        const bool expands = single != nullptr && single->Config().ExpandInPlace;
        Instantiate(expands ? *_expandableCardTemplate : *_cardTemplate, _cardsParent.Get())
            ->Show(*collection);
    }
}

// ---- the page

void CollectionPageController::OnStarted() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    // With a start level of 20, 19 completed levels give 20 > 20 and the toggles stay hidden; the
    // 20th shows them. This is decided at the start only, not when the page is shown again.
    _toggleParent->SetActive(player.GetLevelsCompleted("MATCH3") + 1 >
                             player.GetSeasonsCollectionPageStartLevel());
}

void CollectionPageController::ShowPage() {
    BasePageController::ShowPage();
    _cards->Show(CollectionManager::Instance()->GetAllCollections());
    // The input controller may be absent, and the page then shows without it.
    if (MainMenuInputController* input = MainMenuInputController::Instance()) input->EnableMainMenuInput();
}

void CollectionPageToggle::ShowPage(int pageIndex) {
    // An index outside the list, such as -1, hides every page.
    for (size_t i = 0; i < _pages.size(); i++) _pages[i]->SetActive(int(i) == pageIndex);
}

void CollectionToggle::OnFrame() {
    // Without a toggle both images stay as they are. Otherwise the state is polled each frame, so
    // a change made from code shows as well.
    if (_toggle == nullptr) return;
    _onImage->SetActive(_toggle->IsOn());
    _offImage->SetActive(!_toggle->IsOn());
}

DESCRIBE(CollectionProgressBar) {
    Field<&Self::_fill>();
    Field<&Self::_progressText>();
    Field<&Self::_updateEveryFrame>();
}
DESCRIBE(CollectionCardDisplay) {
    Field<&Self::_progressBar>();
    Field<&Self::_titleText>();
    Field<&Self::_dialogTemplate>();
    Field<&Self::_heroImage>();
    Field<&Self::_backgroundImage>();
    Field<&Self::_notifier>();
    // The method is virtual, so on an expandable card this same operation runs the override that
    // grows or shrinks it.
    Operation<&Self::OnInfoClicked>();
}
DESCRIBE(ExpandableCollectionCardDisplay) {
    Field<&Self::_section>();
    Field<&Self::_goalParent>();
    Field<&Self::_expandedIcon>();
    Field<&Self::_collapsedIcon>();
    Field<&Self::_rewardUI>();
    Field<&Self::_expandedBackground>();
    Field<&Self::_notExpandedBackground>();
    Field<&Self::_background>();
}
DESCRIBE(AllMainCollectionCardDisplays) {
    Field<&Self::_cardTemplate>();
    Field<&Self::_expandableCardTemplate>();
    Field<&Self::_cardsParent>();
}
DESCRIBE(CollectionPageController) {
    Field<&Self::_cards>();
    Field<&Self::_toggleParent>();
}
DESCRIBE(CollectionPageToggle) {
    Field<&Self::_pages>();
    Operation<&Self::ShowPage>();
}
DESCRIBE(CollectionToggle) {
    Field<&Self::_onImage>();
    Field<&Self::_offImage>();
    Field<&Self::_toggle>();
}

}
