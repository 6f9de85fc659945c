/*
 * Builds the strip of cards, lets them be dragged onto the picture, and reads the picture back as
 * placement data. Begin destroys and remakes the cards, then resets the post. Character cards are
 * made in turns, so code that needs all of them calls FinishCards first. The open tab decides
 * which cards are shown and which placed items react. What belongs to the post is not kept in a
 * list: it is whatever lies under dragTargetParent, and both the limits and the result are worked
 * out from there.
 */
#include "app/Feed/Editor/PostEditorCollection.h"

#include "app/Collection/Cards/BackgroundCollectionCard.h"
#include "app/Collection/Dragging/DraggableItem.h"
#include "app/Collection/Lists/FavoriteFilterButton.h"
#include "app/Feed/Editor/PostEditorFilterDialog.h"
#include "app/Feed/Editor/PostEditorView.h"
#include "common/Posts/CollectionCardId.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

namespace {

// Those that were bought or won first, then by their levels. A season's are only there for who has them.
template <class Row>
std::vector<const Row*> InStripOrder(const std::vector<Row>& rows, const std::set<std::string>& owned) {
    // The pointers lead into rows, which must stay alive for as long as the result is used.
    std::vector<const Row*> shown;
    for (const Row& row : rows) {
        if (owned.contains(row.SpritePath) || !row.InSeasonRewards()) shown.push_back(&row);
    }
    // False sorts before true, so owned rows come first. Owned at level 9, not owned at level 2
    // and owned at level 3 become 3, 9, 2. Rows that tie keep the order of the list.
    std::ranges::stable_sort(shown, {}, [&](const Row* row) {
        return std::pair(!owned.contains(row->SpritePath), row->LevelUnlock);
    });
    return shown;
}

// What can be used now stands before what is locked or for sale.
template <class Card>
void PutOwnedFirst(const std::vector<Card*>& cards) {
    // Sending the others to the end one after another keeps the order within both groups: with
    // only B not owned, A, B, C becomes A, C, B.
    for (Card* card : cards) {
        if (!card->Owned()) card->Owner().SetAsLastSibling();
    }
}

}

void PostEditorCollection::OnCreated() {
    PostEditorFilterDialog::OnFiltersChanged().Add(this, &Self::OnFiltersChanged);
    FavoriteFilterButton::OnFavoriteFiltersChanged().Add(
        *this, [this](bool onlyFavorites, FavoriteFilterButton::FavoriteFilterSource source) {
            // Favorite buttons with another source raise the same event, and they must not change
            // this strip.
            if (source != FavoriteFilterButton::FavoriteFilterSource::EditScene) return;
            _currentFavoriteFilterStatus = onlyFavorites;
            ShowCards();
        });
    for (auto* changed : InventoryService::CollectionEvents())
        changed->Add(this, &Self::OnSnorbCollectionUpdated);
}

void PostEditorCollection::OnLateFrame() {
    // The inventory's events only set the flag, so several changes before this point cost one
    // rebuild. Begin also empties the picture, so what was placed does not outlast such a rebuild.
    if (_isStale) Begin();
}

void PostEditorCollection::Begin() {
    _isStale = false;
    DestroyCards();
    CreateBackgroundCards();
    CreateSnorbCollectionCards();
    CreateStickerCards();
    // Comes last because it chooses the first background card, which must exist by then. Character
    // cards that are still to be made miss this reset, but their makers set the default state
    // themselves.
    ResetPost();
}

void PostEditorCollection::ResetPost() {
    DropEverything();
    // PlacedItems returns a list of its own, so destroying items does not disturb the loop.
    for (DraggableItem* item : PlacedItems()) {
        Log::Info("Removing placed post element '" + item->CharacterId() + "'");
        item->Owner().Destroy();
    }
    for (SnorbCollectionCard* card : Cards()) card->SetState(CardState::Default);
    // The argument lets inactive cards be found too, since another tab may be hiding the
    // backgrounds.
    if (auto* first = GetComponentInChildren<BackgroundCollectionCard>(true)) ChooseBackground(*first);
    backgroundTabButton->click();
}

// ---- the strip

void PostEditorCollection::CreateSnorbCollectionCards() {
    // One small job for each card, so that a large inventory need not be turned into cards all at
    // once.
    std::deque<std::function<void()>> makers;
    for (const auto& [name, copies] : _inventoryService->GetDefaultInventoryCharacterList()) {
        const CharacterResource* character = _resourceService->GetCharacter(name);
        if (character == nullptr) {
            Log::Warning("Character with name '" + name + "' not found in resource service.");
            continue;
        }
        for (const InventoryCharacter& copy : copies) {
            // The number of jobs so far serves as the element index, which keeps ids apart across
            // all characters. If the first character has three copies, they get 0, 1 and 2, and
            // the next character starts at 3. Names that were skipped above add no job and leave
            // no gap.
            const std::string id = CollectionCardId::Make(character->Name, int(makers.size()), copy.Size);
            // The job may run after this method has returned, so id, character and size are
            // captured by value; a reference to the loop's variables would dangle.
            makers.push_back([this, id, character, size = copy.Size] {
                SnorbCollectionCard& card = AddCard(*_characterCardTemplate);
                card.Initialize(id, character->GetSpriteBySize(size));
                card.SetState(CardState::Default);
                card.Owner().SetActive(false); // until its tab is shown
            });
        }
    }
    // Queued behind the cards, so the sorting finds all of them made.
    makers.push_back([this] { SortCards(); });
    MakeCardsInTurns(std::move(makers));
}

void PostEditorCollection::CreateStickerCards() {
    std::vector<SnorbCollectionCard*> cards;
    for (const StickerData* sticker :
         InStripOrder(_stickerDataService->GetFullSpriteList(), _inventoryService->OwnedStickers())) {
        cards.push_back(&AddCard(*_stickerCardTemplate));
        cards.back()->Initialize(sticker->SpritePath, sticker->stickerSprite, true);
    }
    PutOwnedFirst(cards);
}

void PostEditorCollection::CreateBackgroundCards() {
    std::vector<BackgroundCollectionCard*> cards;
    for (const BackgroundData* background :
         InStripOrder(_backgroundDataService->GetFullSpriteList(), _inventoryService->OwnedBackgrounds())) {
        BackgroundCollectionCard* card = cards.emplace_back(Instantiate(*_backgroundCardTemplate, &Owner()));
        card->Initialize(background->SpritePath, background->backgroundSprite,
                         [this, card] { ChooseBackground(*card); }, {});
    }
    PutOwnedFirst(cards);
}

void PostEditorCollection::ChooseBackground(BackgroundCollectionCard& card) {
    // The old card is released before the new one is marked. In the other order, choosing the same
    // card again would leave it unmarked.
    if (_lastActiveBackgroundCard != nullptr) _lastActiveBackgroundCard->SetPlaced(false);
    _lastActiveBackgroundCard = &card;
    card.SetPlaced(true);
    playerFeedBackgroundSwitcher->SwitchBackground(card.Id());
}

void PostEditorCollection::OnFiltersChanged(const PostEditorFilters& filters) {
    // Kept because the sorting at the end of a rebuild uses them again.
    _currentFilters = filters;
    SortCards();
    ResetScrollRectPosition();
}

void PostEditorCollection::SortCards() {
    // Each card goes to the very end in turn, so the last pass leaves them in the order of the
    // list: moving A, B, C ends in A, B, C, behind any card that the list does not hold.
    for (SnorbCollectionCard* card :
         CardsInOrderOf(_inventoryService->GetSortedInventoryCharacterList(_currentFilters)))
        card->Owner().SetAsLastSibling();
}

void PostEditorCollection::SortCards(const std::vector<std::string>& characterNames) {
    // Cards that are not made yet would be missing from the list below and keep the wrong place.
    FinishCards();
    const std::vector<SnorbCollectionCard*> cards = Cards();
    int place = 0;
    bool hasAll = true;
    std::set<std::string> done;
    for (const std::string& name : characterNames) {
        // Names are compared without regard to case, and a repeat is skipped, as it would move its
        // cards a second time. For A, B, a with two cards of A and one of B, A takes places 0 and
        // 1, B takes 2, and the last name does nothing.
        if (!done.insert(ToLower(name)).second) continue;
        const int before = place;
        for (SnorbCollectionCard* card : cards) {
            if (card->GetCardType() == CardType::Character &&
                EqualsIgnoreCase(card->GetCharacterName(), name))
                card->Owner().SetSiblingIndex(place++);
        }
        // No card took a place for this name. The exchange lets only the first such name be
        // logged, and it also settles the message at the end.
        if (place == before && std::exchange(hasAll, false))
            Log::Info("Failed to reorder cards at '" + name + "'");
    }
    Log::Info(hasAll ? "Reordered cards successfully" : "Failed to reorder cards");
}

void PostEditorCollection::ShowTab(TabType tab) {
    _currentTabType = tab;
    // The tab's number is the index of its hint, so _hints must follow the order of TabType:
    // background, character, sticker.
    for (size_t index = 0; index < _hints.size(); index++) _hints[index]->SetActive(index == size_t(tab));
    postEditorView->SetBottomMenuStickerMode(tab != TabType::Character);
    // Only placed items of the tab's kind can be touched, so characters do not get in the way of
    // stickers or the reverse.
    for (DraggableItem* item : PlacedItems()) item->ToggleRaycast(IsTabOf(item->GetCardType()));
    ShowCards();
}

void PostEditorCollection::ShowCards() {
    // Cards are made inactive. One made after the loop below would stay hidden on this tab.
    if (_currentTabType == TabType::Character) FinishCards();
    for (auto* card : GetComponentsInChildren<BackgroundCollectionCard>(true))
        card->Owner().SetActive(_currentTabType == TabType::Background);
    for (SnorbCollectionCard* card : Cards()) {
        // The favorites filter concerns characters alone; stickers stay visible whatever its
        // state.
        const bool isFiltered = _currentFavoriteFilterStatus && card->GetCardType() == CardType::Character &&
                                !_favoriteService->IsCharacterFavorited(card->GetCharacterName());
        card->Owner().SetActive(IsTabOf(card->GetCardType()) && !isFiltered);
    }
    // Must follow the loops above, because HasCards looks for active cards only.
    _noCardsHint->SetActive(!HasCards());
    _noCardsHint->GetComponent<Text>()->SetText(
        LocalisedText("Feed", _currentFavoriteFilterStatus ? "no_favorites" : "no_cards"));
    ResetScrollRectPosition();
}

bool PostEditorCollection::HasCards() const {
    return GetComponentInChildren<ItemCard>() != nullptr;
}

bool PostEditorCollection::IsTabOf(CardType type) const {
    // A type other than Sticker counts as a character. On the background tab the answer is
    // therefore false for both, and nothing placed can be picked up.
    return _currentTabType == (type == CardType::Sticker ? TabType::Sticker : TabType::Character);
}

// ---- dragging

void PostEditorCollection::StartDragging(SceneObject&, SnorbCollectionCard& card, bool forceStartDrag) {
    if (!card.Owned()) return Log::Info("Cannot place card that is not owned!");
    if (card.GetCardType() == CardType::Sticker) {
        // Counts what already lies on the picture: with 47 stickers one more may be dragged, with
        // 48 none.
        if (StickerCount() >= MaxStickerAmount)
            return Log::Info(Format("Cannot place more than {0} stickers!", MaxStickerAmount));
        BeginDrag(*_stickerTemplate, card, StickerDefaultScale * postEditorView->ScaleFactor(),
                  forceStartDrag);
    } else {
        if (CharacterCount() >= MaxCharacterAmount)
            return Log::Info(Format("Cannot place more than {0} characters!", MaxCharacterAmount));
        // The distance from CharacterSmall is the index of the template: small gives 0, the next
        // value 1. Smaller values are raised to 0, but there is no upper check, so
        // _characterTemplates needs an entry for the largest size in use.
        const int size = std::max(int(card.GetPlacementType()) - int(PlacementType::CharacterSmall), 0);
        BeginDrag(*_characterTemplates[size_t(size)], card, SnorbDefaultScale * postEditorView->ScaleFactor(),
                  forceStartDrag);
    }
}

bool PostEditorCollection::CanStartDraggingExisting(SceneObject&, SnorbCollectionCard& card) const {
    return IsTabOf(card.GetCardType());
}

void PostEditorCollection::StopDragging() {
    DraggableItem* item = _activeDraggedSnorb;
    if (item == nullptr) return;
    // Letting go outside the picture removes the item and gives its card back its default state,
    // so that it can be dragged again.
    if (IsOutOfBounds(item->Owner().Position(), true, item->GetCardType() == CardType::Sticker)) {
        Log::Info("Cannot place snorb/sticker outside of target area!");
        item->Card()->SetState(CardState::Default);
        item->Owner().Destroy();
    } else if (item->IsOverlapping()) {
        Refuse();
    } else {
        _activeDraggedSnorb = nullptr;
        // Under dragTargetParent the item is found by PlacedItems, and so counts for the limits
        // and the placement data. KeepWorld leaves it where it was let go, although its parent
        // changes.
        item->Owner().SetParent(dragTargetParent, Placement::KeepWorld);
        item->Place(true);
    }
    // Reached after all three outcomes, so the share button comes back even when the item was
    // refused.
    SetRemoveLayoutVisible(false, false);
}

void PostEditorCollection::SetRemoveLayoutVisible(bool visible, bool active) {
    DraggableCollection::SetRemoveLayoutVisible(visible, active);
    // The share button gives way while the remove area is visible.
    shareButton->SetActive(!visible);
}

// ---- the post

std::vector<DraggableItem*> PostEditorCollection::PlacedItems() const {
    return dragTargetParent->GetComponentsInChildren<DraggableItem>(true);
}

int PostEditorCollection::Count(CardType type) const {
    return int(std::ranges::count(PlacedItems(), type, &DraggableItem::GetCardType));
}

std::map<std::string, int> PostEditorCollection::PlacedCharacterAmounts() const {
    std::map<std::string, int> amounts;
    for (const SnorbCollectionCard* card : PlacedCharacterCards()) amounts[card->CharacterId()]++;
    return amounts;
}

PlacementData PostEditorCollection::GetPlacementData() const {
    PlacementData data;
    if (_lastActiveBackgroundCard != nullptr) data.SetBackground(_lastActiveBackgroundCard->Id());
    // One count runs through stickers and characters together, in the order of the picture's
    // children: a character, a sticker and a character get 1, 2 and 3.
    int order = 1;
    for (const DraggableItem* item : PlacedItems()) {
        const std::string& id = item->CharacterId();
        const SceneObject& object = item->Owner();
        if (item->GetCardType() == CardType::Sticker) {
            // A sticker's card was given its sprite path as id, so there is no name, index or size
            // to take apart as there is below.
            data.Add(PlacedSticker(id, 0, object, order++));
            continue;
        }
        // Name, element index and size come back out of the id that CollectionCardId::Make put
        // together when the card was made.
        const PlacementType size = CollectionCardId::GetSize(id);
        data.Add(PlacedCharacter(CollectionCardId::GetName(id), CollectionCardId::GetElementIndex(id),
                                 object.LocalPosition(), object.Rotation(), order++, size,
                                 size == PlacementType::CharacterExtraLarge));
    }
    return data;
}

DESCRIBE(PostEditorCollection) {
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_favoriteService,
           &Self::_backgroundDataService, &Self::_stickerDataService);
    Field<&Self::_characterTemplates>();
    Field<&Self::_stickerTemplate>();
    Field<&Self::_characterCardTemplate>();
    Field<&Self::_stickerCardTemplate>();
    Field<&Self::_backgroundCardTemplate>();
    Field<&Self::dragTargetParent>();
    Field<&Self::shareButton>();
    Field<&Self::_noCardsHint>();
    Field<&Self::_hints>();
    Field<&Self::backgroundTabButton>();
    Field<&Self::playerFeedBackgroundSwitcher>();
    Field<&Self::postEditorView>();
    Operation<&Self::ShowTab>();
}

}
