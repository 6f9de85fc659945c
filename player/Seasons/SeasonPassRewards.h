#pragma once
#include "player/Rewards/ChestRewards.h"

namespace Engine {
struct Sprite;
}

namespace Snorb {

// One step of one track of a season pass.
struct SeasonRewardDescription {
    RECORD(SeasonRewardDescription)

    int Id = 0;
    Ref<Sprite> RewardSprite; // where it is not the reward's usual icon
    bool DisplayMultiplier = false;
    int CurrencyRequired = 0; // season-pass points
    Common::EventRewardParameter EventRewardParameter;

    // "x5" or "500"
    std::string Label() const;
    bool IsCustomReward() const { return EventRewardParameter.EventReward == EventRewardType::Custom; }
    bool IsBackgroundReward() const { return StartsWith("Background"); }
    bool IsStickerReward() const { return StartsWith("Sticker"); }
    bool IsCharacterReward() const { return StartsWith("Snorbels"); }
    bool IsChestReward() const { return StartsWith("Chest"); }
    bool IsUnlockReward() const { return IsBackgroundReward() || IsStickerReward() || IsCharacterReward(); }
    // For a background or a sticker the item's id, else the custom id as it is.
    std::string GetCustomRewardCleanId() const;

private:
    bool StartsWith(std::string_view word) const {
        return IsCustomReward() && EventRewardParameter.CustomReward.starts_with(word);
    }
};

// The pass of one theme.
class SeasonPassRewards : public BaseSheetDataContainer {
    DESCRIBED(SeasonPassRewards, BaseSheetDataContainer)
public:
    std::vector<SeasonRewardDescription> DefaultRewardDescriptions, VipRewardDescriptions;
    std::vector<EventRewardParameter> BonusChestRewards; // beyond the last step
    std::vector<ChestRewardData> SeasonPassChests;       // that its steps name

protected:
    void OnLoaded() override;
};

// The passes in the order of the season ids.
class SeasonPassRewardDataContainer : public DataAsset {
    DESCRIBED(SeasonPassRewardDataContainer, DataAsset)
public:
    int SeasonPassRewardConfigCount() const { return int(rewards.size()); }
    const SeasonPassRewards* GetSeasonPassRewards(int seasonId) const;

private:
    std::vector<Ref<SeasonPassRewards>> rewards;
};

struct SeasonClawBalanceData {
    RECORD(SeasonClawBalanceData)
    int spin = 1; // which pull, from 1
    int cost = 1; // in season tokens
};

// What the pulls of the season claw cost. Those beyond the table cost what its last does.
class SeasonClawBalanceDataContainer : public BaseSheetDataContainer {
    DESCRIBED(SeasonClawBalanceDataContainer, BaseSheetDataContainer)
public:
    std::vector<Snorb::SeasonClawBalanceData> SeasonClawBalanceData;

protected:
    void OnLoaded() override;
};

}
