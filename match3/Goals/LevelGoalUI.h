#pragma once
#include "engine/Scene/Component.h"
#include "match3/Goals/LevelGoal.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
class Effect;
class Image;
class Text;
}

namespace Match3 {

// One goal on the screen: its picture and what is left of it, or a tick. What flies to it makes it squeeze.
class LevelGoalUI : public Component {
    DESCRIBED(LevelGoalUI, Component)
public:
    // Numbers of the animator's states and names of its flags.
    enum class AnimationState { NONE, ANIMATE_ON, SQUEEZE };

    void Show(const LevelGoal& goal, bool animateOn);
    void Flourish();
    Vector3 GetImagePos() const;
    Vector2 GetScale() const; // of the picture
    Match3::GoalType GoalType() const { return _goal._goalType; }

protected:
    void OnCreated() override;
    void OnFrame() override { ShowNumber(); }

private:
    void ShowNumber();
    bool IsHeldBack() const;
    void OnSqueezed();

    Ref<Text> _text;
    Ref<Image> _goalImage;
    Ref<SceneObject> _checkmark;
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animatorStateHandler;
    Ref<SceneObject> _particleParent;
    Ref<Effect> _uiParticleTemplate, _particles;
    LevelGoal _goal;
    int _shown = -1;
};

}
