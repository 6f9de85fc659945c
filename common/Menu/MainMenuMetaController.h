#pragma once
#include "common/Rewards/Cargo.h"
#include "common/Singletons/InstanceSlot.h"

namespace Common {

class BasePopupDialogController;
class CoinsHUDView;
class ProfileHUDView;
class StarsHUDView;
class SuperDiscoBallEventIcon;
class UIFlourish;
class WinStreakCTAButton;

// Drives the main menu. Each time the menu comes up it walks through the same steps: the counters show what the
// player had before the last level, its stars and coins fly in, the live events take their share, the popups
// may open, and the level is forgotten. The player owns it all already: the steps only show it.
class MainMenuMetaController : public Component {
    DESCRIBED(MainMenuMetaController, Component)
public:
    enum class UIUpdateState {
        NONE,
        STARS,
        COINS,
        OTHER_REWARDS,
        TUTORIAL,
        EVENTS,
        EVENTS2,
        PLAYERSURVEY,
        SHOWPOPUPS,
        CLEANUP,
        DONE
    };

    // None outside the main menu.
    static MainMenuMetaController* Instance() { return _instance.Get(); }
    // The menu is up and has not yet forgotten the last level.
    static bool IsLastLevelPending() { return Instance() != nullptr && !Instance()->_isLevelForgotten; }

    UIUpdateState UpdateState() const { return _updateState; }
    bool IsUpdatingMainMenuMeta() const {
        return _updateState != UIUpdateState::NONE && _updateState != UIUpdateState::DONE;
    }

    // Lives, coins and stars as the player owns them, after a purchase or a refill.
    void OnIAPUpdateUI();
    // What the player owns, less what is still under way.
    virtual void UpdateHUDValuesToTotal();
    void UpdateCoinsText() { ShowCoins(false); }
    // So many have landed, or were spent.
    void AddToCoinText(int, bool animate = false) { ShowCoins(animate); }
    virtual void AddToStarText(int value, bool animate = false);
    void SpendStars(int cost);
    void ToggleCoinsHudViewCanvas(bool on);
    void UpdateProfileHUDView();
    void FlourishLevelButton();
    void FlourishIdleButton();
    // The menu's entry animation says so; a tutorial waits for it.
    void EnableUIIsAnimatingIn() { _uiIsAnimatingIn = true; }
    void DisableUIIsAnimatingIn() { _uiIsAnimatingIn = false; }
    virtual void CoinsCompleted() {} // a flight of coins has landed
    virtual void OnDebugUpdateUI() {}

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void OnStarted() override;
    void OnDestroyed() override;

    virtual Routine OnSceneLoadUpdateUI();
    virtual Routine Update1_HUDValues();
    virtual Routine Update2_HandleRandomMode();
    virtual Routine Update3_GiveLevelRewards();
    virtual Routine Update3a_GiveStars();
    virtual Routine Update3b_GiveCoins();
    virtual Routine Update4_GiveOtherRewards();
    virtual Routine Update5_ShowTutorial();
    virtual Routine Update6_Events();
    virtual Routine Update7_Events2();
    virtual Routine Update10_Cleanup();
    virtual bool HasRewardsToGive();
    virtual void UpdateHUDValuesToPreRewards();

    // What a game may add.
    virtual void StartEvents2() {}
    virtual bool AreEvents2Running() { return false; }
    virtual bool AreEvents2Initialized() { return false; }
    virtual void SetupForTutorials() { _tutorialToRun.clear(); }
    virtual void SetupTutorialListeners() {}
    virtual BasePopupDialogController* GetPlayerSurveyDialog() { return nullptr; }
    virtual bool ShouldShowPlayerSurvey() { return GetPlayerSurveyDialog() != nullptr; }
    virtual void TryShowPlayerSurvey() {}
    virtual void CheckLogInReminder() {}

    static int LevelStat(std::string_view key); // 0 where there is none
    // The stars before the last level, of so many now. The endless mode's are of another kind.
    static int StarsBeforeLevel(int total);
    Routine FlyStars(std::string key, int amount);
    // Says why, and gives the menu to the player, when the events can't be updated.
    bool ReportMissingManagers();

    Ref<CoinsHUDView> _coinsHUDView;
    Ref<StarsHUDView> _starsHUDView; // may be missing, like all below
    UIUpdateState _updateState = UIUpdateState::NONE;
    std::string _tutorialToRun;
    Cargo _levelReward; // until it flies

private:
    Routine RunStep();
    void QueuePlayerSurvey();
    void ShowCoins(bool animate);

    static inline InstanceSlot<MainMenuMetaController> _instance;

    Ref<ProfileHUDView> _profileHUDView;
    Ref<CoinsHUDView> _shopCoinsHUDView;
    Ref<SuperDiscoBallEventIcon> _superDiscoBallEventIcon;
    Ref<WinStreakCTAButton> _winStreakCTAButton;
    Ref<UIFlourish> _levelButtonFlourish, _idleButtonFlourish;
    bool _uiIsAnimatingIn = false, _isLevelForgotten = false;
};

}
