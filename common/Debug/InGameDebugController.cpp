/*
 * Moves two debug panels in and out and changes the player's progress in the current game mode.
 * OnStarted has to run first, since it reads the mode and its progress and notes where the panels
 * lie. The level buttons end in GoTo, which stores the new progress and then reloads the scene.
 * The count is of completed levels, so the level in play is one higher.
 */
#include "common/Debug/InGameDebugController.h"

#include "common/GameModes/GameModeInterface.h"
#include "common/GameModes/GameModeRuntimeManager.h"
#include "common/Loading/LoadLevelConfig.h"
#include "common/Loading/LoadingManager.h"
#include "common/Progression/ProgressionHandler.h"
#include "engine/Animation/Tween.h"
#include "engine/UI/Widgets/TextField.h"

#include <charconv>

namespace Common {

void InGameDebugController::OnStarted() {
    // Without a running mode the name stays empty, and the calls below are made with that.
    if (GameModeInterface* mode = GameModeRuntimeManager::PeekMode()) _activeGameMode = mode->GetGameName();
    _numLevelsCompleted = ProgressionHandler::Instance()->GetLevelsCompleted(_activeGameMode);
    _main = MakeDrawer(*_debugPanel, OFFSCREEN_DISTANCE);
    _levelSelect = MakeDrawer(*_levelSelectPanel, LEVEL_SELECT_OFFSCREEN_DISTANCE);
    // With 4 levels completed the field offers 5, the one in play.
    _levelSelectInput->SetText(std::to_string(_numLevelsCompleted + 1));
}

InGameDebugController::Drawer InGameDebugController::MakeDrawer(SceneObject& panel, float wayDown) {
    const Vector2 start = panel.GetRect()->AnchoredPosition();
    // The panel's place in the scene is taken as the hidden one. From a height of 100 and a way of
    // 250, the shown one is at -150.
    return {&panel, start, start - Vector2(0, wayDown)};
}

void InGameDebugController::Slide(Drawer& drawer, bool open) {
    if (drawer.panel == nullptr) return;
    // Set at once and not when the slide ends, so the next press already goes the other way.
    drawer.isOpen = open;
    const Vector2 from = open ? drawer.start : drawer.target, to = open ? drawer.target : drawer.start;
    StartRoutine(Tween(_slideTime, _uiInOutCurve, [panel = drawer.panel, from, to](float share) {
        // The routine holds its own reference and tests it at each step, as the panel may go
        // before the slide ends. The clamp keeps a curve that overshoots from carrying the panel
        // past its ends.
        if (panel != nullptr) panel->GetRect()->SetAnchoredPosition(from + (to - from) * Clamp01(share));
    }));
}

void InGameDebugController::AnimateDebugPanel() {
    _main.isOpen ? SlideOutUI() : SlideInUI();
}

void InGameDebugController::SlideOutUI() {
    Slide(_main, false);
    // OpenLevelSelect toggles, so without the check it would open a closed panel here.
    if (_levelSelect.isOpen) OpenLevelSelect();
}

void InGameDebugController::GoToPreviousLevel() {
    // With 4 completed, level 5 is in play: if it has a previous one, the count becomes 3 and
    // level 4 loads.
    if (LoadLevelConfig::HasPreviousLevel(_activeGameMode, _numLevelsCompleted + 1))
        GoTo(std::max(_numLevelsCompleted - 1, 0));
}

void InGameDebugController::GoToNextLevel() {
    if (LoadLevelConfig::HasNextLevel(_activeGameMode, _numLevelsCompleted + 1))
        GoTo(_numLevelsCompleted + 1);
}

void InGameDebugController::LoadLevel() {
    const std::string text = _levelSelectInput->GetText();
    int level = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), level);
    // The whole text has to be a number, so "12a" or an empty field does nothing, as does a level
    // that the mode lacks. Level 12 means 11 completed.
    if (error != std::errc() || end != text.data() + text.size() ||
        !LoadLevelConfig::HasLevel(_activeGameMode, level))
        return;
    GoTo(level - 1);
    // Called after GoTo, when the new progress is already set.
    ProgressionHandler::Instance()->CheckResetSuperDisco();
}

// The progress is set before the reload and may go down as well as up.
void InGameDebugController::GoTo(int levelsCompleted) {
    _numLevelsCompleted = levelsCompleted;
    ProgressionHandler::Instance()->SetLevelsCompleted(_activeGameMode, levelsCompleted);
    ReloadLevel();
}

void InGameDebugController::ReloadLevel() {
    LoadingManager* loading = LoadingManager::Instance();
    // The mode's name serves as the name of its scene.
    const std::string scene = _activeGameMode;
    // Nothing is reloaded while a load is under way, though GoTo has by then changed the progress.
    if (loading != nullptr && !loading->IsLoading()) loading->SwapScenes(scene, scene, scene, false);
}

void InGameDebugController::WinLevel() {
    // The mode is looked up at each press, and without one nothing happens.
    if (GameModeInterface* mode = GameModeRuntimeManager::PeekMode()) mode->EndGame(true);
}

void InGameDebugController::LoseLevel() {
    if (GameModeInterface* mode = GameModeRuntimeManager::PeekMode()) mode->EndGame(false);
}

DESCRIBE(InGameDebugController) {
    Field<&Self::_uiInOutCurve>();
    Field<&Self::_slideTime>();
    Field<&Self::_debugPanel>();
    Field<&Self::_levelSelectPanel>();
    Field<&Self::_levelSelectInput>();
    Operation<&Self::AnimateDebugPanel>();
    Operation<&Self::OpenLevelSelect>();
    Operation<&Self::GoToPreviousLevel>();
    Operation<&Self::GoToNextLevel>();
    Operation<&Self::ReloadLevel>();
    Operation<&Self::LoadLevel>();
    Operation<&Self::WinLevel>();
    Operation<&Self::LoseLevel>();
}

}
