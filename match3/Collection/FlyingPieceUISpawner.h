#pragma once
#include "match3/Collection/PieceCollectionManager.h"

namespace Match3 {

// Sends matched pieces to the goals' displays. Several of one tile leave one after another; different tiles
// know nothing of each other.
class FlyingPieceUISpawner : public Component, public IFlyingPieceSpawner {
    DESCRIBED(FlyingPieceUISpawner, Component)
public:
    void NotifyMatch(PieceType pieceType, Tile& spawnTile) override;
    void Reset() override;
    // What waits already still flies.
    void OnEndGameSequenceStart() override { _disableFlyingPieces = true; }
    void OnResumeGame() override { _disableFlyingPieces = false; }
    bool CanMatch(PieceType) override { return true; }

    static void SpawnFlyingPieceUI(PieceType pieceType, const Tile& spawnTile);

private:
    struct Queue {
        Ref<Tile> tile;
        std::vector<PieceType> waiting;
    };
    Routine Release(std::shared_ptr<Queue> queue);

    float _spawnDelay = 0.1f; // seconds
    bool _disableFlyingPieces = false;
    std::vector<std::shared_ptr<Queue>> _spawns; // of the tiles that are sending
};

}
