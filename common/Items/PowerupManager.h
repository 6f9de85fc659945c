#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Camera;
struct Sprite;
}

namespace Common {

struct BoosterAndPowerupGameModeLibrary;
class PowerupShopPopup;
class PowerupUI;

// The bar with the powerups that the player may use in a level, and the shop that sells more of them. The level
// sets it up and says when it takes touches; what a button does is bound in the scene. A level may do without.
class PowerupManager : public Component {
    DESCRIBED(PowerupManager, Component)
public:
    using Action = std::function<void()>;
    static PowerupManager* Instance() { return _instance.Get(); }

    // The first two actions tell that the shop opens, and that it closes without a sale; the last one follows a
    // sale. The shop is made once. The bar takes no touches afterwards.
    void Setup(const BoosterAndPowerupGameModeLibrary* settings, int currLevel, Action onOpenEvent,
               Action onCloseEvent, const PowerupShopPopup* powerupShopTemplate = nullptr,
               const Sprite* addButtonSprite = nullptr, Action onPurchaseEvent = {});
    void FinishDoUnlock(); // of what comes with this level
    void ConsumePowerup(int powerupNum, int numToUse);
    virtual void ToggleAllSelectables(bool interactable, bool force);
    static void Toggle(bool interactable) {
        if (PowerupManager* bar = Instance()) bar->ToggleAllSelectables(interactable, false);
    }
    bool IsShopOpen() const;
    void CloseShop();

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<PowerupManager> _instance;
    std::vector<Ref<PowerupUI>> _powerupSelectables;
    Ref<PowerupShopPopup> _powerupShopTemplate, _powerupShopPopup;
    Ref<Camera> _shopCamera;
    bool _overrideShopCanvasSortOrder = false;
    int _shopCanvasSortOrder = 0;
};

}
