#pragma once
#include "app/Seasons/Widgets/SeasonView.h"
#include "engine/UI/TemplateList.h"

namespace Common {
class CoinsHUDView;
struct EventRewardParameter;
}

namespace Engine {
class Button;
class Canvas;
class Image;
class ScrollView;
class Text;
}

namespace Snorb {

class CashHUDView;
class InventoryService;
class ResourceService;
class SeasonPassBonusChestView;
class SeasonPassPictures;
class SeasonPassProgressService;
class SeasonPassService;
class SeasonRewardGroup;

// The page of the season pass: its steps from top to bottom, free rewards on the left and premium ones on the right.
// It holds no rules, and follows every change whether it is shown or not. Template: Seasons/Pass/Page.
class SeasonPassView : public SeasonView {
    DESCRIBED(SeasonPassView, SeasonView)
public:
    std::string SeasonPassId() const; // empty without a season
    Canvas& SeasonPassCanvas() const;
    bool IsVisible() const;

    void Initialize() { Refresh(); }
    // At the first step that waits to be claimed, or is being worked toward.
    void ShowSeasonPass();
    // Where it was left.
    void OpenSeasonPass();
    void CloseSeasonPass();

    void OpenSeasonPassPurchaseModal();
    void CloseSeasonPassPurchaseModal() { _purchaseModal->SetActive(false); }
    void PurchaseSeasonPassVip();

    // Where a claimed reward flies.
    SceneObject* TargetOf(const EventRewardParameter& reward) const;

protected:
    void OnStarted() override;
    void OnFrame() override;
    void ShowSeason(const Season& season) override;

private:
    void PopulateSeasonPassRewards(int seasonId);
    void ShowBonusChest(int seasonId);

    Ref<SceneObject> _rewardContainer, _rewardTarget, _tokenTarget, _purchaseVipButton, _activeVipIndicator,
        _purchaseModal;
    Ref<CoinsHUDView> _coins;
    Ref<CashHUDView> _cash;
    Ref<Button> _purchaseButton;
    Ref<Text> _pointsText;
    std::vector<Ref<Image>> _headerCharacterImages;
    Ref<ScrollView> _scrollView;
    Ref<SeasonRewardGroup> _rewardGroupTemplate;
    Ref<SeasonPassBonusChestView> _bonusChestTemplate;
    bool _showBonusChest = true;

    InventoryService* _inventoryService = nullptr;
    ResourceService* _resourceService = nullptr;
    SeasonPassService* _seasonPassService = nullptr;
    SeasonPassProgressService* _seasonPassProgressService = nullptr;
    SeasonPassPictures* _pictures = nullptr;

    TemplateList<SeasonRewardGroup> _steps;
    Ref<SeasonPassBonusChestView> _bonusChest;
    Ref<SceneObject> _scrollTarget;
};

}
