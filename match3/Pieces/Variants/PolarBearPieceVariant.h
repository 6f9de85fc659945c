#pragma once
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"

namespace Match3 {

// Two by two tiles of ice with a bear in them. Hits free it but never break it; once it is free, the bottom of
// the board collects it.
class PolarBearPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(PolarBearPieceVariant, MultiHitPieceVariant)
public:
    void OnSelected() override;
    bool OnMatched(int numHits, Object* source, Match* match) override;
    bool IsValidMatch(Match3::PieceType matchedColor) override {
        return _matched || matchedColor != Match3::PieceType::POLARBEAR;
    }
    bool CanBeHit() override { return HitsRemaining > 0; }
    bool IsIndestructible() override { return HitsRemaining < 1; }

protected:
    void OnFrame() override;

private:
    Ref<SceneObject> _goalFlyerTemplate;
    int _bearWidth = 2, bearHeight = 2;
    bool _matched = false;
};

}
