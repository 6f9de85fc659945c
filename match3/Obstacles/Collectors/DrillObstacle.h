#pragma once
#include "match3/Obstacles/PieceCollectObstacle.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Animator;
class SpriteRenderer;
class Text;
}

namespace Match3 {

class Rocket;

// One tile wide and two or more long. When it has collected as many pieces of its colour as the level says, it
// runs across the board and destroys all that is in its way. No goal counts it.
class DrillObstacle : public PieceCollectObstacle {
    DESCRIBED(DrillObstacle, PieceCollectObstacle)
public:
    // The numbers of the animator's states; HIT is a flag, MATCH a trigger.
    enum class AnimationState { IDLE, HIT, PREPARE_MATCH, MATCH };
    static constexpr int DRILL_NUM_HITS = 99;
    static constexpr std::string_view ANIMATE_IN_LAYER_NAME = "ParticlesTop";

    void SetObstacleType(ObstacleType type) override;
    void SetColorType(PieceType color) override;
    void FinishCollect() override;
    void OnMatch() override; // it fires

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void OnIdle();
    float Advance(); // by one step; answers how far
    Routine Travel(int limit, std::shared_ptr<Event<>> destroyEvent);

    static inline AppStatic<uint64_t> LastFiredDrill; // by id; all share one sound, which ends with it

    Ref<Rocket> _rocket; // at its tip
    float _moveSpeed = 10, _lifetimeAfterLeavingBoard = 0.5f;
    Ref<Text> _countText;
    Ref<SceneObject> _visualParent; // drawn pointing up
    Ref<SceneObject> _tip;
    Ref<SpriteRenderer> _drillRenderer, _sign;
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;
    std::vector<PieceTypeSpritePair> _colorTypeVisuals, _signSprites;
    Ref<Animator> _animator;
    float _fadeDuration = 0.25f;
};

}
