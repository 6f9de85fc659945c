#pragma once
#include "match3/Obstacles/BlockObstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

// One thing in a cupboard.
class CupboardPlate : public Component {
    DESCRIBED(CupboardPlate, Component)
public:
    void OnMatched(const SceneObject* effect);
};

// The first hit opens its door, each further one knocks out a plate, and each plate counts. Unlike all others
// it remembers only who hit it first: every later powerup hits it on each of its tiles, every later match with
// each of its pieces.
class CupboardObstacle : public BlockObstacle {
    DESCRIBED(CupboardObstacle, BlockObstacle)
public:
    // The animator's flags, and the numbers of its states.
    enum class AnimatorState { NONE, OPENING, OPEN, HIT, DESTROY };

    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object* source, int numHits) override;
    void OnAdjacentTileMatched(Match* match, int numHits) override;
    bool CanBeHit() const override { return _animatorState != AnimatorState::DESTROY; }
    int CountsLeft() const override { return int(_plates.size()); }
    void OnHit(int numHits) override;
    void OnMatch() override { Burst(); }
    bool HandleRocketBombHits(Object* source) override;

protected:
    void OnCreated() override;
    bool IsCovered() const { return _cover != nullptr && _cover->ActiveSelf(); }

    std::string _openSfx, _hitSfx, _matchSfx;

private:
    bool IsInitialHitterAgain(const Object* hitter); // the first one is remembered
    void OnCoverMatched();
    void OnPlateMatched();
    void OnFullyMatched();
    void ExitHideCover();

    int _maxHits = 11; // the plates and the cover
    Ref<SceneObject> _cover;
    std::vector<Ref<CupboardPlate>> _plates; // that are still in it
    Ref<Animator> _animator;
    bool _matchPlatesInOrder = false;
    Ref<SceneObject> _onPlateMatchedEffectTemplate;
    std::optional<uint64_t> _initialHitter; // by id
    AnimatorState _animatorState = AnimatorState::NONE;
};

// A cupboard that only a powerup opens, and that takes its hits by the usual rules.
class BowlingBoxCupboardObstacle : public CupboardObstacle {
    DESCRIBED(BowlingBoxCupboardObstacle, CupboardObstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    void OnTileMatched(Object* source, int numHits) override {
        BlockObstacle::OnTileMatched(source, numHits);
    }
    void OnAdjacentTileMatched(Match* match, int numHits) override {
        BlockObstacle::OnAdjacentTileMatched(match, numHits);
    }
    bool HandleRocketBombHits(Object* source) override { return Obstacle::HandleRocketBombHits(source); }
    bool YieldsOnlyToPowerups() const override { return IsCovered(); }
};

}
