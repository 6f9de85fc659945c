/*
 * Declares the one object through which the collection code reads and changes the player's record
 * and opens dialogs. Changes go in through the On... methods, which save, and come out through
 * look-ups that load the record on first use. Those look-ups are not const, because they may load
 * the record or add entries. What differs between games is left to the virtual methods.
 */
#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "common/Spare/Collection/Collection.h"
#include "common/Spare/Collection/CollectionData.h"
#include "engine/Tasks/Task.h"

namespace Common {

class ChestRewardDialog;
class CollectionItemIcon;
class CollectionItemIcons;
class CollectionItemInfoDialog;
class CollectionItemWhereToGetDialog;
class CollectionsInstructionDialog;
class CustomCollectionDialog;
class NestedCollectionsDialog;
class RewardListDialog;

// Keeps what the player has bought, claimed and seen of the collections, on the device alone, and opens the
// kit's dialogs. The game that uses the kit derives its own; app/Debug/KitExample shows how.
class CollectionManager : public SceneSingleton<CollectionManager> {
    DESCRIBED(CollectionManager, SceneSingleton<CollectionManager>)
public:
    static constexpr const char* SAVE_KEY = "ALL_COLLECTIONS_DATA";

    // Reward of the debug milestone, which CollectionConfig uses when a collection has no
    // milestone to give.
    RewardPtr DebugDefaultReward;
    std::shared_ptr<CurrencyRewardSource> DefaultCurrencyRewardSource;

    virtual bool ShouldUseTooltip(const RewardSource* source) const = 0;
    virtual std::vector<Collection*> GetAllCollections() const = 0; // that the page lists
    virtual SingleCollection* CreateDebugCollection(const std::string& collectionName,
                                                    RewardSourcePtr source) = 0;
    // Off unless a derived manager overrides it.
    virtual bool ShouldUseSecondarySources(const Collection& collection) const { return false; }

    // ---- the player's record; each change is saved at once
    void Initialize();
    void Save() const;
    // Completes at once without sending anything. CollectionSection awaits it after its cloud
    // save, so the claim flow already has a place for it.
    Task<void> SaveToRemote() const { co_return; }
    // The reference points into a vector and is invalidated when another collection's entry is
    // added.
    CollectionData& GetCollectionData(std::string_view collectionID);
    void OnItemPurchased(const RewardPtr& reward, std::string_view collectionID, std::string_view source);
    int GetPurchaseCount(const CollectionItem& item, std::string_view collectionID, std::string_view source);
    void OnCollectionRewardCollected(std::string_view collectionID);
    int GetRewardsCollected(std::string_view collectionID);
    bool AreCollectionRewardCollected(std::string_view collectionID, int rewardIndex) {
        // Rewards are claimed in order, so the count is enough: after one claim, index 0 is
        // collected and index 1 is not.
        return rewardIndex < GetRewardsCollected(collectionID);
    }
    void OnCollectionSeen(const Collection& collection);
    bool WasSeen(const Collection& collection);

    // ---- what is shown
    const CollectionItemIcon* GetIcon(const CollectionItemConfig& item) const; // a template, or none
    void ShowCollectionItemInfoDialog(const CollectionItem& item,
                                      const std::vector<CurrencyType>& visibleCurrencies,
                                      std::string_view rewardSource) const;
    void ShowInstructionsDialog() const;
    void ShowNestedCollectionDialog(NestedCollection& collection) const;
    void ShowWhereToGetDialog(const CollectionItem& item) const;
    void ShowRewardDialog(const RewardPtr& reward) const;
    void ShowRewardDialog(std::vector<RewardPtr> rewards) const;

protected:
    void OnFrame() override;

private:
    AllCollectionData& Data();

    // The references from here to _itemInfoDialog are templates, set through the description; only
    // _itemInfoDialog is checked for null before use.
    Ref<CollectionItemIcons> _icons;
    Ref<NestedCollectionsDialog> _nestedCollectionsDialog;
    Ref<CollectionItemWhereToGetDialog> _whereToGetDialog;
    Ref<RewardListDialog> _rewardDialog;
    Ref<ChestRewardDialog> _chestRewardDialog, _gachaRewardDialog;
    Ref<CollectionsInstructionDialog> _instructionsDialog;
    // Order matters: the first that accepts a collection is used.
    std::vector<Ref<CustomCollectionDialog>> _customCollectionDialogs;
    Ref<CollectionItemInfoDialog> _itemInfoDialog;

    // Reach it through Data(), since it is empty until the first load.
    AllCollectionData _allData;
    bool _initialized = false;
};

}
