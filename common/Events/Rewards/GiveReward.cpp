/*
 * Turns one reward into one call. Counted rewards go to the ProgressionHandler as amounts, timed
 * ones as a duration under a key, and skins and custom rewards to the event manager's rewards
 * handler. Small lambdas carry the quantity and the source texts, so that most cases differ only
 * in an index or a key.
 */
#include "common/Events/Rewards/GiveReward.h"

#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Rewards/CustomRewardsHandler.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Progression/StatDescriptions.h"

namespace Common {

void GiveReward::Give(const EventRewardParameter& reward, std::string_view source, std::string_view subsource,
                      std::string_view details) {
    ProgressionHandler& store = *ProgressionHandler::Instance();
    // A quantity of -3 becomes 0, and the store is still called with it. The rewards handler gets
    // the reward itself, with its quantity unchanged.
    const int quantity = std::max(reward.RewardQuantity, 0); // a gift never takes anything

    // Boosts and powerups are numbered separately: ROCKET_INDEX and HAMMER_INDEX are both 1. An
    // index given to the wrong lambda would pay a different item without an error.
    const auto boost = [&](int number) {
        store.UpdateBoost(number, quantity, source, subsource, "", details);
    };
    const auto powerup = [&](int number) {
        store.UpdatePowerup(number, quantity, source, subsource, "", details);
    };
    const auto time = [&](std::string_view key) {
        store.SetInfiniteEndTime(key, quantity, source, subsource, "", details);
    };
    const auto boostTime = [&](int number) {
        // The constant is only the front of the key; InfiniteBombs adds BOMB_INDEX and so ends in
        // 2.
        time(Format("{0}{1}", StatDescriptions::INFINITE_BOOST_END_TIME, number));
    };

    using enum EventRewardType;
    // Each case returns, so only a type without a case gets to the error below, and it pays
    // nothing. Without a default label, compilers that check switches over enums can warn about a
    // new type.
    switch (reward.EventReward) {
    case Coins:
        return store.AddCoins(quantity, source, subsource, 0, details, "");
    case Lives:
        return store.UpdateLives(quantity, subsource, source, "", details);
    case InfiniteLives:
        return time(StatDescriptions::INFINITE_LIVES_END_TIME);
    case Rockets:
        return boost(ROCKET_INDEX);
    case Bombs:
        return boost(BOMB_INDEX);
    case DiscoBalls:
        return boost(DISCOBALL_INDEX);
    case InfiniteRockets:
        return boostTime(ROCKET_INDEX);
    case InfiniteBombs:
        return boostTime(BOMB_INDEX);
    case InfiniteDiscoBalls:
        return boostTime(DISCOBALL_INDEX);
    case Hammers:
        return powerup(HAMMER_INDEX);
    case HorizontalSweepers:
        return powerup(HSWEEPER_INDEX);
    case VerticalSweepers:
        return powerup(VSWEEPER_INDEX);
    case Shufflers:
        return powerup(SHUFFLER_INDEX);
    case x2Multiplier:
        return time(StatDescriptions::X2_MULTIPLIER_END_TIME);
    case GreenCash:
        return store.AddCurrency2(quantity, source, subsource, "", 0, details, "");
    case Currency_3:
        return store.AddCurrency3(quantity, source, subsource, "", 0, details, "");
    case IdleSkin:
        EventManager::RewardsHandler()->QueueIdleEventReward(reward, source, subsource);
        return;
    case Custom:
        EventManager::RewardsHandler()->GiveCustomEventReward(reward);
        return;
    case None:
    case ExtraMaxLives:
        return; // the lives are read from the pass while it runs
    }
    Log::Error(
        EventLogLine("BaseEventOrganizer", Format("The reward type {0} is unhandled!", reward.EventReward)));
}

}
