#pragma once
#include "common/Rewards/ChestReward.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Effect;
class Image;
class Text;
}

namespace Common {

class UIFlourish;
// Shows one reward on a canvas: in reward dialogs, on shop offers, on its way to a counter. Its animator
// knows how it comes, goes and shimmers. Each kind of reward has its own icon, see RewardsManager.
class RewardIcon : public Component {
    DESCRIBED(RewardIcon, Component)
public:
    enum class SparkleType { NONE = 0, GLOW = 1, SPARKLE = 2, GLOW_AND_SPARKLE = 3 };

    // The class of rewards that it is for; subclasses of that have icons of their own.
    virtual const Type& GetRewardType() const = 0;
    virtual void HideText() {}
    virtual void ShowCount() {}

    void Init(std::shared_ptr<Common::Reward> reward);
    const std::shared_ptr<Common::Reward>& Reward() const { return _reward; }

    void SetSize(Vector2 size);
    void SetPosition(Vector2 position);
    void SetParent(SceneObject& parent); // and fills it
    void FlyTo(SceneObject& destination, std::function<void(RewardIcon&)> completion);

    void ShowIcon(bool doFlourish, SparkleType sparkleType);
    void HideIcon(bool doFlourish);
    void ImmediatelyHideIcon();
    void Shimmer();

protected:
    virtual void InitInternal(const Common::Reward& reward) = 0;

private:
    void PlaySparkles();
    void EndGlow();
    void Flourish(bool wanted);

    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    std::string _showTrigger = "ShowIconTrigger", _hideTrigger = "HideIconTrigger";
    std::string _immediateHideTrigger = "ImmediatelyHideIconTrigger", _shimmerTrigger = "ShimmerIconTrigger";
    Ref<UIFlourish> _flourishController;
    Ref<Effect> _sparklesTemplate;
    Ref<SceneObject> _backGlow, _particlesForegroundParent;

    std::shared_ptr<Common::Reward> _reward;
    Ref<Effect> _activeSparkles;
};

// Base of icons that show how many there are, always.
class AmountRewardIcon : public RewardIcon {
    DESCRIBED(AmountRewardIcon, RewardIcon)
public:
    void ShowCount() override;

protected:
    void InitInternal(const Common::Reward& reward) override { WriteAmount(); }
    virtual int Amount() const = 0;

private:
    void WriteAmount();
    Ref<Text> _amountText;
};

class CoinsRewardIcon : public AmountRewardIcon {
    DESCRIBED(CoinsRewardIcon, AmountRewardIcon)
public:
    const Type& GetRewardType() const override;

protected:
    int Amount() const override;
};

class LivesRewardIcon : public AmountRewardIcon {
    DESCRIBED(LivesRewardIcon, AmountRewardIcon)
public:
    const Type& GetRewardType() const override;

protected:
    int Amount() const override;
};

class InfiniteLivesRewardIcon : public RewardIcon {
    DESCRIBED(InfiniteLivesRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override;

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    Ref<Text> _timeText;
};

class ExtraMaxLivesRewardIcon : public RewardIcon {
    DESCRIBED(ExtraMaxLivesRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override;

protected:
    void InitInternal(const Common::Reward& reward) override {}
};

class ChestRewardIcon : public RewardIcon {
    DESCRIBED(ChestRewardIcon, RewardIcon)
public:
    const Type& GetRewardType() const override;

protected:
    // The template's own picture stays where no other is known.
    void InitInternal(const Common::Reward& reward) override;

private:
    Ref<Image> _image;
};

// Base of icons that show how many there are only when there are several.
class QuantityRewardIcon : public RewardIcon {
    DESCRIBED(QuantityRewardIcon, RewardIcon)
public:
    void HideText() override;

protected:
    void InitInternal(const Common::Reward& reward) override;

private:
    Ref<Text> _countText;
};

}
