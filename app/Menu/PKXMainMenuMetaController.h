#pragma once
#include "common/Menu/MainMenuMetaController.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

class BonusLevelService;
class CashHUDView;
class ClawMachineService;
class DailyMissionsService;
class ForcedPopups;

// The game's driver of the main menu. Before the kit's steps it reports the last level to missions and
// analytics; the level's coins fly in once more as green cash; the running event gets its bonus; and afterwards
// the popups that the player did not ask for take their turn.
class PKXMainMenuMetaController : public MainMenuMetaController {
    DESCRIBED(PKXMainMenuMetaController, MainMenuMetaController)
public:
    static constexpr float EventProgressAnimationDuration = 2.5f;

    // None outside the main menu.
    static PKXMainMenuMetaController* Instance();

    static Event<>& OnBonusLevelCleared() { return *_onBonusLevelCleared; }

    // It has come to rest for the first time, with nothing open.
    bool MainMenuLoaded() const;
    void DEBUG_TestPreRegConfig() {} // its window is tried out through the remote configuration

protected:
    void OnFrame() override;
    void OnStarted() override;
    void OnDestroyed() override;

    Routine OnSceneLoadUpdateUI() override;
    void UpdateHUDValuesToTotal() override;
    void UpdateHUDValuesToPreRewards() override;
    // The kit locks the menu for a welcome to the endless mode, which this game does without.
    Routine Update2_HandleRandomMode() override { co_return; }
    Routine Update3a_GiveStars() override;
    Routine Update3b_GiveCoins() override;
    Routine Update6_Events() override;
    Routine Update7_Events2() override;
    Routine Update10_Cleanup() override;

private:
    bool KeepsPlayerWaiting() const;
    static void EndLevelAttempt();
    void FlySeasonCurrency();

    static inline AppStatic<Event<>> _onBonusLevelCleared;

    Ref<CashHUDView> _cashHUDView;
    Ref<ForcedPopups> _forcedPopups;
    DailyMissionsService* _dailyMissionsService = nullptr;
    SignalBus* _signalBus = nullptr;
    BonusLevelService* _bonusLevelService = nullptr;
    ClawMachineService* _clawMachineService = nullptr;
    double _hurriedUntil = 0; // real seconds
};

}
