#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Common {
struct BoosterAndPowerupGameModeLibrary;
}

namespace Engine {
struct Sprite;
}

namespace Match3 {

// The bar with the player's consumables. A level may do without.
class PowerupManager : public Component {
    DESCRIBED(PowerupManager, Component)
public:
    static PowerupManager* Instance() { return _instance.Get(); }
    // The callbacks pause the level while the bar's shop is open. Without a template there is no shop.
    virtual void Setup(const BoosterAndPowerupGameModeLibrary* library, int levelIndex,
                       std::function<void()> onOpen, std::function<void()> onClose,
                       const SceneObject* shopTemplate, const Sprite* addButtonGraphic) = 0;
    virtual void FinishDoUnlock() = 0; // of what comes with this level
    virtual void ToggleAllSelectables(bool interactable, bool force) = 0;
    static void Toggle(bool interactable) {
        if (PowerupManager* bar = Instance()) bar->ToggleAllSelectables(interactable, false);
    }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<PowerupManager> _instance;
};

}
