/*
 * Shows one avatar that a click selects, and tells its user through an action. It changes only its
 * own look: deselecting the avatar chosen before is left to the action, by way of
 * ToggleSelect(false).
 */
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
    // Sets the look alone; the action is not called for a selection made here.
    ToggleSelect(selected);
}

void ProfileAvatar::ToggleSelect(bool isSelected) {
    _selected = isSelected;
    _frameImage->SetSprite(isSelected ? _selectedFrameSprite : _defaultFrameSprite);
    _selectedGraphic->SetActive(isSelected);
}

void ProfileAvatar::UpdateSprite(const Sprite* avatarSprite) {
    // Null keeps the picture that is there.
    if (avatarSprite != nullptr) _avatarImage->SetSprite(avatarSprite);
}

void ProfileAvatar::OnClick() {
    // A click on a selected avatar neither deselects it nor calls the action again.
    if (_selected) return;
    // Comes before the action, which therefore finds the new state and may still change it.
    ToggleSelect(true);
    if (const Action action = _onClickAction) action(*this);
}

const Sprite* ProfileAvatar::AvatarSprite() const {
    return _avatarImage->GetSprite();
}

DESCRIBE(ProfileAvatar) {
    Field<&Self::_avatarRectTransform>();
    Field<&Self::_backingImage>();
    Field<&Self::_frameImage>();
    Field<&Self::_avatarImage>();
    Field<&Self::_button>();
    Field<&Self::_defaultFrameSprite>();
    Field<&Self::_selectedFrameSprite>();
    Field<&Self::_selectedGraphic>();
    Operation<&Self::OnClick>();
}

}
