#include "match3/Input/RaycastTile.h"

#include "engine/Input/Input.h"
#include "engine/View/Camera.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"

namespace Match3 {

bool RaycastTile::Run(Hit& hit) {
    hit = {};
    const std::vector<Touch>& touches = Input::Touches();
    const Camera* camera = Camera::Main();
    const GameModeBase* mode = GameModeBase::Instance();
    if (touches.empty() || camera == nullptr || mode == nullptr) return false;
    const Vector2 point = camera->ScreenToWorld(touches.front().position);
    HitShape* shape = Hits::At(point, uint32_t(mode->GameSettings().TileLayer));
    if (shape != nullptr) hit = {.shape = shape, .distance = 0, .point = point};
    return shape != nullptr;
}

bool GetMousePositionGame::Run(Vector2& position) {
    Hit hit;
    const bool found = RaycastTile::Run(hit);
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
