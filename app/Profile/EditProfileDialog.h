#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/UI/TemplateList.h"

namespace Engine {
class Image;
struct Sprite;
class Text;
}

namespace Snorb {

class ChangeNameDialog;
class ProfileService;

// One Snorbel that can be the player's avatar.
class AvatarSelectionButton : public Component {
    DESCRIBED(AvatarSelectionButton, Component)
public:
    void Initialize(const std::string& avatarName, const Sprite* avatarSprite,
                    std::function<void()> buttonClickCallback);
    void SetSelected(bool selected) { selectedIndicator->SetActive(selected); }

private:
    void OnClick() { _onClick(); }

    Ref<Text> label;
    Ref<Image> avatarImage;
    Ref<SceneObject> selectedIndicator;
    std::function<void()> _onClick;
};

// The panel where the player chooses one of his Snorbels as his avatar, which counts at once, and from which he gets to
// his name. Template: Profile/Edit.
class EditProfileDialog : public Component {
    DESCRIBED(EditProfileDialog, Component)
public:
    void ChangeSelectedAvatar(const std::string& avatarName);
    void SaveAvatarChange();
    // Tries once more, for a choice that the server has not taken.
    void SaveAvatarAndClose();
    void OpenChangeNameDialog();
    void OpenDialog();
    void CloseDialog();

    void SetCloseButtonVisible(bool visible) { closeButton->SetActive(visible); }
    void ConfirmAvatarButtonVisible(bool visible) { saveButton->SetActive(visible); }
    // The name panel that is opened next can't be closed without a name.
    void DisplayingTutorial() { _playingTutorial = true; }

protected:
    void OnEnabled() override;

private:
    Ref<ChangeNameDialog> changeNameDialog;
    Ref<AvatarSelectionButton> _avatarTemplate;
    Ref<SceneObject> closeButton, saveButton, avatarsContainer;
    Ref<SceneObject> _changeNameButton; // only with an account
    ProfileService* _profileService = nullptr;

    TemplateList<AvatarSelectionButton> _avatarObjects;
    std::string _selectedAvatarName;
    bool _playingTutorial = false;
};

}
