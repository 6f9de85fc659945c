#pragma once
#include "engine/Scene/Component.h"
#include "player/Seasons/Season.h"

namespace Snorb {

class SeasonProgressService;

// Base of all that shows the current season. There is none in the menu's first seconds, and another one after the
// turn of the month: ShowSeason is called at the start if there is one, and whenever one was found since.
class SeasonView : public Component {
    DESCRIBED(SeasonView, Component)
protected:
    void OnStarted() override;
    virtual void ShowSeason(const Season& season) = 0;
    // ShowSeason, if there is one.
    void Refresh();
    // Whatever else the view depends on.
    template <class... Args>
    void RefreshOn(Event<Args...>& event) {
        event.Add(*this, [this](Args...) { Refresh(); });
    }

    SeasonProgressService* _seasonProgressService = nullptr;
};

}
