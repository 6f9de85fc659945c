#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Image;
class Selectable;
struct Sprite;
class Text;
}

namespace Common {

struct BoosterAndPowerupGameModeLibrary;
class PowerupShopPopup;

// One button of the PowerupManager: locked, free while it is new, with the number that the player has, or with a
// plus that leads to the shop. Its place among its siblings says which powerup it is.
class PowerupUI : public Component {
    DESCRIBED(PowerupUI, Component)
public:
    enum class LockState { NONE, LOCKED, DOUNLOCK, UNLOCKED, SHOP };

    void Setup(const BoosterAndPowerupGameModeLibrary& library, int currLevel, PowerupShopPopup* shop,
               const Sprite* addButtonSprite, std::function<void()> gameModeOnPurchaseEvent);
    void UpdateUI(bool forcedInteractableState);
    void ToggleInteractability(bool interactable, bool force);
    void FinishDoUnlock();
    void OpenShop();
    void OnPurchase(); // what was bought is used at once
    bool IsMatchingAndNotFree(int powerupNum) const {
        return _powerupNum == powerupNum && _lockState != LockState::DOUNLOCK;
    }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    int Count() const;
    void FollowCount(); // some have come or gone by other ways

    Ref<Text> _counterText, _unlockLevelText;
    Ref<Selectable> _selectable; // a button or a toggle
    Ref<SceneObject> _activeVisuals, _countParent, _freeBanner, _lockVisual;
    Ref<Button> _buyButton;
    Ref<Image> _addButtonVisual, _itemImage;
    Ref<PowerupShopPopup> _powerupShopPopup;
    std::function<void()> _gameModeOnPurchaseEvent;
    int _powerupNum = 0, _unlockReward = 0, _shownCount = 0;
    LockState _lockState = LockState::NONE;
    bool _takesTouches = false;
};

}
