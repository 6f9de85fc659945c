#pragma once
#include "common/Rewards/EventRewardParameter.h"
#include "engine/Scene/Component.h"

#include <optional>

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Button;
class Image;
struct Sprite;
}

namespace Common {

class FlyToTargetUI;
class QuorUIParticle;
class UIFlourish;

// One reward as every screen shows it: a picture with its amount. It pops up, shimmers, goes, or flies to where
// the reward belongs; what its template lacks for any of that is left out. It pays nothing.
//
//   BaseEventRewardIcon::Create(reward, *_slot);   // the right icon, as large as the slot
class BaseEventRewardIcon : public Component {
    DESCRIBED(BaseEventRewardIcon, Component)

public:
    using Action = std::function<void()>;
    enum class IdleSparkleType { NONE = 0, GLOW = 1, SPARKLE = 2, GLOW_AND_SPARKLE = 3 };
    enum class TextPosition { NONE = 0, BOTTOM = 1, TOP = 2, CENTER = 3 };
    enum class AnimatorStates { ShowEventRewardIcon = 0, HideEventRewardIcon = 1 };

    static constexpr const char* REWARD_COLLECTED_SOUND_ID = "event_reward_collect";

    // The reward's icon in the middle of the slot, fitted to it. None for a reward that has no icon.
    static BaseEventRewardIcon* Create(const EventRewardParameter& reward, SceneObject& slot,
                                       bool showText = true);
    // The same at the size of its template, for rows that lay it out.
    static BaseEventRewardIcon* CreateUnscaled(const EventRewardParameter& reward, SceneObject& parent,
                                               bool showText = true);
    // A slot of that size at the end of a row, with the icon in it.
    static BaseEventRewardIcon* CreateInRow(const EventRewardParameter& reward, SceneObject& row,
                                            Vector2 size, bool showText = true);
    static const BaseEventRewardIcon* TemplateOf(const EventRewardParameter& reward);

    virtual void SetIcon(const EventRewardParameter& reward, bool showText) = 0;
    virtual void SetTextPosition(TextPosition textPosition) {}
    virtual void HideIconBacking(bool removeIconPadding) {}
    virtual void SetUpShowDescriptionButton(Action onClickAction) {}
    // It is destroyed when it has landed. One that can't fly is there at once.
    virtual void BeginFlyToEndPoint(SceneObject* dest, Action completeAction,
                                    std::optional<float> newSpeed = {});
    virtual void OnIconPress();

    const EventRewardParameter& RewardParameters() const { return _rewardParameters; }
    const Sprite* RewardSprite() const;
    SceneObject* SlotParent() const { return _slotParent; } // for screens to note where it belongs
    void SetSlotParent(SceneObject* slot) { _slotParent = slot; }

    void ShowIcon(bool doFlourish, IdleSparkleType idleSparkleType = IdleSparkleType::NONE);
    void HideIcon(bool doFlourish);
    void ImmediatelyHideIcon();
    void HideAndDestroy();
    void Shimmer();
    // Called at the end of every showing, or hiding.
    void SetIconShownCallback(Action action);
    void SetIconHiddenCallback(Action action);

    // Fits it evenly into a box of that size.
    void SetIconScale(float width, float height);
    void FitInto(const SceneObject& slot);
    void SetParticleParent(SceneObject* target);
    void FlipVisual();
    static void PlaySfx();

protected:
    void OnCreated() override;
    // Flies, and plays that sound when it lands.
    void Fly(SceneObject* dest, Action completeAction, std::optional<float> newSpeed, Action playSound);

    EventRewardParameter _rewardParameters = EventRewardParameter::Of(EventRewardType::None);
    Ref<Image> _rewardImage;
    Ref<Button> _showDescriptionButton;
    Ref<Image> _showDescriptionImage;
    Ref<Animator> _rewardIconAnimator;
    Ref<AnimatorStateHandler> _rewardIconAnimatorStateHandler;
    Ref<FlyToTargetUI> _flyToTargetController;
    Vector2 _flyToTargetDestScale{180, 180};

private:
    void Trigger(const std::string& trigger);
    void PlaySparkles();

    std::string _showIconTrigger = "ShowIconTrigger", _hideIconTrigger = "HideIconTrigger",
                _immediatelyHideIconTrigger = "ImmediatelyHideIconTrigger",
                _shimmerIconTrigger = "ShimmerIconTrigger";
    Ref<UIFlourish> _flourishController;
    Ref<QuorUIParticle> _idleSparklesTemplate, _activeIdleSparkles;
    Ref<SceneObject> _particlesForegroundParent, _backGlowObject, _slotParent;
};

}
