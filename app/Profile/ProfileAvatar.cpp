#include "app/Profile/ProfileAvatar.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Widgets/Button.h"

namespace Snorb {

void ProfileAvatar::Init(std::string avatarType, const Sprite* avatarSprite, bool selected,
                         Action onClickAction, bool disableButton) {
    UpdateSprite(avatarSprite);
    _avatarType = std::move(avatarType);
    _button->SetInteractable(!disableButton);
    _onClickAction = std::move(onClickAction);
    ToggleSelect(selected);
}

void ProfileAvatar::ToggleSelect(bool isSelected) {
    _selected = isSelected;
    _frameImage->SetSprite(isSelected ? _selectedFrameSprite : _defaultFrameSprite);
    _selectedGraphic->SetActive(isSelected);
}

void ProfileAvatar::UpdateSprite(const Sprite* avatarSprite) {
    if (avatarSprite != nullptr) _avatarImage->SetSprite(avatarSprite);
}

void ProfileAvatar::OnClick() {
    if (_selected) return;
    ToggleSelect(true);
    if (const Action action = _onClickAction) action(*this);
}

const Sprite* ProfileAvatar::AvatarSprite() const {
    return _avatarImage->GetSprite();
}

DESCRIBE(ProfileAvatar) {
    Field("_avatarRectTransform", &Self::_avatarRectTransform);
    Field("_backingImage", &Self::_backingImage);
    Field("_frameImage", &Self::_frameImage);
    Field("_avatarImage", &Self::_avatarImage);
    Field("_button", &Self::_button);
    Field("_defaultFrameSprite", &Self::_defaultFrameSprite);
    Field("_selectedFrameSprite", &Self::_selectedFrameSprite);
    Field("_selectedGraphic", &Self::_selectedGraphic);
    Operation("OnClick", &Self::OnClick);
}

}
