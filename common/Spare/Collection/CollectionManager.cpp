/*
 * Holds the player's collection record in memory, writes the whole of it back after each recorded
 * purchase, claim or sighting, and creates dialogs from templates. Access to the record goes
 * through Data(), which loads it once, and then through GetCollectionData, which adds an entry for
 * an unknown id. The dialog methods share one pattern: instantiate a template, fill the copy, open
 * it. They leave the templates themselves unchanged.
 */
#include "common/Spare/Collection/CollectionManager.h"

#include "common/Events/Screens/EventDialogFactory.h"
#include "common/Spare/ChestDialog/ChestRewardDialog.h"
#include "common/Spare/ChestDialog/RewardListDialog.h"
#include "common/Spare/Collection/CollectionDialogs.h"
#include "common/Spare/Collection/ItemDialogs.h"
#include "common/Spare/Collection/ItemViews.h"
#include "common/Spare/Gacha/GachaReward.h"
#include "common/Values/Kept.h"
#include "common/Values/Sums.h"
#include "engine/Core/Describe.h"

namespace Common {

// ---- the player's record

JsonOptions AllCollectionData::KeptForm() {
    return SerializeJSON::CreateSettings(ProgressionHandler::GetJsonConverters());
}

void CollectionManager::OnFrame() {
    // Loads the record by the first frame even if nobody has asked for it; later calls only test a
    // flag.
    Data();
}

// Loaded on first use too: a change before the first frame must not overwrite what is saved.
AllCollectionData& CollectionManager::Data() {
    if (!_initialized) Initialize();
    return _allData;
}

void CollectionManager::Initialize() {
    // Set before the load, so that a call to Data() from within it could not start a second one.
    _initialized = true;
    _allData = Kept<AllCollectionData>(SAVE_KEY).Get();
}

void CollectionManager::Save() const {
    // Writes _allData as it stands, without loading it first. The callers here go through
    // GetCollectionData beforehand; a save before any load would replace the stored record with an
    // empty one.
    Kept<AllCollectionData>(SAVE_KEY).Set(_allData);
}

CollectionData& CollectionManager::GetCollectionData(std::string_view collectionID) {
    std::vector<CollectionData>& all = Data().AllData;
    const auto found = std::ranges::find(all, collectionID, &CollectionData::CollectionID);
    // The reference lasts only until another id is appended to the list, so use it at once rather
    // than keep it.
    return found != all.end() ? *found : all.emplace_back(CollectionData{std::string(collectionID)});
}

void CollectionManager::OnItemPurchased(const RewardPtr& reward, std::string_view collectionID,
                                        std::string_view source) {
    GetCollectionData(collectionID).OnRewardPurchased(reward, source);
    Save();
}

int CollectionManager::GetPurchaseCount(const CollectionItem& item, std::string_view collectionID,
                                        std::string_view source) {
    // A read can add empty entries for the collection, the reward and the source. They stay in
    // memory until the next change saves the whole record.
    return GetCollectionData(collectionID).GetCountData(item.Reward()).GetCount(source);
}

void CollectionManager::OnCollectionRewardCollected(std::string_view collectionID) {
    int& count = GetCollectionData(collectionID).CollectionRewardsClaimedCount;
    count = SaturatedSum(count, 1);
    Save();
}

int CollectionManager::GetRewardsCollected(std::string_view collectionID) {
    return GetCollectionData(collectionID).CollectionRewardsClaimedCount;
}

void CollectionManager::OnCollectionSeen(const Collection& collection) {
    // Saves on every call, even if the collection was already marked as seen.
    GetCollectionData(collection.GetCollectionID()).WasSeen = true;
    Save();
}

bool CollectionManager::WasSeen(const Collection& collection) {
    return GetCollectionData(collection.GetCollectionID()).WasSeen;
}

// ---- what is shown

const CollectionItemIcon* CollectionManager::GetIcon(const CollectionItemConfig& item) const {
    for (const CollectionItemIcon* icon : _icons->Icons) {
        // The first icon of the same reward type wins, so the order of Icons decides between
        // duplicates. The item must have a reward, as it is dereferenced here.
        if (icon->GetRewardType() == item.Reward->GetRewardType()) return icon;
    }
    return nullptr;
}

void CollectionManager::ShowCollectionItemInfoDialog(const CollectionItem& item,
                                                     const std::vector<CurrencyType>& visibleCurrencies,
                                                     std::string_view rewardSource) const {
    // The template itself is asked, so no dialog is created for an item that it does not handle.
    // The call then does nothing.
    if (_itemInfoDialog == nullptr || !_itemInfoDialog->IsForItem(item)) return;
    CollectionItemInfoDialog* dialog = Instantiate(*_itemInfoDialog);
    dialog->Show(item, rewardSource);
    dialog->ShowCurrency(visibleCurrencies);
    dialog->OpenDialog();
}

void CollectionManager::ShowInstructionsDialog() const {
    Instantiate(*_instructionsDialog)->OpenDialog();
}

void CollectionManager::ShowNestedCollectionDialog(NestedCollection& collection) const {
    for (const CustomCollectionDialog* source : _customCollectionDialogs) {
        // Custom dialogs are tried in list order and the first that accepts the collection is
        // used. The kit's own dialog below opens only if all decline.
        if (!source->IsForCollection(collection)) continue;
        CustomCollectionDialog* dialog = Instantiate(*source);
        dialog->Initialize(collection);
        return dialog->OpenDialog();
    }
    NestedCollectionsDialog* dialog = Instantiate(*_nestedCollectionsDialog);
    dialog->Show(collection);
    dialog->OpenDialog();
}

void CollectionManager::ShowWhereToGetDialog(const CollectionItem& item) const {
    CollectionItemWhereToGetDialog* dialog = Instantiate(*_whereToGetDialog);
    dialog->Show(item);
    dialog->OpenDialog();
}

void CollectionManager::ShowRewardDialog(const RewardPtr& reward) const {
    const bool isGacha = As<GachaReward>(reward.get()) != nullptr;
    // Rewards that are neither gacha nor chest go to the list overload, as a list of one.
    if (!isGacha && As<ChestReward>(reward.get()) == nullptr) return ShowRewardDialog(std::vector{reward});
    // The gacha test decides first, so a reward that passed both tests would get the gacha dialog.
    ChestRewardDialog* dialog = Instantiate(isGacha ? *_gachaRewardDialog : *_chestRewardDialog);
    dialog->Initialize(reward);
    dialog->OpenDialog();
}

void CollectionManager::ShowRewardDialog(std::vector<RewardPtr> rewards) const {
    RewardListDialog* dialog = Instantiate(*_rewardDialog);
    // Without an event dialog factory the dialog gets default fly-to targets instead of those of
    // the current page.
    const EventDialogFactory* menu = EventDialogFactory::Instance();
    dialog->SetUpDialog_ExternalLoc({}, std::move(rewards), "",
                                    menu != nullptr ? menu->GetRewardFlyToInfosForCurrentPage()
                                                    : RewardFlyToInfos());
    dialog->OpenDialog();
    dialog->HideTitle();
}

DESCRIBE(CollectionManager) {
    Field<&Self::DebugDefaultReward>();
    Field<&Self::DefaultCurrencyRewardSource>();
    Field<&Self::_icons>();
    Field<&Self::_nestedCollectionsDialog>();
    Field<&Self::_whereToGetDialog>();
    Field<&Self::_rewardDialog>();
    Field<&Self::_chestRewardDialog>();
    Field<&Self::_gachaRewardDialog>();
    Field<&Self::_instructionsDialog>();
    Field<&Self::_customCollectionDialogs>();
    Field<&Self::_itemInfoDialog>();
}

}
