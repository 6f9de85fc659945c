/*
 * Shows the sound manager's music, effects and haptics settings on toggles and writes each change
 * back to it. The toggles are set before their handlers are added, so filling them in writes
 * nothing back.
 */
#include "app/Menu/SettingsDialogController.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Toggle.h"

namespace Snorb {

void SettingsDialogController::OnStarted() {
    // Without a sound manager the toggles stay as they are and get no handlers.
    if (!SoundManager::Exists()) return;
    const SoundManager& sound = *SoundManager::Instance();
    _music->SetOn(sound.IsMusicOn());
    _sounds->SetOn(sound.IsSoundEffectsOn());
    _haptics->SetOn(sound.IsHapticsOn());
    _music->changed.Add([](bool on) { SoundManager::Instance()->SetSoundTypeOnOff(SoundType::Music, on); });
    _sounds->changed.Add(
        [](bool on) { SoundManager::Instance()->SetSoundTypeOnOff(SoundType::SoundEffect, on); });
    _haptics->changed.Add([](bool on) { SoundManager::Instance()->SetHapticsOnOff(on); });
}

DESCRIBE(SettingsDialogController) {
    Field("_music", &Self::_music);
    Field("_sounds", &Self::_sounds);
    Field("_haptics", &Self::_haptics);
}

}
