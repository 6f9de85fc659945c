/*
 * Runs the popup of a lost level. SetUp lists the goals and fixes the level number that
 * CreateBoosterToggles hands on, so it must come first. Show with callbacks then notes the lives,
 * fills in the title, opens the dialog and adds the bottom panel, while the plain Show only
 * reopens what is already set up. The buttons reach the stored callbacks through overridable
 * handlers, and the display of lives is renewed every frame.
 */
#include "match3/Dialogs/TryAgainDialog.h"

#include "common/Items/BoosterToggle.h"
#include "common/Items/ItemShopPopup.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Animation/Animator.h"
#include "engine/Core/Describe.h"
#include "engine/Localisation/LocalisedText.h"
#include "engine/Scene/World.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "match3/Dialogs/EndGameBottomPanel.h"
#include "match3/Dialogs/LevelCanvas.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

// Exactly one of the two markers is on, and the remaining amount is filled in for a completed goal
// as well.
void TryAgainGoal::SetImage(const LevelGoalWithStatus& goal) {
    const Match3GameSettings& settings = GameModeBase::Instance()->GameSettings();
    _goalImage->SetSprite(settings.GetGoalSprite(goal.LevelGoal._goalType, goal.LevelGoal.ColorPieceType()));
    _goalCompletedMarker->SetActive(goal.Completed);
    _goalFailedMarker->SetActive(!goal.Completed);
    _remainingText->SetArguments({goal.Remaining});
}

void TryAgainDialog::OnCreated() {
    BasePopupDialogController::OnCreated();
    _tryAgainButton->click.Add(*this, [this] { OnTryAgain(); });
    _cancelButton->click.Add(*this, [this] { OnCancel(); });
}

void TryAgainDialog::OnStarted() {
    LevelCanvas::ShowInLevel(*_dialogCanvas);
}

// Lives can change while the dialog is open, and endless lives can run out, so the display is read
// afresh.
void TryAgainDialog::OnFrame() {
    ShowLives();
}

void TryAgainDialog::ShowLives() {
    ProgressionHandler& player = *ProgressionHandler::Instance();
    const bool areEndless = !player.HasInfiniteTimeExpired(Common::StatDescriptions::INFINITE_LIVES_END_TIME);
    _endlessLives->SetActive(areEndless);
    _livesLeft->SetActive(!areEndless);
    // LOST holds until the player has more lives than when the dialog was first shown: opened with
    // 3, it is on at 3 and goes off at 4. A level that was free never sets it.
    _lostLife->SetBool("LOST", !player.WasLevelFree() && player.GetNumLives() <= _livesAfterLoss);
    _livesLeftText->SetArguments({player.GetNumLives()});
}

void TryAgainDialog::OnDestroyed() {
    BasePopupDialogController::OnDestroyed();
    // The shop popup is made without a parent, so it does not go with the dialog's own objects and
    // has to be ended here.
    if (_boosterShopPopup != nullptr) _boosterShopPopup->Owner().Destroy();
}

void TryAgainDialog::SetUp(const std::string& gameMode,
                           const std::vector<LevelGoalWithStatus>& goalsWithStatus) {
    // Goals are added to the parent and none are cleared, so this is meant to run once for a
    // dialog.
    for (const LevelGoalWithStatus& goal : goalsWithStatus)
        Instantiate(*_goalTemplate, _goalsParent.Get())->SetImage(goal);
    _currLevel = GetCurrentLevel(gameMode);
}

std::vector<Ref<BoosterToggle>>
TryAgainDialog::CreateBoosterToggles(int numBoosters, const std::vector<BoosterOrPowerupInfo>& boosterInfos) {
    std::vector<Ref<BoosterToggle>> toggles;
    // Without a shop template there are no toggles at all, and the caller gets an empty list.
    if (_boosterShopTemplate == nullptr) return toggles;
    _boosterShopPopup = Instantiate(*_boosterShopTemplate);
    _boosterShopPopup->Init(boosterInfos);
    // All toggles are made before the first is set up, because each SetUp receives the whole list.
    for (int i = 0; i < numBoosters; i++)
        toggles.push_back(Instantiate(*_boosterToggleTemplate, _boosterToggleParent.Get()));
    for (int number = 1; BoosterToggle * toggle : toggles)
        toggle->SetUp(_currLevel, number++, boosterInfos, _mainPanelCanvasGroup, _boosterShopPopup, toggles);
    return toggles;
}

// The level being played is the one after those completed: 11 completed gives 12. A derived dialog
// may count in another way.
int TryAgainDialog::GetCurrentLevel(const std::string& gameMode) {
    return ProgressionHandler::Instance()->GetLevelsCompleted(gameMode) + 1;
}

void TryAgainDialog::Show(std::function<void()> tryAgainCallback, std::function<void()> cancelCallback) {
    _tryAgainCallback = std::move(tryAgainCallback);
    _cancelCallback = std::move(cancelCallback);
    // Taken before Show, whose ShowLives already compares with it. The plain Show leaves it alone,
    // so coming back from another dialog does not move the mark.
    _livesAfterLoss = ProgressionHandler::Instance()->GetNumLives();
    if (_levelText != nullptr) {
        const GameModeMatch3& mode = *GameModeMatch3::Instance();
        _levelText->SetText(mode.IsInRandomMode() ? _randomModeName : _levelPrefix);
        _levelText->SetArguments({mode.levelIndex()});
    }
    Show();
    SceneObject* panelParent =
        _endGameBottomPanelParent != nullptr ? _endGameBottomPanelParent.Get() : &Owner();
    EndGameBottomPanel::Show(_endGameBottomPanelTemplate, *panelParent, false, _mainDialogRect,
                             _useOffsetForDefaultWinStreakUI, _yOffsetWithAlternateWinStreakUI);
}

void TryAgainDialog::Show() {
    OpenDialog();
    // Sets the lives at once instead of leaving the old ones up until the next frame.
    ShowLives();
}

void TryAgainDialog::TryAgainAction() {
    // Calls a copy, so the function stays alive even if it replaces the stored callback or
    // destroys the dialog.
    if (const auto action = _tryAgainCallback) action();
}
void TryAgainDialog::CancelAction() {
    _tryAgainCallback = nullptr; // the choice is made
    if (const auto action = _cancelCallback) action();
}

DESCRIBE(TryAgainGoal) {
    Field<&Self::_goalFailedMarker>();
    Field<&Self::_goalCompletedMarker>();
    Field<&Self::_goalImage>();
    Field<&Self::_remainingText>();
}
DESCRIBE(TryAgainDialog) {
    Field<&Self::_tryAgainButton>();
    Field<&Self::_cancelButton>();
    Field<&Self::_levelText>();
    Field<&Self::_endlessLives>();
    Field<&Self::_livesLeft>();
    Field<&Self::_lostLife>();
    Field<&Self::_livesLeftText>();
    Field<&Self::_levelPrefix>();
    Field<&Self::_randomModeName>();
    Field<&Self::_goalTemplate>();
    Field<&Self::_goalsParent>();
    Field<&Self::_boosterToggleTemplate>();
    Field<&Self::_boosterToggleParent>();
    Field<&Self::_boosterShopTemplate>();
    Field<&Self::_mainPanelCanvasGroup>();
    Field<&Self::_endGameBottomPanelTemplate>();
    Field<&Self::_endGameBottomPanelParent>();
    Field<&Self::_mainDialogRect>();
    Field<&Self::_useOffsetForDefaultWinStreakUI>();
    Field<&Self::_yOffsetWithAlternateWinStreakUI>();
}

}
