/*
 * Claims one season pass reward and then picks how to present it. Claim first lets the pass
 * service book the reward, then arms the tutorial flag if needed, and Present chooses between a
 * chest dialog, the new item dialog and a plain flight. The flag is the one piece of state kept
 * between calls: a season change or a claim sets it, and PlayActivateTutorialIfDue uses it up.
 */
#include "app/Seasons/Pass/SeasonPassClaims.h"

#include "app/Navigation/DialogCommands.h"
#include "app/Navigation/NavigationCommands.h"
#include "app/Navigation/RewardDialogs.h"
#include "app/Rewards/Flights/PKXRewardSpawnManager.h"
#include "player/Features/FeatureFlags.h"
#include "player/Inventory/InventoryService.h"
#include "player/Rewards/PKXGiveReward.h"
#include "player/Seasons/SeasonPassRewards.h"
#include "player/Seasons/SeasonPassService.h"
#include "player/Seasons/SeasonProgressService.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

SeasonPassClaims::SeasonPassClaims(SeasonPassService& seasonPass, InventoryService& inventory,
                                   std::shared_ptr<OpenNewItemDialogCommand> openNewItemDialog,
                                   ITutorials& tutorials)
    : _seasonPass(seasonPass), _inventory(inventory), _openNewItemDialog(std::move(openNewItemDialog)),
      _tutorials(tutorials) {
    // Arms the flag whatever the player owns or has completed, unlike the check in Claim.
    SeasonProgressService::OnSeasonChanged().Add(
        *this, [this](const SeasonChangedArgs&) { _waitForSeasonPassActivateTutorial = true; });
}

bool SeasonPassClaims::Claim(int seasonId, SeasonPassRewardType rewardType, int rewardId, Vector3 position,
                             SceneObject* target) {
    // A refused claim ends here, with nothing shown and the tutorial flag untouched.
    if (!_seasonPass.ClaimReward(seasonId, rewardType, rewardId)) return false;
    // Has to come before Present, which may use up the flag.
    if (!_inventory.IsSeasonPassVipActive() && !ITutorials::IsTutorialComplete(SeasonPassActivateTutorial))
        _waitForSeasonPassActivateTutorial = true;
    const SeasonRewardDescription& reward = *_seasonPass.GetReward(seasonId, rewardType, rewardId);
    Present(reward, _seasonPass.ChestOf(seasonId, reward), position, target);
    return true;
}

// The chest's dialog pays its Rewards, and only shows its event rewards.
static ChestRewardData OnlyToShow(ChestRewardData chest) {
    // Moves the paid rewards over to the shown ones, on a copy of the chest. A chest with two
    // Rewards and one event reward comes out with no Rewards and three event rewards.
    for (const PKXReward& reward : std::exchange(chest.Rewards, {})) {
        EventRewardParameter same = EventRewardParameter::OfCustom(reward.CustomReward, reward.Amount);
        same.EventReward =
            PKXGiveReward::ToEventRewardType(reward.RewardType).value_or(EventRewardType::None);
        chest.EventRewardParameters.push_back(same);
    }
    return chest;
}

void SeasonPassClaims::Present(const SeasonRewardDescription& reward, const ChestRewardData* chest,
                               Vector3 position, SceneObject* target) {
    auto* dialogs = RewardDialogs::Instance();
    if (dialogs == nullptr) return;
    if (chest != nullptr) {
        if (FeatureFlags::ShowCommonChestForSeasonPassRewards) {
            dialogs->InstantiateCommonRewardChestDialog(OnlyToShow(*chest), {}, {});
        } else {
            dialogs->InstantiateRewardChestDialog(OnlyToShow(*chest), {}, {});
        }
    } else if (reward.IsUnlockReward()) {
        if (reward.IsCharacterReward()) HideSeasonPassCommand().Execute(); // he flies into the index
        // The callback captures this, so this object has to outlive the dialog.
        _openNewItemDialog->Execute(reward.EventRewardParameter, [this] {
            PlayActivateTutorialIfDue();
            GoToSeasonPassCommand().Execute();
        });
    } else {
        PKXRewardSpawnManager::Instance()->SpawnReward(reward.EventRewardParameter, position, target);
        PlayActivateTutorialIfDue();
    }
}

void SeasonPassClaims::PlayActivateTutorialIfDue() {
    // Cleared before playing, so one arming gives at most one try.
    if (!std::exchange(_waitForSeasonPassActivateTutorial, false)) return;
    Log::Info("Try to play TUTORIAL_SEASON_PASS_ACTIVATE");
    _tutorials.PlayTutorial(SeasonPassActivateTutorial);
}

}
