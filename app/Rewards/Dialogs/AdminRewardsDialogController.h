#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Container/Container.h"
#include "player/Rewards/AdminReward.h"
#include "player/Signals/Command.h"

namespace Engine {
class Text;
}

namespace Snorb {

class AdminService;
class RewardIconRegistryService;

// Pays a gift, then tells the server. A reward of an unknown kind is passed over.
class ClaimAdminRewardsCommand : public CommandAsync<AdminRewardEntry> {
public:
    explicit ClaimAdminRewardsCommand(AdminService& adminService) : _adminService(adminService) {}
    Task<void> Execute(AdminRewardEntry value) override;

private:
    AdminService& _adminService;
};

// Offers the gifts whenever the player comes to the home page, and when they come while he is there.
class AdminRewardsOffer : public Tickable {
public:
    explicit AdminRewardsOffer(AdminService& adminService) : _adminService(adminService) {}
    void Tick() override;

private:
    AdminService& _adminService;
    std::string _currentPage;
    bool _hasGifts = false;
};

// The first of the gifts that wait on the server, with its message.
class AdminRewardsDialogController : public BasePopupDialogController {
    DESCRIBED(AdminRewardsDialogController, BasePopupDialogController)
public:
    // Not while none waits.
    void OpenDialog() override;
    void OpenDialog(AdminRewardEntry entry);
    void ClaimRewards() { StartRoutine(Claim()); }

private:
    Routine Claim();

    Ref<Text> _headerText, _messageText, _claimText;
    Ref<Button> _claimButton;
    Ref<SceneObject> _tray;
    std::vector<Ref<SceneObject>> _rewardSlots;
    AdminService* _adminService = nullptr;
    std::shared_ptr<ClaimAdminRewardsCommand> _claimAdminRewardsCommand;
    RewardIconRegistryService* _rewardIconRegistryService = nullptr;
    AdminRewardEntry _entry;
};

}
