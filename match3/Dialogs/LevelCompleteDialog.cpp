/*
 * Shows the dialog for a won level, with its title, stars, coins and the win streak panel below.
 * OpenDialog fills it in and starts with the usual celebration; ShowStreakMax may then replace
 * that with the one for a full streak, into which a multiplier flies. The flight runs as a routine
 * that ends in OnMultiplierLanded, and a click on either button runs the callback and closes the
 * dialog. Most of the parts are optional and are checked for null before use.
 */
#include "match3/Dialogs/LevelCompleteDialog.h"

#include "common/Flights/FlyToTargetUI.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Progression/InGameStats.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Sound/SoundManager.h"
#include "common/Widgets/CounterUI.h"
#include "common/WinStreak/WinStreakMultiplierUI.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "match3/Dialogs/EndGameBottomPanel.h"
#include "match3/Dialogs/LevelCanvas.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

void LevelCompleteDialog::OnCreated() {
    _instance.Replace(*this);
    BasePopupDialogController::OnCreated();
    // Both buttons do the same, and a dialog may lack either of them.
    for (Button* button : {_xButton.Get(), _continueButton.Get()}) {
        if (button != nullptr) button->click.Add(this, &LevelCompleteDialog::OnClick);
    }
    // Starts at scale 0, so the contents are not seen until something scales them up.
    if (_scaleOnAwake && _scaleableParent != nullptr) _scaleableParent->SetLocalScale(0);
}

void LevelCompleteDialog::OnStarted() {
    LevelCanvas::ShowInLevel(*_dialogCanvas);
}

void LevelCompleteDialog::OpenDialog(const std::string&) {
    SoundManager::TryPlay(_sfx);
    OpenDialog();
    ProgressionHandler& progression = *ProgressionHandler::Instance();
    if (_levelText != nullptr) {
        const GameModeMatch3* mode = GameModeMatch3::Instance();
        const bool isVariant =
            !GameModeRuntimeManager::Instance().GameModeVariant.empty() && _variantPrize != nullptr;
        // A variant goes before the random mode: its name and prize are shown even if the level is
        // also a random one.
        if (isVariant) {
            _levelText->SetText(_variantName);
            _variantPrize->Owner().SetActive(true);
            for (Image* prize : _prizeImages) prize->SetSprite(_variantPrize->GetSprite());
        } else if (mode->IsInRandomMode()) {
            _levelText->SetText(_randomModeName);
        } else {
            _levelText->SetText(_levelPrefix);
            // The prefix is a text with a place for the number, so the level is passed as an
            // argument rather than appended.
            _levelText->SetArguments({mode->levelIndex()});
        }
        // The last level already pays such a star.
        if (!isVariant && progression.IsInRandomMode(GameModeMatch3::GAME_MODE)) {
            // The progression is asked here, not the mode. After the last regular level it is
            // already in random mode, while the level just won was not, so the title still gives a
            // number but the stars have the new hue.
            for (Image* prize : _prizeImages) prize->SetHue(_randomModeStarHue);
        }
    }
    if (_coins != nullptr) _coins->SetNumber(progression.GetLevelReward().second, true);
    // Each opening begins with the default celebration; the one for a full streak appears only
    // through ShowStreakMax.
    if (_streakMax != nullptr) _streakMax->SetActive(false);
    if (_defaultCelebration != nullptr) _defaultCelebration->SetActive(true);
    ShowBottomPanel();
}

void LevelCompleteDialog::ShowBottomPanel() {
    // Without a parent of its own the panel goes under the dialog itself. The result is passed as
    // won, since this dialog is for a completed level.
    EndGameBottomPanel::Show(_endGameBottomPanelTemplate,
                             _endGameBottomPanelParent != nullptr ? *_endGameBottomPanelParent : Owner(),
                             true, _dialogTransform, _useOffsetForDefaultWinStreakUI,
                             _yOffsetWithAlternateWinStreakUI);
}

void LevelCompleteDialog::ShowStreakMax(SceneObject& flyingUIOrigin, float delaySeconds) {
    // Without the special celebration the default one stays.
    if (_streakMax == nullptr) return;
    _streakMax->SetActive(true);
    if (_streakMaxMultiplierFlyingUI != nullptr && _streakMaxMultiplier != nullptr) {
        // Hidden until the flying copy lands, or the multiplier would be seen twice.
        // OnMultiplierLanded shows it again, so each way out of the routine must reach that.
        _streakMaxMultiplier->Owner().SetActive(false);
        StartRoutine(FlyMultiplier(&flyingUIOrigin, delaySeconds));
    }
    if (_defaultCelebration != nullptr) _defaultCelebration->SetActive(false);
}

// The origin is held as a Ref, because it may be destroyed during the delay; the check after the
// wait relies on that.
Routine LevelCompleteDialog::FlyMultiplier(Ref<SceneObject> origin, float delaySeconds) {
    co_await Seconds(delaySeconds);
    // With nothing to fly from, the flight is left out and the multiplier appears at once.
    if (origin == nullptr) co_return OnMultiplierLanded();
    FlyToTargetUI* flyer = Instantiate(*_streakMaxMultiplierFlyingUI, &Owner());
    flyer->Owner().SetPosition(origin->Position());
    flyer->Owner().SetRotation(origin->Rotation());
    SceneObject& target = _streakMaxMultiplier->Owner();
    // The flyer is to end at the size at which the target is seen: a target 100 wide with a scale
    // of 0.5 gives 50. The scale along x is used for both sides, so it must be uniform.
    flyer->InitAndControlScale(&target, target.GetRect()->Size() * target.LocalScale().x);
    // The flight may outlast the dialog, so the callback holds a Ref and does nothing once the
    // dialog is gone.
    flyer->SetCompleteCallback([self = Ref(this)] {
        if (self != nullptr) self->OnMultiplierLanded();
    });
    flyer->StartAnimation();
}

void LevelCompleteDialog::OnMultiplierLanded() {
    _streakMaxMultiplier->Owner().SetActive(true);
    if (_streakMaxAnimator != nullptr) _streakMaxAnimator->SetTrigger(_streakMaxContentsTrigger);
}

void LevelCompleteDialog::OnClick() {
    // The callback may destroy this dialog, for example by leaving the scene, so the Ref is
    // checked before CloseDialog.
    const Ref<LevelCompleteDialog> self = this;
    // The callback is taken out before it runs, so a second click cannot run it again.
    if (const auto callback = std::exchange(_callback, nullptr)) callback();
    if (self != nullptr) CloseDialog();
}

DESCRIBE(LevelCompleteDialog) {
    Field<&Self::_xButton>();
    Field<&Self::_continueButton>();
    Field<&Self::_levelText>();
    Field<&Self::_levelPrefix>();
    Field<&Self::_variantName>();
    Field<&Self::_variantPrize>();
    Field<&Self::_prizeImages>();
    Field<&Self::_randomModeName>();
    Field<&Self::_randomModeStarHue>();
    Field<&Self::_coins>();
    Field<&Self::_scaleableParent>();
    Field<&Self::_scaleOnAwake>();
    Field<&Self::_sfx>();
    Field<&Self::_endGameBottomPanelTemplate>();
    Field<&Self::_endGameBottomPanelParent>();
    Field<&Self::_dialogTransform>();
    Field<&Self::_useOffsetForDefaultWinStreakUI>();
    Field<&Self::_yOffsetWithAlternateWinStreakUI>();
    Field<&Self::_streakMax>();
    Field<&Self::_defaultCelebration>();
    Field<&Self::_streakMaxMultiplierFlyingUI>();
    Field<&Self::_streakMaxMultiplier>();
    Field<&Self::_streakMaxAnimator>();
    Field<&Self::_streakMaxContentsTrigger>();
}

}
