#pragma once
#include "match3/Obstacles/BlockObstacle.h"
#include "match3/Pieces/PieceTypePairs.h"

namespace Engine {
class SpriteRenderer;
}

namespace Match3 {

class PieceTypeParticleRecolorer;

// One bottle of the cabinet.
class PotionBottle : public Component {
    DESCRIBED(PotionBottle, Component)
public:
    PieceType Color() const { return _color; }
    void SetColor(PieceType color, const Sprite* sprite); // without a picture it keeps its own
    void OnMatched() { Owner().SetActive(false); }

private:
    Ref<SpriteRenderer> _rend;
    PieceType _color = PieceType::NONE;
};

// A cabinet of four bottles, each of which counts: red, green, yellow and blue, or all in the cabinet's colour.
class PotionsObstacle : public ColorBlockObstacle {
    DESCRIBED(PotionsObstacle, ColorBlockObstacle)
public:
    static constexpr int MAX_HITS = 4;

    void SetObstacleType(ObstacleType type) override;
    void SetColorType(PieceType color) override;
    bool FeelsMatchBeside(PieceType color) const override { return FindBottle(color) >= 0; }
    using ColorBlockObstacle::OnHit;
    void OnHit(int numHits, PieceType color) override;
    void OnMatch() override;

private:
    int FindBottle(PieceType color) const; // -1 for none
    void RemoveBottle(PieceType color);

    std::vector<Ref<PotionBottle>> _potions; // that still stand
    std::vector<PieceTypeSpritePair> _potionSpriteLib;
    Ref<PieceTypeParticleRecolorer> _onPotionMatchedEffectTemplate;
};

}
