/*
 * Sweeps a circle from the last position to the present one and hits the tiles and pieces whose
 * shapes it meets. Tiles and pieces are found separately, so HitTile leaves notes for HitPiece:
 * ids in PiecesHit for pieces that an obstacle shields, and tile ids in the set shared by all
 * heads of the flight.
 */
#include "match3/Powerups/Rocket.h"

#include "engine/Core/Describe.h"
#include "engine/Physics/HitShape.h"
#include "engine/Physics/Hits.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void Rocket::Init(Object& owner, Directions travelDirection, const Flight& flight) {
    _flight = flight;
    _hitSource = flight.countsAlone ? this : &owner;
    _travelDirection = travelDirection;
    if (_destroyAll) _numHits = HitsThatDestroyAll;
}

void Rocket::StartTrackingPosition() {
    if (_flight.spreadsJelly || HasJelly(OwnTile())) SpreadsJelly = true;
    _previousPosition = Owner().Position();
}

void Rocket::RunCollisionCheck() {
    const Vector2 position = Owner().Position();
    // Moved on even while the collider is off; otherwise switching it on would sweep the whole
    // stretch flown in between.
    const Vector2 before = std::exchange(_previousPosition, position);
    if (!_collider->IsEnabled()) return;
    std::array<Hit, 50> hits;
    const int count = Hits::Sweep(before, position, _collider->WorldRadius(), uint32_t(_hitMask), hits);
    // What one hit does may take others away.
    std::vector<Ref<HitShape>> shapes;
    for (int i = 0; i < count; i++) shapes.push_back(hits[size_t(i)].shape);
    for (const Ref<HitShape>& shape : shapes) {
        if (shape == nullptr) continue;
        if (Tile* tile = shape->GetComponentInParent<Tile>()) HitTile(*tile);
        // HitTile may have destroyed the shape, so the Ref is asked again.
        if (shape == nullptr) continue;
        if (Piece* piece = shape->GetComponent<Piece>()) HitPiece(*piece);
    }
}

void Rocket::AddMatchingBlockedTile(const Tile& tile) {
    if (const Piece* piece = tile.GetPiece()) PiecesHit.insert(piece->Id());
}

void Rocket::HitTile(Tile& tile) {
    if (_flight.hitTiles != nullptr) {
        if (_flight.hitTiles->contains(tile.Id())) return;
        // Has to come before the obstacle is hit below, while its remaining hits and its list of
        // tiles can still be read.
        MarkDyingObstacle(tile, *_flight.hitTiles);
        _flight.hitTiles->insert(tile.Id());
    }
    // Stays on once set: from the first tile with jelly onwards, each new tile that is crossed
    // gets some.
    if (!SpreadsJelly && HasJelly(&tile, !_destroyAll)) SpreadsJelly = true;
    if (SpreadsJelly) SpreadJelly(&tile, _travelDirection, !_destroyAll);

    if (_destroyAll) return tile.MatchAllObstacles(_hitSource, _numHits);
    if (tile.ObstacleBlocksMatching()) {
        // The obstacle takes the hit for the piece, whose own shape may turn up in this sweep or a
        // later one.
        AddMatchingBlockedTile(tile);
    } else if (const Piece* piece = tile.GetPiece(); piece != nullptr && piece->IsObstaclePiece()) {
        // Such a piece is left to HitPiece, and the tile's obstacles are spared.
        return;
    }
    tile.MatchObstacles(_hitSource, _numHits);
}

void Rocket::HitPiece(Piece& piece) {
    const Tile* tile = piece.GetTile();
    if (tile == nullptr || PiecesHit.contains(piece.Id())) return;
    const std::vector<Tile*> tiles = piece.GetAllTiles();
    // A piece over several tiles has to wait until one of them was hit, so that merely brushing
    // its shape isn't enough. It isn't noted in PiecesHit yet, and a later sweep can still hit it.
    if (_flight.hitTiles != nullptr && tiles.size() > 1 &&
        std::none_of(tiles.begin(), tiles.end(), [this](const Tile* covered) {
            return covered != nullptr && _flight.hitTiles->contains(covered->Id());
        }))
        return;
    PiecesHit.insert(piece.Id());
    MatchIgnoreObstacles(&piece, _hitSource, _flight.destroyEvent, _numHits, true);
}

DESCRIBE(Rocket) {
    Field<&Self::_destroyAll>();
    Field<&Self::_numHits>();
    Field<&Self::_collider>();
    Field<&Self::_hitMask>();
}

}
