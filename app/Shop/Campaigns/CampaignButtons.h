#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/Time/DateTime.h"

// The home page's ways to the campaigns' dialogs. Each is there while its campaign runs.
namespace Snorb {

class PlayerSurveyService;
class PromoService;
class TimerText;

class InitialOfferEnterButton : public Component {
    DESCRIBED(InitialOfferEnterButton, Component)
public:
    void OpenDialog();
    // Also while it is hidden. The first time that it shows, the offer's time begins to run.
    void UpdateView();
    DateTime End() const { return _end; }

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    void OnPromoPurchased(std::string promoId);

    std::string _promoId;
    Ref<TimerText> _promoTimer;
    DateTime _end;
    TimeSpan _length;
    PromoService* _promoService = nullptr;
};

class PlayerSurveyEnterButton : public Component {
    DESCRIBED(PlayerSurveyEnterButton, Component)
public:
    void OpenPlayerSurveyDialog();

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<TimerText> _timerText;
    DateTime _end;
    PlayerSurveyService* _playerSurveyService = nullptr;
};

}
