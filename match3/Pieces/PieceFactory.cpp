/*
 * Fills a level's board at the start and afterwards supplies the pieces that fall in, both drawn
 * from one list of spawnable types taken from the level config. CreateInitialPieces stores that
 * list and the config, so it has to run before the calls that draw from them. Placed pieces go
 * down first, random ones fill the gaps, ducks are set up, and the board is rerolled while it
 * offers no move. Later draws go by column and row: a scripted piece if it may spawn, else by
 * chance a goal piece, else another from the list.
 */
#include "match3/Pieces/PieceFactory.h"

#include "common/Progression/ProgressionHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Core/Random.h"
#include "engine/Scene/World.h"
#include "match3/Board/Board.h"
#include "match3/Board/BoardView.h"
#include "match3/Board/Tile.h"
#include "match3/EndGame/EndGameManager.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "match3/Levels/LevelConfigFile.h"
#include "match3/Matching/MatchCalculator.h"
#include "match3/Matching/NoMovesRemainingCalculator.h"
#include "match3/Obstacles/Obstacle.h"
#include "match3/Pieces/ObstaclePieceGoalTracker.h"
#include "match3/Pieces/Piece.h"

namespace Match3 {

// ---- the first fill

void PieceFactory::CreateInitialPieces(Board& board, std::shared_ptr<LevelConfigFile> config) {
    *_nextPieceIndex = 1;
    _config = std::move(config);
    _pieceInfos = _config->GetAvailableGems();
    _config->ResetColumnSpecifiedPieces();
    // The tracker must be set up before the next line, because each placed piece is reported to
    // it.
    ObstaclePieceGoalTracker::Instance()->Init(_pieceInfos, *_config);
    // Placed pieces come first since the random fill skips occupied tiles and so works around
    // them.
    for (const SpecifiedPiecePosition& piece : _config->SpecifiedPieces) CreateSpecifiedPiece(piece);
    for (int x = 0; x < board.Width(); x++) {
        for (int y = 0; y < board.Height(); y++) CreatePiece(Vector2Int(x, y));
    }

    // Setting up a big duck can remove its piece. The ducks are therefore gathered first, and each
    // is checked for null before its turn.
    std::vector<Ref<Piece>> ducks;
    for (const Tile* tile : board.GetAllTiles()) {
        Piece* piece = tile->GetPiece();
        if (piece == nullptr) continue;
        if (piece->GetPieceType() == PieceType::DUCK || piece->GetPieceType() == PieceType::BIGDUCK)
            ducks.push_back(piece);
    }
    for (Piece* duck : ducks) {
        if (duck != nullptr) duck->SetupDuckVariant(*duck);
    }

    // The check comes before each scramble, so a board that already has a move stays untouched.
    // After 100 scrambles the board is kept as it is.
    NoMovesRemainingCalculator* moves = NoMovesRemainingCalculator::Instance();
    for (int i = 0; i < SCRAMBLE_COUNT && moves != nullptr && !moves->HasMovesRemaining(); i++) {
        Log::Warning("No moves available, scrambling pieces");
        ScramblePieces();
    }
}

Piece* PieceFactory::InstantiatePiece() {
    Piece* piece = Instantiate(*GameModeBase::Instance()->GameSettings().PieceTemplate, _piecesParent);
    piece->Owner().SetName("Piece" + std::to_string((*_nextPieceIndex)++));
    return piece;
}

Piece* PieceFactory::CreateSpecifiedPiece(const SpecifiedPiecePosition& specifiedPiece) {
    Tile* tile = Board::Instance()->GetTile(specifiedPiece.PositionX, specifiedPiece.PositionY);
    if (tile == nullptr) {
        Log::Error("A piece is placed outside the board: " + specifiedPiece.PieceType);
        return nullptr;
    }
    PieceInfo info(specifiedPiece.GetPieceType(), specifiedPiece.GetColorType(), specifiedPiece.StartState,
                   specifiedPiece.ExtraDetails);
    if (info.PieceType == PieceType::NONE) return nullptr; // chance brings one
    if (tile->GetPiece() != nullptr) {
        Log::Error("Two pieces are placed on " + tile->Name());
        return nullptr;
    }
    // The upgrade happens before the info is handed on, so the piece and the goal tracker both see
    // the same type.
    const bool isSuper = ProgressionHandler::Instance()->IsSuperDiscoBallActive();
    if (info.PieceType == PieceType::DISCO && isSuper) info.PieceType = PieceType::SUPER_DISCO;
    Piece* piece = InstantiatePiece();
    piece->SetPieceInfo(info);
    ObstaclePieceGoalTracker::Instance()->CalculateForSpawn(_pieceInfos, info, 1);
    piece->MoveToTile(*tile, true);
    return piece;
}

// The position must lie on the board. The result is null for a missing, occupied or blocked tile,
// and for one the level wants empty at the start.
Piece* PieceFactory::CreatePiece(Vector2Int boardPos) {
    Tile* tile = Board::Instance()->GetTile(boardPos);
    if (tile->IsMissingTile() || tile->GetPiece() != nullptr || !CanCreatePieceWithObstacle(*tile) ||
        _config->IsEmptyAtStart(boardPos.x, boardPos.y)) {
        return nullptr;
    }
    Piece* piece = InstantiatePiece();
    // The piece must stand on its tile before a type is chosen, because GetEligiblePieceTypes
    // tries the types out on the piece it finds there.
    tile->SetPiece(piece);
    piece->SetTile(tile, true);
    const PieceType type = ChooseRandomPieceType(boardPos);
    if (type == PieceType::COIN) piece->SetColorType(_config->GetCoinColorType());
    piece->SetPieceType(type);
    return piece;
}

Piece* PieceFactory::CreatePiece(PieceType pieceType) {
    Piece* piece = InstantiatePiece();
    if (pieceType == PieceType::COIN) piece->SetColorType(GameModeMatch3::Instance()->GetCoinColorType());
    piece->SetPieceType(pieceType);
    return piece;
}

// A piece may start under a single cover.
bool PieceFactory::CanCreatePieceWithObstacle(const Tile& tile) {
    // Obstacles that don't block falling are ignored. One blocker in the TOP layer gives 1 and
    // passes, two give 2 and fail, and a blocker in another layer fails at once.
    int blocking = 0;
    for (const Obstacle* obstacle : tile.GetObstacles()) {
        if (!obstacle->BlocksFalling()) continue;
        if (obstacle->GetObstacleLayer() != ObstacleLayer::TOP) return false;
        blocking++;
    }
    return blocking <= 1;
}

// The list is never empty, as GetEligiblePieceTypes ends in four fixed colours, so the index is
// valid.
PieceType PieceFactory::ChooseRandomPieceType(Vector2Int boardPos) {
    const std::vector<PieceType> types = GetEligiblePieceTypes(boardPos);
    return types[size_t(Random::Range(0, int(types.size())))];
}

// Puts each type on the tile's piece in turn and keeps those that leave no automatic match. The
// piece is left with the last type tried, so the caller must set its final type.
std::vector<PieceType> PieceFactory::GetEligiblePieceTypes(Vector2Int boardPos) {
    std::vector<PieceType> eligible, all;
    Piece& piece = *Board::Instance()->GetTile(boardPos)->GetPiece();
    const MatchCalculator* calculator = MatchCalculator::Instance();
    for (const PieceInfoPtr& info : _pieceInfos) {
        all.push_back(info->PieceType);
        if (IsObstaclePiece(info->PieceType)) continue;
        piece.SetPieceType(info->PieceType);
        if (calculator == nullptr || calculator->CalcAutoMatches(false).empty())
            eligible.push_back(info->PieceType);
    }
    // If each type tried makes a match, the whole list is offered, and a match may then stand on
    // the board.
    if (!eligible.empty()) return eligible;
    Log::Error("No eligible piece types!");
    return !all.empty() ? all
                        : std::vector{PieceType::BLUE, PieceType::GREEN, PieceType::YELLOW, PieceType::RED};
}

void PieceFactory::ScramblePieces() {
    for (const Tile* tile : Board::Instance()->GetAllTiles()) {
        Piece* piece = tile->GetPiece();
        if (piece != nullptr && !piece->IsObstaclePiece()) ScramblePieceType(*piece);
    }
}

// A piece the level specifies gets its specified info back; chance decides only for the rest.
// Tiles change one after another, so each choice is tested against the neighbours as they are at
// that moment.
void PieceFactory::ScramblePieceType(Piece& piece) {
    const Vector2Int pos = piece.GetTile()->BoardPos();
    std::optional<PieceInfo> info = _config->GetSpecifiedPiece(pos.x, pos.y);
    if (!info || info->PieceType == PieceType::NONE) {
        const PieceType type = ChooseRandomPieceType(pos);
        info = PieceInfo(type, type == PieceType::COIN ? _config->GetCoinColorType() : PieceType::NONE);
    }
    piece.SetPieceInfo(*info);
}

// ---- what the spawners get

Piece* PieceFactory::CreatePendingPiece(int column, int row, int spawnHeightOffset, float padding,
                                        Tile* tile) {
    // A large piece needs more room than a spawner has. A script may name it again and again.
    PieceInfoPtr info;
    // The info starts as null, so at least one draw takes place and the line after the loop can
    // read it.
    for (int i = 0; i < 10 && (info == nullptr || IsLargePiece(info->PieceType)); i++) {
        info = ChooseRandomPieceType(column, row);
    }
    // An empty candidate list sends PickAny straight to the colours.
    if (IsLargePiece(info->PieceType)) info = PickAny({});
    Piece* piece = InstantiatePiece();
    // Counted only after the redraws, so rejected draws don't use up a goal's limit.
    ObstaclePieceGoalTracker::Instance()->CalculateForSpawn(_pieceInfos, *info, 1);
    piece->SetPieceInfo(*info);
    piece->SetupDuckVariant(*piece);
    if (tile != nullptr) {
        tile->SetPiece(piece);
        piece->SetTile(tile, true);
    } else {
        // Rows run from 0 to Height() - 1. With a height of 9 and no offset the piece waits at row
        // 9, just past the last one.
        const Board& board = *Board::Instance();
        const Vector2 pos = board.GetBoardView().GetTileRestPos({column, board.Height() + spawnHeightOffset});
        piece->Owner().SetLocalPosition({pos.x, pos.y + padding});
    }
    piece->OnPendingSpawn();
    return piece;
}

PieceInfoPtr PieceFactory::ChooseRandomPieceType(int column, int row) {
    if (std::optional<PieceInfo> scripted = _config->GetSpecifiedColumnPiece(column, row)) {
        // The scripted info is a local value, so it is returned as a record of its own, with its
        // scripted start state kept.
        if (IsColumnSpecifiedSpawnable(&*scripted)) return std::make_shared<PieceInfo>(*std::move(scripted));
    }
    const ObstaclePieceGoalTracker& tracker = *ObstaclePieceGoalTracker::Instance();
    // The indices point into the current list, which SetFanfareValidPieceTypes can shrink, so they
    // are fetched anew for each draw.
    std::vector<int> goals = tracker.GetGoalIndices(_pieceInfos);
    std::vector<PieceInfoPtr> others;
    for (int i = 0; i < int(_pieceInfos.size()); i++) {
        if (std::find(goals.begin(), goals.end(), i) == goals.end()) others.push_back(_pieceInfos[size_t(i)]);
    }
    PieceInfoPtr chosen;
    // With a rate of 0.25, a draw of 0.1 tries for a goal piece and one of 0.4 does not.
    if (!goals.empty() && Random::Value() < _config->GetObstaclePieceSpawnRate() &&
        !tracker.HasReachedPercentageLimit()) {
        // Each goal drawn is erased whether it fits or not, so the loop ends even when all have
        // reached their limits. In that case nothing is chosen here.
        while (!goals.empty() && chosen == nullptr) {
            const auto pick = goals.begin() + Random::Range(0, int(goals.size()));
            const PieceInfoPtr& info = _pieceInfos[size_t(*pick)];
            if (!tracker.HasReachedSpecificLimit(info.get(), false)) chosen = info;
            goals.erase(pick);
        }
    }
    if (chosen == nullptr) chosen = PickAny(others);
    // The chosen record may be the list's own, so the start state written here stays in it until a
    // later draw overwrites it.
    if (const std::vector<int>* states = _config->GetRandomPieceSpawnStates(*chosen)) {
        chosen->StartState = (*states)[size_t(Random::Range(0, int(states->size())))];
    }
    return chosen;
}

// Where a level offers nothing else, one of its colours, and of all colours where it has none.
PieceInfoPtr PieceFactory::PickAny(const std::vector<PieceInfoPtr>& candidates) const {
    if (!candidates.empty()) return candidates[size_t(Random::Range(0, int(candidates.size())))];
    std::vector<PieceInfoPtr> colors;
    for (const PieceInfoPtr& info : _pieceInfos) {
        if (IsColorPiece(info->PieceType)) colors.push_back(info);
    }
    // This recurses once at most, since the list passed on is not empty.
    if (!colors.empty()) return PickAny(colors);
    // The upper bound is excluded, as in the index draws, so the numbers are 1 to 5.
    return std::make_shared<PieceInfo>(PieceType(Random::Range(1, 6)), PieceType::NONE);
}

// The specific limit outranks the rest, even for colours and coins. Treats pass freely only while
// there is no EndGameManager; otherwise they must match a list entry in type and colour.
bool PieceFactory::IsColumnSpecifiedSpawnable(const PieceInfo* pieceInfo) const {
    if (pieceInfo == nullptr ||
        ObstaclePieceGoalTracker::Instance()->HasReachedSpecificLimit(pieceInfo, true))
        return false;
    const PieceType type = pieceInfo->PieceType;
    if (type == PieceType::COIN || IsColorPiece(type)) return true;
    const bool isTreat = IsPowerup(type) || type == PieceType::POUCH || type == PieceType::TREASUREBOTTLE;
    if (isTreat && EndGameManager::Instance() == nullptr) return true;
    return std::any_of(_pieceInfos.begin(), _pieceInfos.end(),
                       [pieceInfo](const PieceInfoPtr& info) { return *info == *pieceInfo; });
}

void PieceFactory::SetFanfareValidPieceTypes() {
    std::erase_if(_pieceInfos, [](const PieceInfoPtr& info) {
        return info->PieceType != PieceType::COIN && !IsColorPiece(info->PieceType);
    });
    const auto count = [this](PieceType type) {
        return size_t(std::count_if(_pieceInfos.begin(), _pieceInfos.end(),
                                    [type](const PieceInfoPtr& info) { return info->PieceType == type; }));
    };
    // Coins are counted on top of four colours. With two different colours and one coin left, 5
    // entries are wanted, so two absent colours are added. A longer list is not cut.
    const size_t wanted = 4 + count(PieceType::COIN);
    for (PieceType color = PieceType::BLUE; color <= PieceType::PURPLE; color = PieceType(int(color) + 1)) {
        if (_pieceInfos.size() >= wanted) return;
        if (count(color) == 0) _pieceInfos.push_back(std::make_shared<PieceInfo>(color, PieceType::NONE));
    }
}

DESCRIBE(PieceFactory) {
    Field<&Self::_piecesParent>();
}

}
