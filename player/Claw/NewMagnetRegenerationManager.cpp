#include "player/Claw/NewMagnetRegenerationManager.h"

#include "engine/Core/Describe.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void NewMagnetRegenerationManager::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void NewMagnetRegenerationManager::OnFrame() {
    if (!_magnetsState.MagnetsRegenRunning() || GetMagnetsRegenTimeRemaining() > TimeSpan()) return;
    RegenerateMagnet();
    UpdateNumMagnets();
    _onMagnetsRegen();
}

void NewMagnetRegenerationManager::UpdateNumMagnets() {
    const PKXProgressionHandler* handler = PKXProgressionHandler::Instance();
    if (handler == nullptr) return;
    _magnetsState.NumMagnets = handler->GetNumMagnets();
    _magnetsState.MaxMagnets = handler->MaxMagnets();
}

void NewMagnetRegenerationManager::Refresh(bool flourish) {
    UpdateNumMagnets();
    _magnetsState.Flourish = flourish;
}

TimeSpan NewMagnetRegenerationManager::GetMagnetsRegenTimeRemaining() const {
    const PKXProgressionHandler* handler = PKXProgressionHandler::Instance();
    return handler != nullptr ? handler->GetMagnetRegenerationTimeRemaining() : TimeSpan::MaxValue();
}

void NewMagnetRegenerationManager::RegenerateMagnet() {
    if (PKXProgressionHandler* handler = PKXProgressionHandler::Instance()) handler->RegenerateMagnets();
}

DESCRIBE(NewMagnetRegenerationManager) {}

}
