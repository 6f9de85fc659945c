/*
 * Turns matched pieces into flyers, spaced out for each tile. NotifyMatch adds to the tile's
 * queue, or opens one and starts a Release routine for it. Release sends one piece per delay and
 * takes the queue off the list when it runs dry, so a listed queue has a routine working on it.
 */
#include "match3/Collection/FlyingPieceUISpawner.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/FlyingPieceUI.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/Spawners/GemSpawnObstacleManager.h"

namespace Match3 {

void FlyingPieceUISpawner::NotifyMatch(PieceType pieceType, Tile& spawnTile) {
    if (_disableFlyingPieces) return;
    const auto found = std::find_if(_spawns.begin(), _spawns.end(),
                                    [&](const auto& queue) { return queue->tile == &spawnTile; });
    if (found != _spawns.end()) {
        (*found)->waiting.push_back(pieceType);
        return;
    }
    _spawns.push_back(std::make_shared<Queue>(Queue{&spawnTile, {pieceType}}));
    StartRoutine(Release(_spawns.back()));
}

// The routine shares ownership, so its queue stays valid when _spawns reallocates or is cleared.
Routine FlyingPieceUISpawner::Release(std::shared_ptr<Queue> queue) {
    // Tested again after each delay, so a piece that comes during the last one is still sent. With
    // a delay of 0.1, three pieces leave at about 0, 0.1 and 0.2 seconds and the queue goes at
    // 0.3. If the tile is gone, the rest is dropped.
    while (queue->tile != nullptr && !queue->waiting.empty()) {
        const PieceType next = queue->waiting.front();
        queue->waiting.erase(queue->waiting.begin());
        SpawnFlyingPieceUI(next, *queue->tile);
        co_await Seconds(_spawnDelay);
    }
    std::erase(_spawns, queue);
}

void FlyingPieceUISpawner::Reset() {
    // Clearing the list alone would not end the routines, which hold their queues themselves.
    StopAllRoutines();
    _spawns.clear();
    _disableFlyingPieces = false;
}

void FlyingPieceUISpawner::SpawnFlyingPieceUI(PieceType pieceType, const Tile& spawnTile) {
    const FlyingPieceUI* source = GameModeBase::Instance()->GameSettings().FlyingPieceUITemplate;
    FlyToUIParent* flights = FlyToUIParent::Instance();
    const Camera* camera = Camera::Main();
    if (source == nullptr || flights == nullptr || camera == nullptr) return;
    const GemSpawnObstacleManager* spawners = GemSpawnObstacleManager::Instance();
    const bool isFromHat = pieceType == PieceType::PURPLE && spawners != nullptr &&
                           spawners->HasObstacleType(ObstacleType::MAGICHAT);
    SceneObject* parent = isFromHat ? flights->GetMagicHatFlyToUIParent() : nullptr;
    FlyingPieceUI* flyer = Instantiate(*source, parent != nullptr ? parent : &flights->Owner());
    const Vector2 onScreen = camera->WorldToScreen(spawnTile.Owner().Position());
    flyer->Owner().SetLocalPosition(onScreen - camera->PixelSize() * 0.5f);
    // Comes last because the flight starts from the position just set.
    flyer->Init(pieceType);
}

DESCRIBE(FlyingPieceUISpawner) {
    Field<&Self::_spawnDelay>();
}

}
