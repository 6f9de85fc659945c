#pragma once
#include "match3/Pieces/PieceVariant.h"

namespace Match3 {

// A disco ball wears the colour of the pieces that made it, where its look has colours.
class DiscoPieceVariant : public PieceVariant {
    DESCRIBED(DiscoPieceVariant, PieceVariant)
protected:
    void OnEnabled() override;
};

class SuperDiscoPieceVariant : public PieceVariant {
    DESCRIBED(SuperDiscoPieceVariant, PieceVariant)
};

}
