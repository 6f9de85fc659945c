#pragma once
#include "match3/Pieces/PieceTypePairs.h"
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

// Any hit sends it off to its goal, which counts it when it lands.
class CoinPieceVariant : public PieceVariant {
    DESCRIBED(CoinPieceVariant, PieceVariant)
public:
    void OnSelected() override;
    bool OnMatched(int numHits, Object* source, Match* match) override;

private:
    std::vector<PieceColorSubvariant> _colorSubvariants;
};

}
