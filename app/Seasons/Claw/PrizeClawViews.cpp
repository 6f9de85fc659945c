/*
 * Turns the states of a claw machine into buttons, animation triggers and the prize's dialog, and
 * reports back when the dialog is done. A state event leads to UpdateVisibility; a pending prize
 * leads on to PresentPrize, whose dialog ends in the claim and the reopening of the page. The
 * magnet runs alongside: its state is read from the progression handler, and each pull's outcome
 * is reported there. The two subclasses supply the machine, the prize and the way back, and must
 * subscribe to their machine before they call the base's OnStarted.
 */
#include "app/Seasons/Claw/PrizeClawViews.h"

#include "app/Claw/Screen/ClawAnimationEvents.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/NavigationCommands.h"
#include "common/Popups/PopupManager.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "player/Claw/PrizeService.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Seasons/LastChanceClawMachineService.h"
#include "player/Seasons/SeasonClawMachineService.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

using enum PrizeClawState;

void PrizeClawView::OnStarted() {
    PKXProgressionHandler::OnMagnetActivated().Add(this, &PrizeClawView::OnMagnetActivated);
    PKXProgressionHandler::OnMagnetAmountChanged().Add( // the magnet is back when its hunt is over
        *this, [this](const MagnetsChangedArgs&) { UpdateMagnetUI(); });
    // No animation raises it in a new menu.
    if (Machine().State() == PrizePicked) return Machine().ClawRaised();
    UpdateVisibility(Machine().State());
}

void PrizeClawView::UpdateVisibility(PrizeClawState state) {
    UpdateMagnetUI();
    // A pull that is ready is not enough: without prizes to win the button stays hidden.
    _pullButton->SetActive(state == PendingPull && HasPrizes());
    _noPullPanel->SetActive(state == Disabled);
    _claw->SetActive(PrizeClawStateExtensions::ClawVisible(state));
    if (state == PendingPull) {
        _clawAnimator->SetTrigger(ClawParameter::ReadyClaw);
    } else if (state == ClawMovingDown) {
        // Both flags are set before the Claim trigger, so the animator has this pull's values when
        // it chooses its way.
        _clawAnimator->SetBool(ClawParameter::MagnetizedPullSuccess, Machine().MagnetSuccess);
        _clawAnimator->SetBool(ClawParameter::MagnetActive, IsMagnetActive());
        _clawAnimator->SetTrigger(ClawParameter::Claim);
    } else if (state == PrizePicked) {
        // A missing prize leaves the previous picture in the claw.
        if (const CharacterResource* prize = Prize()) _clawPrizeImage->SetSprite(prize->Sprite);
    } else if (state == PendingPrize) {
        PresentPrize();
    }
}

void PrizeClawView::PresentPrize() {
    const CharacterResource* prize = Prize();
    // With nothing to present, no dialog would ever end the pull, so it is claimed at once and the
    // machine does not stay in PendingPrize.
    if (prize == nullptr) return Machine().ClaimPrize();
    // Both facts are taken before the outcome is reported below, which may change whether the
    // magnet is active. The exchange also resets the flag, so a success does not carry over into
    // the next pull.
    const bool wasHunting = IsMagnetActive(), hasCaught = std::exchange(Machine().MagnetSuccess, false);
    // The dialog may outlive this view. The callback therefore holds a Ref and does nothing if the
    // view is gone.
    const auto done = [self = Ref<PrizeClawView>(this)] {
        if (self != nullptr) self->OnNewSnorbelsPresentationDone();
    };
    // The owned amount is read before the prize is claimed, since the claim waits for the end of
    // the dialog.
    CollectionDialogs::Instance()->InstantiateNewSnorbDialog(
        {.character = *prize,
         .source = _resourceService->GetCharacterSource(prize->Name),
         .sourceDescription =
             _characterSourceDescriptionService->DescriptionOf(prize->Name, *_resourceService),
         .owned = OwnedAmount(*prize),
         .wasHunted = wasHunting,
         .isCaught = hasCaught},
        done);
    // At most one outcome is reported, and a catch goes first. A pull without the magnet reports
    // nothing.
    if (hasCaught) {
        PKXProgressionHandler::Instance()->MagnetSuccess();
    } else if (wasHunting) {
        PKXProgressionHandler::Instance()->MagnetFailure();
    }
}

void PrizeClawView::OnNewSnorbelsPresentationDone() {
    // The claim comes before the page opens again, so the page finds the machine with this prize
    // already dealt with.
    Machine().ClaimPrize();
    ScreenFader::Dissolve(0.25f); // the home page between them is not to be seen
    ReopenPage();
}

// ---- the magnet

bool PrizeClawView::IsMagnetActive() const {
    // The magnet belongs to one source at a time, so each view asks about its own and not about
    // magnets in general.
    return PKXProgressionHandler::Instance()->IsMagnetActive(Source());
}

void PrizeClawView::UpdateMagnetUI() {
    _magnetPullContainer->SetActive(IsMagnetActive());
    if (!IsMagnetActive()) return;
    // If the hunted name is unknown, the container still shows, with the picture it had.
    if (const CharacterResource* hunted =
            _resourceService->GetCharacter(PKXProgressionHandler::Instance()->MagnetizedSnorbName()))
        _magnetizedCharacterImage->SetSprite(hunted->Sprite);
}

void PrizeClawView::OnMagnetActivated(const MagnetActivatedArgs& args) {
    UpdateMagnetUI(); // also when the magnet has gone over to another machine
    // Assigned, not merely raised: a magnet that goes to another machine also cancels an animation
    // still waiting here.
    _magnetActivated = args.CharacterSource == Source();
}

// The magnet is shown once the player has read where it is.
void PrizeClawView::OnFrame() {
    if (!_magnetActivated || PopupManager::Instance()->IsPopupOpen()) return;
    // Lowered before the trigger, so one activation plays once although this runs every frame.
    _magnetActivated = false;
    _clawAnimator->SetTrigger(ClawParameter::MagnetActivated);
}

// ---- the season's machine

void SeasonClawMachine::OnStarted() {
    // Subscribed before the base starts, because the base may move the machine on at once and that
    // change must be heard.
    SeasonClawMachineService::OnStateChanged().Add(this, &SeasonClawMachine::OnStateChanged);
    _signalBus->On<SeasonPassUpdatedSignal>().Add(*this, [this](const auto&) { Machine().Refresh(); });
    SeasonProgressService::OnSeasonRemoteConfigRead().Add(*this, [this](const auto&) {
        // A config read can change whether there are prizes while the state stays PendingPull. The
        // button is then redrawn directly; in other states the machine works out its state anew.
        Machine().State() == PendingPull ? UpdateVisibility(PendingPull) : Machine().Refresh();
    });
    PrizeClawView::OnStarted();
}

PrizeClawMachine& SeasonClawMachine::Machine() const {
    return *_clawMachineService;
}

bool SeasonClawMachine::HasPrizes() const {
    return _seasonProgressService->CurrentSeasonType() != SeasonType::None;
}

const CharacterResource* SeasonClawMachine::Prize() const {
    return _prizeService->NextSeasonPrize();
}

int SeasonClawMachine::OwnedAmount(const CharacterResource& prize) const {
    return _inventoryService->GetOwnedCharacterAmount(prize);
}

void SeasonClawMachine::ReopenPage() {
    GoToSeasonPassClawCommand().Execute();
}

// ---- the last-chance machine

void LastChanceClawMachine::OnStarted() {
    LastChanceClawMachineService::OnStateChanged().Add(this, &LastChanceClawMachine::OnStateChanged);
    // The view does not touch its buttons here. The machine looks at the tickets again, and the
    // buttons follow from its state event.
    _signalBus->On<LastChanceCurrencyUpdatedSignal>().Add(*this,
                                                          [this](const auto&) { Machine().Refresh(); });
    PrizeClawView::OnStarted();
}

PrizeClawMachine& LastChanceClawMachine::Machine() const {
    return *_clawMachineService;
}

const CharacterResource* LastChanceClawMachine::Prize() const {
    return _prizeService->NextLastChancePrize();
}

int LastChanceClawMachine::OwnedAmount(const CharacterResource& prize) const {
    return _inventoryService->GetOwnedCharacterAmount(prize.Name, PlacementType::CharacterSmall);
}

void LastChanceClawMachine::ReopenPage() {
    GoToLastChanceClawCommand().Execute();
}

DESCRIBE(PrizeClawView) {
    // The season and last-chance views use the inventory, the prizes and the signal bus from here,
    // so they inject just what is their own.
    Inject(&Self::_inventoryService, &Self::_prizeService, &Self::_signalBus, &Self::_resourceService,
           &Self::_characterSourceDescriptionService);
    Field<&Self::_claw>("claw");
    Field<&Self::_clawAnimator>("clawAnimator");
    Field<&Self::_clawPrizeImage>("clawPrizeImage");
    Field<&Self::_pullButton>("pullButton");
    Field<&Self::_noPullPanel>("noPullPanel");
    Field<&Self::_magnetPullContainer>("magnetPullContainer");
    Field<&Self::_magnetizedCharacterImage>("magnetizedCharacterImage");
    Operation<&Self::Pull>();
}
DESCRIBE(SeasonClawMachine) {
    Inject(&Self::_clawMachineService, &Self::_seasonPassService, &Self::_seasonProgressService);
}
DESCRIBE(LastChanceClawMachine) {
    Inject(&Self::_clawMachineService);
}

}
