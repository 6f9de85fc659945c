#pragma once
#include "engine/Core/Event.h"
#include "engine/Scene/Component.h"
#include "match3/Board/Directions.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Match3 {

class Piece;
class Tile;
enum class JellySpawnOrigin;

// Objects that were hit already, by id, since they go while others still ask. Several powerups may share one.
using HitSet = std::set<uint64_t>;
using SharedHitSet = std::shared_ptr<HitSet>;

// Base of everything that fires: a short-lived object in one of the board's firing layers, made by
// PowerupsFactory. It knows how a hit works; which tiles are hit, and when, is the business of the kinds. It
// ends itself.
class Powerup : public Component {
    DESCRIBED(Powerup, Component)
public:
    // Pieces that are hit with such an event hide at once and keep their tile until it is raised.
    using DestroyEvent = std::shared_ptr<Event<>>;

    Vector2Int BoardPos; // it fires from here

    // Hits what is on top of that tile: an obstacle that blocks matching, else the piece and the obstacle
    // under it. The source is what obstacles count hits by; without one it is the powerup. The same piece is
    // hit again only on demand.
    void Match(Vector2Int pos, const DestroyEvent& destroyEvent, Object* source, bool allowMultiHit);
    // Hits the piece, whatever lies on its tile.
    void MatchIgnoreObstacles(Piece* piece, Object* source, const DestroyEvent& destroyEvent, int numHits,
                              bool doColorMatchSfx);

    // Where an obstacle over several tiles would go with the next hit, all its tiles count as hit, so that it
    // gets that hit once. The tile itself may be left out.
    static void MarkDyingObstacle(const Tile& tile, HitSet& hitTiles, bool alsoTheTile = true);

    // Of pictures for several types: switches on that of one type, the others off.
    static void ShowOnly(PieceType type, const std::vector<PieceTypeSceneObjectPair>& pictures);

protected:
    void OnDestroyed() override;

    void PlaceOnTile();
    Tile* OwnTile() const;
    static bool HasJelly(const Tile* tile, bool checkForObstacles = true);
    void SpreadJelly(Tile* tile, JellySpawnOrigin origin) const;
    void SpreadJelly(Tile* tile, Directions direction, bool checkForObstacles = true) const;

    HitSet PiecesHit;
};

}
