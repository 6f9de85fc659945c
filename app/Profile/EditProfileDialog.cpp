/*
 * Fills a panel with one button for each avatar that has a picture and saves a choice as soon as
 * it is pressed. The press goes from the button's callback to ChangeSelectedAvatar, which moves
 * the mark, remembers the name and calls SaveAvatarChange. The remembered name is also what
 * SaveAvatarAndClose tries again. The name dialog is opened from here, and a tutorial flag decides
 * whether it can be closed at first.
 */
#include "app/Profile/EditProfileDialog.h"

#include "app/Profile/ChangeNameDialog.h"
#include "common/Transitions/ScreenFader.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

// The object's name matters beyond display: ChangeSelectedAvatar finds the chosen button by
// comparing it, so it must stay the avatar's name.
void AvatarSelectionButton::Initialize(const std::string& avatarName, const Sprite* avatarSprite,
                                       std::function<void()> buttonClickCallback) {
    Owner().SetName(avatarName);
    label->SetText(avatarName);
    avatarImage->SetSprite(avatarSprite);
    _onClick = std::move(buttonClickCallback);
}

void EditProfileDialog::OpenDialog() {
    ScreenFader::Dissolve();
    Owner().SetActive(true);
}

void EditProfileDialog::CloseDialog() {
    ScreenFader::Dissolve();
    Owner().SetActive(false);
}

// Rebuilds the list at each showing, so avatars gained since the last time appear.
void EditProfileDialog::OnEnabled() {
    SetCloseButtonVisible(true);
    ConfirmAvatarButtonVisible(true);
    _changeNameButton->SetActive(CloudServiceHandler::Instance() != nullptr);

    std::vector<std::string> names = _profileService->AvailableAvatarNames();
    // Names without a picture are taken out before the list is filled, so a button isn't made with
    // a null sprite.
    std::erase_if(
        names, [this](const std::string& name) { return _profileService->GetAvatarByName(name) == nullptr; });
    _avatarObjects.Fill(*_avatarTemplate, *avatarsContainer, names,
                        [this](AvatarSelectionButton& button, const std::string& name) {
                            // The name is copied into the callback, because the list it comes from
                            // is gone once this method returns.
                            button.Initialize(name, _profileService->GetAvatarByName(name),
                                              [this, name] { ChangeSelectedAvatar(name); });
                            button.SetSelected(false);
                        });
    // Nothing counts as chosen on opening, so closing through the save button without a choice
    // saves nothing.
    _selectedAvatarName.clear();
}

// Marks the button and saves in one go. The name has to be stored before SaveAvatarChange, which
// reads it from the field.
void EditProfileDialog::ChangeSelectedAvatar(const std::string& avatarName) {
    for (AvatarSelectionButton* button : _avatarObjects) button->SetSelected(button->Name() == avatarName);
    _selectedAvatarName = avatarName;
    SaveAvatarChange();
}

void EditProfileDialog::SaveAvatarChange() {
    if (_selectedAvatarName.empty()) return;
    // Choosing the avatar already in use ends here with a log line and isn't sent.
    if (!_profileService->ValidAvatarName(_selectedAvatarName))
        return Log::Warning(_selectedAvatarName + " is already the current avatar name");
    _profileService->SetAvatarName(_selectedAvatarName);
}

// Closes whatever comes of the save, also when there was nothing to save.
void EditProfileDialog::SaveAvatarAndClose() {
    SaveAvatarChange();
    CloseDialog();
}

void EditProfileDialog::OpenChangeNameDialog() {
    ScreenFader::Dissolve();
    changeNameDialog->Owner().SetActive(true);
    // Has to follow the activation, because the name dialog shows its close button again when it
    // is enabled. The exchange resets the flag, so the tutorial affects one opening and the next
    // is normal.
    if (std::exchange(_playingTutorial, false)) changeNameDialog->SetCloseButtonVisible(false);
}

DESCRIBE(AvatarSelectionButton) {
    Field<&Self::label>();
    Field<&Self::avatarImage>();
    Field<&Self::selectedIndicator>();
    Operation<&Self::OnClick>();
}

DESCRIBE(EditProfileDialog) {
    Inject(&Self::_profileService);
    Field<&Self::changeNameDialog>();
    Field<&Self::_avatarTemplate>();
    Field<&Self::closeButton>();
    Field<&Self::saveButton>();
    Field<&Self::avatarsContainer>();
    Field<&Self::_changeNameButton>();
    Operation<&Self::OpenChangeNameDialog>();
    Operation<&Self::SaveAvatarAndClose>();
    Operation<&Self::CloseDialog>();
}

}
