#pragma once
#include "app/Seasons/SeasonType.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/UI/TemplateList.h"

// The dialogs at a season's beginning and end. At the end the rewards come first, then the tokens, and with them the
// next season. Nothing is remembered between them: wherever the game ends, the menu finds what is left to do.

namespace Engine {
class Image;
class Text;
}

namespace Snorb {

class TutorialService;
class InventoryService;
class ResourceService;
class SeasonPassPictures;
class SeasonPassRewardItem;
class SeasonPassService;
class SeasonProgressService;

class SeasonPassIntroDialog : public BasePopupDialogController {
    DESCRIBED(SeasonPassIntroDialog, BasePopupDialogController)
public:
    static constexpr const char* SeasonPassTutorial = "TUTORIAL_SEASON_PASS";

    void OpenDialog() override;
    void UpdateSeasonCharacterImages(int seasonId);
    void Continue();

private:
    std::vector<Ref<Image>> _seasonCharacterImages;
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonPassPictures* _pictures = nullptr;
    TutorialService* _tutorialService = nullptr;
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
    void PopulateSeasonPassRewards(bool isVipActive, bool isClaimed);
    void ToggleSeasonPassUpsellContainer(bool isVipActive);
    void Skip();
    void Continue();

protected:
    void OnCreated() override;

private:
    // Those that can be claimed, or that the points would pay for with the premium pass. Answers how many.
    int InstantiateSeasonPassRewardItems(int seasonId, SeasonPassRewardType rewardType, bool showClaimable);
    void OnVipPurchased();

    Ref<SceneObject> _freeRewardContainer, _vipRewardContainer, _tapToContinueContainer,
        _upsellButtonContainer;
    Ref<SeasonPassRewardHeader> _freeHeader, _vipHeader;
    Ref<SeasonPassRewardItem> _rewardItemTemplate;
    ResourceService* _resourceService = nullptr;
    SeasonPassService* _seasonPassService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
    SeasonPassPictures* _pictures = nullptr;

    TemplateList<SeasonPassRewardItem> _freeItems, _vipItems;
    bool _hasClaimedReward = false, _hasAnyUnclaimedFreeRewards = false;
};

// Turns the tokens that are left into green cash. When that has landed it is paid, and the next season begins.
class SeasonPassTokenConversionDialog : public BasePopupDialogController {
    DESCRIBED(SeasonPassTokenConversionDialog, BasePopupDialogController)
public:
    void OpenDialog() override;
    void Initialize();
    void Collect() { ShowClaim(true); }
    void Claim();

private:
    void ShowClaim(bool isShown);

    Ref<Text> _tokenAmountText, _cashAmountText, _claimCashAmountText;
    Ref<SceneObject> _collectPage, _claimPage;
    InventoryService* _inventoryService = nullptr;
    SeasonProgressService* _seasonProgressService = nullptr;
    bool _hasClaimedReward = false;
    int _cashAmount = 0;
};

}
