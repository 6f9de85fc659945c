#pragma once
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"

namespace Match3 {

class Tile;

// Base of pots that spill something over the three by three tiles round them when they break.
class SpillingPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(SpillingPieceVariant, MultiHitPieceVariant)
public:
    static constexpr std::string_view HIT_TRIGGER = "HIT";
    bool OnMatched(int numHits, Object* source, Match* match) override;

protected:
    std::string_view HitTrigger() const override { return HIT_TRIGGER; }
    virtual void SpillOn(const Tile& tile) = 0; // never a hole
};

// Each honey that it spills is one more to clear.
class HoneyPotPieceVariant : public SpillingPieceVariant {
    DESCRIBED(HoneyPotPieceVariant, SpillingPieceVariant)
public:
    VariantExplodeAnimationSystem* GetVariantExplodeAnimationSystem() override;

protected:
    void OnCreated() override;
    void SpillOn(const Tile& tile) override;
};

// The pot tips over. It ends itself together with its piece.
class HoneyPotExplodeAnimationSystem : public VariantExplodeAnimationSystem {
    DESCRIBED(HoneyPotExplodeAnimationSystem, VariantExplodeAnimationSystem)
public:
    void PlaySound() override;

protected:
    void OnCreated() override;
};

// Sows one layer of purple grass. Thin grass that is there turns purple, thick grass stays as it is.
class PottedPlantPieceVariant : public SpillingPieceVariant {
    DESCRIBED(PottedPlantPieceVariant, SpillingPieceVariant)
protected:
    void OnCreated() override;
    void SpillOn(const Tile& tile) override;
};

}
