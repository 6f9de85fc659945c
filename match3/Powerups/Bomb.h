#pragma once
#include "match3/Powerups/Powerup.h"

namespace Engine {
class Animator;
class AnimatorStateHandler;
}

namespace Match3 {

// Clears a square round its tile: the tile when it starts, then, once its animation lets it explode, one ring
// a step. What it has hit leaves the board when the blast and the animation are over. Subclasses blast in
// other ways.
class Bomb : public Powerup {
    DESCRIBED(Bomb, Powerup)
public:
    // Numbers of the animator's states, and its triggers.
    static constexpr int EXPLODE_ANIMATOR_STATE = 0, FINISHED_EXPLODE_ANIMATOR_STATE = 1;
    static constexpr std::string_view WINDUP_TRIGGER = "Windup", EXPLODE_TRIGGER = "Explode",
                                      ONE_OF_MANY_BOOL = "OneOfMany";

    bool IsBigBomb = false, HelicopterFerried = false;
    SharedHitSet HitTiles; // perhaps shared with other bombs
    Ref<Object> Source;    // of its hits, where that is not the bomb

    virtual void Init(int radius);

protected:
    void OnCreated() override;
    void OnFrame() override;
    virtual void HitAlgorithm(); // the ring at the present offset
    virtual void CheckMultiTileObstacles(const Tile& tile) { MarkDyingObstacle(tile, *HitTiles); }
    virtual void DestroyBomb();

    void Prepare(int radius); // all but the animation
    void OnExploding();
    void OnFinishedExploding() { _finishedExploding = true; }
    void SetHaloScale(float size);
    void CheckForJelly(const Tile* tile) { _spreadJelly = HasJelly(tile); }
    void HideView();
    void SwitchSource(); // what follows counts as new hits

    int _radiusUsed = 0, _offset = 0; // of the ring that is hit next
    bool _exploding = false, _finishedExploding = false, _spreadJelly = false;
    bool _isDoubleBomb = false; // the first wave must have cleared the way for the second
    DestroyEvent _destroyEvent = std::make_shared<Event<>>();
    Ref<Animator> _animator;
    Ref<AnimatorStateHandler> _animationStateHandler;

private:
    void ReleaseHelicopterTargets();

    Ref<SceneObject> _haloParent, _viewObject;
    bool _shakeDone = false;
};

// Blasts twice. The second wave is another source of hits.
class DoubleBomb : public Bomb {
    DESCRIBED(DoubleBomb, Bomb)
public:
    void Init(int radius) override;

private:
    void OnExploding2();
};

}
