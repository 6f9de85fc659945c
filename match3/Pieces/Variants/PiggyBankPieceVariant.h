#pragma once
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"

namespace Match3 {

// Only powerups crack it. Its start state says in how many layers of ice it lies; its pictures go by the hits
// that are left.
class PiggyBankPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(PiggyBankPieceVariant, MultiHitPieceVariant)
public:
    void OnSelected() override;
    void SetExtraDetails(int startState, const std::vector<std::string>& extraDetails) override;
    bool IsValidMatch(Match3::PieceType matchedColor) override { return IsPowerup(matchedColor); }
    bool OnMatched(int numHits, Object* source, Match* match) override;
    VariantExplodeAnimationSystem* GetVariantExplodeAnimationSystem() override;

protected:
    void IncrementSprite() override;

private:
    Ref<SceneObject> _onMatchedEffectTemplate;
};

// The piggy bank bursts. It outlives its piece, and ends itself.
class PiggyBankExplodeAnimationSystem : public VariantExplodeAnimationSystem {
    DESCRIBED(PiggyBankExplodeAnimationSystem, VariantExplodeAnimationSystem)
public:
    static constexpr int FINISH_STATE = 1;
    void PlaySound() override {}

protected:
    void OnCreated() override;
};

}
