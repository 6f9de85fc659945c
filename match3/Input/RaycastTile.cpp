/*
 * Leads from the first touch through the main camera to a hit box on the tiles' layer, and from
 * there to a point or a tile. A missing camera, touch, game mode or shape ends in an empty hit.
 */
#include "match3/Input/RaycastTile.h"

#include "engine/UI/UnderFinger.h"
#include "engine/View/Camera.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"

namespace Match3 {

HitShape* RaycastTile::At(Vector2 world) {
    const GameModeBase* mode = GameModeBase::Instance();
    return mode != nullptr ? Hits::At(world, uint32_t(mode->GameSettings().TileLayer)) : nullptr;
}

bool RaycastTile::Run(Hit& hit) {
    hit = {};
    const Camera* camera = Camera::Main();
    const std::optional<Vector2> point = camera != nullptr ? UnderFinger::InWorld(*camera) : std::nullopt;
    HitShape* shape = point ? At(*point) : nullptr;
    if (shape != nullptr) hit = {.shape = shape, .distance = 0, .point = *point};
    return shape != nullptr;
}

bool GetMousePositionGame::Run(Vector2& position) {
    Hit hit;
    const bool found = RaycastTile::Run(hit);
    // Written on a miss too, then from the empty hit, so the result has to be looked at first.
    position = hit.point;
    return found;
}

Tile* GetTileUnderMouse::Run() {
    Hit hit;
    return RaycastTile::Run(hit) ? hit.shape->GetComponentInParent<Tile>() : nullptr;
}

Vector2 ScreenPlaceOf(const Tile& tile) {
    return Camera::Main()->WorldToScreen(tile.Owner().Position());
}

}
