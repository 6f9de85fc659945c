#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/UI/TemplateList.h"
#include "player/Seasons/SeasonType.h"

// The dialogs at a season's beginning and end. At the end the rewards come first, then the tokens, and with them the
// next season. Nothing is remembered between them: wherever the game ends, the menu finds what is left to do.

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class ITutorials;
class InventoryService;
class ResourceService;
class SeasonPassPictures;
class SeasonPassProgressService;
class SeasonPassRewardItem;
class SeasonPassService;
class SeasonProgressService;
struct SeasonRewardDescription;

class SeasonPassIntroDialog : public BasePopupDialogController {
    DESCRIBED(SeasonPassIntroDialog, BasePopupDialogController)
public:
    static constexpr const char* SeasonPassTutorial = "TUTORIAL_SEASON_PASS";

    void OpenDialog() override;
    void UpdateSeasonCharacterImages(int seasonId);
    void CloseDialog() override;

private:
    std::vector<Ref<Image>> _seasonCharacterImages;
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonPassPictures* _pictures = nullptr;
    ITutorials* _tutorials = nullptr;
};

// Its countdown is a SeasonPassTimer.
class SeasonPassEndReminderDialog : public BasePopupDialogController {
    DESCRIBED(SeasonPassEndReminderDialog, BasePopupDialogController)
};

// Over each list of SeasonPassRewardDialog: one of four wordings.
class SeasonPassRewardHeader : public Component {
    DESCRIBED(SeasonPassRewardHeader, Component)
public:
    void Initialize(bool isClaimed, bool isVip);

private:
    Ref<SceneObject> _vipRewardsClaimed, _vipRewardsUnclaimed, _freeRewardsClaimed, _freeRewardsUnclaimed;
};

// Pays what was reached but not claimed. A player without the premium pass is first shown what that would add.
class SeasonPassRewardDialog : public BasePopupDialogController {
    DESCRIBED(SeasonPassRewardDialog, BasePopupDialogController)
public:
    void OpenDialog() override;
    // What the player gets as he is, and what the premium pass brings, or would bring.
    void PopulateSeasonPassRewards(bool isVipActive, bool isClaimed);
    void ToggleSeasonPassUpsellContainer(bool isVipActive);
    void Skip();
    void Continue();

protected:
    void OnCreated() override;

private:
    void ShowRewards(const std::vector<SeasonRewardDescription>& rewards,
                     TemplateList<SeasonPassRewardItem>& items, SeasonPassRewardHeader& header,
                     SceneObject& container);
    void OnVipPurchased();

    Ref<SceneObject> _freeRewardContainer, _vipRewardContainer, _tapToContinueContainer,
        _upsellButtonContainer, _purchaseButton;
    Ref<Text> _skipText;
    Ref<SeasonPassRewardHeader> _freeHeader, _vipHeader;
    Ref<SeasonPassRewardItem> _rewardItemTemplate;
    ResourceService* _resourceService = nullptr;
    SeasonPassService* _seasonPassService = nullptr;
    SeasonPassProgressService* _seasonPassProgressService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonPassPictures* _pictures = nullptr;

    TemplateList<SeasonPassRewardItem> _freeItems, _vipItems;
    bool _hasClaimedReward = false, _hasAnyUnclaimedFreeRewards = false;
};

// Turns the tokens that are left into green cash, and begins the next season. A premium pass that is paid for only now
// leads back to the rewards, which it has brought.
class SeasonPassTokenConversionDialog : public BasePopupDialogController {
    DESCRIBED(SeasonPassTokenConversionDialog, BasePopupDialogController)
public:
    void OpenDialog() override;
    void Initialize();
    void Collect() { ShowClaim(true); }
    void Claim();

protected:
    void OnCreated() override;

private:
    bool HasRewardsLeft() const;
    void OnVipPurchased();
    void ShowClaim(bool isShown);

    Ref<Text> _tokenAmountText, _cashAmountText, _claimCashAmountText;
    Ref<SceneObject> _collectPage, _claimPage;
    InventoryService* _inventoryService = nullptr;
    SeasonPassService* _seasonPassService = nullptr;
    SeasonPassProgressService* _seasonPassProgressService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
    bool _hasClaimedReward = false;
    int _cashAmount = 0;
};

}
