#pragma once
#include "common/Carousels/CarouselScrollRect.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "common/RemoteConfig/PromoRemoteConfigs.h"
#include "engine/Core/Event.h"

namespace Engine {
class Text;
}

namespace Common {

class CoinsHUDView;

// The player has no life left, or wants more: it says when the next one comes, refills all for coins, and shows
// offers to who has few. A life that grows back closes it, and so do full or endless lives.
class BaseOutOfLivesDialogController : public BasePopupDialogController {
    DESCRIBED(BaseOutOfLivesDialogController, BasePopupDialogController)
public:
    Event<> OpenShopCallback; // the player wants to refill and has too few coins

    void OpenDialog() override;
    virtual void RefillLives() = 0;
    // This game gives no lives away.
    void GetFreeLives() {}
    void UseFreeLives() {}

protected:
    void OnCreated() override;
    void OnFrame() override;
    static bool TryRefill();

    PromoLayout _promo;

private:
    void ShowRefillLivesPage();
    void ShowPrice();
    void ShowTime();
    void SetUpPromo();
    void FollowPlayer(); // his coins and lives, which may come at any time

    Ref<CoinsHUDView> _coins;
    Ref<Text> _title, _livesText, _refillCostText, _nextLifeText, _missingCoinsText;
    Ref<SceneObject> _shownWithLives, _shownWithoutLives;
    Ref<Button> _refillButton;
    PromoCarouselConfig _defaultConfig;
    std::pair<int, int> _shownCoinsAndLives;
    int _shownSeconds = -1;
};

// That of the main menu. Where it has kept the player from a level, what was set with SetOnOpenDialog leads back
// there, unless he goes to the shop.
class OutOfLivesDialogController : public BaseOutOfLivesDialogController {
    DESCRIBED(OutOfLivesDialogController, BaseOutOfLivesDialogController)
public:
    enum class LivesDialogContext { OutOfLives, ButtonPress };

    void OpenDialog() override;
    void TryOpenDialogOnButtonPress(); // nothing happens while the player has all the lives that he can use
    void CloseDialog() override { ContextDependantCloseDialog(); }
    void ContextDependantCloseDialog(); // leads back only where it has kept him from a level
    void HideDialog() override;
    void RefillLives() override;
    virtual void OnPress_OpenShopDialog();

private:
    LivesDialogContext _context = LivesDialogContext::OutOfLives;
};

// That over a lost level. However it goes, but for the shop, what was set with SetOnOpenDialog happens.
class InGameOutOfLivesDialogController : public BaseOutOfLivesDialogController {
    DESCRIBED(InGameOutOfLivesDialogController, BaseOutOfLivesDialogController)
public:
    void HideDialog() override;
    void RefillLives() override; // it is gone afterwards
    void OpenShopDialog();
};

// Answers a touch of the heart when there is nothing to refill.
class FullLivesDialogController : public BasePopupDialogController {
    DESCRIBED(FullLivesDialogController, BasePopupDialogController)
public:
    void TryOpenDialogOnButtonPress();

protected:
    void OnFrame() override; // endless lives may end meanwhile

private:
    Ref<SceneObject> _fullLivesContent, _unlimitedLivesContent;
    Ref<Text> _fullLivesCountText;
};

}
