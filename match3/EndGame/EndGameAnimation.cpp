/*
 * Plays a win or loss banner and calls back when it has ended. Both ways go through Show, which
 * raises a flag in the animator and listens for the state that closes that branch. OnDone then
 * passes the news on once, while ForceEnd drops the callback and destroys the banner.
 */
#include "match3/EndGame/EndGameAnimation.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Text.h"
#include "match3/Dialogs/LevelCanvas.h"

namespace Match3 {

void EndGameAnimation::OnStarted() {
    if (Canvas* canvas = GetComponent<Canvas>()) LevelCanvas::ShowInLevel(*canvas);
}

void EndGameAnimation::ShowWin(std::function<void()> callback) {
    // Started before the checks below, so the banner and its callback do not depend on the effect
    // or a camera.
    Show(AnimatorStates::SHOW_FANFARE, AnimatorStates::FANFARE_DONE, _winSound, std::move(callback));
    const Camera* camera = Camera::Main();
    if (_winEffect == nullptr || camera == nullptr) return;
    const Vector2 middle = camera->WorldView().Center();
    // Made without a parent, so that destroying the banner leaves it alone.
    Instantiate(*_winEffect, {.position = Vector3(middle.x, middle.y)});
}
void EndGameAnimation::ShowLoss(std::function<void()> callback) {
    Show(AnimatorStates::NO_MOVES_REMAINING, AnimatorStates::NO_MOVES_REMAINING_DONE, _lossSound,
         std::move(callback));
}

void EndGameAnimation::Show(AnimatorStates flag, AnimatorStates last, const std::string& sound,
                            std::function<void()> callback) {
    if (!sound.empty()) SoundManager::TryPlay(sound);
    _callback = std::move(callback);
    _animator->SetBool(NameOf(flag), true);
    _animatorStateHandler->AddListener(int(last), this, &EndGameAnimation::OnDone);
}

void EndGameAnimation::SetLossText(std::string text) {
    if (_loseText != nullptr) _loseText->SetText(std::move(text));
}

void EndGameAnimation::OnDone() {
    // The callback is emptied before it is called, so a second end state tells nobody and the
    // callback may destroy this object.
    if (const auto callback = std::exchange(_callback, nullptr)) callback();
}

void EndGameAnimation::ForceEnd() {
    // Cleared first, so reaching the end state after this calls nobody.
    _callback = nullptr;
    Owner().Destroy();
}

DESCRIBE(EndGameAnimation) {
    Field<&Self::_animator>();
    Field<&Self::_animatorStateHandler>();
    Field<&Self::_loseText>();
    Field<&Self::_winEffect>();
    Field<&Self::_winSound>();
    Field<&Self::_lossSound>();
}

}
