/*
 * Hands the button on the same object a sound id when it is created, chosen by the kind in
 * _buttonSFX.
 */
#include "common/Spare/Parts/ButtonSound.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

void ButtonSound::OnCreated() {
    if (Button* button = GetComponent<Button>()) button->SetSound(Id());
}

std::string ButtonSound::Id() const {
    switch (_buttonSFX) {
    case SFXType::NONE:
        return {};
    case SFXType::CLICK:
        return CLICK_SFX;
    case SFXType::BACK:
        return BACK_SFX;
    case SFXType::TOGGLE:
        return TOGGLE_SFX;
    default:
        // CUSTOM ends here and uses the id from the field.
        return soundId;
    }
}

DESCRIBE(ButtonSound) {
    Field<&Self::soundId>();
    Field<&Self::_buttonSFX>();
}

}
