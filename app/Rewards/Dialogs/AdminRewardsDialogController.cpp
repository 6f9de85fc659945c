/*
 * Offers gifts that wait in the admin service, shows the first of them and pays it at the claim.
 * The offer watches the menu on each tick and queues a popup; the dialog then takes the front
 * entry and keeps its own copy. A press runs the command, which pays under a receipt and then
 * reports the gift's key to the service. The dialog closes only when that task has completed.
 */
#include "app/Rewards/Dialogs/AdminRewardsDialogController.h"

#include "app/Navigation/RewardDialogs.h"
#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "common/Cloud/Receipt.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupManager.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Rewards/AdminService.h"
#include "player/Rewards/PKXGiveReward.h"

namespace Snorb {

Task<void> ClaimAdminRewardsCommand::Execute(AdminRewardEntry value) {
    if (Receipt::IsKnown(value.Gift)) co_return; // paid on another computer, while it was shown here
    {
        // The receipt lives just for this block: it is made before the first reward is given and
        // is gone before the wait for the server begins.
        const Receipt receipt(value.Gift);
        for (const EventRewardParameter& reward : value.Payable())
            PKXGiveReward::Give(reward, "admin_reward", "admin_reward");
    }
    co_await _adminService.ClaimAdminReward(value.Key);
}

void AdminRewardsOffer::Tick() {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu == nullptr) return _currentPage.clear(); // also who comes from a level arrives
    const std::string before = std::exchange(_currentPage, menu->GetCurrentPageName());
    const bool hadGifts = std::exchange(_hasGifts, !_adminService.Entries().empty());
    const bool haveGiftsCome = _hasGifts && !hadGifts; // from a slow server into the open menu
    // Going from another page to HomePage with gifts waiting queues the popup. So does staying
    // there while the entries go from none to one, but not from one to two, as _hasGifts was
    // already true.
    if ((_currentPage == before && !haveGiftsCome) || _currentPage != "HomePage") return;
    if (_adminService.Entries().empty()) return;
    PopupManager::Instance()->AddtoQueue([] { RewardDialogs::Instance()->InstantiateAdminRewardsDialog(); });
}

void AdminRewardsDialogController::OpenDialog() {
    // The list may have changed since the popup was queued, so it is looked at again; front()
    // needs an entry.
    if (!_adminService->Entries().empty() && !IsDialogShowing()) OpenDialog(_adminService->Entries().front());
}

void AdminRewardsDialogController::OpenDialog(AdminRewardEntry entry) {
    BasePopupDialogController::OpenDialog();
    _entry = std::move(entry);
    _claimButton->SetInteractable(true);
    _headerText->SetText(_entry.Header);
    _messageText->SetText(_entry.Message);
    const std::vector<EventRewardParameter> rewards = _entry.Payable();
    _tray->SetActive(!rewards.empty());
    _claimText->SetText(rewards.empty() ? LocalisedText("Dialogs", "ok") : LocalisedText("Menu", "claim"));
    for (size_t i = 0; i < _rewardSlots.size(); i++) {
        SceneObject& slot = *_rewardSlots[i];
        slot.DestroyChildren();
        // The index is tested first, so rewards[i] is not read past the end. With three slots and
        // two rewards the third slot is hidden, as is a slot whose reward gets no icon.
        slot.SetActive(i < rewards.size() && _rewardIconRegistryService->Create(rewards[i], slot) != nullptr);
    }
}

Routine AdminRewardsDialogController::Claim() {
    _claimButton->SetInteractable(false);
    const Question asked(*this, Question::Leaves);
    const Task<void> claim = _claimAdminRewardsCommand->Execute(_entry);
    // Waiting for the end of the task, not for its result, lets a failed claim come back here too.
    co_await Until([&claim] { return !claim.IsRunning(); });
    if (asked.IsOver()) co_return;
    // A claim that did not complete leaves the dialog open and gives the button back for another
    // try.
    claim.IsCompleted() ? CloseDialog() : _claimButton->SetInteractable(true);
}

DESCRIBE(AdminRewardsDialogController) {
    Field<&Self::_headerText>();
    Field<&Self::_messageText>();
    Field<&Self::_claimButton>();
    Field<&Self::_claimText>();
    Field<&Self::_tray>();
    Field<&Self::_rewardSlots>();
    Inject(&Self::_adminService, &Self::_claimAdminRewardsCommand, &Self::_rewardIconRegistryService);
    Operation<&Self::ClaimRewards>();
}

}
