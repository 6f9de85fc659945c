#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "common/Singletons/InstanceSlot.h"
#include "engine/Scene/Component.h"

namespace Engine {
struct Sprite;
}

namespace Common {

// Knows the pictures and names of idle skins, in a game that has such. This one has none.
class IdleSkinDataFetcher : public Component {
    DESCRIBED(IdleSkinDataFetcher, Component)

public:
    using Skin = const EventRewardParameter&;

    static IdleSkinDataFetcher* Instance() { return _instance.Get(); }

    virtual bool HasCloseupIcon(Skin skin) const = 0;
    virtual const Sprite* GetCloseupIcon(Skin skin) const = 0;
    virtual const Sprite* GetFullIcon(Skin skin) const = 0;
    virtual std::string GetBusinessName(Skin skin) const = 0;
    virtual std::string GetSkinName(Skin skin) const = 0;
    virtual int GetSkinPoints(Skin skin) const = 0;

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }

private:
    static inline InstanceSlot<IdleSkinDataFetcher> _instance;
};

}
