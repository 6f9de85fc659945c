/*
 * Draws the current area's prizes from the inventory's count and the claw's state. A shared base
 * decides when a slot changes: a new prize that arrives while the claw moves down only marks its
 * slot as picked, and the claw's leaving PendingPrize then shows it. The slot that waits in the
 * machine is held in one static reference, set on picking and cleared when that slot is next
 * shown.
 */
#include "app/Claw/Screen/PrizeSlots.h"

#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Layout/LineLayout.h"
#include "player/Claw/Area.h"
#include "player/Claw/ClawMachineService.h"
#include "player/Claw/PluskModeService.h"
#include "player/Claw/PrizeService.h"
#include "player/Collection/CharacterResource.h"
#include "player/Inventory/InventoryService.h"

namespace Snorb {

bool AreaPrizeView::HasBeenPulled() const {
    // Prizes fill the slots in order: with a count of 3, slots 1 to 3 are won and slot 4 is not.
    return _inventory->AreaPrizes() >= _prizeNumber;
}

void AreaPrizeView::OnStarted() {
    InventoryService::OnPrizesChanged().Add(
        *this, [this](const PrizesChangedArgs& args) { OnPrizesChanged(args.Prizes); });
    ClawMachineService::OnStateChanged().Add(*this, [this](const StateChangeArgs& change) {
        // The state is tested first, so that other state changes leave the flag waiting for the
        // claim.
        if (change.PreviousState != ClawMachineState::PendingPrize ||
            !std::exchange(_pendingAnimation, false))
            return;
        Show(true);
        _animator->SetTrigger("Claimed");
    });
    Show(HasBeenPulled());
}

// A prize that comes without the claw, as after a restart, has no claim to wait for.
void AreaPrizeView::OnPrizesChanged(int prizes) {
    // Only the slot whose number equals the new count waits; the others redraw at once.
    _pendingAnimation = prizes == _prizeNumber && _clawMachine->State() == ClawMachineState::ClawMovingDown;
    _pendingAnimation ? OnPicked() : Show(HasBeenPulled());
}

void ClawMachinePrizeHider::OnPicked() {
    if (!PluskModeService::IsPluskModeActive()) *_currentPrize = this;
}

void ClawMachinePrizeHider::Show(bool isWon) {
    // Compared first, so that redrawing one slot can't clear another that is still waiting.
    if (*_currentPrize == this) *_currentPrize = nullptr;
    const bool isShown = isWon && !PluskModeService::IsPluskModeActive();
    const CharacterResource* prize =
        isShown ? _prizes->GetByAreaPrizeIndex(CurrentAreaPrizeIndex()) : nullptr;
    if (prize != nullptr) _prizeImage->SetSprite(prize->Sprite.Get());
    _prizeImage->Owner().SetActive(prize != nullptr);
    _prizeShadow->Owner().SetActive(prize != nullptr);
}

void PrizeCheckbox::Show(bool isWon) {
    _image->SetSprite(isWon ? _checkboxSelected.Get() : _checkboxUnselected.Get());
}

void PrizeCheckboxContainer::OnStarted() {
    InventoryService::OnAreaChanged().Add(*this, [this](const AreaChangedArgs&) { Refresh(); });
    Refresh();
}

void PrizeCheckboxContainer::Refresh() {
    constexpr float WidthOfOne = 56;
    const int pulls = PluskModeService::IsPluskModeActive() ? 0 : _clawMachine->GetArea().TotalPulls();
    for (const PrizeCheckbox* box : GetComponentsInChildren<PrizeCheckbox>(true))
        box->Owner().SetActive(box->PrizeNumber() <= pulls);
    // Five pulls give the layout's spacing plus 280.
    Owner().GetRect()->SetWidth(GetComponent<HorizontalLayout>()->Spacing() + WidthOfOne * float(pulls));
}

DESCRIBE(AreaPrizeView) {
    Inject(&Self::_clawMachine, &Self::_inventory);
    Field<&Self::_prizeNumber>("prizeNumber");
    Field<&Self::_animator>("animator");
}

DESCRIBE(ClawMachinePrizeHider) {
    Inject(&Self::_prizes);
    Field<&Self::_prizeImage>("prizeImage");
    Field<&Self::_prizeShadow>("prizeShadow");
}

DESCRIBE(PrizeCheckbox) {
    Field<&Self::_checkboxSelected>("checkboxSelected");
    Field<&Self::_checkboxUnselected>("checkboxUnselected");
    Field<&Self::_image>();
}

DESCRIBE(PrizeCheckboxContainer) {
    Inject(&Self::_clawMachine);
}

}
