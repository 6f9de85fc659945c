#pragma once
#include "match3/Obstacles/Spawners/ReleasingObstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class ObstacleSpawnedFlyingGem;

// One kind of gummy container, and the cells that it covers from where it lands.
struct SpawnOption {
    RECORD(SpawnOption)
    Ref<ObstacleSpawnedFlyingGem> FlyingGemTemplate;
    std::vector<Vector2Int> PieceShape;
};

// Four hits break it, and it throws two gummy containers on the board. Only the crates that come out of those
// count.
class GummyMakerObstacle : public ReleasingObstacle {
    DESCRIBED(GummyMakerObstacle, ReleasingObstacle)
public:
    static constexpr int HITS_TO_BREAK = 4, SPAWN_COUNT = 2;
    static constexpr std::string_view ANIMATOR_PARAM = "NumHits";
    // How many cells of a shape hold a piece; the best place first.
    enum class TileState { NONE, ALL_PIECES, PARTIAL_PIECES, NO_PIECES };

    void SetObstacleType(ObstacleType type) override;
    int CountsLeft() const override { return 0; }
    void OnHit(int numHits) override;
    void OnMatch() override { OnHit(1); }

protected:
    bool AttemptToSpawn() override;

private:
    // NONE where it does not fit.
    static TileState GetTileState(const Tile& root, const std::vector<Vector2Int>& shape);
    static std::vector<Tile*> GetAvailableTiles(const std::vector<Vector2Int>& shape);

    int _hits = 0;
    std::vector<SpawnOption> _spawnOptions;
    Ref<Animator> _animator;
};

}
