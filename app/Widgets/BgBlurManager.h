#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Core/Math.h"

namespace Engine {
class BackdropBlur;
}

namespace Snorb {

// Blurs the scene behind dialogs. Whoever wants more or less of it says so, and it blends there.
class BgBlurManager : public Component {
    DESCRIBED(BgBlurManager, Component)
public:
    // Nothing happens where there is none. The speed is blends a second; without a colour the present one
    // stays.
    static void SetBlurPercent(float newBlurPercent, std::optional<Color> color = {}, float blendSpeed = 1);
    float CurrentBlurPercent() const { return _currentBlurPercent; }

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void OnFrame() override { Blend(float(StepSeconds())); }

private:
    static double StepSeconds();
    void _SetBlurPercent(float newBlurPercent, std::optional<Color> color, float blendSpeed);
    void Blend(float seconds);

    static inline InstanceSlot<BgBlurManager> _instance;
    Ref<BackdropBlur> BlurPanel;
    float _currentBlurPercent = 0, _previousBlurPercent = 0, _destinationBlurPercent = 0;
    Color _previousColor{1, 1, 1, 1};
    std::optional<Color> _destinationColor;
    float _currentBlendSpeed = 1, _currentTime = 0;
};

// Asks for a blur when its dialog goes, or when it comes.
class BgBlurOnDestroy : public Component {
    DESCRIBED(BgBlurOnDestroy, Component)
protected:
    void OnStarted() override;
    void OnDestroyed() override;

private:
    void Apply();

    bool DoOnDestroy = true;
    float DestinationBlurPercent = 0, BlurSpeed = 1;
    Color DestinationColor{1, 1, 1, 0.004f};
};

}
