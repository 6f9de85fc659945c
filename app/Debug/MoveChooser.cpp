/*
 * Picks a good move for the board as it stands. Best goes over the tiles, ConsiderTile and
 * ConsiderSwap put a value on their taps and swaps, and Consider keeps the highest. A value is a
 * rough sum of the hits a move would make, weighed by the goals that remain, less what a powerup
 * is worth unfired, so it may be negative. The board is read live and changed for a moment in
 * ValueOfSwap, so a level must be loaded.
 */
#include "app/Debug/MoveChooser.h"

#include "engine/Core/Random.h"
#include "engine/Input/InputScript.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Input/HandlePlayerClicks.h"
#include "match3/Input/Match3HandlePlayerClicks.h"
#include "match3/Input/RaycastTile.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Pieces/PieceVariant.h"

namespace Snorb {

namespace {

constexpr float ValueOfSinking = 1.5f; // by one tile

// What a new powerup is worth to somebody who will fire it later, in pieces of a goal.
float ValueOfMaking(MatchType type) {
    switch (type) {
    case MatchType::ROCKET_VERTICAL:
    case MatchType::ROCKET_HORIZONTAL:
        return 3;
    case MatchType::HELICOPTER:
        return 2.5f;
    case MatchType::BOMB:
        return 5;
    case MatchType::DISCO:
    case MatchType::SUPER_DISCO:
        return 9;
    default:
        return 0;
    }
}

}

// Pieces that still fly to the counters keep the turn from starting, even if the board already
// rests.
bool IsPlayersTurn() {
    return Board::Instance()->IsBoardAtRest(true) && !FlyToUIParent::Instance()->HasChildren() &&
           HandlePlayerClicks::Instance()->IsAtRest();
}

// Turns a choice into input for the coming step: a tap if there is no second tile, otherwise a
// drag. An empty choice plays nothing.
void PlayMove(const BoardMove& move) {
    if (move.from == nullptr) return;
    const uint64_t step = World::StepNumber() + 1;
    const Vector2 from = ScreenPlaceOf(*move.from);
    if (move.to == nullptr) {
        InputScript::Play(Format("{0} tap {1} {2}", step, from.x, from.y));
    } else {
        const Vector2 to = ScreenPlaceOf(*move.to);
        InputScript::Play(Format("{0} drag {1} {2} {3} {4} 4", step, from.x, from.y, to.x, to.y));
    }
}

MoveChooser::MoveChooser(RandomSource& chance)
    : _chance(chance),
      _wantsJelly(GameModeMatch3::Instance()->HasGoalRemaining(GoalType::JELLY, PieceType::NONE)) {}

BoardMove MoveChooser::Choose(RandomSource& chance) {
    return MoveChooser(chance).Best();
}

BoardMove MoveChooser::Best() {
    for (Tile* tile : Board::Instance()->GetAllTiles()) {
        const Piece* piece = tile->GetPiece();
        if (piece != nullptr && piece->IsInteractable() && !tile->ObstacleBlocksMatching())
            ConsiderTile(*tile);
    }
    // If every move was overlooked, the best of those is still played. from stays null only if
    // there was no move at all.
    return _best.from != nullptr ? _best : _bestOverlooked;
}

void MoveChooser::Consider(Tile* from, Tile* to, float value) {
    // About three moves in ten are set aside, so the same board can be played differently.
    constexpr float OverlookedShare = 0.3f;
    BoardMove& best = _chance.Range(0.0f, 1.0f) < OverlookedShare ? _bestOverlooked : _best;
    // The first move is taken whatever its value, even below 0; a tie keeps the earlier one.
    if (best.from == nullptr || value > best.value) best = {from, to, value};
}

void MoveChooser::ConsiderTile(Tile& tile) {
    const Piece& piece = *tile.GetPiece();
    // He who swaps a disco ball chooses its colour, so it is tapped only for want of anything else.
    if (piece.IsPowerup() && !piece.IsDiscoAndCannotFire())
        Consider(&tile, nullptr, ValueOfFiring(piece.GetPieceType(), tile));
    for (const Vector2Int offset :
         {Vector2Int(1, 0), Vector2Int(0, 1), Vector2Int(-1, 0), Vector2Int(0, -1)}) {
        Tile* other = Board::Instance()->GetTile(tile.BoardPos() + offset);
        if (other == nullptr || other->IsMissingTile() || other->ObstacleBlocksMatching() ||
            other->ObstacleBlocksFalling() || !Match3HandlePlayerClicks::AreSwappable(tile, *other))
            continue;
        // Best skips empty tiles, so this swap is met from the side of the piece only, and all
        // four directions must be allowed. It has to make a match to count.
        if (other->GetPiece() == nullptr) {
            if (const float value = ValueOfSwap(tile, *other); value > 0) Consider(&tile, other, value);
        } else if (offset.x > 0 || offset.y > 0) { // the other way round it is the same swap
            ConsiderSwap(tile, *other);
        }
    }
}

void MoveChooser::ConsiderSwap(Tile& from, Tile& to) {
    const Piece &first = *from.GetPiece(), &second = *to.GetPiece();
    // Comes before the question for a disco, since two powerups that include one are a combination
    // and not a choice of colour.
    if (first.IsPowerup() && second.IsPowerup()) return Consider(&from, &to, ValueOfCombo(first, second, to));
    if (first.IsDiscoType() || second.IsDiscoType()) {
        const PieceType color = first.IsDiscoType() ? second.GetPieceType() : first.GetPieceType();
        // Half the 9 of a new disco is taken off, so the colour's hits must be worth more than 4.5
        // to come out above 0.
        return Consider(&from, &to, ValueOfColor(color) - ValueOfMaking(MatchType::DISCO) * 0.5f);
    }
    float value = ValueOfSwap(from, to);
    if (first.IsPowerup()) value += ValueOfFiring(first.GetPieceType(), to);
    if (second.IsPowerup()) value += ValueOfFiring(second.GetPieceType(), from);
    // Two plain pieces must match. A swap with a powerup stays a candidate even when it is worth
    // less than nothing.
    if (value <= 0 && !first.IsPowerup() && !second.IsPowerup()) return;
    const int rise = to.BoardPos().y - from.BoardPos().y;
    // Only swaps to the right or upwards get here, so rise is 0 or 1. With 1 the second piece goes
    // down: a bear there adds 1.5, a bear as the first takes 1.5 off, and two cancel out.
    Consider(&from, &to, value + ValueOfSinking * float(rise * (ShouldSink(&second) - ShouldSink(&first))));
}

// ---- matches

// Nobody looks at the board while the pieces are exchanged. Of a swap without a match: 0.
float MoveChooser::ValueOfSwap(Tile& from, Tile& to) {
    Piece *first = from.GetPiece(), *second = to.GetPiece();
    // The calculator and ValueOfMatch read the board itself, so the pieces really change places.
    // Nothing may return before they are put back, or the board would stay swapped.
    from.SetPiece(second);
    to.SetPiece(first);
    float value = 0;
    for (const MatchPtr& match : MatchCalculator::Instance()->CalcMatchesIncluding({&from, &to})) {
        // Powerups that go off are counted by ConsiderSwap; here they would be counted twice.
        if (match->MyMatchType != MatchType::POWERUP_USED) value += ValueOfMatch(*match);
    }
    from.SetPiece(first);
    to.SetPiece(second);
    return value;
}

float MoveChooser::ValueOfMatch(const Match& match) const {
    // Three unwanted pieces with nothing to hit beside them give 0.3 + 3 * 0.05 = 0.45, before the
    // small bonus for depth.
    float value = 0.3f + ValueOfMaking(match.MyMatchType);
    bool spreadsJelly = false;
    for (const Tile* tile : match.Tiles) {
        value += ValueOfHit(*tile) + ValueOfNeighbours(*tile, tile->GetPiece()->GetPieceType());
        spreadsJelly |= IsJelly(*tile);
        // What goes further down moves more of the board.
        value += 0.01f * float(Board::Instance()->Height() - tile->BoardPos().y);
    }
    // Known only after all tiles were seen, hence the second pass. Of three tiles with jelly on
    // one, the other two bring 2 * 1.5 = 3; with jelly on all three there is nothing to gain.
    if (_wantsJelly && spreadsJelly) {
        for (const Tile* tile : match.Tiles) value += IsJelly(*tile) ? 0 : 1.5f;
    }
    return value;
}

bool MoveChooser::IsJelly(const Tile& tile) const {
    return tile.HasObstacle(ObstacleType::JELLY);
}

bool MoveChooser::Wants(GoalType goal, PieceType color) const {
    return goal != GoalType::NONE && GameModeMatch3::Instance()->HasGoalRemaining(goal, color);
}

// ---- what a hit is worth

bool MoveChooser::IsCollected(PieceType type) const {
    return PieceCollectionManager::Instance()->GetCollectableTotalRemaining(type).has_value();
}

float MoveChooser::ValueOfObstacle(const Obstacle& obstacle) const {
    const ObstacleType type = obstacle.GetObstacleType();
    if (!obstacle.CanBeHit() || type == ObstacleType::JELLY) return 0;
    const bool isWanted = Wants(obstacle.GetGoalType(), obstacle.GetColorType()) ||
                          (type == ObstacleType::MAGICHAT && IsCollected(PieceType::PURPLE)) ||
                          (type == ObstacleType::BIRDHOUSE && Wants(GoalType::DUCK, PieceType::NONE));
    // What no goal asks for is still worth a little if it can be destroyed and is in the way.
    if (!isWanted)
        return obstacle.CanBeDestroyed() && (obstacle.BlocksMatching() || obstacle.BlocksFalling()) ? 0.8f
                                                                                                    : 0;
    switch (type) {
    case ObstacleType::SOIL: // one tile that is through takes all others along
        return 3.5f - 0.5f * float(obstacle.HitsRemaining);
    case ObstacleType::MOLEBOX: // what is begun must be finished
        // Each hit that is left lowers the value: with 4 left it is 2, with 1 left 6.5, so hits
        // gather on one box.
        return 8 - 1.5f * float(obstacle.HitsRemaining);
    default:
        return 2;
    }
}

float MoveChooser::ValueOfPiece(const Piece& piece) const {
    const PieceType type = piece.GetPieceType();
    if (!piece.CanBeHit()) return 0;
    if (Wants(GoalsManager::GetPieceGoal(type),
              piece.IsColorPiece() ? PieceType::NONE : piece.GetColorType()))
        return piece.GetCurrentPieceVariant()->HasBeenHit() ? 4 : 1.2f; // else it would mend itself
    if (IsCollected(type) || type == PieceType::POUCH) return 1.2f;
    const bool holdsGummies =
        type == PieceType::GUMMY_CONTAINER_VERTICAL || type == PieceType::GUMMY_CONTAINER_HORIZONTAL;
    return holdsGummies ? 1.2f : 0.05f;
}

// Ducks, frogs and bears are to reach the bottom.
bool MoveChooser::ShouldSink(const Piece* piece) const {
    return piece != nullptr && piece->IsIndestructibleObstaclePiece() &&
           Wants(GoalsManager::GetPieceGoal(piece->GetPieceType()), PieceType::NONE);
}

float MoveChooser::ValueOfRoom(const Tile& tile) const {
    const Board& board = *Board::Instance();
    for (const Tile* above = board.GetTileAbove(tile); above != nullptr; above = board.GetTileAbove(*above)) {
        // Asked before the block, so a piece on a tile that holds it up still counts, but nothing
        // above that tile does. The nearest one ends the search: two in a column still give 1.5.
        if (ShouldSink(above->GetPiece())) return ValueOfSinking;
        if (above->ObstacleBlocksFalling()) break;
    }
    return 0;
}

float MoveChooser::ValueOfHit(const Tile& tile) const {
    const Obstacle* obstacle = tile.GetObstacleOnTop();
    const Piece* piece = tile.GetPiece();
    // An obstacle that blocks matching, or has no piece with it, takes the hit alone. Hitting it
    // makes room only if it held up the fall.
    if (obstacle != nullptr && (piece == nullptr || obstacle->BlocksMatching())) {
        const float value = ValueOfObstacle(*obstacle);
        return value > 0 && obstacle->BlocksFalling() ? value + ValueOfRoom(tile) : value;
    }
    if (piece == nullptr || !piece->CanBeHit()) return 0;
    // An obstacle that leaves the piece free is hit along with it. A wanted piece of 1.2 below a
    // bear, with a wanted obstacle of 2, makes 1.2 + 1.5 + 2 = 4.7.
    const bool hitsFloor = obstacle != nullptr && !piece->IsObstaclePiece();
    return ValueOfPiece(*piece) + ValueOfRoom(tile) + (hitsFloor ? ValueOfObstacle(*obstacle) : 0);
}

float MoveChooser::ValueOfNeighbours(const Tile& tile, PieceType color) const {
    float value = 0;
    for (const Tile* next : Board::Instance()->GetAdjacentTiles(tile)) {
        const Obstacle* obstacle = next->GetObstacleOnTop();
        PieceVariant* variant =
            next->GetPiece() != nullptr ? next->GetPiece()->GetCurrentPieceVariant() : nullptr;
        // A blocking obstacle answers for its tile, and the piece there is not asked; otherwise
        // the piece must react to matches beside it and accept the colour.
        const bool isHit =
            obstacle != nullptr && (obstacle->BlocksFalling() || obstacle->BlocksMatching())
                ? obstacle->FeelsMatchBeside(color)
                : variant != nullptr && variant->MatchOnAdjacent && variant->IsValidMatch(color);
        if (isHit) value += ValueOfHit(*next);
    }
    return value;
}

// ---- powerups: what they hit, less what it is worth to keep them

float MoveChooser::ValueOfLine(const Tile& place, bool isRow, int halfWidth) const {
    float value = 0;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Vector2Int way = tile->BoardPos() - place.BoardPos();
        // halfWidth 0 is a single row or column, 1 is three of them.
        if (std::abs(isRow ? way.y : way.x) <= halfWidth) value += ValueOfHit(*tile);
    }
    return value;
}

float MoveChooser::ValueOfRings(const Tile& place, int radius) const {
    float value = 0;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Vector2Int way = tile->BoardPos() - place.BoardPos();
        // The larger of the two distances makes squares: radius 1 is 3 by 3 tiles, the place
        // itself included.
        if (std::max(std::abs(way.x), std::abs(way.y)) <= radius) value += ValueOfHit(*tile);
    }
    return value;
}

float MoveChooser::ValueOfColor(PieceType color) const {
    float value = 0;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Piece* piece = tile->GetPiece();
        if (piece != nullptr && piece->GetPieceType() == color)
            value += ValueOfHit(*tile) + ValueOfNeighbours(*tile, color);
    }
    return value;
}

float MoveChooser::BestTarget() const {
    float best = 0;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) best = std::max(best, ValueOfHit(*tile));
    return best;
}

float MoveChooser::ValueOfFiring(PieceType powerup, const Tile& place) const {
    const int radius = GameModeMatch3::Instance()->GameSettings().BombRadius;
    switch (powerup) {
    case PieceType::ROCKET_HORIZONTAL:
        // What is taken off is half of ValueOfMaking, so a rocket waits for something useful. Nine
        // unwanted pieces give 0.45 - 1.5 = -1.05; with a wanted obstacle of 2 in place of one it
        // is 2.4 - 1.5 = 0.9.
        return ValueOfLine(place, true, 0) - 1.5f;
    case PieceType::ROCKET_VERTICAL:
        return ValueOfLine(place, false, 0) - 1.5f;
    case PieceType::BOMB:
        return ValueOfRings(place, radius) - 2.5f;
    case PieceType::HELICOPTER: // it takes off through the four tiles round it
        return BestTarget() + ValueOfRings(place, 1) * 0.5f - 1.2f;
    default:
        return -ValueOfMaking(MatchType::DISCO);
    }
}

float MoveChooser::ValueOfCombo(const Piece& first, const Piece& second, const Tile& place) const {
    const Match3GameSettings& settings = GameModeMatch3::Instance()->GameSettings();
    const int discos = first.IsDiscoType() + second.IsDiscoType();
    const auto count = [&](PieceType type) {
        return (first.GetPieceType() == type) + (second.GetPieceType() == type);
    };
    const int bombs = count(PieceType::BOMB), helicopters = count(PieceType::HELICOPTER);
    // A radius of 99 takes in the whole board. The order of the tests matters: each one relies on
    // those above having returned.
    if (discos == 2) return ValueOfRings(place, 99);
    if (discos == 1) return ValueOfRings(place, 99) * 0.6f;
    if (bombs == 2) return ValueOfRings(place, settings.BigBombRadius) - 4;
    if (helicopters == 2) return 3 * BestTarget() - 1;
    if (helicopters == 1) return BestTarget() + 6;
    // What is left is two rockets, which clear one row and one column, or a rocket with a bomb,
    // which clears three of each.
    const int halfWidth = bombs == 1 ? 1 : 0;
    return ValueOfLine(place, true, halfWidth) + ValueOfLine(place, false, halfWidth) - 3;
}

}
