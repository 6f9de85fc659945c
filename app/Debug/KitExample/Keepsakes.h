#pragma once
#include "common/Rewards/Views/RewardIcon.h"
#include "common/Spare/ChestDialog/ChestAnimation.h"
#include "common/Spare/Collection/CollectionDialogs.h"
#include "common/Spare/Collection/CollectionManager.h"
#include "common/Spare/Collection/CollectionSection.h"
#include "common/Spare/Collection/ItemDialogs.h"
#include "common/Spare/Collection/ItemViews.h"

// The least that a game brings to use the collection and gacha kits, which this game does not: a kind of item, a
// price, a manager and a few views. Showcases and tests play it; its content is templates/KitExample.

namespace Snorb {

class KeepsakeReward : public NonChestReward {
    DESCRIBED(KeepsakeReward, NonChestReward)
public:
    std::string Name; // of a Snorbel, whose picture it has
    int Upgrades = 1;

    int Owned() const;
    std::string Picture() const { return "Snorbels/" + Name; }

    std::optional<EventRewardParameter> GetEventRewardParameter() const override { return std::nullopt; }
    std::string GetName() const override { return Name; }
    bool IsCollected() const override { return Owned() > 0; }
    bool IsFulyUpgraded() const override { return Owned() >= Upgrades; }
    bool IsPurchasable() const override { return !IsFulyUpgraded(); }
    int GetMaxUpgradeCount() const override { return Upgrades; }

protected:
    void GrantTo(ProgressionHandler&, const Grant&) const override;
    bool SameAsInternal(const Reward& other) const override { return Name == other.GetName(); }
};

class CoinPrice : public CurrencyRewardSource {
    DESCRIBED(CoinPrice, CurrencyRewardSource)
public:
    RewardSourcePtr Clone() const override;
    bool CanAfford() const override;
    void Spend() const override;
    const Sprite* GetIcon() const override;
    std::string GetCantAffordText() const override;
    CurrencyType GetCurrencyType() const override { return CurrencyType::CURRENCY_1; }
};

class KeepsakeManager : public CollectionManager {
    DESCRIBED(KeepsakeManager, CollectionManager)
public:
    // Puts the example's collections and box into the remote configuration, and its managers into the scene.
    static void Install();

    bool ShouldUseTooltip(const RewardSource* source) const override { return source == nullptr; }
    std::vector<Collection*> GetAllCollections() const override;
    SingleCollection* CreateDebugCollection(const std::string& collectionName,
                                            RewardSourcePtr source) override;
};

class KeepsakeIcon : public CollectionItemIcon {
    DESCRIBED(KeepsakeIcon, CollectionItemIcon)
public:
    std::string GetRewardType() const override { return "KeepsakeReward"; }
    void Init(const CollectionItem& item, std::string_view source) override;

protected:
    void OnFrame() override;

private:
    Ref<Image> _picture;
};

class KeepsakeRewardIcon : public RewardIcon {
    DESCRIBED(KeepsakeRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override { return KeepsakeReward::StaticType; }

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    Ref<Image> _picture;
};

class KeepsakeInfoDialog : public CollectionItemInfoDialog {
    DESCRIBED(KeepsakeInfoDialog, CollectionItemInfoDialog)
public:
    bool IsForItem(const CollectionItem& item) const override;
    void Show(const CollectionItem& item, std::string_view rewardSource) override;
    void ShowCurrency(const std::vector<CurrencyType>&) override {}

private:
    Ref<Text> _title;
    Ref<Image> _picture;
    Ref<WhereToFindUI> _whereToFind;
    Ref<RewardSourceView> _source;
};

// Takes the place of the kit's dialog for one nested collection, and lays all its items out at once.
class KeepsakeShelfDialog : public CustomCollectionDialog {
    DESCRIBED(KeepsakeShelfDialog, CustomCollectionDialog)
public:
    bool IsForCollection(const Collection& collection) const override {
        return collection.GetCollectionID() == "shelf";
    }
    void Initialize(Collection& collection) override;

private:
    Ref<Text> _title;
    Ref<CollectionDisplay> _display;
};

// Shows a keepsake of a chest large and alone.
class KeepsakeReveal : public ChestCustomRewardView {
    DESCRIBED(KeepsakeReveal, ChestCustomRewardView)
public:
    void Show(std::shared_ptr<Reward> reward, std::function<void()> onComplete) override;
    void Hide() override { Owner().SetActive(false); }

private:
    Ref<Image> _picture;
    Ref<Text> _name;
    Ref<Button> _button;
};

}
