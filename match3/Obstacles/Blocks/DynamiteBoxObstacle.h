#pragma once
#include "match3/Obstacles/BlockObstacle.h"
#include "match3/Obstacles/BreakablePiece.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class DynamiteBoxBomb;

// One stick. It stays in sight while it breaks.
class DynamiteBreakablePiece : public BreakablePiece {
    DESCRIBED(DynamiteBreakablePiece, BreakablePiece)
public:
    enum class AnimationState { NONE, BREAK, SHAKE, DONE };

    void SetColor(PieceType color) override;
    void Break() override;
    void Shake();

protected:
    void OnCreated() override;

private:
    Ref<SpriteRenderer> _fuseRend;
    std::vector<PieceTypeSpritePair> _fusePieceTypeSpritePairs;
    Ref<Animator> _animator;
};

struct DynamiteBreakablePieceLibrary {
    RECORD(DynamiteBreakablePieceLibrary)
    PieceType ColorType = PieceType::NONE;
    std::vector<Ref<DynamiteBreakablePiece>> BreakablePieces;
};

// Two by two tiles with eight sticks in several colours, each of which counts. After the last one it ticks
// down and blasts the whole board.
class DynamiteBoxObstacle : public ColorBlockObstacle {
    DESCRIBED(DynamiteBoxObstacle, ColorBlockObstacle)
public:
    enum class AnimatorState { NONE, HIT, TICK_DOWN, DONE };
    static constexpr int STICKS = 8;

    void SetObstacleType(ObstacleType type) override;
    bool FeelsMatchBeside(PieceType color) const override { return _breakablePartitions.contains(color); }
    using ColorBlockObstacle::OnHit;
    void OnHit(int numHits, PieceType color) override;
    void OnMatch() override;

protected:
    void OnCreated() override;

private:
    PieceType GetRandomColor() const; // of those that are left
    void OnDynamiteMatched(PieceType color);
    void OnFullyMatched();

    std::vector<DynamiteBreakablePieceLibrary> _pieceLibraries;
    Ref<Animator> _animator;
    Ref<DynamiteBoxBomb> _explosionEffectTemplate;
    std::map<PieceType, std::vector<Ref<DynamiteBreakablePiece>>> _breakablePartitions; // never an empty list
};

}
