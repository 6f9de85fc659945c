/*
 * Credits a reward to the player and, if asked, reports it to analytics. A player reward type is
 * first translated into the event type of the same name, so both Give overloads end in the same
 * Grant. Grant picks the store call or rewards handler for the kind and says whether it had a case
 * for it. A kind without a case is logged as an error and isn't reported.
 */
#include "app/Rewards/PKXGiveReward.h"

#include "app/Analytics/AnalyticsEventService.h"
#include "app/Analytics/AnalyticsEventUtility.h"
#include "app/Rewards/PKXRewardsHandler.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Progression/NewLivesTimerManager.h"
#include "common/Progression/ProgressionHandler.h"

namespace Snorb {

// The two enumerations share their names, but not all of their numbers.
std::optional<EventRewardType> PKXGiveReward::ToEventRewardType(RewardType reward) {
    // A numeric cast could land on a different reward, so the name carries the value across. A
    // name with no counterpart gives an empty optional, which Give turns into an error.
    return ParseEnum<EventRewardType>(NameOf(reward));
}

void PKXGiveReward::Give(RewardType reward, int quantity, Text source, Text subsource,
                         bool sendCurrencyAnalytics, Text customReward) {
    if (reward == RewardType::None) return;
    // Refused in this overload only: the event overload passes IdleSkin on to Grant, which queues
    // it with the rewards handler.
    if (reward == RewardType::IdleSkin) return Log::Error("Reward type not supported: " + ToText(reward));
    const std::optional<EventRewardType> kind = ToEventRewardType(reward);
    // Grant has no case for ExtraMaxLives either, so it would fail there too; stopping here logs
    // the player's own reward type instead of the translated one.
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
    // Granting comes before reporting, so that analytics doesn't count a reward that was turned
    // down.
    if (!Grant(reward, source, subsource, invokeOnChangeAction))
        return Log::Error(Format("<color=cyan>[BaseEventOrganizer]</color> The reward type {0} is unhandled!",
                                 reward.EventReward));
    if (sendCurrencyAnalytics) Report(reward, source, subsource);
}

void PKXGiveReward::Report(const EventRewardParameter& reward, Text source, Text subsource, int itemCount,
                           Text details) {
    // Generic because the currency comes in two forms: the enumeration value for ordinary kinds,
    // and a name worked out from the id for custom ones.
    const auto send = [&](auto currency) {
        AnalyticsEventService::SendCurrencyEvent(reward.RewardQuantity, 0, currency, source, subsource, "",
                                                 itemCount, details);
    };
    if (reward.EventReward != EventRewardType::Custom) return send(reward.EventReward);
    send(AnalyticsEventUtility::GetAnalyticsCustomRewardName(reward.CustomReward));
}

bool PKXGiveReward::Grant(const EventRewardParameter& reward, Text source, Text subsource,
                          bool invokeOnChangeAction) {
    using enum EventRewardType;
    using Stats = Common::StatDescriptions;
    ProgressionHandler& store = *ProgressionHandler::Instance();
    CustomRewardsHandler* handler = EventManager::RewardsHandler();
    const EventRewardType kind = reward.EventReward;
    const int quantity = reward.RewardQuantity;
    // Integer division gives both kinds of a pair the same number: offsets 0 and 1 from Rockets
    // give 1, offsets 2 and 3 give 2, 4 and 5 give 3. This depends on the order of the
    // enumeration, so a kind inserted between them would shift the numbers. For kinds other than
    // boosts the result means nothing and isn't used.
    const int boost = (int(kind) - int(Rockets)) / 2 + 1; // each boost is followed by its infinite kind
    switch (kind) {
    case Coins:
        store.AddCoins(quantity, source, subsource, 0, "", "");
        break;
    case Lives:
        store.UpdateLives(quantity, subsource, source);
        break;
    case InfiniteLives:
        // For the infinite kinds the quantity is a length of time, not a number of items.
        store.SetInfiniteEndTime(Stats::INFINITE_LIVES_END_TIME, quantity, "", "");
        break;
    case Rockets:
    case Bombs:
    case DiscoBalls:
        store.UpdateBoost(boost, quantity, source, subsource, "", "");
        break;
    case InfiniteRockets:
    case InfiniteBombs:
    case InfiniteDiscoBalls:
        store.SetInfiniteEndTime(Stats::Numbered(Stats::INFINITE_BOOST_END_TIME, boost), quantity, "", "");
        break;
    case Hammers:
    case HorizontalSweepers:
    case VerticalSweepers:
    case Shufflers:
        // Powerups are numbered from 1 by their distance from Hammers, so Hammers is 1 and the
        // kind right after it is 2. The four have to stay next to each other in the enumeration.
        store.UpdatePowerup(int(kind) - int(Hammers) + 1, quantity, source, subsource, "", "");
        break;
    case x2Multiplier:
        store.SetInfiniteEndTime(Stats::X2_MULTIPLIER_END_TIME, quantity, "", "");
        break;
    case GreenCash:
        store.AddGreenCash(quantity, source, subsource, true);
        break;
    case Currency_3:
        store.AddCurrency3(quantity, source, subsource, "", 0, "", "");
        break;
    case IdleSkin:
        if (handler != nullptr) handler->QueueIdleEventReward(reward, source, subsource);
        break;
    case Custom:
        // The game's own handler also takes the source and the change flag; another handler gets
        // just the reward.
        if (auto* own = As<PKXRewardsHandler>(handler))
            own->GiveCustomEventReward(reward, source, subsource, "", invokeOnChangeAction);
        else if (handler != nullptr)
            handler->GiveCustomEventReward(reward);
        break;
    default:
        return false;
    }
    NewLivesTimerManager* livesTimer = NewLivesTimerManager::Instance();
    // Comes after the switch, so that the timer works from the lives already stored.
    if (livesTimer != nullptr && (kind == Lives || kind == InfiniteLives)) livesTimer->UpdateState();
    return true;
}

}
