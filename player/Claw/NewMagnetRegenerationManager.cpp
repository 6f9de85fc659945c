/*
 * Polls the regeneration countdown from frame to frame and mirrors the handler's magnet counts in
 * a snapshot.
 */
#include "player/Claw/NewMagnetRegenerationManager.h"

#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void NewMagnetRegenerationManager::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void NewMagnetRegenerationManager::OnFrame() {
    // The snapshot decides whether the countdown is looked at, so a magnet spent elsewhere counts
    // only after the next update of the numbers.
    if (!_magnetsState.MagnetsRegenRunning() || GetMagnetsRegenTimeRemaining() > TimeSpan()) return;
    RegenerateMagnet();
    // Must come before the event, so that listeners who read MagnetsState find the new counts.
    UpdateNumMagnets();
    _onMagnetsRegen();
}

void NewMagnetRegenerationManager::UpdateNumMagnets() {
    const PKXProgressionHandler& handler = *PKXProgressionHandler::Instance();
    _magnetsState.NumMagnets = handler.GetNumMagnets();
    _magnetsState.MaxMagnets = handler.MaxMagnets();
}

void NewMagnetRegenerationManager::Refresh(bool flourish) {
    UpdateNumMagnets();
    _magnetsState.Flourish = flourish;
}

TimeSpan NewMagnetRegenerationManager::GetMagnetsRegenTimeRemaining() const {
    return PKXProgressionHandler::Instance()->GetMagnetRegenerationTimeRemaining();
}

void NewMagnetRegenerationManager::RegenerateMagnet() {
    PKXProgressionHandler::Instance()->RegenerateMagnets();
}

DESCRIBE(NewMagnetRegenerationManager) {}

}
