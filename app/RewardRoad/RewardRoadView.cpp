/*
 * Keeps the road dialog in step with the services. Opening fills the texts and rows and then jumps
 * to the latest step, and a score gain redraws both while the dialog is showing. A claim made in a
 * row comes back as a signal: the rows are redrawn, and the claim presentation starts from the
 * icons of that row.
 */
#include "app/RewardRoad/RewardRoadView.h"

#include "app/Profile/ChangeNameDialog.h"
#include "app/Profile/EditProfileDialog.h"
#include "app/RewardRoad/RewardRoadClaimPresentation.h"
#include "app/RewardRoad/RewardRoadRows.h"
#include "common/Widgets/ScrollTargets.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/ScrollView.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Inventory/InventoryService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Signals/Signals.h"

#include <ranges>

namespace Snorb {

void RewardRoadView::OnCreated() {
    BasePopupDialogController::OnCreated();
    _signalBus->On<RewardRoadUpdatedSignal>().Add(this, &RewardRoadView::OnRewardsUpdated);
    // The board leads to Snorbels that can be bought.
    CollectionScoreService::OnCollectionScoreGained().Add(*this, [this](int) {
        // A hidden dialog can skip this, because OpenDialog fills texts and rows anyway.
        if (!IsDialogShowing()) return;
        UpdateText();
        PopulateRewards();
    });
}

void RewardRoadView::OpenDialog() {
    UpdateText();
    SetActiveTab(false);
    PopulateRewards();
    BasePopupDialogController::OpenDialog();
    // The jump needs the rows that PopulateRewards has made. Reward ids serve as row indexes,
    // since the rows are filled with steps counted from 0.
    ScrollTargets::JumpToTop(*_scrollView,
                             _rows[size_t(_rewardRoadProgressService->LatestRewardRoadReward().Id)]->Owner());
}

void RewardRoadView::CloseDialog() {
    // The two profile dialogs are closed along with this one, so that neither is left open without
    // it.
    if (auto* name = World::Find<ChangeNameDialog>()) name->CloseDialog();
    if (auto* profile = World::Find<EditProfileDialog>()) profile->CloseDialog();
    BasePopupDialogController::CloseDialog();
}

void RewardRoadView::SetActiveTab(bool isStatsTabActive) {
    _rewardsContainer->SetActive(!isStatsTabActive);
    _rewardsTabActive->SetActive(!isStatsTabActive);
    _statsContainer->SetActive(isStatsTabActive);
    _statsTabActive->SetActive(isStatsTabActive);
}

void RewardRoadView::UpdateText() {
    _scoreText->SetText(ToText(_collectionScoreService->CollectionScore(), "N0"));
    _eventBonusText->SetText(ToText(_inventoryService->EventBonus()));
}

void RewardRoadView::OnProfileButtonClick() {
    // This only opens a dialog that the scene already has; none is created here.
    if (auto* profile = World::Find<EditProfileDialog>(true)) return profile->OpenDialog();
    Log::Warning("EditProfileDialog not found in scene");
}

void RewardRoadView::PopulateRewards() {
    _rows.Fill(*_rewardTemplate, *_scrollView->Content(),
               std::views::iota(0, _rewardRoadService->GetRewardCount()),
               [](RewardRoadRewardListItem& row, int step) { row.SetProgress(step); });
    // Filling the list may add rows behind this one, so it is moved to the end after each fill.
    _loopingReward->SetAsLastSibling();
}

void RewardRoadView::OnRewardsUpdated(const RewardRoadUpdatedSignal& signal) {
    // The row shows its new status before the icons fly. Its step is unchanged, so SetProgress
    // keeps the icons whose positions are needed next.
    PopulateRewards();
    _claimPresentation->Setup(signal.RewardID, _rows[size_t(signal.RewardID)]->Icons(),
                              [self = Ref<RewardRoadView>(this)] {
                                  // The totals wait until the presentation closes, and the dialog
                                  // may be gone by then.
                                  if (self != nullptr) self->UpdateText();
                              });
}

DESCRIBE(RewardRoadView) {
    Inject(&Self::_rewardRoadService, &Self::_rewardRoadProgressService, &Self::_inventoryService,
           &Self::_collectionScoreService, &Self::_signalBus);
    Field<&Self::_scoreText>();
    Field<&Self::_eventBonusText>();
    Field<&Self::_rewardTemplate>();
    Field<&Self::_loopingReward>();
    Field<&Self::_scrollView>();
    Field<&Self::_claimPresentation>();
    Field<&Self::_rewardsContainer>();
    Field<&Self::_statsContainer>();
    Field<&Self::_rewardsTabActive>();
    Field<&Self::_statsTabActive>();
    Operation<&Self::SetActiveTab>();
    Operation<&Self::OnProfileButtonClick>();
}

}
