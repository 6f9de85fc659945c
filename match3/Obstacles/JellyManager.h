#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Board/Directions.h"
#include "match3/Matching/Match.h"

#include <unordered_set>

namespace Match3 {

class JellyObstacle;

// The side from which new jelly grows over its tile, or what brought it there.
enum class JellySpawnOrigin { NONE, UP, DOWN, LEFT, RIGHT, BOMB, HELICOPTER, DISCO };

// Lets jelly spread: over the tiles of a match that touches it, and wherever a powerup carries it. It knows
// every jelly of the level, draws their common outline anew when one comes, and has those of one source grow
// one after the other. Jelly never goes away.
class JellyManager : public Component {
    DESCRIBED(JellyManager, Component)
public:
    // Whether the neighbours have jelly: by column from the left, then by row from below.
    using Neighbours = std::array<std::array<bool, 3>, 3>;

    static JellyManager* Instance() { return _instance.Get(); }

    void Init();  // the board is built: its jelly shows at once
    void Reset(); // the board is gone

    // On demand a tile with another obstacle on top, or with an obstacle piece, counts as one without.
    bool HasTileWithJelly(const Tile& tile, bool checkForObstacles) const;
    // Nothing happens where jelly can't go, and when the level wants no more. What has one spawner id grows
    // one after the other.
    void SpawnJelly(Tile& tile, uint64_t spawner, JellySpawnOrigin origin, bool checkForObstacles);
    // By something that travels that way.
    void SpawnJelly(Tile& tile, uint64_t spawner, Directions direction, bool checkForObstacles);
    static JellySpawnOrigin GetSpawnOriginFromMatch(const Tile& originTile, const Tile& targetTile);

    // A second one on the same tile goes again.
    void AddJellyObstacle(JellyObstacle& jelly);
    void BuildBorders();
    Neighbours GetAdjacencyMatrix(const Tile& tile) const;

protected:
    void OnCreated() override { _instance.TakeOrDestroy(*this); }
    void OnStarted() override;
    void OnFrame() override;

private:
    struct AnimationSequence {
        size_t Index = 0;
        std::vector<Ref<JellyObstacle>> Jellies;
    };

    bool CanTakeJelly(const Tile& tile, bool checkForObstacles) const;
    void HandleMatches(const MatchList& matches, const std::vector<Tile*>& swappedTiles, bool automatch);
    bool HasJelly(const Tile& tile) const;
    void UpdateJellyAssessments(JellyObstacle& jelly);
    static void Advance(AnimationSequence& sequence);

    static inline InstanceSlot<JellyManager> _instance;
    std::unordered_map<uint64_t, Ref<JellyObstacle>> _jellies; // by the tile's id
    std::vector<Ref<JellyObstacle>> _jelliesToAssess;          // whose outline must be drawn anew
    std::unordered_set<uint64_t> _assessLockedJellies;         // around which nothing can change any more
    std::map<uint64_t, AnimationSequence> _animationSequences; // by spawner
    bool _didSpawn = false;
};

}
