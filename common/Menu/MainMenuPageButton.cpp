/*
 * Gives a page button its lock state and two actions, one of which a click runs depending on that
 * state. Before Init, and in state NONE, a click does nothing.
 */
#include "common/Menu/MainMenuPageButton.h"

#include "engine/Core/Describe.h"

namespace Common {

void MainMenuPageButton::Init(State lockState, std::function<void(int)> unlockedAction,
                              std::function<void()> lockedAction) {
    // Init drops earlier listeners, so anything else that wants the click has to be added after
    // it.
    click.Clear();
    SetState(lockState);
    _unlockedAction = std::move(unlockedAction);
    _lockedAction = std::move(lockedAction);
    click.Add(this, &MainMenuPageButton::OnClick);
}

void MainMenuPageButton::SetState(State lockState) {
    _lockState = lockState;
    // NONE leaves both visuals as they were; only the clicks stop working.
    if (lockState == State::NONE) return;
    if (_unlockedVisuals != nullptr) _unlockedVisuals->SetActive(lockState == State::UNLOCKED);
    if (_lockedVisuals != nullptr) _lockedVisuals->SetActive(lockState == State::LOCKED);
}

void MainMenuPageButton::OnClick() {
    if (_lockState == State::LOCKED) return OnLockedClick();
    if (_lockState == State::UNLOCKED) OnUnlockedClick();
}

void MainMenuPageButton::OnUnlockedClick() {
    if (_unlockedAction) _unlockedAction(int(NextPage));
}

void MainMenuPageButton::OnLockedClick() {
    if (_lockedAction) _lockedAction();
}

DESCRIBE(MainMenuPageButton) {
    Field<&Self::NextPage>();
    Field<&Self::_unlockedVisuals>();
    Field<&Self::_lockedVisuals>();
}

}
