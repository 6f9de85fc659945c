#pragma once
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"

namespace Engine {
class Animator;
class SpriteRenderer;
struct Sprite;
}

namespace Match3 {

// How an ice machine looks along one axis: the crusher on the object's own tile, and a strip that is drawn into
// it a tile at a time. Steps that are asked for while one runs wait for their turn.
class IceMachineView : public Component {
    DESCRIBED(IceMachineView, Component)
public:
    // The animator's triggers; MATCH and DONE are also the numbers of its last two states.
    enum class AnimationState { NONE, IDLE, HIT, MATCH, DONE };

    void Show(Vector2 iceSize, Directions direction); // the whole machine, in tiles
    void Hide() { Owner().SetActive(false); }
    // The action follows the step. A step without one is the last, and the machine's end follows.
    void Shrink(float amount, std::function<void()> action);
    void AddOnMatchListener(std::function<void()> action);
    void AddFinishListener(std::function<void()> action);

protected:
    virtual void CreateOnHitParticles(Directions direction);

    Ref<SceneObject> _onHitEffectTemplate;
    Ref<SceneObject> _crusherMaskTransform; // hides the strip behind the crusher

private:
    struct Step {
        float amount;
        std::function<void()> action;
    };
    void SetLength(float length);
    Routine RunSteps();

    bool _isHorizontal = false;
    float _shrinkTime = 0.25f;
    // The crusher is drawn facing right or up, the strip with its loose end to the left or down.
    Ref<SpriteRenderer> _crusherRend, _iceRend;
    Ref<Sprite> _mirroredSprite; // shown turned round where the strip runs to the right or up
    Ref<SceneObject> _exhaustTransform;
    Ref<Animator> _animator;
    float _overSizeOffset = 0.125f; // so far the strip stays behind the end of its last tile
    Vector3 _exhaustPositiveDirectionOffset, _exhaustNegativeDirectionOffset;
    Directions _direction = Directions::NONE;
    float _length = 0;
    std::vector<Step> _steps; // the first one runs
};

}
