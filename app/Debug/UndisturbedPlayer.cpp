#include "app/Debug/UndisturbedPlayer.h"

#include "app/Menu/Popups/ForcedPopups.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Scenes.h"
#include "engine/Store/DeviceStore.h"

namespace Snorb {

static constexpr const char* Mark = "NoForcedPopups";

void UndisturbedPlayer::Set(bool isUndisturbed) {
    isUndisturbed ? DeviceStore::SetInt(Mark, 1) : DeviceStore::Delete(Mark);
}

void UndisturbedPlayer::OnCreated() {
    Scenes::SceneLoaded().Add(*this, [](Scene*) {
        if (!DeviceStore::Has(Mark)) return;
        if (auto* popups = World::Find<ForcedPopups>()) popups->SetEnabled(false);
    });
}

DESCRIBE(UndisturbedPlayer) {}

}
