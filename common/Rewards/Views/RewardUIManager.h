#pragma once
#include "common/Rewards/GachaBoxes.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

class CoinRewardUIManager;
class RewardItemUI;
class RewardUIEarnedText;

// Makes earned things fly across the screen into their counters. Whoever gives something asks it for a flight
// by key: the key says which templates and which destinations. It belongs to its scene, and the latest one
// counts. It pays nothing out.
class RewardUIManager : public Component {
    DESCRIBED(RewardUIManager, Component)
public:
    enum class RewardType {
        NONE = 0,
        COIN = 1,
        STAR = 2,
        BOOST = 3,
        POWERUP = 4,
        CURRENCY_2 = 5,
        LIVES = 6,
        CURRENCY_3 = 7
    };

    struct FlyToUIRewardTypeInfo {
        RECORD(FlyToUIRewardTypeInfo)
        RewardUIManager::RewardType RewardType = RewardUIManager::RewardType::NONE;
        Ref<SceneObject> Template;    // with a motor, and with the item's own component
        Ref<SceneObject> Destination; // where it flies to
    };
    // For scenes and tables that give each type a picture.
    struct RewardTypeSpritePair {
        RECORD(RewardTypeSpritePair)
        RewardUIManager::RewardType RewardType = RewardUIManager::RewardType::NONE;
        Ref<Engine::Sprite> Sprite;
    };
    struct RewardTypeInfoWithKey {
        RECORD(RewardTypeInfoWithKey)
        std::string Key; // in any letter case
        std::vector<FlyToUIRewardTypeInfo> RewardTypeInfos;
    };
    struct CoinRewardManagerWithKey {
        RECORD(CoinRewardManagerWithKey)
        std::string Key;
        Ref<CoinRewardUIManager> ManagerTemplate;
        FlyToUIRewardTypeInfo CoinRewardUIInfo;
    };

    static RewardUIManager* Instance() { return _instance.Get(); }

    // All of it may be left out.
    struct Flight {
        int numKey = 0;                  // which boost or powerup
        std::optional<Vector3> position; // where it begins
        SceneObject* rewardParent = nullptr;
        std::function<void()> onComplete; // it has arrived
        bool ignoreSounds = false;
    };
    // The item that flies, for stars, boosts and powerups. Lives are endless ones, and their amount is
    // minutes.
    RewardItemUI* SpawnReward(std::string_view key, RewardType rewardType, int amount, Flight flight);
    bool HasReward(std::string_view key, RewardType rewardType) const;

    struct CoinFlight {
        std::function<void(int)> onCoinCollect; // for each coin, with its share
        std::function<void()> onComplete;
        std::optional<Vector3> position;
        SceneObject* rewardParent = nullptr;
        bool showText = false;              // "+50"
        SceneObject* destination = nullptr; // else that of the key
    };
    // None where the key has no coins, or only one burst at a time: then neither action is ever called.
    CoinRewardUIManager* SpawnCoinReward(std::string_view key, int amount, CoinFlight flight);
    // The same for content: coins of the empty key fly into the top bar's counter.
    void ShowCoins(int amount);

    // Whether coins and something else are on their way.
    bool HasActiveRewards() const;

    const GachaBoxComponentLibraryDataAsset* GachaBoxComponentLibrary() const {
        return _gachaBoxComponentLibrary;
    }
    const std::vector<GachaBoxComponents>* GetGachaBoxComponents(std::string_view setKey) const;
    const Sprite* GetGachaBoxVisual(std::string_view setKey, ChestRewardType chestType,
                                    GachaBoxVisualPieceType visualType) const;

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    const FlyToUIRewardTypeInfo* FindInfo(std::string_view key, RewardType rewardType) const;
    bool CanAddCoinManager(const std::string& key) const;
    void RemoveCoinManager(const std::string& key, const CoinRewardUIManager* manager);
    RewardUIEarnedText* ShowEarnedText(SceneObject* parent, Vector3 position, int amount, bool animate) const;

    static inline InstanceSlot<RewardUIManager> _instance;

    Ref<GachaBoxComponentLibraryDataAsset> _gachaBoxComponentLibrary;
    std::vector<RewardTypeInfoWithKey> _keyedRewardInfos;
    std::vector<CoinRewardManagerWithKey> _keyedCoinManagers;
    Ref<RewardUIEarnedText> _earnedTextTemplate;
    Ref<SceneObject> _activeFlyingRewardsParent, _defaultCoinParent;
    std::map<std::string, std::vector<Ref<CoinRewardUIManager>>> _runningCoinManagers;
};

}
