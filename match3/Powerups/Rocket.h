#pragma once
#include "match3/Obstacles/ObstacleInfo.h"
#include "match3/Powerups/Powerup.h"

namespace Engine {
class HitCircle;
}

namespace Match3 {

// One flying head: it hits every tile and piece that it crosses. Somebody else owns and moves it: a pair of
// rockets, a sweep over the board, a drill. The owner calls Init, then StartTrackingPosition once, and
// RunCollisionCheck after every move, so that nothing is missed however fast it flies.
class Rocket : public Powerup, public IRocket {
    DESCRIBED(Rocket, Powerup)
public:
    static constexpr int HitsThatDestroyAll = 99;

    // What the owner shares with all its heads.
    struct Flight {
        DestroyEvent destroyEvent;
        SharedHitSet hitTiles;
        std::shared_ptr<HitterInfo> combo; // that has launched it
        bool countsAlone = false;          // as a source of hits; else the owner is the source
        bool spreadsJelly = false;         // wherever it comes from
    };

    void Init(Object& owner, Directions travelDirection, const Flight& flight);
    void StartTrackingPosition();
    void RunCollisionCheck();
    // The piece that lies there now is not to be hit.
    void AddMatchingBlockedTile(const Tile& tile);

    HitterInfo* GetHitterInfo() const override { return _flight.combo.get(); }
    bool SpreadsJelly = false;

private:
    void HitTile(Tile& tile);
    void HitPiece(Piece& piece);

    bool _destroyAll = false;
    int _numHits = 1;
    Ref<HitCircle> _collider; // how wide it sweeps; switched off it hits nothing
    int _hitMask = -1;        // of layers

    Ref<Object> _hitSource;
    Flight _flight;
    Directions _travelDirection = Directions::NONE;
    Vector2 _previousPosition;
};

}
