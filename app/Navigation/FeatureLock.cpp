/*
 * Keeps widgets in step with whether their feature is locked, and guards a button's click. The
 * base class calls the virtual Refresh on its events; each view then asks IsLocked and switches
 * its own objects. The button also takes over the click: OnCreated moves the content's bindings to
 * allowed, and OnButtonClick runs allowed at once or by way of AskServer.
 */
#include "app/Navigation/FeatureLock.h"

#include "app/Navigation/MenuDialogs.h"
#include "app/Widgets/SceneObjectUtility.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Image.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void FeatureLockView::OnStarted() {
    PKXProgressionHandler::OnLevelPaid().Add(this, &FeatureLockView::Refresh);
}

void FeatureLockView::OnFrame() {
    const bool isOffline = FeatureLockService::IsOffline();
    // The exchange stores the new state and returns the last one, so Refresh runs just on the
    // frame where offline turns to online. Going offline refreshes nothing.
    if (std::exchange(_wasOffline, isOffline) && !isOffline) Refresh();
}

void FeatureLock::Refresh() {
    const bool isLocked = IsLocked();
    SceneObjectUtility::SetSceneObjectActive(_disableIfLockedRoot, !isLocked);
    SceneObjectUtility::SetSceneObjectActive(_enableIfLockedRoot, isLocked);
}

void FeatureLockTextArea::Refresh() {
    const bool isLocked = IsLocked();
    SceneObjectUtility::SetSceneObjectActive(_disableIfLockedRoot, !isLocked);
    if (!_unlockText) return;
    _unlockText->Owner().SetActive(isLocked);
    _unlockText->SetText(
        LocalisedText("Menu/unlocks_in_level").Text(_featureLockService.GetFeatureUnlockLevel(_featureId)));
}

Button& FeatureLockButton::GetButtonSafe() const {
    return *GetComponent<Button>();
}

void FeatureLockButton::OnCreated() {
    Event<>& click = GetButtonSafe().click;
    // Left on the click, the content's bindings would run before the server has answered. If there
    // are none, allowed keeps its own.
    if (click.bindings != nullptr) allowed.bindings = std::exchange(click.bindings, nullptr);
    click.Add(this, &FeatureLockButton::OnButtonClick);
}

void FeatureLockButton::OnAppFocused(bool hasFocus) {
    if (hasFocus) Refresh();
}

void FeatureLockButton::Refresh() {
    const bool isLocked = IsLocked();
    // This is what stops presses on a locked feature; OnButtonClick doesn't ask about the lock
    // again.
    GetButtonSafe().SetInteractable(!isLocked);
    SceneObjectUtility::SetSceneObjectActive(_lockVisual, isLocked);
    SceneObjectUtility::SetSceneObjectActive(_disabledVisual, isLocked);
}

void FeatureLockButton::OnButtonClick() {
    if (CloudServiceHandler::Instance() == nullptr ||
        !_featureLockService.FeatureRequiresConnection(_featureId))
        return allowed();
    // Presses while a check runs are dropped, so one answer runs allowed once.
    if (!_check.IsRunning()) _check = AskServer();
}

Task<void> FeatureLockButton::AskServer() {
    const Question asked(*this, Question::Opens);
    const bool isOnline = co_await CloudServiceHandler::Instance()->ReachNow(this);
    // The wait may outlast the question; then neither allowed nor the dialog follows.
    if (asked.IsOver()) co_return;
    if (isOnline) co_return allowed();
    if (auto* dialogs = MenuDialogs::Instance()) dialogs->InstantiateInternetConnectionLostDialog(this);
}

DESCRIBE(FeatureLockView) {
    Field<&Self::_featureId>();
}

DESCRIBE(FeatureLock) {
    Field<&Self::_disableIfLockedRoot>();
    Field<&Self::_enableIfLockedRoot>();
}

DESCRIBE(FeatureLockTextArea) {
    Field<&Self::_unlockText>();
    Field<&Self::_disableIfLockedRoot>();
}

DESCRIBE(FeatureLockButton) {
    Field<&Self::_lockVisual>();
    Field<&Self::_disabledVisual>();
    Field<&Self::allowed>();
}

}
