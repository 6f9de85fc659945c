#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class CanvasGroup;
class Image;
class Text;
class Toggle;
}

namespace Common {

struct BoosterOrPowerupInfo;
class BoosterShopPopup;

// Takes a boost along into the level that begins next. It shows how many the player has, or for how long they
// are free, leads to the shop when he has none, and stays shut until he has reached their level. Who begins the
// level asks what is on, and spends it.
class BoosterToggle : public Component {
    DESCRIBED(BoosterToggle, Component)
public:
    enum class BoosterToggleState { NONE, ACTIVE, COUNT, EMPTY, INFINITE, LOCKED };
    using Toggles = std::vector<Ref<BoosterToggle>>;

    // The first time that the player has the level for it, he is given some. The group is that of the dialog,
    // which gives way to the shop; both may be none.
    void SetUp(int level, int boosterNum, const std::vector<BoosterOrPowerupInfo>& library,
               CanvasGroup* panelParentGroup, BoosterShopPopup* boosterShopPopup, Toggles allToggles);
    void SetUp(); // again, as the store has it now: it is not chosen
    void SetUpUnlessChosen();
    void OnCompletePurchase();

    bool IsToggleOn() const;
    void ToggleOff();
    int BoosterNum() const { return _boosterNum; }
    BoosterToggleState GetState() const { return _state; }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Refresh(); // from the store
    bool HasNews() const;
    void Enter(BoosterToggleState state);
    void OnChanged(bool isOn);
    void ShowTime();
    std::string InfiniteKey() const;

    Ref<Toggle> _toggle;
    Ref<Image> _boosterImage;
    Ref<SceneObject> _activeVisuals, _lockVisual, _timeBanner, _counter, _checkmark, _plusIcon,
        _infinityImage;
    Ref<Text> _counterText, _timerText, _unlockLevelText;
    Ref<BoosterShopPopup> _boosterShopPopup;
    Ref<CanvasGroup> _panelParentGroup;
    Toggles _allToggles;
    int _boosterNum = 0, _shownCount = 0, _shownSeconds = -1;
    BoosterToggleState _state = BoosterToggleState::NONE;
};

}
