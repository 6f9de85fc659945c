/*
 * Keeps the toggle's last state and compares each report with it to choose the sound, or none.
 */
#include "common/Sound/ToggleSound.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Widgets/Toggle.h"

namespace Common {

void ToggleSound::OnCreated() {
    if (!_toggle) _toggle = GetComponent<Toggle>();
    if (!_toggle) return;
    _toggle->changed.Add(this, &ToggleSound::OnChanged);
    // Read at the start, so a toggle that begins on already counts as on before its first report.
    _wasOn = _toggle->IsOn();
}

void ToggleSound::OnChanged(bool isOn) {
    const bool wasOn = std::exchange(_wasOn, isOn);
    if (isOn || wasOn) SoundManager::TryPlay(isOn && !wasOn ? _selectedSoundId : _deselectedSoundId);
}

DESCRIBE(ToggleSound) {
    Field<&Self::_toggle>();
    Field<&Self::_selectedSoundId>();
    Field<&Self::_deselectedSoundId>();
}

}
