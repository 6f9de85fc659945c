/*
 * Sends an earned item on its flight and acts on its arrival. Init plays the first sound and
 * starts the motor on the same object, whose callback leads to Complete. SetIgnoreSounds and
 * SetCompleteAction therefore belong before Init.
 */
#include "common/Rewards/Views/RewardItemUI.h"

#include "common/Flights/FlyToTargetUI.h"
#include "common/Menu/MainMenuMetaController.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/UI/Image.h"

namespace Common {

void RewardItemUI::PlaySound(const std::string& id) const {
    if (!_ignoreSounds) SoundManager::TryPlayIfSet(id);
}

void RewardItemUI::Init(SceneObject* destination, int amount, int numKey) {
    _amount = amount;
    PlaySound(_appearSoundId);
    FlyToTargetUI* motor = GetComponent<FlyToTargetUI>();
    motor->Init(destination, false);
    // The motor's callback does nothing once this component is gone.
    motor->SetCompleteCallback([self = Ref(this)] {
        if (self != nullptr) self->Complete();
    });
    motor->StartAnimation();
}

void RewardItemUI::Complete() {
    PlaySound(_collectedSoundId);
    if (const auto action = _completeAction) action();
}

void StarRewardItemUI::Complete() {
    // Both values are read before the base call, because the action that it runs may destroy this
    // item.
    const int amount = Amount();
    const bool flourish = _flourishOnArrival;
    RewardItemUI::Complete();
    if (MainMenuMetaController* menu = MainMenuMetaController::Instance())
        menu->AddToStarText(amount, flourish);
}

void NumberedRewardItemUI::Init(SceneObject* destination, int amount, int numKey) {
    RewardItemUI::Init(destination, amount, numKey);
    // Numbers start at 1: with four sprites 1 to 4 are valid, and 4 shows the one at index 3. For
    // others the flight goes on with the template's picture.
    if (numKey < 1 || numKey > int(_spriteLibrary.size())) {
        Log::Error(Format("{0} has no picture for number {1}", Name(), numKey));
        return;
    }
    if (_image != nullptr) _image->SetSprite(_spriteLibrary[size_t(numKey - 1)]);
}

void BoostRewardItemUI::TiltImage(Vector3 rotation) {
    // Turns the image alone, not the object that flies.
    if (_image != nullptr) _image->Owner().SetEulerAngles(rotation);
}

DESCRIBE(RewardItemUI) {
    Field<&Self::_appearSoundId>();
    Field<&Self::_collectedSoundId>();
}
DESCRIBE(StarRewardItemUI) {
    Field<&Self::_flourishOnArrival>();
}
DESCRIBE(NumberedRewardItemUI) {
    Field<&Self::_image>();
    Field<&Self::_spriteLibrary>();
}
DESCRIBE(BoostRewardItemUI) {}
DESCRIBE(PowerupRewardItemUI) {}

}
