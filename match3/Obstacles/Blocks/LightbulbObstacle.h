#pragma once
#include "match3/Obstacles/BlockObstacle.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class Animator;
class SpriteRenderer;
}

namespace Match3 {

class Piece;
class PieceTypeParticleRecolorer;

// One bulb of the cabinet: white glass that is tinted.
class LightbulbPiece : public Component {
    DESCRIBED(LightbulbPiece, Component)
public:
    static constexpr std::string_view MATCH_TRIGGER = "MATCH";

    void InitColor(PieceType colorType);
    // One that has popped does nothing. A colour that it can't show is taken on all the same.
    void AnimateChangeColor(PieceType colorType, std::function<void()> onChangeComplete);
    void Match();

protected:
    void OnCreated() override;

private:
    std::optional<Color> TintOf(PieceType colorType) const;
    void Tint(Color color);
    Routine ChangeColor(PieceType colorType, std::function<void()> onChangeComplete);

    Ref<SpriteRenderer> _rend;
    std::vector<PieceTypeColorPair> _pieceTypeColorPairs;
    std::vector<Ref<SpriteRenderer>> _visualsToColorTransition;
    float _colorTransitionDuration = 0.25f;
    Ref<Animator> _animator;
    Ref<PieceTypeParticleRecolorer> _onMatchedEffectTemplate;
    PieceType _currentColor = PieceType::NONE;
    bool _matched = false;
};

// A cabinet of bulbs that shine in one colour, and in the next after each move. A match of that colour pops
// one, and each counts.
class LightbulbObstacle : public ColorBlockObstacle {
    DESCRIBED(LightbulbObstacle, ColorBlockObstacle)
public:
    static constexpr PieceType DEFAULT_COLOR_PATTERN[] = {PieceType::RED, PieceType::YELLOW, PieceType::GREEN,
                                                          PieceType::BLUE, PieceType::PURPLE};
    static constexpr std::string_view HIT_TRIGGER = "HIT";

    PieceType CurrentColor() const; // NONE where the level named one that it has not

    void SetObstacleType(ObstacleType type) override;
    void SetColorType(PieceType color) override; // with which it starts; its goal has none
    bool FeelsMatchBeside(PieceType color) const override {
        return color != PieceType::NONE && color == CurrentColor();
    }
    using ColorBlockObstacle::OnHit;
    void OnHit(int numHits, PieceType color) override;
    void OnMatch() override;

protected:
    void OnLateFrame() override;

private:
    bool Ignores(PieceType color) const;
    void OnMoveComplete(Piece* movedPiece, Piece* swappedPiece, PieceType swappedPieceType);
    void ChangeColor();
    void SetNextIndex();
    void PopBulb();

    std::vector<Ref<LightbulbPiece>> _lightbulbs; // that still shine
    Ref<Animator> _animator;
    Ref<SpriteRenderer> _sign; // the piece that it waits for, since not everybody tells colours apart
    std::vector<PieceTypeSpritePair> _signSprites;
    std::vector<PieceType> _activeColorPattern;
    std::optional<size_t> _index;
    bool _moveMade = false, _isChanging = false, _waitForDisco = false;
};

}
