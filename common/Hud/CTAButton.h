#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Button;
}

namespace Common {

// A button at the side of the home page that calls the player to something.
class CTAButton : public Component {
    DESCRIBED(CTAButton, Component)
public:
    int HeightIndex = 0;

    virtual void AddOnClickListener(std::function<void()> callback);
    virtual void RemoveAllListeners();

protected:
    Ref<Button> _onClickButton;
};

// Puts such buttons among the icons of the live events.
class AllMainMenuCTAs : public Component {
    DESCRIBED(AllMainMenuCTAs, Component)
public:
    enum class CTALocation { NONE, LEFT, RIGHT };

    static AllMainMenuCTAs* Instance() { return _instance.Get(); }

    bool IsTopBarShowing() const { return _isTopBarShowing; }
    void SetIsTopBarShowing(bool isShowing) { _isTopBarShowing = isShowing; }
    void ShowCTA(CTAButton& button, CTALocation location);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<AllMainMenuCTAs> _instance;
    bool _isTopBarShowing = false;
};

}
