/*
 * Turns the claw machine's states into what the player sees, and steps the service on once a
 * dialog is done. UpdateVisibility is the hub: it sets the buttons and the animator, then starts
 * PresentPrize for a waiting prize, or PresentAreaRewards for a finished area with no bonus level
 * due. Both routines wait for their turn among the popups and lead to ClaimPrize or CompleteArea.
 * The magnet's success flag comes in by an event, goes to the animator as the claw moves down, and
 * is used up with the prize.
 */
#include "app/Claw/Screen/ClawMachineOverlay.h"

#include "app/Claw/BonusLevelService.h"
#include "app/Claw/Screen/ClawAnimationEvents.h"
#include "app/Navigation/ClawDialogs.h"
#include "app/Navigation/CollectionDialogs.h"
#include "app/Navigation/RewardDialogs.h"
#include "app/Rewards/Dialogs/PayingRewardDialog.h"
#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "player/Claw/NextPullServices.h"
#include "player/Collection/CharacterSourceDescriptions.h"
#include "player/Inventory/InventoryService.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Missions/DailyMissionCommands.h"
#include "player/Missions/DailyMissionsService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

namespace {

using enum ClawMachineState;

constexpr int ARRIVE_STATE = 1; // of the animator of Claw/Machine

bool IsMagnetActive() {
    return PKXProgressionHandler::Instance()->IsMagnetActive(CharacterSource::AreaClaw);
}

// NONE is paid as Coins, CURRENCY_2 and CURRENCY_3 both as GreenCash, and other currencies add
// nothing. So 50 of NONE adds 50 Coins, while an amount of 0 leaves the chest as it was.
void AddLevelReward(ChestRewardData& chest, std::pair<CurrencyType, int> reward) {
    const auto [currency, amount] = reward;
    if (amount < 1) return;
    if (currency == CurrencyType::NONE) chest.Rewards.push_back({RewardType::Coins, amount});
    if (currency == CurrencyType::CURRENCY_2 || currency == CurrencyType::CURRENCY_3)
        chest.Rewards.push_back({RewardType::GreenCash, amount});
}

}

void ClawMachineOverlay::OnStarted() {
    // Comes before the listeners are added; the state it leaves is read at the end of this method.
    _clawMachine->RefreshStars();
    ClawMachineService::OnStateChanged().Add(
        *this, [this](const StateChangeArgs&) { UpdateVisibility(_clawMachine->State()); });
    ClawMachineService::OnMagnetizedPullsChanged().Add(*this, [this](const MagnetizedPullsChangedArgs& pull) {
        _magnetizedPullSuccess = pull.MagnetizedPullSuccess;
    });
    InventoryService::OnAreaChanged().Add(
        *this, [this](const AreaChangedArgs&) { _clawAnimator->SetTrigger(ClawParameter::NewAreaEntry); });
    auto& animation = *_clawAnimator->GetComponent<AnimatorStateHandler>();
    // The presentation is held just as long as the animator stays in the arrival state.
    animation.AddListener(ARRIVE_STATE, [this] { _presentation.emplace(); });
    animation.AddListenerExit(ARRIVE_STATE, [this] { _presentation.reset(); });
    PKXProgressionHandler::OnMagnetAmountChanged().Add(
        *this, [this](const MagnetsChangedArgs&) { UpdateMagnetUI(); });
    PKXProgressionHandler::OnMagnetActivated().Add(this, &Self::OnMagnetActivated);

    // No animation raises it in a new menu.
    _clawMachine->State() == PrizePicked ? _clawMachine->ClawRaised()
                                         : UpdateVisibility(_clawMachine->State());
}

void ClawMachineOverlay::UpdateVisibility(ClawMachineState state) {
    *_currentState = state;
    // Leaving the area ends its reward routine wherever it is waiting, and takes away a curtain
    // that it can no longer remove itself.
    if (state != AreaComplete) {
        _areaRewards.Stop();
        DrawCurtain(false);
    }
    UpdateMagnetUI();
    _clawMachine->IsPulling() ? void(_presentation.emplace()) : _presentation.reset();
    _claw->SetActive(ClawMachineStateExtensions::ClawVisible(state));
    _pullButton->SetActive(state == PendingPull);
    _bonusLevelButton->SetActive(state == AreaComplete && IsBonusLevelDue());
    _areaCompleteText->SetActive(state == AreaComplete && IsBonusLevelDue());

    switch (state) {
    case PendingPull:
        return _clawAnimator->SetTrigger(ClawParameter::ReadyClaw);
    case ClawMovingDown:
        _clawAnimator->SetBool(ClawParameter::MagnetizedPullSuccess, _magnetizedPullSuccess);
        _clawAnimator->SetBool(ClawParameter::MagnetActive, IsMagnetActive());
        return _clawAnimator->SetTrigger(ClawParameter::Claim);
    case PrizePicked:
        return _clawPrizeImage->SetSprite(Prize() != nullptr ? Prize()->Sprite.Get() : nullptr);
    case PendingPrize:
        StartRoutine(PresentPrize());
        return;
    case AreaComplete:
        // The routine runs until the area is left, so entering this state again neither repeats
        // the trigger nor opens the chests twice.
        if (_areaRewards.IsRunning()) return;
        _clawAnimator->SetTrigger(ClawParameter::AreaComplete);
        if (!IsBonusLevelDue()) _areaRewards = StartRoutine(PresentAreaRewards());
        return;
    default:
        return;
    }
}

void ClawDialogs::InstantiateMagnetInfoDialog() {
    Open("Claw/MagnetInfo");
}

// ---- the magnet

void ClawMachineOverlay::UpdateMagnetUI() {
    _magnetPullContainer->SetActive(IsMagnetActive());
    if (!IsMagnetActive()) return;
    // A name without a character leaves the last picture in place.
    if (const auto* hunted =
            _resources->GetCharacter(PKXProgressionHandler::Instance()->MagnetizedSnorbName()))
        _magnetizedCharacterImage->SetSprite(hunted->Sprite.Get());
}

void ClawMachineOverlay::OnMagnetActivated(const MagnetActivatedArgs& args) {
    _magnetActivated = args.CharacterSource == CharacterSource::AreaClaw;
    // Runs for a magnet of any source, while only one for the area claw is marked for the
    // animation.
    DailyMissionMagnetCommand(*_missions).Execute();
}

// The magnet is shown once the player sees the machine.
void ClawMachineOverlay::OnFrame() {
    // The mark stays set until the home page is seen with no popup over it, and is cleared before
    // the trigger so that it plays once.
    if (!_magnetActivated || !MainMenuInputController::Instance()->IsMainMenuOnHomePage() ||
        PopupManager::Instance()->IsPopupOpen())
        return;
    _magnetActivated = false;
    _clawAnimator->SetTrigger(ClawParameter::MagnetActivated);
}

// ---- a prize

const CharacterResource* ClawMachineOverlay::Prize() const {
    // A caught character counts only while the magnet is still active; otherwise the prize is what
    // the pull brought.
    return _magnetizedPullSuccess && IsMagnetActive() ? _nextPull->MagnetizedCharacter()
                                                      : _resources->GetCharacter(_nextPull->Brought());
}

// It covers nothing that the player has opened while the claw was at work.
Routine ClawMachineOverlay::PresentPrize() {
    // Must be read before the success flag is cleared and the magnet is told of its result, since
    // Prize() depends on both and could name another character afterwards.
    const CharacterResource* prize = Prize();
    if (prize == nullptr) co_return _clawMachine->ClaimPrize();
    const bool wasHunting = IsMagnetActive(), hasCaught = std::exchange(_magnetizedPullSuccess, false);
    if (hasCaught) {
        PKXProgressionHandler::Instance()->MagnetSuccess();
        UpdateMagnetUI();
        _dailyCoins->UseMagnet();
    } else if (wasHunting) {
        PKXProgressionHandler::Instance()->MagnetFailure();
    }
    // Let go during the wait, and taken again just before the dialog opens.
    _presentation.reset();
    co_await Until([] {
        return PopupManager::Instance()->IsStageFree() &&
               !IAPPurchaseRewardAnimationManager::Instance()->IsAnimatingReward();
    });
    _presentation.emplace();
    CollectionDialogs::Instance()->InstantiateNewSnorbDialog(
        {.character = *prize,
         .source = _resources->GetCharacterSource(prize->Name),
         .sourceDescription = _sourceDescriptions->DescriptionOf(prize->Name, *_resources),
         .owned = _inventory->GetOwnedCharacterAmount(prize->Name, PlacementType::CharacterSmall),
         .wasHunted = wasHunting,
         .isCaught = hasCaught},
        [claw = _clawMachine] { claw->ClaimPrize(); });
}

// ---- the end of an area

bool ClawMachineOverlay::IsBonusLevelDue() const {
    // With nothing won the service gives -1, so area 0 is due (-1 < 0); once its level is won, 0 <
    // 0 is false and the chests can open.
    return _bonusLevel->BonusLevelCompleted() < _inventory->AreaIndex();
}

void ClawMachineOverlay::OpenBonusLevel() {
    (void)_bonusLevel->EnterBonusLevel(_inventory->AreaIndex());
}

// It ends when the area is left.
Routine ClawMachineOverlay::PresentAreaRewards() {
    co_await Until([] { return PopupManager::Instance()->IsTurnOfPull(); });
    // The saved count lets a new menu resume: at 0 both chests open, at 1 only the area's, and at
    // 2 the dialog follows at once.
    if (_bonusLevel->ChestsOpened() < 1) co_await OpenChest(true);
    _clawAnimator->SetTrigger(ClawParameter::WaitForNewAreaInput);
    if (_bonusLevel->ChestsOpened() < 2) co_await OpenChest(false);
    // Still needed when the second chest was skipped or does not exist, as its payment would have
    // removed the curtain.
    DrawCurtain(false);
    // The dialog may outlive this overlay, hence the Ref and its check.
    ClawDialogs::Instance()->InstantiateAreaUnlockedDialog([self = Ref(this)] {
        if (self != nullptr) self->OnNextAreaButtonPressed();
    });
    // Keeps the routine running behind the dialog, which is what UpdateVisibility tests before
    // starting another.
    co_await Until([this] { return _clawMachine->State() != AreaComplete; });
}

Routine ClawMachineOverlay::OpenChest(bool isBonusChest) {
    // Chests count areas from 1 and SetChestsOpened from 0: area index 0 opens chest 1 and is
    // noted as number - 1 = 0. The number is fixed here, so a later change of area cannot shift
    // the note.
    const int number = _inventory->AreaIndex() + 1;
    std::optional<ChestRewardData> chest =
        _chests->GetRewardChest(isBonusChest ? RewardChestUtility::GetBonusRewardChestId(number)
                                             : RewardChestUtility::GetAreaRewardChestId(number));
    if (!chest) co_return;
    // Shared with the callback, because the routine can be stopped while the dialog is still open.
    const auto isOver = std::make_shared<bool>(false);
    const auto onDone = [isOver](auto&&...) { *isOver = true; };
    const RewardFlyToInfos& targets = EventDialogFactory::Instance()->GetRewardFlyToInfosForCurrentPage();
    if (isBonusChest) {
        AddLevelReward(*chest, _bonusLevel->CurrentBonusLevelReward());
        RewardDialogs::Instance()->InstantiateRewardChestDialog(*chest, onDone, targets);
    } else {
        RewardDialogs::Instance()->InstantiateAreaRewardDialog(chest->EventRewardParameters, onDone, targets);
    }
    auto& dialog = *MenuDialogs::Instance()->GetComponentInChildren<PayingRewardDialog>();
    dialog.gift = chest->Id;
    // Noted in the step in which it is paid.
    dialog.paid.Add(*this, [this, isBonusChest, number] {
        _bonusLevel->SetChestsOpened(number - 1, isBonusChest ? 1 : 2);
        // The curtain is drawn only between the chests, and only while the routine that will
        // remove it is running.
        DrawCurtain(isBonusChest && _areaRewards.IsRunning());
    });
    co_await Until([isOver] { return *isOver; });
}

void ClawMachineOverlay::DrawCurtain(bool isDrawn) {
    // The old one goes first, so there is at most one curtain.
    if (_curtain != nullptr) _curtain->Destroy();
    if (isDrawn) _curtain = Instantiate(*_curtainTemplate, &MenuDialogs::Instance()->Owner());
}

// The dialog keeps the actions of earlier areas, and runs them all.
void ClawMachineOverlay::OnNextAreaButtonPressed() {
    if (_clawMachine->State() == AreaComplete) _clawMachine->CompleteArea();
}

DESCRIBE(ClawMachineOverlay) {
    Inject(&Self::_clawMachine, &Self::_inventory, &Self::_nextPull, &Self::_resources, &Self::_chests,
           &Self::_bonusLevel, &Self::_sourceDescriptions, &Self::_missions, &Self::_dailyCoins);
    Field<&Self::_claw>("claw");
    Field<&Self::_clawAnimator>("clawAnimator");
    Field<&Self::_clawPrizeImage>("clawPrizeImage");
    Field<&Self::_pullButton>("pullButton");
    Field<&Self::_areaCompleteText>("areaCompleteText");
    Field<&Self::_bonusLevelButton>("bonusLevelButton");
    Field<&Self::_magnetPullContainer>("magnetPullContainer");
    Field<&Self::_magnetizedCharacterImage>("magnetizedCharacterImage");
    Field<&Self::_curtainTemplate>();
    Operation<&Self::Pull>();
    Operation<&Self::OpenBonusLevel>();
}

}
