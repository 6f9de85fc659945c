/*
 * Creates the character from the Match3 settings under its own object and switches the character
 * camera to match. Other code asks the static Character, which goes through the instance slot and
 * gives null without a controller or without a character.
 */
#include "match3/Character/CharacterUIController.h"

#include "common/GameModes/GameModeSettings.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "match3/Character/AnimatedCharacterUI.h"
#include "match3/GameMode/GameModeMatch3.h"

namespace Match3 {

void CharacterUIController::OnCreated() {
    _instance.Replace(*this);
    const auto* settings = GameModeSettings::GetSettings<Match3GameSettings>(GameModeMatch3::GAME_MODE);
    if (settings != nullptr && settings->AnimatedCharacterUITemplate != nullptr) {
        _animatedCharacterUI = Instantiate(*settings->AnimatedCharacterUITemplate, &Owner())
                                   ->GetComponent<AnimatedCharacterUI>();
    }
    // Has to follow the instantiation, whose outcome it reads: without settings or a template the
    // reference is still null and the camera goes off.
    if (_characterCamera != nullptr) _characterCamera->Owner().SetActive(_animatedCharacterUI != nullptr);
}

AnimatedCharacterUI* CharacterUIController::GetAnimatedCharacterUI() const {
    return _animatedCharacterUI;
}

AnimatedCharacterUI* CharacterUIController::Character() {
    return Instance() != nullptr ? Instance()->GetAnimatedCharacterUI() : nullptr;
}

DESCRIBE(CharacterUIController) {
    Field<&Self::_characterCamera>();
}

}
