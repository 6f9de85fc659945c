/*
 * Turns a request to fire something into a running object: it picks the template from the level's
 * settings, copies it, puts the copy into a firing layer and starts it. The two Make helpers do
 * the common part, and each operation then fills in what its kind needs and calls Init last, since
 * Init sets the object going with the values it finds. Where a template is missing, the request
 * ends with the log line and nothing is fired.
 */
#include "match3/Powerups/PowerupsFactory.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Powerups/Bomb.h"
#include "match3/Powerups/DiscoBall.h"
#include "match3/Powerups/DiscoBomb.h"
#include "match3/Powerups/Helicopter.h"
#include "match3/Powerups/RocketBomb.h"
#include "match3/Powerups/RocketPair.h"

namespace Match3 {

namespace {

// Looked up anew for each call, so a game mode has to exist before anything is fired.
const Match3GameSettings& Settings() {
    return GameModeBase::Instance()->GameSettings();
}

bool IsSuperDiscoBallActive() {
    return ProgressionHandler::Instance()->IsSuperDiscoBallActive();
}

// None, and a line in the log, when the settings lack the template.
template <class T>
T* Make(const SceneObject* source) {
    T* powerup = source != nullptr ? Instantiate(*source)->GetComponent<T>() : nullptr;
    if (powerup == nullptr) {
        Log::Error("The settings have no template for the powerup " + T::StaticType.Name());
        return nullptr;
    }
    BoardView& view = Board::Instance()->GetBoardView();
    // The test is for the exact type: DiscoBomb goes to the other layer, and so would a class
    // derived from DiscoBall.
    if constexpr (std::same_as<T, DiscoBall>) {
        view.AddChildToFiringDiscoPowerups(powerup->Owner());
    } else {
        view.AddChildToFiringNonDiscoPowerups(powerup->Owner());
    }
    return powerup;
}

// For kinds that have a BoardPos. It is set before the caller runs Init, because Init of a rocket,
// for one, places it there and hits that tile.
template <class T>
T* Make(const SceneObject* source, Vector2Int boardPos) {
    T* powerup = Make<T>(source);
    if (powerup != nullptr) powerup->BoardPos = boardPos;
    return powerup;
}

}

void PowerupsFactory::CreateVerticalRocket(Vector2Int boardPos, const Combo& combo, bool helicopterFerried) {
    if (VerticalRocket* rocket = Make<VerticalRocket>(Settings().VerticalRocketTemplate, boardPos))
        rocket->Init(combo, helicopterFerried);
}

void PowerupsFactory::CreateHorizontalRocket(Vector2Int boardPos, const Combo& combo,
                                             bool helicopterFerried) {
    if (HorizontalRocket* rocket = Make<HorizontalRocket>(Settings().HorizontalRocketTemplate, boardPos))
        rocket->Init(combo, helicopterFerried);
}

// The big bomb differs from the small one by its flag and radius, not by its template.
void PowerupsFactory::CreateBomb(Vector2Int boardPos, bool isBigBomb, bool helicopterFerried) {
    Bomb* bomb = Make<Bomb>(Settings().BombTemplate, boardPos);
    if (bomb == nullptr) return;
    bomb->IsBigBomb = isBigBomb;
    bomb->HelicopterFerried = helicopterFerried;
    bomb->Init(isBigBomb ? Settings().BigBombRadius : Settings().BombRadius);
}

void PowerupsFactory::CreateBomb(Vector2Int boardPos, SharedHitSet hitTiles, Object* source) {
    // While the super disco ball is active another template is used, yet the radius stays that of
    // an ordinary bomb.
    Bomb* bomb = Make<Bomb>(
        IsSuperDiscoBallActive() ? Settings().DoubleBombTemplate : Settings().BombTemplate, boardPos);
    if (bomb == nullptr) return;
    // The set is shared, not copied: a tile that one bomb of the group enters is known to the
    // others. The caller creates one set for the whole group and passes it to each.
    bomb->HitTiles = std::move(hitTiles);
    bomb->Source = source;
    bomb->Init(Settings().BombRadius);
}

void PowerupsFactory::CreateHelicopter(Vector2Int boardPos, PieceType powerupToFerry, bool hitAdjacent,
                                       int spawnOffsetIndex) {
    Helicopter* helicopter = Make<Helicopter>(Settings().HelicopterTemplate, boardPos);
    if (helicopter == nullptr) return;
    helicopter->PowerupToFerry = powerupToFerry;
    helicopter->HitAdjacent = hitAdjacent;
    // The index becomes unsigned, so a negative one would wrap to a huge number; count from 0.
    helicopter->SpawnOffsetIndex = unsigned(spawnOffsetIndex);
    helicopter->Init();
}

void PowerupsFactory::CreateDisco(Vector2Int boardPos, PieceType targetColor, PieceType powerup,
                                  const std::vector<Tile*>& matchedTiles) {
    // Asked once and kept, so that the template and the ball's own flag can't disagree.
    const bool isSuper = IsSuperDiscoBallActive();
    DiscoBall* ball =
        Make<DiscoBall>(isSuper ? Settings().SuperDiscoBallTemplate : Settings().DiscoBallTemplate, boardPos);
    if (ball == nullptr) return;
    ball->TargetColor = targetColor;
    ball->PowerupToBecome = powerup;
    // Filled from the range, so the ball has its own collection and the caller's vector may go
    // after the call.
    ball->MatchedTiles = {matchedTiles.begin(), matchedTiles.end()};
    ball->SuperDiscoActive = isSuper;
    ball->Init();
}

void PowerupsFactory::CreateDiscoBomb(Vector2Int boardPos) {
    if (DiscoBomb* bomb = Make<DiscoBomb>(IsSuperDiscoBallActive() ? Settings().SuperDiscoBombTemplate
                                                                   : Settings().DiscoBombTemplate,
                                          boardPos))
        bomb->Init(0);
}

void PowerupsFactory::CreateRocketBomb(Tile& powerTile, Piece& matchedPiece) {
    // Made without a position, as RocketBomb is no Powerup and has no BoardPos; its Init takes the
    // place from the tile. The tile must still hold its piece at this point.
    if (RocketBomb* combo = Make<RocketBomb>(Settings().RocketBombTemplate))
        combo->Init(powerTile, matchedPiece);
}

bool PowerupsFactory::ShouldRotateHelicopter() const {
    return Settings().RotateHelicopter;
}

DESCRIBE(PowerupsFactory) {}

}
