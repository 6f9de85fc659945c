/*
 * Draws one step of the road: its reward icons, packed into lines, and its state, read afresh from
 * the services. SetProgress rebuilds the icons only when the row is given another step, while
 * texts, bar and buttons are set on each call. A claim does not redraw the row directly; it fires
 * a signal, and the listener has to call SetProgress again.
 */
#include "app/RewardRoad/RewardRoadRows.h"

#include "app/Rewards/Icons/RewardIconRegistry.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/RewardRoad/RewardRoadService.h"
#include "player/Signals/Signals.h"

namespace Snorb {

using Kinds = EventRewardParameterExtensions;

// Both kinds have a size multiplier of their own, and one of them in a step is enough to keep its
// other icons from being enlarged.
static bool IsDecoration(const EventRewardParameter& reward) {
    return Kinds::IsStickerReward(reward) || Kinds::IsBackgroundReward(reward);
}

std::vector<RewardRoadRewardContainer::Line>
RewardRoadRewardContainer::LinesOf(const RewardRoadRewardDescription& step) const {
    std::vector<Line> lines;
    for (const EventRewardParameter& reward : step.StepRewards) {
        // A sticker joins only a line of stickers directly before it. With a limit of 3 per line,
        // four stickers followed by coins make lines of 3, 1 and 1.
        const bool joins = Kinds::IsStickerReward(reward) && !lines.empty() &&
                           Kinds::IsStickerReward(lines.back().back()) &&
                           int(lines.back().size()) < _maxPerLine;
        // The first reward that needs a line beyond the limit ends the loop, so the ones after it
        // are left out as well.
        if (!joins && int(lines.size()) == _maxLineCount) break;
        (joins ? lines.back() : lines.emplace_back()).push_back(reward);
    }
    return lines;
}

void RewardRoadRewardContainer::Setup(const RewardRoadRewardDescription& step) {
    Owner().DestroyChildren();
    const std::vector<Line> lines = LinesOf(step);
    // Icons grow only while a line is still free and the step has no decoration. With the default
    // limit of 3, one coin reward is drawn at 1.5, two rewards at 1.25, and three stay at 1.
    const bool hasRoom =
        int(lines.size()) < _maxLineCount && std::ranges::none_of(step.StepRewards, IsDecoration);
    const float scale = !hasRoom            ? 1
                        : lines.size() == 1 ? _firstLineScaleMultiplier
                                            : _otherLineScaleMultiplier;
    for (const Line& line : lines) ShowLine(line, scale);
}

void RewardRoadRewardContainer::ShowLine(const Line& line, float scale) {
    // The first reward speaks for the whole line, because only stickers ever share one. Both
    // multipliers replace the scale passed in.
    if (Kinds::IsStickerReward(line[0])) scale = _stickerIconSizeMultiplier;
    if (Kinds::IsBackgroundReward(line[0])) scale = _backgroundIconSizeMultiplier;
    const Vector2 size = _slotSize * scale;
    // Negative spacing makes stickers overlap. Three of them at 0.6 of 120 are 72 wide with a
    // stride of 22 and a spread of 44, so they sit at -22, 0 and 22 in a holder 116 wide.
    const float stride = size.x + _stickerSpacing, spread = stride * float(line.size() - 1);
    // These holders are the direct children from which the claim presentation lets rewards fly, so
    // they have to keep the step's order.
    SceneObject* holder = SceneObject::Create("Line", &Owner());
    holder->MakeRect().SetSizeDelta({size.x + spread, size.y});
    for (size_t i = 0; i < line.size(); i++) {
        SceneObject* slot = SceneObject::Create("Slot", holder);
        slot->MakeRect().SetSizeDelta(size);
        slot->GetRect()->SetAnchoredPosition({stride * float(i) - spread / 2, 0});
        _rewardIconRegistryService->Create(line[i], *slot, !IsDecoration(line[i]));
    }
}

void RewardRoadRewardListItem::SetProgress(int rewardId) {
    using enum RewardRoadStatus;
    // The id has to belong to an existing step.
    const RewardRoadRewardDescription step = *_rewardRoadService->GetReward(rewardId);
    // The stored id starts at -1, so the first call builds the icons; later calls for the same
    // step leave them in place.
    if (std::exchange(_rewardId, rewardId) != rewardId) _rewardContainer->Setup(step);
    const RewardRoadStatus status = _rewardRoadService->GetStatus(rewardId);
    const int score = _collectionScoreService->CollectionScore();
    // The bar covers only the stretch from the step before. With steps at 100 and 250, a score of
    // 175 fills (175 - 100) / (250 - 100) = 0.5.
    const int from = rewardId > 0 ? _rewardRoadService->GetReward(rewardId - 1)->CurrencyRequired : 0;

    _requirementText->SetText(ToText(step.CurrencyRequired, "N0"));
    _progressText->SetText(ToText(score, "N0") + "/" + ToText(step.CurrencyRequired, "N0"));
    _progressIcon->SetActive(status == Unlocked);
    _way->SetActive(rewardId > 0);
    const bool isReached = status == Claimable || status == Claimed;
    // A reached step is full whatever the score says. The lower limit of 1 keeps the divisor above
    // zero where two neighbouring steps require the same score.
    _progressBar->SetFillAmount(
        isReached ? 1 : float(score - from) / float(std::max(1, step.CurrencyRequired - from)));

    _specialLook->SetActive(step.IsSpecialReward);
    _notReached->SetActive(status == Locked);
    _inProgress->SetActive(status == Unlocked);
    _readyToClaim->SetActive(status == Claimable);
    _progressComplete->SetActive(status == Claimed);
    UIRect& rewards = *_rewardContainer->Owner().GetRect();
    const float lift = status == Claimed ? _inactiveOffset : 0;
    // Moves by the difference from the lift already applied, so repeated calls do not add up:
    // becoming claimed adds the offset once, and the next call adds 0.
    rewards.SetAnchoredPosition(rewards.AnchoredPosition() + Vector2(0, lift - std::exchange(_lift, lift)));
    _claimButton->SetActive(status == Claimable && !step.IsSpecialReward);
    _specialClaimButton->SetActive(status == Claimable && step.IsSpecialReward);
}

void RewardRoadRewardListItem::OnClaimClicked() {
    Log::Info("Claim reward road rewards");
    ClaimReward();
}

void RewardRoadRewardListItem::ClaimReward() {
    // A refused claim fires nothing, so neither the list nor the claim presentation reacts to it.
    if (_rewardRoadService->ClaimReward(_rewardId)) _signalBus->Fire(RewardRoadUpdatedSignal{_rewardId});
}

DESCRIBE(RewardRoadRewardContainer) {
    Inject(&Self::_rewardIconRegistryService);
    Field<&Self::_slotSize>();
    Field<&Self::_maxPerLine>();
    Field<&Self::_maxLineCount>();
    Field<&Self::_backgroundIconSizeMultiplier>();
    Field<&Self::_stickerIconSizeMultiplier>();
    Field<&Self::_firstLineScaleMultiplier>();
    Field<&Self::_otherLineScaleMultiplier>();
    Field<&Self::_stickerSpacing>();
}
DESCRIBE(RewardRoadRewardListItem) {
    Inject(&Self::_rewardRoadService, &Self::_collectionScoreService, &Self::_signalBus);
    Field<&Self::_progressText>("progressText");
    Field<&Self::_requirementText>("requirementText");
    Field<&Self::_progressBar>("progressBar");
    Field<&Self::_way>("way");
    Field<&Self::_progressIcon>("progressIcon");
    Field<&Self::_claimButton>("claimButton");
    Field<&Self::_specialClaimButton>("specialClaimButton");
    Field<&Self::_specialLook>("specialLook");
    Field<&Self::_notReached>("notReached");
    Field<&Self::_inProgress>("inProgress");
    Field<&Self::_readyToClaim>("readyToClaim");
    Field<&Self::_progressComplete>("progressComplete");
    Field<&Self::_rewardContainer>("rewardContainer");
    Field<&Self::_inactiveOffset>("inactiveOffset");
    Operation<&Self::OnClaimClicked>();
}

}
