#pragma once
#include "common/Rewards/EventRewardParameter.h"

namespace Engine {
class SceneObject;
}

namespace Common {

// The icon of a reward as events show theirs. Its component is one of these.
class IEventRewardIcon {
public:
    virtual ~IEventRewardIcon() = default;

    // Fits it evenly into a box of that size on its parent.
    virtual void SetIconScale(float width, float height) = 0;
    virtual void SetIcon(const EventRewardParameter& reward, bool showText) = 0;
    virtual void ShowIcon(bool doFlourish) = 0;
    virtual void BeginFlyToEndPoint(Engine::SceneObject* destination, std::function<void()> completion,
                                    std::optional<float> speed = {}) = 0;
};

}
