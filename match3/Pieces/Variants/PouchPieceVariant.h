#pragma once
#include "match3/Pieces/Variants/MultiHitPieceVariant.h"

namespace Match3 {

// Does not break: its last hit turns it into a powerup, one of those that its details name, or any.
class PouchPieceVariant : public MultiHitPieceVariant {
    DESCRIBED(PouchPieceVariant, MultiHitPieceVariant)
public:
    void SetExtraDetails(int startState, const std::vector<std::string>& extraDetails) override;
    bool OnMatched(int numHits, Object* source, Match* match) override;
    bool CanBeHit() override { return !_matched; }

private:
    void Reveal();

    std::string _secondPouchHitSFX;
    Match3::PieceType _burstTypeToBecome = Match3::PieceType::BOMB;
    bool _matched = false;
};

}
