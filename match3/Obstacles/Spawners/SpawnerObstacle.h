#pragma once
#include "match3/Obstacles/BlockObstacle.h"
#include "match3/Sound/IndexedHitSfx.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class ObstacleSpawnedFlyingGem;
class ObstacleSpawnedFlyingObstacle;

// Fills up with hits, and at the third throws three things on the board. It gives as many as the level's goal
// needs, then it closes; it never goes. Every piece of a match beside it is a hit.
class SpawnerObstacle : public BlockObstacle {
    DESCRIBED(SpawnerObstacle, BlockObstacle)
public:
    static constexpr int HITS_FOR_SPAWN = 3;
    enum class AnimatorParams { Hits, Closed };
    enum class AnimatorStates { NONE, SPAWN };

    virtual void Spawn() = 0; // one; where there is no place for it, it is kept for later
    virtual int GetSpawnsRemaining() const = 0;
    bool CanSpawn() const { return GetSpawnsRemaining() > 0; }
    bool ShouldClose() const { return !_closed && !CanSpawn(); }

    void SetObstacleType(ObstacleType type) override;
    void OnAdjacentTileMatched(Match*, int numHits) override { OnHit(numHits); }
    bool CanBeHit() const override { return !_closed; }
    bool CanBeDestroyed() const override { return false; }
    bool CanAlwaysBeTargetedByHelicopters() const override { return true; }
    int CountsLeft() const override { return 0; }
    void OnHit(int numHits) override;
    void OnMatch() override {}

protected:
    void OnCreated() override;
    void OnFrame() override;
    // What its goal asks for, less what all spawners of this type have thrown.
    int GetOwed() const;

private:
    const std::string& GetHitSfx() const;
    void SetHitCounter(int hits);
    void OnSpawn();
    void Close();

    bool _closed = false;
    int _hitCounter = 0;
    Ref<Animator> _animator;
    std::string _hitSfx = "magic_hat_hit", _closeObstacleSfx = "magic_hat_close";
    std::vector<IndexedHitSfx> _indexedHitSfx;
};

struct GemSpawnObstacleInfo {
    RECORD(GemSpawnObstacleInfo)
    PieceType GemType = PieceType::NONE;
    Ref<ObstacleSpawnedFlyingGem> FlyingGemTemplate;
    std::string SpawnSfx;
};

// Throws pieces, also those that curtains and drills want. The magic hat is one.
class GemSpawnObstacle : public SpawnerObstacle {
    DESCRIBED(GemSpawnObstacle, SpawnerObstacle)
public:
    void SetObstacleType(ObstacleType type) override;
    void Spawn() override;
    int GetSpawnsRemaining() const override;

private:
    static Tile* ChooseTile(); // an empty one only for want of others

    GemSpawnObstacleInfo _spawnInfo;
};

// Throws obstacles, such as grass.
class ObstacleSpawnObstacle : public SpawnerObstacle {
    DESCRIBED(ObstacleSpawnObstacle, SpawnerObstacle)
public:
    void Spawn() override;
    int GetSpawnsRemaining() const override { return GetOwed(); }

private:
    Tile* ChooseTile() const;

    Ref<ObstacleSpawnedFlyingObstacle> _flyingTemplate;
    std::string _spawnSfx;
    Ref<SceneObject> _spawnParticlesTemplate;
};

}
