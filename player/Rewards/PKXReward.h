#pragma once
#include "common/Rewards/EventRewardParameter.h"

namespace Snorb {

// The game's own kinds of reward. Up to 19 the numbers are those of EventRewardType, except 3.
enum class RewardType {
    None,
    Coins,
    Lives,
    SeasonPassCurrency,
    Rockets,
    InfiniteRockets,
    Bombs,
    InfiniteBombs,
    DiscoBalls,
    InfiniteDiscoBalls,
    Hammers,
    HorizontalSweepers,
    VerticalSweepers,
    Shufflers,
    x2Multiplier,
    GreenCash,
    IdleSkin,
    Custom,
    ExtraMaxLives,
    Currency_3,
    InfiniteLives,
    Keys,
    BonusScore,
};

// One reward of a chest, a mission or an advert break. PKXGiveReward pays it.
struct PKXReward {
    RECORD(PKXReward)

    Snorb::RewardType RewardType = Snorb::RewardType::None;
    int Amount = 0; // minutes, for the kinds that last a time
    std::string CustomReward;

    bool operator==(const PKXReward&) const = default;
};

// The id of a custom reward is a word for a currency ("Key", "Ticket", "EventBonus", "SeasonToken", "SquadPoint"), or
// names one thing: "Background-ID", "Sticker-ID", "Snorbels-NAME", "Chest-ID".
class EventRewardParameterExtensions {
public:
    using Rewards = std::vector<EventRewardParameter>;

    // Stickers, backgrounds and keys are of use in the feed alone, tokens in a season: where a table gives them, it also
    // says what a child gets instead.
    static const Rewards& ForThisPlayer(const Rewards& rewards, const Rewards& withoutFeed);
    static bool SuitsAChild(const Rewards& rewards, const Rewards& withoutFeed);
    static bool IsBackgroundReward(const EventRewardParameter& reward) { return Names(reward, "Background"); }
    static bool IsStickerReward(const EventRewardParameter& reward) { return Names(reward, "Sticker"); }
    static bool IsSnorbelsReward(const EventRewardParameter& reward) { return Names(reward, "Snorbels"); }
    static bool IsChestReward(const EventRewardParameter& reward) { return Names(reward, "Chest"); }
    // The id without the word for its kind.
    static std::string CleanCustomId(const EventRewardParameter& reward);

private:
    static bool Names(const EventRewardParameter& reward, std::string_view word);
};

}
