#pragma once
#include "engine/Container/Container.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Event.h"
#include "engine/Core/Math.h"
#include "player/Seasons/Season.h"

namespace Common {
struct EventRewardParameter;
}

namespace Snorb {

struct ChestRewardData;
class InventoryService;
class ResourceService;
class SeasonPassProgressService;
struct SeasonRewardDescription;

enum class SeasonPassRewardStatus {
    Locked,
    Unlocked, // the step that is being worked toward
    Claimable,
    Claimed,
};

struct SeasonPassRewardClaimedArgs {
    const SeasonRewardDescription* RewardDescription = nullptr; // none for a bonus chest
    const ChestRewardData* Chest = nullptr;                     // that of the reward, where it is one
};

// The rules of the monthly pass: the state of each reward, what a claim pays, the bonus chests, and the premium pass.
// Points and the premium pass are the inventory's, claims the progress service's.
class SeasonPassService : public Disposable {
public:
    using Track = SeasonPassRewardType;

    static constexpr const char* RemoteConfigProductKey = "SeasonPassProductId";
    static constexpr const char* RemoteConfigABTestKey = "SeasonPassTest";
    static constexpr const char* SeasonPassProductIdDefault = "season_pass";
    static constexpr int SeasonBonusChestRequirement = 20; // points
    static constexpr int SeasonPassExtraMaxLives = 3;

    SeasonPassService(InventoryService& inventory, ResourceService& resources,
                      SeasonPassProgressService& progress);
    void Dispose() override;

    static Event<const SeasonPassRewardClaimedArgs&>& OnRewardClaimed() { return _events->rewardClaimed; }
    static Event<>& OnSeasonPassVipPurchased() { return _events->vipPurchased; }
    static Event<>& OnSeasonPassVipExpired() { return _events->vipExpired; }

    static std::string SeasonPassProductId();
    int Currency() const;
    // The Snorbel of the premium track; empty where there is none.
    std::string GetSeasonChaseCharacterName(int seasonId) const;

    const SeasonRewardDescription* GetReward(int seasonId, Track rewardType, int rewardId) const;
    // The first step of both tracks is for everybody.
    SeasonPassRewardStatus GetStatus(int seasonId, Track rewardType, int rewardId) const;
    bool IsRewardClaimable(int seasonId, Track rewardType, int rewardId) const {
        return GetStatus(seasonId, rewardType, rewardId) == SeasonPassRewardStatus::Claimable;
    }
    bool HasRewardBeenClaimed(int seasonId, Track rewardType, int rewardId) const {
        return GetStatus(seasonId, rewardType, rewardId) == SeasonPassRewardStatus::Claimed;
    }
    bool ShowLockIcon(int seasonId, Track rewardType, int rewardId) const {
        return GetStatus(seasonId, rewardType, rewardId) == SeasonPassRewardStatus::Locked;
    }
    bool CanAffordReward(int seasonId, Track rewardType, int rewardId, bool isVipActive) const;

    // What is in the reward's chest; none for another kind of reward.
    const ChestRewardData* ChestOf(int seasonId, const SeasonRewardDescription& reward) const;
    // Pays it and shows nothing; the page claims through SeasonPassClaims.
    bool ClaimReward(int seasonId, Track rewardType, int rewardId);
    // With the bonus chests.
    void ClaimAllUnclaimedRewards(int seasonId);
    // For premium players. The page offers it only for points beyond the last step, and says where each reward flies; else
    // none does.
    void ClaimBonusChest(int seasonId,
                         const std::function<SceneObject*(const EventRewardParameter&)>& targetOf = {},
                         std::optional<Vector3> position = {});

    void PurchaseSeasonPassVip();
    // Takes the points and all claims, too.
    void ExpireSeasonPassVip();

    // Each pass that was paid for opens one season: the present one, or else the next that the player is in.
    void TakePayment();
    void OpenPaidSeason();
    // Whether the premium pass pays anything for what the player has reached.
    bool BringsRewards() const;

    void SendCurrencyEvent(int seasonId, const SeasonRewardDescription& reward, Track rewardType,
                           int rewardId) const;

private:
    void Pay(int seasonId, Track rewardType, const SeasonRewardDescription& reward,
             const ChestRewardData* chest);
    void PayChest(const ChestRewardData& chest, const std::string& step);

    void OnPointsChanged(const SeasonPassCurrencyChangedArgs& args);
    void ReportABTest(const SeasonRemoteConfigReadArgs&);

    struct Events {
        Event<const SeasonPassRewardClaimedArgs&> rewardClaimed;
        Event<> vipPurchased, vipExpired;
    };
    static inline AppStatic<Events> _events;

    InventoryService& _inventory;
    ResourceService& _resources;
    SeasonPassProgressService& _progress;
    std::string _currentABTestName;
};

}
