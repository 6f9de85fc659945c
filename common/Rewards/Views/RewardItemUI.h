#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Image;
struct Sprite;
}

namespace Common {

// Something earned that flies to where it belongs: a star, a boost, a note. The motor stands on its object.
class RewardItemUI : public Component {
    DESCRIBED(RewardItemUI, Component)
public:
    // Starts the flight. The number says which boost or powerup it is.
    virtual void Init(SceneObject* destination, int amount, int numKey);
    virtual void Complete(); // it has arrived
    void SetCompleteAction(std::function<void()> action) { _completeAction = std::move(action); }
    void SetIgnoreSounds(bool ignores) { _ignoreSounds = ignores; }

protected:
    int Amount() const { return _amount; }

private:
    void PlaySound(const std::string& id) const;

    std::string _appearSoundId, _collectedSoundId;
    int _amount = 0;
    std::function<void()> _completeAction;
    bool _ignoreSounds = false;
};

class StarRewardItemUI : public RewardItemUI {
    DESCRIBED(StarRewardItemUI, RewardItemUI)
public:
    void Complete() override;

private:
    bool _flourishOnArrival = true;
};

// Shows the picture of its number.
class NumberedRewardItemUI : public RewardItemUI {
    DESCRIBED(NumberedRewardItemUI, RewardItemUI)
public:
    void Init(SceneObject* destination, int amount, int numKey) override;

protected:
    Ref<Image> _image;

private:
    std::vector<Ref<Sprite>> _spriteLibrary; // number n stands at n - 1
};

class BoostRewardItemUI : public NumberedRewardItemUI {
    DESCRIBED(BoostRewardItemUI, NumberedRewardItemUI)
public:
    void TiltImage(Vector3 rotation); // degrees, in the world
};

class PowerupRewardItemUI : public NumberedRewardItemUI {
    DESCRIBED(PowerupRewardItemUI, NumberedRewardItemUI)
};

}
