/*
 * Declares a popup dialog whose totals and rows are read from injected services, so it keeps no
 * progress of its own. Rows are made from one template, and claims return to it as signals rather
 * than through direct calls.
 */
#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class ScrollView;
class SignalBus;
class Text;
}

namespace Snorb {

class CollectionScoreService;
class InventoryService;
class RewardRoadClaimPresentation;
class RewardRoadProgressService;
class RewardRoadRewardListItem;
class RewardRoadService;
struct RewardRoadUpdatedSignal;

// The player's own dialog: the whole road with its claims on one tab, his statistics on the other. Template:
// RewardRoad/Dialog.
class RewardRoadView : public BasePopupDialogController {
    DESCRIBED(RewardRoadView, BasePopupDialogController)
public:
    void OpenDialog() override;
    void CloseDialog() override;
    void SetActiveTab(bool isStatsTabActive);
    // Kept apart from PopulateRewards because a claim changes the rows at once, but the totals
    // only when its presentation closes.
    void UpdateText();
    void OnProfileButtonClick();

protected:
    void OnCreated() override;

private:
    void PopulateRewards();
    void OnRewardsUpdated(const RewardRoadUpdatedSignal& signal);

    Ref<Text> _scoreText, _eventBonusText;
    Ref<RewardRoadRewardListItem> _rewardTemplate;
    Ref<SceneObject> _loopingReward; // stays the list's last row
    Ref<ScrollView> _scrollView;
    Ref<RewardRoadClaimPresentation> _claimPresentation;
    Ref<SceneObject> _rewardsContainer, _statsContainer, _rewardsTabActive, _statsTabActive;

    RewardRoadService* _rewardRoadService = nullptr;
    RewardRoadProgressService* _rewardRoadProgressService = nullptr;
    InventoryService* _inventoryService = nullptr;
    CollectionScoreService* _collectionScoreService = nullptr;
    // Has to be injected before OnCreated, which subscribes to it.
    SignalBus* _signalBus = nullptr;
    // A row's index is the id of its step; lookups by reward id rely on that.
    TemplateList<RewardRoadRewardListItem> _rows;
};

}
