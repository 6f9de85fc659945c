#pragma once
#include "common/Lives/OutOfLivesDialogController.h"
#include "match3/Levels/LevelDifficulty.h"

namespace Common {
class BaseWinStreakProgressBarUI;
class BoosterShopPopup;
class BoosterToggle;
}
namespace Engine {
class CanvasGroup;
class Text;
}

namespace Snorb {

class EventBonusIconByIdSwapper;
class InventoryService;
class PromoService;
class LevelSelectGoal;
class LoadGameSceneButton;
class StageSelectButtonController;

// The last stop before a level: it shows the goals, the win streak once that counts, lets the player choose
// boosts, and launches the level. Nothing is spent before the launch is certain.
class StageSelectDialogController : public BasePopupDialogController {
    DESCRIBED(StageSelectDialogController, BasePopupDialogController)
public:
    void OpenDialog() override;
    void CloseDialog() override;
    void HideDialog() override;
    // The play button: a life, an advert that may be due, then the level.
    void TryLoadingGameMode();
    bool IsLaunching() const { return _isLaunching; }

private:
    // What the next level is.
    struct Level {
        int index = 0, moves = 0;
        LevelDifficulty difficulty = LevelDifficulty::NONE;
        bool isTutorial = false, isPluskMode = false;
    };

    void SetUpInfoPanel();
    void SetUpLevelDifficulty(LevelDifficulty levelDifficulty);
    BaseWinStreakProgressBarUI* StreakBar() const; // that of the player's system; none while it is locked
    void ShowStreakBar();
    void SetUpBoosts();
    void ShowEventBonus();
    void StartTutorial();
    void OpenOutOfLives();
    void SetLaunching(bool isLaunching);
    void OnInterstitialComplete();
    Routine Launch();
    void UseBoosts();
    void InitializeLevelAttempt() const;

    Ref<LoadGameSceneButton> _loadGameSceneButton;
    Ref<OutOfLivesDialogController> _outOfLivesDialog;
    Ref<SceneObject> _normalLevelInfoParent, _bonusLevelInfoParent, _hardLevelParent, _superHardLevelParent;
    Ref<SceneObject> _goalsParentRect, _infoPanelViewParent;
    Ref<LevelSelectGoal> _levelSelectGoalTemplate;
    Ref<BaseWinStreakProgressBarUI> _winStreakParent, _winStreakAlternateParent;
    Ref<SceneObject> _winStreakAlternateGoalsArea, _levelScreenRect, _boosterParent;
    float _yOffsetWithAlternateWinStreakUI = 0;
    Ref<CanvasGroup> _levelScreenCanvasGroup;
    Ref<BoosterShopPopup> _boosterShopTemplate, _boosterShopPopup;
    Ref<StageSelectButtonController> _levelButton;
    Ref<EventBonusIconByIdSwapper> _eventBonusIconByIdSwapper;
    Ref<Text> _eventBonusText;
    std::string _noAdsPromoConfigId = "Promo_NoAdsOffer";
    PromoService* _promoService = nullptr;
    InventoryService* _inventoryService = nullptr;

    std::vector<Ref<BoosterToggle>> _boosterToggles;
    std::optional<Level> _level;
    std::vector<Ref<LevelSelectGoal>> _goals;
    bool _isLaunching = false;
};

}
