/*
 * Plays a sound for each click of the button on the same object; without a button it does nothing.
 * The sound goes through SoundManager unforced, so it stays silent while sound effects are off.
 */
#include "common/Sound/ButtonSound.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Button.h"

namespace Common {

void ButtonSound::OnCreated() {
    if (Button* button = GetComponent<Button>()) button->click.Add(this, &ButtonSound::OnClick);
}

void ButtonSound::OnClick() {
    SoundManager* sounds = SoundManager::Instance();
    if (sounds == nullptr) return;
    switch (_buttonSFX) {
    case SFXType::NONE:
        return;
    case SFXType::CLICK:
        return sounds->Play(CLICK_SFX);
    case SFXType::BACK:
        return sounds->Play(BACK_SFX);
    case SFXType::TOGGLE:
        return sounds->Play(TOGGLE_SFX);
    // Any other kind plays the id that content gave in soundId.
    default:
        return sounds->Play(soundId);
    }
}

DESCRIBE(ButtonSound) {
    Field("soundId", &Self::soundId);
    Field("_buttonSFX", &Self::_buttonSFX);
}

}
