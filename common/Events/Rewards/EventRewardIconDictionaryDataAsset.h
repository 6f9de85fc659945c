#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "common/Rewards/GachaBoxes.h"
#include "engine/Assets/Asset.h"
#include "engine/Localisation/LocalisedText.h"

namespace Common {

class BaseEventRewardIcon;

struct EventRewardIconParameter {
    RECORD(EventRewardIconParameter)
    EventRewardType RewardType = EventRewardType::Coins;
    std::string CustomReward;
    Ref<BaseEventRewardIcon> RewardIconTemplate;
    LocalisedText RewardName; // with a place for the quantity

    std::string GetRewardName(const EventRewardParameter& reward, std::vector<TextArgument> args) const;
};

struct ChestEventRewardIconParameter {
    RECORD(ChestEventRewardIconParameter)
    ChestRewardType ChestType = ChestRewardType::None;
    Ref<BaseEventRewardIcon> ChestIconTemplate;
    LocalisedText ChestName;
};

// The icon and the name of every reward and every chest. Most callers want BaseEventRewardIcon::Create.
class EventRewardIconDictionaryDataAsset : public DataAsset {
    DESCRIBED(EventRewardIconDictionaryDataAsset, DataAsset)

public:
    // The event manager's, or without one the packaged table.
    static const EventRewardIconDictionaryDataAsset* Current();

    // None for a reward without an entry. A custom reward's id must match exactly, up to a hyphen: "Sticker"
    // is the entry of every "Sticker-ID".
    const EventRewardIconParameter* GetRewardIconParameter(const EventRewardParameter& reward) const;
    const ChestEventRewardIconParameter* GetChestIconParameter(ChestRewardType type) const;

    std::string Validate() const;

protected:
    void OnLoaded() override;

private:
    std::string Mistakes() const;

    std::vector<EventRewardIconParameter> _rewardIconDictionary;
    std::vector<ChestEventRewardIconParameter> _chestRewardIconDictionary;
};

}
