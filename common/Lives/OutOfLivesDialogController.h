#pragma once
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Core/Event.h"

namespace Engine {
class Text;
}

namespace Common {

class CoinsHUDView;

// The player has no life left, or wants more: it says when the next one comes, and refills all for coins. A
// life that comes meanwhile closes it. However it goes, what was set with SetOnOpenDialog then happens.
class OutOfLivesDialogController : public BasePopupDialogController {
    DESCRIBED(OutOfLivesDialogController, BasePopupDialogController)
public:
    Event<> OpenShopCallback; // the player wants to refill and has too few coins

    void OpenDialog() override;
    void HideDialog() override;
    virtual void RefillLives();
    void OpenWhenShort(); // nothing happens while the player has all his lives

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowLives();
    void ShowTime();
    bool CanRefill() const;

    Ref<CoinsHUDView> _coins;
    Ref<Text> _title, _livesText, _refillCostText, _nextLifeText;
    Ref<SceneObject> _shownWithLives, _shownWithoutLives;
    Ref<Button> _refillButton;
    int _shownSeconds = -1;
};

}
