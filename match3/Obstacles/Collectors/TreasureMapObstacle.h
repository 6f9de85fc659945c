#pragma once
#include "common/Widgets/SpriteAutotiler.h"
#include "match3/Obstacles/BreakablePiece.h"
#include "match3/Obstacles/Collectors/CoverObstacle.h"

namespace Engine {
class Animator;
}

namespace Match3 {

// What hides one tile of a treasure map until a bottle lands on it.
class TreasureMapBreakablePiece : public BreakablePiece {
    DESCRIBED(TreasureMapBreakablePiece, BreakablePiece)
public:
    // RUN is the trigger, DONE the number of the state in which it is gone.
    enum class AnimationStates { RUN, DONE };

    void Break() override;
    // Switches on what trims it on the sides where the map ends.
    void SetEdgeMasks(const SpriteAutotiler::Neighbours& matrix);

protected:
    void OnCreated() override;

private:
    Ref<Animator> _animator;
    bool _useEdgeMasks = false;
    Ref<SceneObject> _edgeMaskTop, _edgeMaskBot, _edgeMaskRight, _edgeMaskLeft;
};

// One tile's share of a map: its part of the frame, and its cover.
struct TreasureMapCell {
    RECORD(TreasureMapCell)
    Ref<SpriteAutotiler> _spriteAutotiler;
    Ref<SceneObject> _coverParent;
    Ref<TreasureMapBreakablePiece> _breakablePieceTemplate;

    TreasureMapBreakablePiece* Build(const SpriteAutotiler::Neighbours& matrix) const;
};

class TreasureMapHelperObstacle : public HelperObstacle {
    DESCRIBED(TreasureMapHelperObstacle, HelperObstacle)
public:
    TreasureMapCell Cell;
};

// Lies under one cover for each of its tiles. Every treasure bottle that breaks anywhere takes one off; after
// the last the map flies to its goal.
class TreasureMapObstacle : public CoverObstacle {
    DESCRIBED(TreasureMapObstacle, CoverObstacle)
public:
    enum class AnimationState { RUN, DONE };

    void SetObstacleType(ObstacleType type) override;
    bool CanCollect(PieceType pieceType, bool doCollect) override;
    void SpawnFlyingPiece(PieceType pieceType, const Tile& originTile) override;
    void FinishCollect() override;
    void OnMatch() override;

protected:
    void OnCreated() override;

private:
    TreasureMapCell Cell; // of its first tile, where it stands
    Ref<SceneObject> _spawnItemTemplate, _onMatchedEffectTemplate;
    Ref<SceneObject> _mapParent, _backgroundParent;
    Ref<SpriteRenderer> _mapRenderer, _backgroundRenderer;
    Ref<Animator> _animator;
    std::vector<Ref<TreasureMapHelperObstacle>> _helperObstacles;
    std::vector<Ref<TreasureMapBreakablePiece>> _breakablePieces; // in the bottles' order
    size_t _currBreakableIndex = 0;
};

}
