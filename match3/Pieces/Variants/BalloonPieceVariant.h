#pragma once
#include "match3/Pieces/PieceTypePairs.h"
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

// Pops at the first hit. One in a colour waits for a match of that colour, or for a powerup.
class BalloonPieceVariant : public PieceVariant {
    DESCRIBED(BalloonPieceVariant, PieceVariant)
public:
    bool IsValidMatch(Match3::PieceType matchedColor) override;
    VariantExplodeAnimationSystem* GetVariantExplodeAnimationSystem() override;

protected:
    void OnEnabled() override;
};

// The balloon in the moment in which it pops; it has taken the piece's place.
class Balloon : public VariantExplodeAnimationSystem {
    DESCRIBED(Balloon, VariantExplodeAnimationSystem)
public:
    static constexpr int SCALE_IN_STATE = 0;

    void SetUp(PieceType color);
    void PlaySound() override;

private:
    void Explode();

    std::vector<PieceTypeSceneObjectPair> _popEffectTemplates;
    Ref<SceneObject> _popEffectTemplate;
};

}
