/*
 * Brings both kinds of reward description onto one path and pays them there. A RewardType is first
 * converted by name into an EventRewardParameter; Give then has Grant choose the handler, and
 * reports the currency only if Grant accepted the kind. CanGive asks the rewards handler the same
 * question without paying, for callers that must filter or check rewards beforehand.
 */
#include "player/Rewards/PKXGiveReward.h"

#include "common/Events/EventManager.h"
#include "common/Events/Rewards/GiveReward.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/RemoteConfig/RemoteRecord.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Analytics/AnalyticsEventUtility.h"
#include "player/Rewards/PKXRewardsHandler.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static const RemoteCheck<PKXReward> rewards{[](const PKXReward& reward) -> std::string {
    // An empty text means that the reward is accepted. None passes whatever its amount, because
    // Give does nothing for it.
    if (reward.RewardType == RewardType::None) return "";
    // For the other kinds 0 and -5 are both refused here, before the game is asked whether it
    // knows the reward.
    if (reward.Amount < 1) return Format("Amount: expected 1 or more, found {0}", reward.Amount);
    return PKXGiveReward::CanGive(reward)
               ? ""
               : Format("the game has no reward '{0} {1}'", reward.RewardType, reward.CustomReward);
}};

// The two enumerations share their names, but not all of their numbers.
std::optional<EventRewardType> PKXGiveReward::ToEventRewardType(RewardType reward) {
    // A cast by number would turn some kinds into others. A name that the other enumeration lacks
    // gives no value, which callers must handle.
    return ParseEnum<EventRewardType>(NameOf(reward));
}

void PKXGiveReward::Give(RewardType reward, int quantity, Text source, Text subsource,
                         bool sendCurrencyAnalytics, Text customReward) {
    if (reward == RewardType::None) return;
    if (reward == RewardType::IdleSkin) return Log::Error("Reward type not supported: " + ToText(reward));
    const std::optional<EventRewardType> kind = ToEventRewardType(reward);
    // Grant would refuse ExtraMaxLives as well; stopping here lets the log name the caller's own
    // type.
    if (!kind || kind == EventRewardType::ExtraMaxLives)
        return Log::Error(
            Format("<color=cyan>[PKXGiveReward]</color> The reward type {0} is unhandled!", reward));
    EventRewardParameter same = EventRewardParameter::Of(*kind, quantity);
    same.CustomReward = customReward;
    Give(same, source, subsource, sendCurrencyAnalytics);
}

void PKXGiveReward::Give(const EventRewardParameter& reward, Text source, Text subsource,
                         bool sendCurrencyAnalytics, bool invokeOnChangeAction) {
    if (reward.EventReward == EventRewardType::None) return;
    // Granting comes before reporting, so a refused kind is logged and leaves no currency event
    // behind.
    if (!Grant(reward, source, subsource, invokeOnChangeAction))
        return Log::Error(Format("<color=cyan>[BaseEventOrganizer]</color> The reward type {0} is unhandled!",
                                 reward.EventReward));
    if (sendCurrencyAnalytics) Report(reward, source, subsource);
}

bool PKXGiveReward::CanGive(const EventRewardParameter& reward) {
    return EventManager::RewardsHandler()->Knows(reward);
}

bool PKXGiveReward::CanGive(const PKXReward& reward) {
    const std::optional<EventRewardType> kind = ToEventRewardType(reward.RewardType);
    if (!kind) return false;
    EventRewardParameter same = EventRewardParameter::Of(*kind, reward.Amount);
    same.CustomReward = reward.CustomReward;
    return CanGive(same);
}

bool PKXGiveReward::CanGiveAll(const std::vector<EventRewardParameter>& rewards) {
    // An empty list passes, so a caller that needs at least one reward has to check that itself.
    return std::ranges::all_of(rewards, [](const EventRewardParameter& reward) { return CanGive(reward); });
}

void PKXGiveReward::Report(const EventRewardParameter& reward, Text source, Text subsource, int itemCount,
                           Text details) {
    // The currency is either a reward kind or a name, hence the generic parameter.
    const auto send = [&](auto currency) {
        AnalyticsEventService::SendCurrencyEvent(reward.RewardQuantity, 0, currency, source, subsource, "",
                                                 itemCount, details);
    };
    if (reward.EventReward != EventRewardType::Custom) return send(reward.EventReward);
    // Custom covers many things, so the event carries a name derived from the id instead of the
    // kind.
    send(AnalyticsEventUtility::GetAnalyticsCustomRewardName(reward.CustomReward));
}

bool PKXGiveReward::Grant(const EventRewardParameter& reward, Text source, Text subsource,
                          bool invokeOnChangeAction) {
    using enum EventRewardType;
    const EventRewardType kind = reward.EventReward;
    // A kind without a name is refused too, before a handler sees it.
    if (kind == ExtraMaxLives || NameOf(kind).empty()) return false;
    if (kind == Custom) {
        As<PKXRewardsHandler>(EventManager::RewardsHandler())
            ->GiveCustomEventReward(reward, source, subsource, "", invokeOnChangeAction);
    } else if (kind == GreenCash) { // without a report: that is the caller's choice
        // A negative quantity is raised to 0, so a reward can't take cash away: -50 adds 0.
        PKXProgressionHandler::Instance()->AddGreenCash(std::max(reward.RewardQuantity, 0), source, subsource,
                                                        true);
    } else if (reward.RewardTypeIsInfinite()) {
        // These kinds are given without a source, but Give still passes the caller's own to
        // Report.
        GiveReward::Give(reward, "", "", "");
    } else {
        GiveReward::Give(reward, source, subsource, "");
    }
    // This has to follow the payment, so that the timer works with the new state of the lives.
    if (kind == Lives || kind == InfiniteLives) NewLivesTimerManager::Instance()->UpdateState();
    return true;
}

}
