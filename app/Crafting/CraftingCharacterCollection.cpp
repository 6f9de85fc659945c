/*
 * Fills a strip with cards for the copies a player can spare, lets them be dragged into the
 * machine's slots, and keeps the crafting service in step with what lies there. Initialize empties
 * the slots and builds the strip, and a drag ends in StopDragging. Both finish with UpdateView,
 * which reads the slots anew and derives from them the button, the size labels, the filter, the
 * reward and the service's state. Cards are made in turns, so methods that need the whole strip
 * first call FinishCards.
 */
#include "app/Crafting/CraftingCharacterCollection.h"

#include "app/Collection/Cards/CardBadges.h"
#include "app/Collection/Dragging/DragParts.h"
#include "app/Collection/Dragging/DraggableItem.h"
#include "app/Collection/Info/CraftButton.h"
#include "common/Posts/CollectionCardId.h"
#include "common/Sound/SoundManager.h"
#include "common/Values/Extensions.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"
#include "engine/UI/PointerEvents.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Collection/CharacterResource.h"
#include "player/Crafting/CraftingService.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"

namespace Snorb {

// An empty slot gives None here and an empty name below, so callers can compare slots without
// asking first whether they are filled.
static PlacementType SizeIn(const DraggableItemTarget& slot) {
    return slot.SlotFilled() ? CollectionCardId::GetSize(slot.Item()->CharacterId()) : PlacementType::None;
}

static std::string NameIn(const DraggableItemTarget& slot) {
    return slot.SlotFilled() ? CollectionCardId::GetName(slot.Item()->CharacterId()) : std::string();
}

void CraftingCharacterCollection::OnEnabled() {
    CraftingService::OnStateChanged().Add(this, &Self::OnStateChanged);
    sortingDirectionButton->OnToggled.Add(this, &Self::ToggleSortingDirection);
}

void CraftingCharacterCollection::OnDisabled() {
    CraftingService::OnStateChanged().Remove(this, &Self::OnStateChanged);
    // The button may already be gone when this is disabled, while the service's event is static
    // and can be left in any case.
    if (sortingDirectionButton != nullptr)
        sortingDirectionButton->OnToggled.Remove(this, &Self::ToggleSortingDirection);
}

void CraftingCharacterCollection::OnStateChanged(const CraftingStateChangeArgs& args) {
    // UpdateView does not hand a pair to the service while a craft is under way, so it has to run
    // again once the machine leaves Done.
    if (args.PreviousState == CraftingMachineState::Done) UpdateView();
}

// ---- the strip

void CraftingCharacterCollection::Initialize() {
    DropEverything();
    SetAddLayoutVisible(false);
    for (DraggableItemTarget* slot : Slots()) {
        if (DraggableItem* item = slot->Item()) {
            Log::Info("Removing placed post element '" + item->CharacterId() + "'");
            item->Owner().Destroy();
        }
        slot->ClearSlot();
    }
    InitializeSnorbCards();
    // The cards are made in the order of their names, so resetting the buttons to Name, ascending,
    // needs no sorting here.
    sortingTypeButton->SetType(SortingType::Name);
    sortingDirectionButton->SetDescending(false);
    UpdateView();
}

// One copy of each Snorbel and size always stays behind.
void CraftingCharacterCollection::InitializeSnorbCards() {
    DestroyCards();
    std::map<std::pair<std::string, PlacementType>, int> copies;
    // Names are lowered so that copies whose names differ only in case count as one kind. The map
    // also sets the order of the cards: by name, then by size.
    for (const InventoryCharacter& copy : _inventoryService->AllCharacters())
        copies[{ToLower(copy.CharacterName), copy.Size}]++;
    std::deque<std::function<void()>> makers;
    for (const auto& [kind, count] : copies) {
        const auto& [name, size] = kind;
        // A kind needs more than MaxCharacterAmount copies to appear at all, so a full machine can
        // be supplied without touching the copy that stays.
        if (count <= MaxCharacterAmount || std::ranges::count(_craftableSizes, size) == 0) continue;
        const CharacterResource* character = _resourceService->GetCharacter(name);
        if (character == nullptr)
            Log::Warning("Character with name '" + name + "' not found in resource service.");
        // Counting from 1 leaves out the copy that stays: a kind with 5 copies that passes the
        // check above gets cards for i = 1 to 4.
        for (int i = 1; character != nullptr && i < count; i++) {
            // The number in the id is the count of makers so far, across all kinds. Copies of one
            // kind thereby get different ids.
            const std::string id = CollectionCardId::Make(character->Name, int(makers.size()), size);
            // The maker may run long after this loop, so it holds its own copy of the id and the
            // pointer to the character.
            makers.push_back([this, id, character] {
                SnorbCollectionCard& card = AddCard(*_cardTemplate);
                card.Initialize(id, character->Sprite);
                // A filter may have been set before this card's turn came, so each card applies it
                // on being made.
                ApplyFilter(card);
            });
        }
    }
    MakeCardsInTurns(std::move(makers));
}

bool CraftingCharacterCollection::HasCards() {
    // Cards still waiting for their turn would otherwise make the strip look empty.
    FinishCards();
    return !Cards().empty() && _craftingService->CharacterCraftingAvailable();
}

// Sets all cards alike, whatever the filter says. The next FilterCardsByCharacter, which
// UpdateView also calls, applies the filter again.
void CraftingCharacterCollection::SetSnorbCardsActive(bool active) {
    FinishCards();
    for (SnorbCollectionCard* card : Cards()) card->Owner().SetActive(active);
    ResetScrollRectPosition();
}

void CraftingCharacterCollection::FilterCardsByCharacter(std::string_view name) {
    // Kept for the cards that are made later.
    _filter = name;
    // Without a name the notice depends on whether anything can be crafted, with a name on whether
    // that Snorbel has a craftable size. During a craft it stays as it was.
    if (!IsBusy())
        craftUnavailableContainer->SetActive(
            name.empty() ? !_craftingService->CharacterCraftingAvailable()
                         : _craftingService->CraftableCharacterSizeAmounts(name) == 0);
    for (SnorbCollectionCard* card : Cards()) ApplyFilter(*card);
    ResetScrollRectPosition();
}

void CraftingCharacterCollection::ApplyFilter(SnorbCollectionCard& card) const {
    card.Owner().SetActive(_filter.empty() || card.ContainsCharacter(_filter));
}

void CraftingCharacterCollection::OnNextSortingType() {
    sortingTypeButton->NextCategory();
    // Each change of type starts ascending again, whichever way the last one ran.
    sortingDirectionButton->SetDescending(false);
    ToggleSortingDirection(false);
}

void CraftingCharacterCollection::ToggleSortingDirection(bool descending) {
    // A card made after the sorting would not have its place in the order.
    FinishCards();
    const PostEditorFilters order{.SortingType = sortingTypeButton->Type(), .Descending = descending};
    // Each card in turn goes to the end, so the last one moved stays last and the strip takes on
    // the order of the list.
    for (SnorbCollectionCard* card :
         CardsInOrderOf(_inventoryService->GetSortedInventoryCharacterList(order)))
        card->Owner().SetAsLastSibling();
}

// ---- dragging

std::vector<DraggableItemTarget*> CraftingCharacterCollection::Slots() const {
    // The order matters: index 0 is shown as the left slot and index 1 as the right. The methods
    // that judge the pair read both, so dragTargetParent must hold at least two.
    return dragTargetParent->GetComponentsInChildren<DraggableItemTarget>(true);
}

int CraftingCharacterCollection::NumberOfCharactersOnMachine() const {
    return int(std::ranges::count_if(Slots(), &DraggableItemTarget::SlotFilled));
}

// Pairs the free slots with the first cards, in order, and stops when the cards run out. With the
// left slot filled and the right one free, the single way leads from the first card to the right
// slot.
std::vector<std::pair<Vector2, Vector2>> CraftingCharacterCollection::WaysToMachine() const {
    std::vector<std::pair<Vector2, Vector2>> ways;
    const std::vector<SnorbCollectionCard*> cards = Cards();
    for (const DraggableItemTarget* slot : Slots()) {
        if (slot->SlotFilled() || ways.size() == cards.size()) continue;
        const SceneObject& card = cards[ways.size()]->Owner();
        ways.emplace_back(PointerEvents::ToScreen(card, card.Position()),
                          PointerEvents::ToScreen(card, slot->Owner().Position()));
    }
    return ways;
}

std::vector<std::string> CraftingCharacterCollection::PlacedCharacters() const {
    std::vector<std::string> ids;
    for (const SnorbCollectionCard* card : PlacedCharacterCards()) ids.push_back(card->CharacterId());
    return ids;
}

bool CraftingCharacterCollection::IsBusy() const {
    // Rests on the order of the states: every one after CanCraft counts as a craft under way. A
    // new state must be placed in the enum accordingly.
    return _craftingService->State() > CraftingMachineState::CanCraft;
}

void CraftingCharacterCollection::StartDragging(SceneObject&, SnorbCollectionCard& card,
                                                bool forceStartDrag) {
    if (!card.Owned()) return Log::Info("Cannot place card that is not owned!");
    if (NumberOfCharactersOnMachine() >= MaxCharacterAmount)
        return Log::Info("Cannot place more than " + std::to_string(MaxCharacterAmount) + " characters!");
    // The templates are indexed by the distance from CharacterSmall, so that size takes index 0
    // and the one two steps above it index 2. Anything below is raised to 0. The list must keep
    // the order of the sizes and have an entry for each that can be dragged.
    const int size = std::max(int(card.GetPlacementType()) - int(PlacementType::CharacterSmall), 0);
    // The overlay appears only if the drag really began, and none begins during a craft.
    if (!IsBusy() && BeginDrag(*_itemTemplates[size_t(size)], card, SnorbDefaultScale, forceStartDrag))
        SetAddLayoutVisible(true);
}

bool CraftingCharacterCollection::CanStartDraggingExisting(SceneObject&, SnorbCollectionCard& card) const {
    return card.GetCardType() == CardType::Character && !IsBusy();
}

void CraftingCharacterCollection::StartDraggingExisting(SceneObject& draggedSnorb,
                                                        SnorbCollectionCard& card) {
    DraggableCollection::StartDraggingExisting(draggedSnorb, card);
    // With a Snorbel lifted out of its slot the pair is in doubt, so the button stays off until
    // StopDragging calls UpdateView.
    UpdateCraftButton(true);
}

void CraftingCharacterCollection::StopDragging() {
    DraggableItem* item = _activeDraggedSnorb;
    if (item == nullptr) return;
    const std::vector<DraggableItemTarget*> slots = Slots();
    const auto slot =
        std::ranges::find_if(slots, [item](const auto* target) { return target->Overlaps(*item); });
    if (slot != slots.end()) SoundManager::TryPlayIfSet(_characterDroppedOnMachineSfx);
    // A drop counts only on a free slot, clear of other items and within bounds. Anything else is
    // refused.
    if (slot == slots.end() || (*slot)->SlotFilled() || item->IsOverlapping() ||
        IsOutOfBounds(item->Owner().Position(), true, false)) {
        Refuse();
    } else {
        // All sizes stand on the slot's floor.
        UIRect& rect = *item->Owner().GetRect();
        item->Owner().SetParent(&(*slot)->Owner(), Placement::Reset);
        item->Owner().SetLocalScale({SnorbDefaultScale, SnorbDefaultScale, 1});
        // A Snorbel with a scaled height of 100 in a slot of 200 is shifted by (100 - 200) * 0.42
        // = -42, and one as tall as the slot by 0.
        rect.SetAnchoredPosition(
            {0, (rect.Size().y * SnorbDefaultScale - (*slot)->Owner().GetRect()->Size().y) * 0.42f});
        _activeDraggedSnorb = nullptr;
        item->Place(true);
    }
    SetRemoveLayoutVisible(false, false);
    SetAddLayoutVisible(false);
    // Runs after a refusal too, since the item may have been taken out of a slot and the button
    // turned off for it.
    UpdateView();
}

// ---- the machine

std::string CraftingCharacterCollection::GetCraftableCharacterName() const {
    // Takes the left slot if it is filled, else the right. With both empty the name is empty,
    // which UpdateView passes on as no filter. The size below follows the same choice, so both
    // describe one Snorbel.
    return NameIn(*Slots()[Slots()[0]->SlotFilled() ? 0 : 1]);
}

PlacementType CraftingCharacterCollection::GetCraftableCharacterSize() const {
    return SizeIn(*Slots()[Slots()[0]->SlotFilled() ? 0 : 1]);
}

// Only the left slot is asked whether it is filled. Two empty slots would match each other,
// whereas an empty right slot differs from a filled left one by its name and size.
bool CraftingCharacterCollection::CanCraft() const {
    const DraggableItemTarget &left = *Slots()[0], &right = *Slots()[1];
    return left.SlotFilled() && NameIn(left) == NameIn(right) && SizeIn(left) == SizeIn(right) &&
           SizeIn(left) != PlacementType::CharacterExtraLarge;
}

void CraftingCharacterCollection::UpdateCraftButton(bool forceDisable) {
    craftButton->SetInteractable(!forceDisable && CanCraft());
}

void CraftingCharacterCollection::UpdateView() {
    const bool canCraft = CanCraft();
    const std::string name = GetCraftableCharacterName();
    UpdateCraftButton(false);
    _leftCharacterSize->Setup(SizeIn(*Slots()[0]));
    _rightCharacterSize->Setup(SizeIn(*Slots()[1]));
    _resultCharacterSize->Setup(canCraft ? Extensions::Next(GetCraftableCharacterSize())
                                         : PlacementType::None);
    // The first Snorbel placed narrows the strip to its own name, which leaves only cards that
    // could go with it. Emptying both slots shows them all again.
    FilterCardsByCharacter(name);
    ShowCraftReward(name.empty() ? nullptr : _craftingService->GetRewardForCraft(name), craftRewardBubble,
                    craftRewardParent);
    // A craft that is under way keeps its pair, although the slots are emptied in its middle.
    if (IsBusy()) return;
    // The pair is handed over before the state changes below, so the service has it by the time it
    // becomes ready. Without a match it is cleared.
    _craftingService->SetupCharactersForCrafting(canCraft ? name : "", canCraft ? GetCraftableCharacterSize()
                                                                                : PlacementType::None);
    const bool wasReady = _craftingService->State() == CraftingMachineState::CanCraft;
    // The service hears only of a change. A matching second Snorbel calls ReadyToCraft once, and
    // another update with the same slots calls neither.
    if (canCraft != wasReady)
        canCraft ? _craftingService->ReadyToCraft() : _craftingService->NotReadyToCraft();
    OnCraftingCollectionSlotsChanged()();
}

void CraftingCharacterCollection::Craft() {
    const std::string name = GetCraftableCharacterName();
    // The slots are checked again here, so a call does not depend on the button having been up to
    // date.
    if (!CanCraft() || _resourceService->GetCharacter(name) == nullptr) return Log::Error("Cannot craft!");
    Log::Info("Attempting to purchase crafted character: " + name);
    // This only sets the machine going. Nothing is taken from the inventory or the slots in this
    // method.
    _craftingService->StartToCraft();
}

DESCRIBE(CraftingSortingTypeButton) {}
DESCRIBE(CraftingCharacterCollection) {
    Inject(&Self::_inventoryService, &Self::_resourceService, &Self::_craftingService);
    Field<&Self::_itemTemplates>();
    Field<&Self::_cardTemplate>();
    Field<&Self::_characterDroppedOnMachineSfx>();
    Field<&Self::sortingTypeButton>();
    Field<&Self::sortingDirectionButton>();
    Field<&Self::_craftableSizes>();
    Field<&Self::dragTargetParent>();
    Field<&Self::addOverlay>();
    Field<&Self::craftRewardBubble>();
    Field<&Self::craftRewardParent>();
    Field<&Self::craftUnavailableContainer>();
    Field<&Self::craftButton>();
    Field<&Self::_leftCharacterSize>();
    Field<&Self::_rightCharacterSize>();
    Field<&Self::_resultCharacterSize>();
    Operation<&Self::Craft>();
    Operation<&Self::OnNextSortingType>();
}

}
