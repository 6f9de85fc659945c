/*
 * Fills the profile dialogs from the player's account or from a given set of figures, and handles
 * saving and leaving the editor. Opening checks for a CloudServiceHandler, then sets the labels
 * and leaves stats and avatars to derived classes. In the editor, ToggleChangeMade governs the
 * save button, and Save sets _didSave before it hides the dialog. The question about unsaved
 * changes runs one of two actions and then drops both.
 */
#include "app/Profile/Kit/ProfileDialogs.h"

#include "app/Profile/ProfileAvatar.h"
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Cloud/ICloudIOService.h"
#include "common/Values/TextUtility.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Image.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Button.h"
#include "engine/UI/Widgets/ScrollView.h"

namespace Snorb {

namespace {

bool HasServer() {
    if (CloudServiceHandler::Instance() != nullptr) return true;
    Log::Error("Missing CloudServiceHandler.");
    return false;
}

// The own text wins; the account is asked through the member function pointer only when that text
// is empty. With neither, an error is logged and the result is empty.
std::string OrTheAccounts(const std::string& own, std::string (CloudServiceHandler::*ask)()) {
    if (!own.empty()) return own;
    if (CloudServiceHandler* server = CloudServiceHandler::Instance()) return (server->*ask)();
    Log::Error("Missing either CloudServiceHandler.");
    return "";
}

void Show(Text* label, std::string text) {
    if (label != nullptr) label->SetText(std::move(text));
}

}

void ProfileStatComponent::Init(const Sprite* icon, const std::string& statName, std::string statValue) {
    if (_statIcon != nullptr && icon != nullptr) _statIcon->SetSprite(icon);
    Show(_statNameText, statName);
    Show(_statValueText, std::move(statValue));
    if (!statName.empty()) Owner().SetName("ProfileStatComponent_" + statName);
}

std::string ProfileStatDataBase::GetUsername() const {
    return OrTheAccounts(Username, &CloudServiceHandler::GetUsername);
}

std::string ProfileStatDataBase::GetJoinDate() const {
    return OrTheAccounts(JoinDate, &CloudServiceHandler::GetUserJoinDate);
}

void ProfileDialogController::OpenDialog() {
    if (!HasServer()) return;
    BasePopupDialogController::OpenDialog();
    UpdateProfile();
}

void ProfileDialogController::UpdateProfile() {
    // The server may be null for given figures, since the lines below use it only when IsUser()
    // holds.
    if (IsUser() && !HasServer()) return;
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    const int levelsWon = IsUser() ? ProgressionHandler::Instance()->GetLevelsCompleted(match3Key)
                                   : _statData->GetProfileStatValue(ProfileStatType::LEVELS_WON);
    Show(_usernameText, IsUser() ? server->GetUsername() : _statData->GetUsername());
    Show(_dateJoinedText,
         GetFormattedJoinDate(IsUser() ? server->GetUserJoinDate() : _statData->GetJoinDate()));
    // The current level is one past those won, so 4 won shows 5. It is widened first, because
    // adding 1 to the largest int would overflow.
    Show(_currLevelValueText, ToText(int64_t(levelsWon) + 1));
    SetUpStats();
    SetUpAvatar();
}

std::string ProfileDialogController::GetFormattedJoinDate(std::string_view formattedDate) {
    const std::string_view day = formattedDate.substr(0, formattedDate.find('T'));
    const std::vector<std::string> parts = TextUtility::Split(day, '-');
    // The year comes first and the month second: "2025-11-20" becomes "11/2025", while "2025" has
    // one part and is returned unchanged.
    return parts.size() < 2 ? std::string(day) : Format("{0}/{1}", parts[1], parts[0]);
}

void EditProfileDialogController::OpenDialog() {
    // Reset on each opening, so the outcome of the last editing does not carry over.
    _didSave = false;
    ToggleChangeMade(false);
    if (!HasServer()) return;
    BasePopupDialogController::OpenDialog();
    UpdateUsername();
    SetUpAvatar();
    SetUpAvatarSelection();
}

void EditProfileDialogController::UpdateUsername() {
    CloudServiceHandler* server = CloudServiceHandler::Instance();
    Show(_usernameText, server != nullptr ? server->GetUsername() : "");
}

void EditProfileDialogController::ToggleChangeMade(bool changeMade) {
    _changeMade = changeMade;
    _saveButton->SetInteractable(changeMade);
}

Task<void> EditProfileDialogController::Save() {
    const Question asked(*this, Question::Leaves);
    if (ICloudIOService* cloud = CloudServiceHandler::CloudIO()) {
        co_await cloud->SaveStats();
        if (asked.IsOver()) co_return;
        _didSave = true;
    }
    // Also reached without a cloud service, and then _didSave has not been set.
    HideDialog();
}

void EditProfileDialogController::FocusViewOnAvatar(const ProfileAvatar* profileAvatar) {
    if (profileAvatar == nullptr) return;
    Canvas::UpdateAll();
    const SceneObject& list = _avatarScrollRect->Owner();
    SceneObject& content = *_avatarScrollRect->Content();
    const float viewHeight = _avatarScrollRect->Viewport()->GetRect()->Size().y;
    // Both points are taken into the list's space, so their difference is how far the avatar lies
    // below the content's origin, however far the list is scrolled now.
    const float depth =
        list.ToLocal(content.Position()).y - list.ToLocal(profileAvatar->Owner().Position()).y;
    // Leaves half the spare height above the avatar: with a view of 400, an avatar of 100 and a
    // depth of 500, y is 500 - 150 = 350.
    const float y = depth - (viewHeight - profileAvatar->Owner().GetRect()->Size().y) / 2;
    // With content 1000 high and a view of 400 the offset stays within 0 to 600. The lower bound
    // is applied last, so content shorter than the view gives 0 and not a negative offset.
    content.GetRect()->SetAnchoredPosition(
        {0, std::max(0.f, std::min(y, content.GetRect()->Size().y - viewHeight))});
}

// Takes the action by value because HideDialog clears the members, and the action may lead there
// itself while it is still running.
void QuitEditingProfileDialogController::Answer(Action action) {
    // The action may destroy the dialog, which is then no longer there to hide.
    const Ref self(this);
    if (action) action();
    if (self != nullptr) HideDialog();
}

// Both actions must be set again before the question is asked the next time.
void QuitEditingProfileDialogController::HideDialog() {
    OnSaveAction = OnQuitAction = nullptr;
    BasePopupDialogController::HideDialog();
}

DESCRIBE(ProfileStat) {
    Field<&Self::StatType>();
    Field<&Self::Name>();
    Field<&Self::Icon>();
}

DESCRIBE(ProfileStatComponent) {
    Field<&Self::_statIcon>();
    Field<&Self::_statNameText>();
    Field<&Self::_statValueText>();
}

DESCRIBE(ProfileDialogController) {
    Field<&Self::_avatar>();
    Field<&Self::_usernameText>();
    Field<&Self::_dateJoinedText>();
    Field<&Self::_currLevelValueText>();
    Field<&Self::_profileStatTemplate>();
    Field<&Self::_profileStatLines>();
    Field<&Self::_profileStatParameters>();
    Operation<&Self::OnEditClick>();
}

DESCRIBE(EditProfileDialogController) {
    Field<&Self::_usernameText>();
    Field<&Self::_saveButton>();
    Field<&Self::_currentProfileAvatar>();
    Field<&Self::_avatarTemplate>();
    Field<&Self::_avatarContentParent>();
    Field<&Self::_avatarScrollRect>();
    Operation<&Self::Save>();
    Operation<&Self::OnEditUsernameClick>();
}

DESCRIBE(QuitEditingProfileDialogController) {
    Operation<&Self::OnSaveClick>();
    Operation<&Self::OnQuitClick>();
}

}
