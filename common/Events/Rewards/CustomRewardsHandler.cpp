/*
 * Keeps idle rewards that are still to be presented, in one saved list with the event each came
 * from. SaveIdlePayout appends to it; PresentIdlePayout shows an event's first entry and then
 * removes it. Every change reads the whole list, alters that copy and sets it again. Besides this,
 * the file checks rewards that come from the remote configuration, and NextIdleSkinRewards finds
 * the sprite of an idle skin by its three names.
 */
#include "common/Events/Rewards/CustomRewardsHandler.h"

#include "common/Events/EventManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "common/Values/Kept.h"
#include "engine/Text/Format.h"

namespace Common {

// More lives are the business of the pass that brings them.
static const RemoteCheck<EventRewardParameter> rewards{[](const EventRewardParameter& reward) -> std::string {
    if (reward.RewardQuantity < 1)
        return Format("RewardQuantity: expected 1 or more, found {0}", reward.RewardQuantity);
    // As long as there is no handler nobody can say which rewards exist, so any with a quantity of
    // 1 or more passes. ExtraMaxLives passes without being looked up.
    const CustomRewardsHandler* handler = EventManager::RewardsHandler();
    return reward.EventReward == EventRewardType::ExtraMaxLives || handler == nullptr ||
                   handler->Knows(reward)
               ? ""
               : Format("the game has no reward '{0} {1}'", reward.EventReward, reward.CustomReward);
}};

namespace {

constexpr int IdlePageIndex = 3;
const Kept<CustomPayoutsSaveData> IdlePayouts{CustomRewardsHandler::SAVED_IDLE_PAYOUTS_KEY};

// The result points into the list that was passed in, so callers hold that list in a variable of
// their own for as long as they use it.
auto FirstOfEvent(CustomPayoutsSaveData& payouts, std::string_view eventID) {
    return std::ranges::find(payouts.CustomRewards, eventID, &CustomPayoutItemSaveData::EventID);
}

bool IsSkin(const EventRewardParameter& reward) {
    return reward.EventReward == EventRewardType::IdleSkin;
}

}

CustomPayoutsSaveData CustomRewardsHandler::GetIdlePayouts() {
    return IdlePayouts.Get();
}

void CustomRewardsHandler::SaveIdlePayout(std::string eventID, Reward payoutParameter,
                                          std::string analyticsSource, std::string analyticsSubsource) {
    // Business, decoration and skin together name an idle skin. If one is missing the payout is
    // logged and not saved.
    if (payoutParameter.IdleBusinessName.empty() || payoutParameter.IdleDecorationName.empty() ||
        payoutParameter.IdleSkinName.empty())
        return Log::Error("[CustomRewardHandler] The Idle reward you are trying to give is missing data!");
    CustomPayoutsSaveData payouts = GetIdlePayouts();
    // Nothing looks for an earlier entry, so an event can have several payouts waiting, in the
    // order they were saved.
    payouts.CustomRewards.push_back(
        {std::move(eventID), payoutParameter, std::move(analyticsSource), std::move(analyticsSubsource)});
    IdlePayouts.Set(payouts);
}

bool CustomRewardsHandler::HasIdlePayout(std::string_view eventID) {
    CustomPayoutsSaveData payouts = GetIdlePayouts();
    return FirstOfEvent(payouts, eventID) != payouts.CustomRewards.end();
}

void CustomRewardsHandler::PresentIdlePayout(std::string_view eventID) {
    CustomPayoutsSaveData payouts = GetIdlePayouts();
    const auto payout = FirstOfEvent(payouts, eventID);
    if (payout == payouts.CustomRewards.end()) return;
    const Ref<MainMenuInputController> menu = MainMenuInputController::Instance();
    // The page is changed first, so that the reward is presented on it. Without a menu the reward
    // is presented all the same.
    if (menu != nullptr) menu->GoToPageImmediate(IdlePageIndex);
    // The payout is read from the local copy, so it stays valid even if the saved list changes
    // meanwhile.
    PresentIdleEventReward(payout->Reward, payout->AnalyticsSource, payout->AnalyticsSubsource);
    if (menu != nullptr) menu->EnableMainMenuInput();
    // Removed only after it has been presented, so a payout whose presentation never got this far
    // is still in the list. One call deals with one entry: of two for the same event, the second
    // waits for the next call.
    RemoveIdlePayout(eventID);
}

void CustomRewardsHandler::RemoveIdlePayout(std::string_view eventID) {
    // Reads the list anew instead of using the caller's copy, so that payouts saved in the
    // meantime are not lost.
    CustomPayoutsSaveData payouts = GetIdlePayouts();
    if (const auto payout = FirstOfEvent(payouts, eventID); payout != payouts.CustomRewards.end())
        payouts.CustomRewards.erase(payout);
    IdlePayouts.Set(payouts);
}

void NextIdleSkinRewards::AddIdleSkinReward(const EventRewardParameter& skin, const Sprite* rewardSprite) {
    // Rewards of other kinds are passed over, so a caller can hand in all of an event's rewards
    // without sorting them.
    if (IsSkin(skin))
        _sprites.insert({{skin.IdleBusinessName, skin.IdleDecorationName, skin.IdleSkinName}, rewardSprite});
}

bool NextIdleSkinRewards::Contains(const EventRewardParameter& skin) const {
    return IsSkin(skin) && Contains(skin.IdleBusinessName, skin.IdleDecorationName, skin.IdleSkinName);
}

const Sprite* NextIdleSkinRewards::GetIdleSkinRewardSprite(const EventRewardParameter& skin) const {
    if (!IsSkin(skin)) return nullptr;
    return GetIdleSkinRewardSprite(skin.IdleBusinessName, skin.IdleDecorationName, skin.IdleSkinName);
}

const Sprite* NextIdleSkinRewards::GetIdleSkinRewardSprite(const std::string& businessName,
                                                           const std::string& decorationName,
                                                           const std::string& skinName) const {
    const auto found = _sprites.find({businessName, decorationName, skinName});
    // Null is the answer for an unknown skin, but also for one that was added without a sprite.
    return found != _sprites.end() ? found->second : nullptr;
}

DESCRIBE(CustomPayoutItemSaveData) {
    Field<&Self::EventID>();
    Field<&Self::Reward>();
    Field<&Self::AnalyticsSource>();
    Field<&Self::AnalyticsSubsource>();
}

DESCRIBE(CustomPayoutsSaveData) {
    Field<&Self::CustomRewards>();
}

DESCRIBE(CustomRewardsHandler) {}

}
