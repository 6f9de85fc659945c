#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/Component.h"

namespace Engine {
struct Sprite;
}

namespace Common {

class BaseEventRewardIcon;

struct CustomPayoutItemSaveData {
    RECORD(CustomPayoutItemSaveData)
    std::string EventID;
    EventRewardParameter Reward;
    std::string AnalyticsSource, AnalyticsSubsource;
};

// Skins that events owe the player and have not shown yet.
struct CustomPayoutsSaveData {
    RECORD(CustomPayoutsSaveData)
    std::vector<CustomPayoutItemSaveData> CustomRewards;
};

// Pays the rewards that only a game knows: its custom rewards and its skins. The game's subclass stands on the
// event manager's object.
class CustomRewardsHandler : public Component {
    DESCRIBED(CustomRewardsHandler, Component)

public:
    using Reward = const EventRewardParameter&;
    static constexpr std::string_view SAVED_IDLE_PAYOUTS_KEY = "SAVED_IDLE_PAYOUTS";

    // Whoever writes rewards elsewhere may name what this game does not have.
    virtual bool Knows(Reward reward) const { return true; }
    // Not every player can use all that the game has.
    virtual bool IsOfUse(Reward reward) const { return true; }
    virtual std::optional<std::string> GetIdleRewardName(Reward reward,
                                                         const std::vector<TextArgument>& args) {
        return std::nullopt;
    }
    virtual bool IsIdleRewardValid(Reward reward) { return true; }
    virtual bool IsIdleRewardUnlockable(Reward idleReward) = 0;
    virtual void PresentIdleEventReward(Reward idleReward, std::string_view analyticsSource,
                                        std::string_view analyticsSubsource) = 0;
    virtual bool HasIdleRewardBeenGiven(Reward idleReward) = 0;
    virtual bool IsCustomRewardUnlockable(Reward customReward) = 0;
    virtual void GiveCustomEventReward(Reward customReward) = 0;
    virtual bool HasCustomRewardBeenGiven(Reward customReward) = 0;
    virtual void QueueIdleEventReward(Reward idleReward, std::string_view analyticsSource,
                                      std::string_view analyticsSubsource) = 0;
    // May take the icon out of its dialog; the callback may be empty.
    virtual void GiveCurrency3Reward(BaseEventRewardIcon& rewardIcon,
                                     std::function<void()> onCompleteCallback) = 0;

    // ---- Owed skins. An event may owe several; they are shown and removed one at a time.
    static CustomPayoutsSaveData GetIdlePayouts();
    static void SaveIdlePayout(std::string eventID, Reward payoutParameter, std::string analyticsSource,
                               std::string analyticsSubsource);
    static bool HasIdlePayout(std::string_view eventID);
    void PresentIdlePayout(std::string_view eventID);
    static void RemoveIdlePayout(std::string_view eventID);
};

// The pictures of the skins that the player can win next. Other kinds of reward have none.
class NextIdleSkinRewards {
public:
    void Clear() { _sprites.clear(); }
    void AddIdleSkinReward(const EventRewardParameter& rewardParameter, const Sprite* rewardSprite);

    bool Contains(const EventRewardParameter& rewardParameter) const;
    bool Contains(const std::string& businessName, const std::string& decorationName,
                  const std::string& skinName) const {
        return _sprites.contains({businessName, decorationName, skinName});
    }
    const Sprite* GetIdleSkinRewardSprite(const EventRewardParameter& rewardParameter) const;
    const Sprite* GetIdleSkinRewardSprite(const std::string& businessName, const std::string& decorationName,
                                          const std::string& skinName) const;

private:
    std::map<std::array<std::string, 3>, const Sprite*> _sprites;
};

}
