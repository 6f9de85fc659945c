#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Image;
struct Sprite;
}

namespace Snorb {

// An avatar in its frame, which may be one of several to choose from. Template: Profile/Avatar.
class ProfileAvatar : public Component {
    DESCRIBED(ProfileAvatar, Component)
public:
    using Action = std::function<void(ProfileAvatar&)>;

    void Init(std::string avatarType, const Sprite* avatarSprite, bool selected, Action onClickAction,
              bool disableButton);
    void ToggleSelect(bool isSelected);
    // Without a picture it keeps the one that it has.
    void UpdateSprite(const Sprite* avatarSprite);
    void OnClick();

    const Sprite* AvatarSprite() const;
    Image* AvatarImage() const { return _avatarImage; }
    const std::string& AvatarType() const { return _avatarType; }
    SceneObject* AvatarRectTransform() const { return _avatarRectTransform; }

private:
    Ref<SceneObject> _avatarRectTransform, _selectedGraphic;
    Ref<Image> _backingImage, _frameImage, _avatarImage;
    Ref<Button> _button;
    Ref<Sprite> _defaultFrameSprite, _selectedFrameSprite;

    std::string _avatarType;
    Action _onClickAction;
    bool _selected = false;
};

}
