/*
 * Runs the settings menu that unfolds from a gear button during a level. Init must come first, as
 * it stores the gear and connects the toggles; SetUp then binds the gear's click, lays out the
 * buttons and makes the menu available, and may be repeated. Opening starts the animator and, if
 * code animation is on, a staggered flight of the buttons. Closing ends only when the animator
 * reaches REST, and _isClosing blocks opening and a second close until then.
 */
#include "common/LevelMenu/InGameSettingsMenuController.h"

#include "common/Flights/BezierCurve.h"
#include "common/LevelMenu/QuitPanelController.h"
#include "common/Progression/WinStreakManager.h"
#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/Toggle.h"
#include "engine/View/Camera.h"

namespace Common {

using ButtonType = InGameSettingsMenuController::SettingsButtonType;

// ---- making it

void InGameSettingsMenuController::Init(Camera* camera, int sortingOrder, SceneObject* gear) {
    if (camera != nullptr) {
        _canvas->SetKind(CanvasKind::Camera);
        _canvas->SetWorldCamera(camera);
    }
    _canvas->SetSortingOrder(sortingOrder);
    _gear = gear;
    // Without a gear nothing further is connected, neither the sound toggles nor the REST
    // listener.
    if (gear == nullptr) return Log::Error("The in-game settings rectangle is missing.");
    SetAvailable(false); // until SetUp, for the back key too

    const SoundManager& sounds = *SoundManager::Instance();
    SetUpToggle(ButtonType::SFX, sounds.IsSoundEffectsOn(), &Self::OnSfxToggleChanged);
    SetUpToggle(ButtonType::MUSIC, sounds.IsMusicOn(), &Self::OnMusicToggleChanged);
    if (Find(ButtonType::QUIT) == nullptr) Log::Error("Missing In-Menu Quit Button");
    if (Find(ButtonType::SETTINGS) == nullptr) Log::Error("Missing In-Menu Settings Button");

    _buttonsParent->SetActive(true);
    HideQuitPanels();
    _animator->GetComponent<AnimatorStateHandler>()->AddListener(int(AnimationState::REST), this,
                                                                 &Self::OnRest);
}

SceneObject* InGameSettingsMenuController::Find(SettingsButtonType type) const {
    for (const SettingsButton& button : _settingsButtons) {
        // The first match wins, and its rectangle may itself be null.
        if (button.SettingsButtonType == type) return button.ButtonRect;
    }
    return nullptr;
}

void InGameSettingsMenuController::SetUpToggle(SettingsButtonType type, bool isSoundOn,
                                               void (Self::*onChanged)(bool)) {
    const SceneObject* button = Find(type);
    Toggle* toggle = button != nullptr ? button->GetComponent<Toggle>() : nullptr;
    if (toggle == nullptr) return;
    // The toggles are inverted: on means muted, so the two handlers negate the value as well. The
    // state is set before the handler is added, so this first setting does not reach the handler.
    toggle->SetOn(!isSoundOn);
    toggle->changed.Add(this, onChanged);
}

void InGameSettingsMenuController::SetUp(std::function<void()> quitCallback) {
    if (Find(ButtonType::SETTINGS) == nullptr) return Log::Error("Missing In-Menu Settings Button");
    // A retry sets it up again.
    Button* gear = _gear->GetComponent<Button>();
    // Removing first keeps a retry from binding the click twice.
    gear->click.Remove(this, &Self::OnOpenSettings);
    gear->click.Add(this, &Self::OnOpenSettings);
    SetAvailable(true);
    for (QuitPanelController* panel : {_quitPanelController.Get(), _quitPanelAlternateController.Get()}) {
        if (panel != nullptr) panel->Init(quitCallback);
    }
    LayOut();
}

// The first button covers the gear, the others stand in a column with it.
void InGameSettingsMenuController::LayOut() {
    // Without code animation the parent is only moved onto the gear, and _defaultPositions is
    // neither filled nor needed.
    if (!_doCodeSetupAndAnimations) return _buttonsParent->SetPosition(_gear->Position());
    _defaultPositions.clear();
    // The settings button should come first in the list: the others read its anchored position,
    // which is right only once it has been moved onto the gear.
    const UIRect* settings = Find(ButtonType::SETTINGS)->GetRect();
    for (size_t i = 0; i < _settingsButtons.size(); i++) {
        SceneObject& button = *_settingsButtons[i].ButtonRect;
        UIRect& rect = *button.GetRect();
        rect.SetSize(_gear->GetRect()->Size());
        if (_settingsButtons[i].SettingsButtonType == ButtonType::SETTINGS) {
            button.SetPosition(_gear->Position());
        } else {
            // Each button keeps its own x and takes its height from its index. With the settings
            // button at 50 and a spacing of -120, index 2 lands at 50 - 240 = -190.
            rect.SetAnchoredPosition(
                {rect.AnchoredPosition().x, settings->AnchoredPosition().y + _verticalSpacing * float(i)});
        }
        // One entry per button, the settings button included, so that Fly can use the same index
        // for both lists.
        _defaultPositions.push_back(button.Position());
    }
}

void InGameSettingsMenuController::SkinButtonBacking(SettingsButtonType type, const Sprite* sprite) {
    // Goes through the whole list, so every button of this type gets the sprite, not just the one
    // that Find returns.
    for (const SettingsButton& button : _settingsButtons) {
        if (button.SettingsButtonType != type || button.ButtonRect == nullptr) continue;
        if (Selectable* widget = button.ButtonRect->GetComponent<Selectable>()) widget->SetSprite(sprite);
    }
}

// ---- opening and closing

void InGameSettingsMenuController::HideQuitPanels() {
    for (QuitPanelController* panel : {_quitPanelController.Get(), _quitPanelAlternateController.Get()}) {
        if (panel != nullptr) panel->Owner().SetActive(false);
    }
}

void InGameSettingsMenuController::SetButtonsInteractable(bool interactable) {
    // The gear also obeys _isAvailable. A close that ends after the menu was made unavailable
    // therefore does not bring the gear back to life.
    _gear->GetComponent<Button>()->SetInteractable(interactable && _isAvailable);
    Find(ButtonType::SETTINGS)->GetComponent<Button>()->SetInteractable(interactable);
}

void InGameSettingsMenuController::SetAvailable(bool isAvailable) {
    // Set before closing, because the close finishes later in OnRest, which reads this flag
    // through SetButtonsInteractable.
    _isAvailable = isAvailable;
    if (!isAvailable) OnCloseSettings();
    if (_gear != nullptr) _gear->GetComponent<Button>()->SetInteractable(isAvailable);
}

void InGameSettingsMenuController::OnOpenSettings() {
    if (_isClosing || !_isAvailable) return;
    // Ends flights that are still under way, so that they don't move the buttons against the new
    // ones.
    StopAllRoutines();
    SetButtonsInteractable(false);
    _parent->SetActive(true);
    // OnClickQuit may have hidden the buttons and opened a panel, so both are put back to the
    // starting view.
    _buttonsParent->SetActive(true);
    HideQuitPanels();
    if (_onOpenSettings) _onOpenSettings();
    _animator->SetTrigger(NameOf(AnimationState::OPEN));
    // With no flight to wait for, touches return at once. Otherwise the last flight started by
    // FlyIn gives them back.
    if (!_doCodeSetupAndAnimations) return SetButtonsInteractable(true);
    StartRoutine(FlyIn());
}

void InGameSettingsMenuController::OnCloseSettings() {
    if (!IsOpen() || _isClosing) return;
    _isClosing = true;
    SetButtonsInteractable(false);
    for (QuitPanelController* panel : {_quitPanelController.Get(), _quitPanelAlternateController.Get()}) {
        if (panel != nullptr) panel->OnClose();
    }
    // Must come before the new flights. It also stops a FlyIn in progress, whose last flight would
    // otherwise turn the buttons on during the close.
    StopAllRoutines();
    if (_onCloseSettings) _onCloseSettings();
    if (_doCodeSetupAndAnimations) {
        // All fly out together, and none is marked as last, because OnRest turns the buttons on
        // again.
        for (size_t i = 0; i < _settingsButtons.size(); i++) StartRoutine(Fly(i, false, false));
    }
    _animator->SetTrigger(NameOf(AnimationState::CLOSE));
}

void InGameSettingsMenuController::OnRest() {
    if (!_isClosing) return; // the animator begins here
    // Gets the gear ready for the next opening, while the settings button goes out of sight with
    // its parent. Only after that does _isClosing allow a new opening.
    SetButtonsInteractable(true);
    _gear->SetLocalEulerAngles({});
    _parent->SetActive(false);
    _isClosing = false;
}

Routine InGameSettingsMenuController::FlyIn() {
    for (size_t i = 0; i < _settingsButtons.size(); i++) {
        // Flights overlap: each starts _animateInDelay after the one before, without waiting for
        // it to land. Of three buttons, index 2 is the last and restores touches.
        StartRoutine(Fly(i, true, i + 1 == _settingsButtons.size()));
        co_await Seconds(_animateInDelay);
    }
}

Routine InGameSettingsMenuController::Fly(size_t index, bool isIn, bool isLast) {
    if (_settingsButtons[index].SettingsButtonType != ButtonType::SETTINGS) {
        SceneObject& button = *_settingsButtons[index].ButtonRect;
        // The stored layout position is the outer end; the inner end has the same height but the x
        // of the settings button. Flying in goes from outer to inner, flying out the reverse.
        const Vector3 out = _defaultPositions[index];
        const Vector3 in(Find(ButtonType::SETTINGS)->Position().x, out.y, out.z);
        const Vector3 start = isIn ? out : in, end = isIn ? in : out;
        // The middle point lies beyond the column and bends the way past it, further for later
        // buttons: with _overShootDist 30, index 2 has it 60 below the column's x.
        const BezierCurve way(start, {in.x - _overShootDist * float(index), in.y, in.z}, end);
        // Time follows distance: 600 units at a speed of 1200 take 0.5 seconds. The lower bound
        // keeps the time above zero when a button already stands in the column.
        const float runTime = std::max((end - start).Length() / _moveSpeed, 0.001f);
        co_await Tween(runTime, Easing::Linear, [&](float t) { button.SetPosition(way.GetPosition(t)); });
    }
    // Outside the branch above, so that the settings button, which does not fly, can also be the
    // last one.
    if (isLast) SetButtonsInteractable(true);
}

// ---- its buttons

QuitPanelController* InGameSettingsMenuController::QuitPanel() const {
    WinStreakManager* streak = WinStreakManager::Instance();
    // The alternate panel needs a streak manager that asks for it and a panel set in the scene. If
    // either is lacking, the ordinary one is used.
    const bool useAlternate =
        streak != nullptr && streak->UseAlternateSystem() && _quitPanelAlternateController != nullptr;
    return useAlternate ? _quitPanelAlternateController : _quitPanelController;
}

void InGameSettingsMenuController::OnClickQuit() {
    // Hides only the buttons and leaves the menu open, so closing and reopening work as usual;
    // OnOpenSettings shows them again.
    _buttonsParent->SetActive(false);
    if (QuitPanelController* panel = QuitPanel()) panel->OnOpen();
}

void InGameSettingsMenuController::OnSfxToggleChanged(bool isOn) {
    SoundManager::Instance()->SetSoundTypeOnOff(SoundType::SoundEffect, !isOn);
}

void InGameSettingsMenuController::OnMusicToggleChanged(bool isOn) {
    SoundManager::Instance()->SetSoundTypeOnOff(SoundType::Music, !isOn);
}

DESCRIBE(InGameSettingsMenuController::SettingsButton) {
    Field<&Self::SettingsButtonType>();
    Field<&Self::ButtonRect>();
}
DESCRIBE(InGameSettingsMenuController) {
    Field<&Self::_canvas>();
    Field<&Self::_parent>();
    Field<&Self::_buttonsParent>();
    Field<&Self::_quitPanelController>();
    Field<&Self::_quitPanelAlternateController>();
    Field<&Self::_doCodeSetupAndAnimations>();
    Field<&Self::_settingsButtons>();
    Field<&Self::_verticalSpacing>();
    Field<&Self::_moveSpeed>();
    Field<&Self::_animateInDelay>();
    Field<&Self::_overShootDist>();
    Field<&Self::_animator>();
    Operation<&Self::OnCloseSettings>();
    Operation<&Self::OnClickQuit>();
}

}
