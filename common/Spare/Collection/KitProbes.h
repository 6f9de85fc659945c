#pragma once
#include "common/Debug/DebugComponents.h"
#include "common/Spare/Collection/CollectionConfig.h"

// Components with which a developer tries one piece of the collection and gacha kits in a scene. Each runs once
// when asked to.

namespace Common {

class ChestRewardDialog;
class RewardsBubble;

class DebugAddReward : public DebugRunnable {
    DESCRIBED(DebugAddReward, DebugRunnable)
    void Run() override;
    RewardPtr _reward;
};

// Writes a configuration and reads it back.
class DebugShowCollection : public DebugRunnable {
    DESCRIBED(DebugShowCollection, DebugRunnable)
    void Run() override;
    std::shared_ptr<CollectionConfig> _config;
};

class DebugTestSpeechBubble : public DebugRunnable {
    DESCRIBED(DebugTestSpeechBubble, DebugRunnable)
    void Run() override;
    std::vector<RewardPtr> _rewards;
    Ref<RewardsBubble> _bubble;
};

// Rolls a box and grants nothing.
class DebugTestGacha : public DebugRunnable {
    DESCRIBED(DebugTestGacha, DebugRunnable)
public:
    const std::vector<RewardPtr>& Rewards() const { return _rewards; }

private:
    void Run() override;
    std::string _gachaName;
    std::vector<RewardPtr> _rewards;
};

// Grants a chest or a box and presents it.
class DebugTestChestDialog : public DebugRunnable {
    DESCRIBED(DebugTestChestDialog, DebugRunnable)
    void Run() override;
    Ref<ChestRewardDialog> _dialogTemplate;
    RewardPtr _reward;
};
class DebugTestGachaDialog : public DebugTestChestDialog {
    DESCRIBED(DebugTestGachaDialog, DebugTestChestDialog)
};

class DebugShowRewardDialog : public DebugRunnable {
    DESCRIBED(DebugShowRewardDialog, DebugRunnable)
    void Run() override;
    RewardPtr Reward;
};

class DebusSerializeReward : public DebugRunnable {
    DESCRIBED(DebusSerializeReward, DebugRunnable)
    void Run() override;
    RewardPtr Reward;
};

}
