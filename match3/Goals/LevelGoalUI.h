#pragma once
#include "engine/Scene/Component.h"
#include "match3/Goals/LevelGoal.h"

namespace Common {
class QuorUIParticle;
}
namespace Engine {
class Animator;
class Image;
class Text;
}

namespace Match3 {

// One goal on the screen: its picture and what is left of it. LevelGoalsUI makes it; GoalsManager counts.
class LevelGoalUI : public Component {
    DESCRIBED(LevelGoalUI, Component)
public:
    // Flags of the animator, and numbers of its states.
    enum class AnimationState { NONE, ANIMATE_ON, SQUEEZE };

    void Show(const LevelGoal& goal, bool animateOn);
    void Flourish(); // something has landed here
    Match3::GoalType GoalType() const { return _goal._goalType; }
    Vector3 GetImagePos() const; // where flyers land
    Vector2 GetScale() const;    // the size of what lands

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnFrame() override { ShowNumber(); }

private:
    void ShowNumber();

    Ref<Text> _text;
    Ref<Image> _goalImage, _checkmark;
    Ref<Animator> _animator;
    Ref<SceneObject> _particleParent;
    Ref<QuorUIParticle> _uiParticleTemplate;
    LevelGoal _goal;
};

}
