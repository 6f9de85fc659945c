#pragma once
#include "common/Namespaces.h"
#include "common/Services/IMainMenuMetaController.h"
#include "engine/Scene/Component.h"
#include "engine/Time/TimeSpan.h"

namespace Engine {
class Text;
}

namespace Common {

class CounterUI;

// The bar with the player's lives, coins and stars. It starts with what he owns, without the coins that are
// still on their way, and grows with what arrives.
class TopBarUI : public Component, public IMainMenuMetaController {
    DESCRIBED(TopBarUI, Component)
public:
    void AddToCoinText(int value, bool animate) override;
    void AddToStarText(int value, bool animate) override;

protected:
    void OnCreated() override { TakeRole(); }
    void OnStarted() override { Refresh(); }
    void OnFrame() override { ShowLives(); }
    void OnDestroyed() override { LeaveRole(); }

private:
    void Refresh(); // to what the player owns
    static void Add(CounterUI* counter, int value, bool animate);
    void ShowLives();
    void ShowLivesTime(TimeSpan left);

    Ref<CounterUI> _coins, _stars, _lives;
    Ref<Text> _livesTime; // until the next one comes
    int _shownSeconds = -1;
};

}
