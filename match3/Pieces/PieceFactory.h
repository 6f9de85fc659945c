#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Pieces/PieceInfo.h"

namespace Match3 {

class Board;
class LevelConfigFile;
struct SpecifiedPiecePosition;
class Piece;
class Tile;

// Makes every piece of a level: first those that its file places, then colours everywhere else so that
// nothing matches yet and there is a move, and from then on what the spawners ask for.
class PieceFactory : public Component {
    DESCRIBED(PieceFactory, Component)
public:
    static PieceFactory* Instance() { return _instance.Get(); }

    void CreateInitialPieces(Board& board, std::shared_ptr<LevelConfigFile> config);
    Piece* CreateSpecifiedPiece(const SpecifiedPiecePosition& specifiedPiece);
    // A random one on a free tile; none where it may not stand.
    Piece* CreatePiece(Vector2Int boardPos);
    Piece* CreatePiece(PieceType pieceType); // without a tile
    // One that waits to be served, on the tile or above the column.
    Piece* CreatePendingPiece(int column, int row, int spawnHeightOffset = 0, float padding = 0,
                              Tile* tile = nullptr);
    Piece* InstantiatePiece();

    PieceType ChooseRandomPieceType(Vector2Int boardPos);
    PieceInfoPtr ChooseRandomPieceType(int column, int row);
    std::vector<PieceType> GetEligiblePieceTypes(Vector2Int boardPos);
    bool IsColumnSpecifiedSpawnable(const PieceInfo* pieceInfo) const;
    static bool CanCreatePieceWithObstacle(const Tile& tile);
    void ScramblePieces();
    // From now on only colours and coins: the level is won.
    void SetFanfareValidPieceTypes();
    const std::vector<PieceInfoPtr>& PieceInfos() const { return _pieceInfos; }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    void ScramblePieceType(Piece& piece);
    PieceInfoPtr PickAny(const std::vector<PieceInfoPtr>& candidates) const;

    static inline InstanceSlot<PieceFactory> _instance;
    static inline AppStatic<int> _nextPieceIndex{[] { return 1; }};
    static constexpr int SCRAMBLE_COUNT = 100;

    Ref<SceneObject> _piecesParent;
    std::vector<PieceInfoPtr> _pieceInfos; // what may be spawned; a type listed twice comes twice as often
    std::shared_ptr<LevelConfigFile> _config;
};

}
