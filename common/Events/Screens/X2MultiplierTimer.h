#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Time/DateTime.h"

namespace Engine {
class Image;
class Text;
}

namespace Common {

// The main menu's tag that says that event progress counts twice: with a countdown while that was won for a time,
// without one while the win streak does it.
class X2MultiplierTimer : public Component {
    DESCRIBED(X2MultiplierTimer, Component)

public:
    static X2MultiplierTimer* Instance() { return _instance.Get(); }
    // Whether the win streak makes levels count twice, and an event runs for which they count.
    static bool DoesStreakMultiply();

    // Shows the tag if there is a reason for it. Nothing happens while it shows.
    void StartTimer();
    void UpdateEndTime();
    void EnableTagWithoutTimer();
    void EnableTagAndTimer() { ShowTag(true, true); }
    void DisableTagAndTimer() { ShowTag(false, false); }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void StartAnew();
    void ShowTag(bool tag, bool countdown);

    static inline InstanceSlot<X2MultiplierTimer> _instance;

    Ref<SceneObject> _timerParent, _tagParent;
    Ref<Text> _timerText;
    Ref<Image> _goalIcon;
    DateTime _x2EndTime;
    bool _isRunning = false, _isCountingDown = false;
};

// Marks where the main menu shows its tokens.
class TokenIconManager : public Component {
    DESCRIBED(TokenIconManager, Component)

public:
    static TokenIconManager* Instance() { return _instance.Get(); }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<TokenIconManager> _instance;
};

}
