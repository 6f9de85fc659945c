/*
 * Keeps count of what flying helicopters aim at, and which colours a disco ball may choose. Claims
 * on tiles and colours are plain counts, while those on pieces and obstacles list the ids of the
 * helicopters, so that one can ask who is aiming. Entries go away when their last claim does, and
 * a missing entry reads as zero. Claims on tiles and pieces also count towards a colour, so each
 * Add needs a Remove with the same target and colour. Init drops the helicopter claims and reads
 * the level's priority targets.
 */
#include "match3/Powerups/BurstsDataManager.h"

#include "engine/Core/Describe.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Collection/PieceCollectionManager.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/Piece.h"
#include "match3/Powerups/Helicopter.h"

namespace Match3 {

// The disco colours stay: spawning obstacles have added theirs while the board was built.
void BurstsDataManager::Init(const LevelConfigFile& config) {
    for (const PieceInfoPtr& gem : config.GetAvailableGems()) AddValidDiscoPieceType(gem->PieceType);
    _targetedHelicopterTiles.clear();
    _targetedHelicopterColors.clear();
    _targetedHelicopterPieces.clear();
    _targetedHelicopterObstacles.clear();
    _priorityPieces.clear();
    _priorityObstacles.clear();
    for (const std::string& name : config.HighestPriorityHelicopterTargets) {
        // Each name is tried as a piece and as an obstacle; the piece wins if both fit, and a name
        // that is neither is passed over.
        const PieceType piece = LevelConfigFile::GetPieceType(name);
        const ObstacleType obstacle = LevelConfigFile::GetObstacleType(name);
        if (piece != PieceType::NONE) {
            _priorityPieces.insert(piece);
        } else if (obstacle != ObstacleType::NONE) {
            _priorityObstacles.insert(obstacle);
        }
    }
}

// ---- disco balls

void BurstsDataManager::AddValidDiscoPieceType(PieceType type) {
    const auto& types = _validDiscoPieceTypes;
    // Colours only, each once. The order of adding is kept, and GetMostNumerousPieceColor settles
    // ties by it.
    if (IsColorPiece(type) && std::find(types.begin(), types.end(), type) == types.end())
        _validDiscoPieceTypes.push_back(type);
}

PieceType BurstsDataManager::GetMostNumerousPieceColor() const {
    std::map<PieceType, int> counts;
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        const Piece* piece = tile != nullptr ? tile->GetPiece() : nullptr;
        // Pieces under an obstacle that blocks matching do not count.
        if (piece != nullptr && !tile->ObstacleBlocksMatching()) counts[piece->GetPieceType()]++;
    }
    PieceType best = PieceType::NONE;
    int most = -1; // a free colour without a single piece is still better than none
    for (const PieceType type : _validDiscoPieceTypes) {
        // Colours that are already targeted are skipped. An equal count does not replace the best:
        // with 5 red and 5 blue, the one added first wins. If no colour is free, the result is
        // NONE.
        if (_targetedDiscoColors.contains(type) || counts[type] <= most) continue;
        best = type;
        most = counts[type];
    }
    return best;
}

bool BurstsDataManager::IsDiscoCombo(const Piece& movedPiece, PieceType swappedPieceType) {
    if (movedPiece.IsDiscoType()) return IsPowerup(swappedPieceType);
    return movedPiece.IsPowerup() || !IsDiscoType(swappedPieceType);
}

// ---- tiles and colours

void BurstsDataManager::AddHelicopterTarget(const Tile* tile, PieceType color) {
    // Leaves before the colour is counted, so a null tile changes neither count; the removal below
    // does the same.
    if (tile == nullptr) return;
    _targetedHelicopterTiles[tile->Id()]++;
    AddHelicopterColorTarget(color);
}

void BurstsDataManager::RemoveHelicopterTarget(const Tile* tile, PieceType color) {
    if (tile == nullptr) return;
    const auto found = _targetedHelicopterTiles.find(tile->Id());
    // Lowers the count within the test: 2 becomes 1 and stays, 1 becomes 0 and the entry goes. The
    // colour is lowered afterwards even where the tile had no entry.
    if (found != _targetedHelicopterTiles.end() && --found->second <= 0)
        _targetedHelicopterTiles.erase(found);
    RemoveHelicopterColorTarget(color);
}

int BurstsDataManager::GetNumHelicoptersTargeting(const Tile& tile) const {
    const auto found = _targetedHelicopterTiles.find(tile.Id());
    return found != _targetedHelicopterTiles.end() ? found->second : 0;
}

void BurstsDataManager::AddHelicopterColorTarget(PieceType color) {
    // A new colour starts at 1 whatever the goal still wants.
    const auto [found, isNew] = _targetedHelicopterColors.emplace(color, 1);
    if (isNew) return;
    const PieceCollectionManager* hub = PieceCollectionManager::Instance();
    const std::optional<int> wanted =
        hub != nullptr ? hub->GetCollectableTotalRemaining(color) : std::nullopt;
    // Further claims stop at the number still to collect: with 3 wanted, four claims in a row give
    // 1, 2, 3, 3. Without a hub or a total for this colour there is no limit.
    if (!wanted || found->second < *wanted) found->second++;
}

void BurstsDataManager::RemoveHelicopterColorTarget(PieceType color) {
    const auto found = _targetedHelicopterColors.find(color);
    // Erasing at zero lets the next claim start afresh at 1.
    if (found != _targetedHelicopterColors.end() && --found->second <= 0)
        _targetedHelicopterColors.erase(found);
}

int BurstsDataManager::GetNumHelicoptersTargetingColor(PieceType color) const {
    const auto found = _targetedHelicopterColors.find(color);
    return found != _targetedHelicopterColors.end() ? found->second : 0;
}

// ---- pieces and obstacles

// False when nobody aims at the target anyway.
bool BurstsDataManager::RemoveAim(Aims& aims, uint64_t target, const Helicopter* helicopter) {
    const auto found = aims.find(target);
    if (found == aims.end()) return false;
    std::vector<uint64_t>& helicopters = found->second;
    // With a helicopter, only one of its entries goes: from 7 and 9, removing 7 leaves 9 and the
    // target stays. Without one, all claims on the target go at once.
    if (helicopter != nullptr) {
        const auto own = std::find(helicopters.begin(), helicopters.end(), helicopter->Id());
        if (own != helicopters.end()) helicopters.erase(own);
    }
    if (helicopter == nullptr || helicopters.empty()) aims.erase(found);
    // Also true where the target was known but this helicopter was not among those aiming at it.
    return true;
}

int BurstsDataManager::CountAims(const Aims& aims, uint64_t target) {
    const auto found = aims.find(target);
    return found != aims.end() ? int(found->second.size()) : 0;
}

bool BurstsDataManager::HasAim(const Aims& aims, uint64_t target, const Helicopter& helicopter) {
    const auto found = aims.find(target);
    if (found == aims.end()) return false;
    return std::find(found->second.begin(), found->second.end(), helicopter.Id()) != found->second.end();
}

void BurstsDataManager::AddHelicopterTarget(const Piece& piece, const Helicopter& helicopter) {
    // Ids are not checked for repeats: a helicopter added twice counts twice and has to be removed
    // twice.
    _targetedHelicopterPieces[piece.Id()].push_back(helicopter.Id());
    AddHelicopterColorTarget(piece.GetPieceType());
}
void BurstsDataManager::RemoveHelicopterTarget(const Piece& piece, const Helicopter* helicopter) {
    // A piece that nobody aims at leaves the colour count alone. The type is read anew here, so
    // adding and removing balance only while the piece keeps its type.
    if (RemoveAim(_targetedHelicopterPieces, piece.Id(), helicopter))
        RemoveHelicopterColorTarget(piece.GetPieceType());
}
int BurstsDataManager::GetNumHelicoptersTargeting(const Piece& piece) const {
    return CountAims(_targetedHelicopterPieces, piece.Id());
}
bool BurstsDataManager::IsHelicopterTargeting(const Piece& piece, const Helicopter& helicopter) const {
    return HasAim(_targetedHelicopterPieces, piece.Id(), helicopter);
}

void BurstsDataManager::AddHelicopterTarget(const Obstacle& obstacle, const Helicopter& helicopter) {
    // Obstacles have no part in the colour counts, so the result of RemoveAim is not needed for
    // them.
    _targetedHelicopterObstacles[obstacle.Id()].push_back(helicopter.Id());
}
void BurstsDataManager::RemoveHelicopterTarget(const Obstacle& obstacle, const Helicopter* helicopter) {
    RemoveAim(_targetedHelicopterObstacles, obstacle.Id(), helicopter);
}
int BurstsDataManager::GetNumHelicoptersTargeting(const Obstacle& obstacle) const {
    return CountAims(_targetedHelicopterObstacles, obstacle.Id());
}
bool BurstsDataManager::IsHelicopterTargeting(const Obstacle& obstacle, const Helicopter& helicopter) const {
    return HasAim(_targetedHelicopterObstacles, obstacle.Id(), helicopter);
}

DESCRIBE(BurstsDataManager) {}

}
