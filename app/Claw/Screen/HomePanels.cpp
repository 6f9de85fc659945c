#include "app/Claw/Screen/ClawMachineOverlay.h"
#include "app/Rewards/PKXStarRewardItemUI.h"
#include "common/GameModes/GameModeSettings.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Progression/InGameStats.h"
#include "common/WinStreak/WinStreakCTAButton.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "match3/GameMode/Match3GameSettings.h"
#include "player/Claw/PluskModeService.h"
#include "player/Claw/ProgressService.h"
#include "player/Save/PKXProgressionHandler.h"

// The three panels below the claw machine. Only content names them.
namespace Snorb {

// Gives way while the claw is at work.
class HomePanel : public Component {
    DESCRIBED(HomePanel, Component)
protected:
    void OnStarted() override {
        ClawMachineService::OnStateChanged().Add(*this, [this](const StateChangeArgs&) { Refresh(); });
        Refresh();
    }
    void Refresh() {
        const ClawMachineState state = _clawMachine->State();
        if (state == ClawMachineState::PendingPull) return; // it fades with its page
        SetVisible(ClawMachineStateExtensions::LevelButtonVisible(state));
    }
    virtual void SetVisible(bool visible) = 0;

    ClawMachineService* _clawMachine = nullptr;
};

// The level button with the stars towards the next pull. After a won level it waits for the star, fills its bar, and
// only then lets the claw offer its pull.
class LevelButtonController : public HomePanel {
    DESCRIBED(LevelButtonController, HomePanel)
protected:
    void OnStarted() override {
        _waitingForStarAnimation = StoredStarsAmount() > 0;
        PKXStarRewardItemUI::OnStarRewardInitialized().Add(*this,
                                                           [this] { _waitingForStarAnimation = true; });
        PKXStarRewardItemUI::OnStarRewardComplete().Add(
            *this, [this] { UpdateStarsBar(UnusedStars(), TargetStars()); });
        UpdateStarsInstant(std::max(UnusedStars() - StoredStarsAmount(), 0), TargetStars());
        HomePanel::OnStarted();
    }

    void SetVisible(bool visible) override {
        if (visible && !_waitingForStarAnimation) UpdateStarsInstant(UnusedStars(), TargetStars());
        _levelButton->Owner().SetActive(visible);
    }

    // Looked at in every step, so that the hand-off holds in whichever order star, bar and events end.
    void OnFrame() override {
        // The menu is past the stars, and none has come.
        if (_waitingForStarAnimation && ClawMachineService::EventScoreUpdated() && !_fill.IsRunning())
            UpdateStarsBar(UnusedStars(), TargetStars());
        // The pull that a level has paid for comes before the next one.
        const bool isOffered = ClawMachineOverlay::CurrentState() == ClawMachineState::StarAnimations;
        const bool isPullNext =
            isOffered || (MainMenuMetaController::IsLastLevelPending() && _clawMachine->IsPullComing());
        _levelButton->SetInteractable(!_waitingForStarAnimation && !isPullNext);
        if (!_waitingForStarAnimation && isOffered && PopupManager::Instance()->IsTurnOfPull())
            _clawMachine->StarAnimationsComplete();
    }

private:
    static constexpr float StarBarWidth = 300, StarBarLerpTime = 1;

    // Earned by the last level, and still to fly in.
    static int StoredStarsAmount() {
        return InGameStats::Instance()->StatsCache().Get<int>(
            PluskModeService::IsPluskModeActive() ? "NUM_BLUE_STARS" : "NUM_STARS");
    }
    int TargetStars() const {
        return PluskModeService::IsPluskModeActive() ? PluskModeService::PluskModeRewardStarRequirement
                                                     : _clawMachine->StarsForNextPull();
    }
    int UnusedStars() const {
        return PluskModeService::IsPluskModeActive() ? _pluskMode->UnusedStars() : _progress->UnusedStars();
    }

    static float HiddenWidth(int current, int max) {
        return StarBarWidth * (1 - Clamp01(float(current) / float(max)));
    }
    void HideOfFill(float width) { _starBarFill->GetRect()->SetOffsetMax({-width, 0}); }
    // Between the last area and the last level there is nothing to save stars for: the first blue one is next.
    static int Shown(int max) { return max > 0 ? max : PluskModeService::PluskModeRewardStarRequirement; }

    void UpdateStarsInstant(int current, int max) {
        _starsText->SetText(Format("{0}/{1}", current, Shown(max)));
        HideOfFill(HiddenWidth(current, Shown(max)));
    }
    void UpdateStarsBar(int current, int max) {
        _starsText->SetText(Format("{0}/{1}", current, Shown(max)));
        _fill.Stop();
        _fill = StartRoutine(StarBarProgressLerp(HiddenWidth(current, Shown(max))));
    }
    Routine StarBarProgressLerp(float to) {
        const float from = -_starBarFill->GetRect()->OffsetMax().x;
        co_await Tween(StarBarLerpTime, Easing::Out, [&](float t) { HideOfFill(Lerp(from, to, t)); });
        _waitingForStarAnimation = false;
    }

    Ref<Button> _levelButton;
    Ref<Text> _starsText;
    Ref<SceneObject> _starBarFill;
    ProgressService* _progress = nullptr;
    PluskModeService* _pluskMode = nullptr;
    bool _waitingForStarAnimation = false;
    RoutineHandle _fill;
};

// The panel itself follows the lives' timer (Hud/Lives).
class LivesPanelController : public HomePanel {
    DESCRIBED(LivesPanelController, HomePanel)
protected:
    void SetVisible(bool visible) override { _livesPanel->SetActive(visible); }

private:
    Ref<SceneObject> _livesPanel;
};

// The win streak: locked, on its way, or at its height. It follows its flame.
class WinStreakPanelController : public HomePanel {
    DESCRIBED(WinStreakPanelController, HomePanel)
protected:
    void SetVisible(bool visible) override {
        PKXProgressionHandler& player = *PKXProgressionHandler::Instance();
        const bool isLocked = player.IsBonusWinStreakLocked(false);
        _step = _flame->ShownStep();
        const int streak = isLocked ? 0 : _step;
        const bool isAtHeight = streak >= WinStreakCTAButton::TopStep;
        _button->SetActive(visible);
        _activeMultiplierOverlay->SetActive(isAtHeight);
        _rays->SetActive(isAtHeight);
        _background->SetActive(!isAtHeight);
        _winStreakLocked->SetActive(isLocked);
        _winStreakPanel->SetActive(!isLocked && !isAtHeight);
        _winStreakUnlockLevelText->SetArguments(
            {GameModeSettings::GetSettings<Match3GameSettings>("Match3")->MinWinStreakLevel + 1});
        _winStreakAmountText->SetText(Format("{0}/{1}", streak, WinStreakCTAButton::TopStep));
        for (int i = 0; SceneObject * marker : _streakMarkers) marker->SetActive(!isAtHeight && i++ < streak);
    }
    void OnFrame() override {
        if (_flame->ShownStep() != _step) Refresh();
    }

private:
    Ref<WinStreakCTAButton> _flame;
    int _step = 0;
    Ref<SceneObject> _button, _winStreakPanel, _winStreakLocked, _activeMultiplierOverlay, _rays, _background;
    Ref<Text> _winStreakAmountText, _winStreakUnlockLevelText;
    std::vector<Ref<SceneObject>> _streakMarkers;
};

DESCRIBE(HomePanel) {
    Inject(&Self::_clawMachine);
}

DESCRIBE(LevelButtonController) {
    Inject(&Self::_progress, &Self::_pluskMode);
    Field<&Self::_levelButton>("levelButton");
    Field<&Self::_starsText>("starsText");
    Field<&Self::_starBarFill>("starBarFill");
}

DESCRIBE(LivesPanelController) {
    Field<&Self::_livesPanel>("livesPanel");
}

DESCRIBE(WinStreakPanelController) {
    Field<&Self::_flame>("flame");
    Field<&Self::_button>("button");
    Field<&Self::_winStreakPanel>("winStreakPanel");
    Field<&Self::_winStreakLocked>("winStreakLocked");
    Field<&Self::_activeMultiplierOverlay>("activeMultiplierOverlay");
    Field<&Self::_rays>("rays");
    Field<&Self::_background>("background");
    Field<&Self::_winStreakAmountText>("winStreakAmountText");
    Field<&Self::_winStreakUnlockLevelText>("winStreakUnlockLevelText");
    Field<&Self::_streakMarkers>("streakMarkers");
}

}
