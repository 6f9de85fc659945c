/*
 * Flies an effect from the moves counter to a tile, frame by frame, and turns the piece there into
 * the planned powerup when it lands. OnFrame moves the effect until it meets the tile, or until
 * the tile is gone, and then hands over to Arrive. Arrive ends the flight, changes the piece and
 * reports both the piece lost and the powerup gained to the collection goals.
 */
#include "match3/EndGame/EndGamePowerupSpawn.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Effects/Effect.h"
#include "engine/Scene/World.h"
#include "engine/Time/Clock.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/GameMode/MovesRemainingUI.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

void EndGamePowerupSpawn::OnCreated() {
    const MovesRemainingUI* moves = MovesRemainingUI::Instance();
    if (moves == nullptr) return;
    // Only x and y come from the counter. With its z, the flight would also have to cross the
    // depth between canvas and board.
    const Vector3 start = moves->GetPosition(); // on a canvas far before the board
    _particles->Owner().SetPosition({start.x, start.y, Owner().Position().z});
}

void EndGamePowerupSpawn::OnFrame() {
    if (!_running) return;
    // The tile may have gone with its board.
    if (SpawnData.Tile == nullptr) return Arrive();
    SceneObject& flyer = _particles->Owner();
    const Vector3 way = SpawnData.Tile->Owner().Position() - flyer.Position();
    const float distance = way.Length(), step = _flySpeed * float(Clock::StepSeconds());
    // The last move sets the flyer exactly on the tile, so arrival shows one frame later as a
    // distance of zero. At speed 10 and a step of 0.02 s it covers 0.2 units: from 0.5 away it
    // goes to 0.3, 0.1, then 0.
    if (distance < 0.00001f) return Arrive();
    flyer.SetPosition(distance <= step ? SpawnData.Tile->Owner().Position()
                                       : flyer.Position() + way * (step / distance));
}

void EndGamePowerupSpawn::Arrive() {
    SoundManager::TryPlay(SPAWN_SFX);
    _particles->Stop();
    // Cleared before the check for a piece, so that IsRunning turns false even when the tile has
    // gone.
    _running = false;
    Piece* piece = SpawnData.Tile != nullptr ? SpawnData.Tile->GetPiece() : nullptr;
    if (piece == nullptr) return;
    // Read before the type changes, because the goal counts the piece that was replaced.
    const PieceType replaced = piece->GetPieceType();
    piece->SetPieceType(SpawnData.PowerupType);
    const Vector3 place = piece->Owner().Position();
    if (_arrivalEffectTemplate != nullptr)
        Instantiate(*_arrivalEffectTemplate, CopyOptions{.position = place});
    Owner().Destroy();
    PieceCollectionManager::ShowDingDong(PieceCollectionManager::GetEventGoalType_Goal(replaced), 5, place);
    PieceCollectionManager::ShowDingDong(
        PieceCollectionManager::GetEventGoalType_Powerup(SpawnData.PowerupType), 1, place);
}

DESCRIBE(EndGamePowerupSpawn) {
    Field<&Self::_flySpeed>();
    Field<&Self::_particles>();
    Field<&Self::_arrivalEffectTemplate>();
}

}
