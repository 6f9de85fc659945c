/*
 * Keeps what belongs to one cell of the board: its piece, its obstacles, its picture and its hint
 * effects. Hits from matches pass through here to the obstacles, and the order of _obstacles
 * decides which of them takes a hit that only one can take. Falling and resting are judged
 * together with the fall calculator, the spawners and Board. Calls for hints end in Hints, which
 * yields nothing while the hint system is off.
 */
#include "match3/Board/Tile.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/TileBorder.h"
#include "match3/Board/TileHintController.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Matching/FallCalculator.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceSpawnerManager.h"

namespace Match3 {

Piece* Tile::GetPiece() const {
    return _piece;
}
// Sets the tile's side only. Board::GetBoardPos goes by the tile that the piece names, so whoever
// moves a piece must keep the two in step.
void Tile::SetPiece(Piece* piece) {
    _piece = piece;
}
TileBorder* Tile::GetBorder() const {
    return _tileBorder;
}

// A spawner's cell counts as unable to hold a piece, even when it is neither missing nor blocked.
bool Tile::CanHoldPiece() const {
    return !_isMissingTile && !ObstacleBlocksFalling() &&
           !PieceSpawnerManager::Instance()->HasPieceSpawner(_boardPos, false);
}

void Tile::OnStarted() {
    if (TileHintController* hints = Hints()) hints->Init(*this);
}

// ---- the picture

void Tile::SetMissingTile(bool isMissing) {
    _isMissingTile = isMissing;
    if (isMissing && _image != nullptr) _image->SetActive(false);
    ToggleMask(isMissing); // pieces fall behind a hole
}

void Tile::HideImage() {
    if (_image == nullptr) return;
    // Only the renderer goes off; the object stays active, unlike in SetMissingTile.
    if (SpriteRenderer* renderer = _image->GetComponent<SpriteRenderer>()) renderer->SetEnabled(false);
}

void Tile::StretchImage() {
    if (_image == nullptr) return;
    // Half the growth goes into the position, so the lower edge stays put and the picture grows
    // upward. For one that is 1 high around its middle, an amount of 0.2 gives a height of 1.2 and
    // a middle at 0.1, with the lower edge still at -0.5. Each call adds to the last.
    _image->SetLocalScale(_image->LocalScale() + Vector3(0, _stretchAmount));
    _image->SetLocalPosition(_image->LocalPosition() + Vector3(0, _stretchAmount * 0.5f));
}

void Tile::ToggleMask(bool isOn) {
    if (_spriteMask != nullptr) _spriteMask->SetActive(isOn);
}

void Tile::SetBorder() {
    if (_tileBorder != nullptr) _tileBorder->SetBorder(this);
}

// ---- obstacles

Obstacle* Tile::GetObstacle(ObstacleType type) const {
    for (Obstacle* obstacle : _obstacles) {
        // References in the list may have gone null, so each search tests them.
        if (obstacle != nullptr && obstacle->GetObstacleType() == type) return obstacle;
    }
    return nullptr;
}

void Tile::AddObstacle(Obstacle& obstacle) {
    _obstacles.push_back(&obstacle);
}

void Tile::RemoveObstacle(Obstacle& obstacle) {
    const auto found = std::find(_obstacles.begin(), _obstacles.end(), &obstacle);
    // Taking off an obstacle that is not here is logged and changes nothing. The overload by type
    // stays silent instead.
    if (found == _obstacles.end()) {
        Log::Error("Attempting to remove obstacle that is not on tile");
        return;
    }
    _obstacles.erase(found);
}

void Tile::RemoveObstacle(ObstacleType type) {
    if (Obstacle* obstacle = GetObstacle(type)) RemoveObstacle(*obstacle);
}

// The front of the list counts as the top, so the first one that blocks wins.
Obstacle* Tile::GetTopFallBlockingObstacle() const {
    for (Obstacle* obstacle : _obstacles) {
        if (obstacle != nullptr && obstacle->BlocksFalling()) return obstacle;
    }
    return nullptr;
}

Obstacle* Tile::GetTopMatchBlockingObstacle() const {
    for (Obstacle* obstacle : _obstacles) {
        if (obstacle != nullptr && obstacle->BlocksMatching()) return obstacle;
    }
    return nullptr;
}

// Whatever blocks matching comes first, then whatever blocks falling, then the first that is not
// jelly. With jelly in front of an obstacle that blocks nothing, the latter is returned; jelly is
// returned only when nothing else is there. The result can be null even for a list with entries,
// so callers test it.
Obstacle* Tile::GetObstacleOnTop() const {
    if (_obstacles.empty()) return nullptr;
    if (Obstacle* obstacle = GetTopMatchBlockingObstacle()) return obstacle;
    if (Obstacle* obstacle = GetTopFallBlockingObstacle()) return obstacle;
    for (Obstacle* obstacle : _obstacles) { // hits do nothing to jelly, so what grows on it takes them
        if (obstacle != nullptr && obstacle->GetObstacleType() != ObstacleType::JELLY) return obstacle;
    }
    return _obstacles.front();
}

void Tile::MatchObstacles(Object* source, int numHits) {
    if (Obstacle* obstacle = GetObstacleOnTop()) obstacle->OnTileMatched(source, numHits);
}

void Tile::MatchAllObstacles(Object* source, int numHits) {
    const std::vector<Ref<Obstacle>> obstacles = _obstacles; // a hit may change the list
    // Goes from the back to the front, so the top obstacle is hit last.
    for (auto it = obstacles.rbegin(); it != obstacles.rend(); ++it) {
        // An earlier hit may have destroyed this one, which leaves its reference null.
        if (Obstacle* obstacle = *it) obstacle->OnTileMatched(source, numHits);
    }
}

void Tile::MatchObstaclesAdjacent(Match* match, int numHits) {
    if (Obstacle* obstacle = GetObstacleOnTop()) obstacle->OnAdjacentTileMatched(match, numHits);
}

bool Tile::IsAtRest() const {
    if (_isMissingTile || ObstacleBlocksFalling()) return true;
    if (!FallCalculator::Instance()->HasFallablePiece(_boardPos, false, false, true)) return true;
    const Piece* piece = _piece;
    // An empty tile that gets this far has a piece that could fall to it, so Board::IsAtRest can
    // answer true only where a spawner stands.
    return piece != nullptr ? piece->IsAtRest() : Board::IsAtRest(*this);
}

// ---- hints

TileHintController* Tile::Hints() const {
    // The one gate for all hint calls: without a match-3 mode, or with hints off, they do nothing.
    const GameModeMatch3* mode = GameModeMatch3::Instance();
    return mode != nullptr && mode->HintSystemEnabled() ? _hintController.Get() : nullptr;
}

void Tile::BuildHintBorders(const std::vector<Tile*>& tiles) {
    if (TileHintController* hints = Hints()) hints->BuildHintBorders(tiles);
}
void Tile::TogglePieceHighlight(bool turnOn) {
    if (TileHintController* hints = Hints()) hints->TogglePieceHighlight(turnOn);
}
void Tile::ShimmyPiece(Directions direction) {
    if (TileHintController* hints = Hints()) hints->ShimmyPiece(direction);
}
void Tile::TurnOffHintEffects() {
    if (TileHintController* hints = Hints()) hints->TurnOffHintEffects();
}

// The piece and the obstacles are left out, since SetPiece and AddObstacle fill them in.
DESCRIBE(Tile) {
    Field<&Self::_image>();
    Field<&Self::_stretchAmount>();
    Field<&Self::_tileBorder>();
    Field<&Self::_spriteMask>();
    Field<&Self::_hintController>();
}

}
