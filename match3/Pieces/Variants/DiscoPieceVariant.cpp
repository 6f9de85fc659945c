/*
 * Gives a disco piece the sprite library of its colour when it is enabled, provided it has a
 * swapper component.
 */
#include "match3/Pieces/Variants/DiscoPieceVariant.h"

#include "engine/Core/Describe.h"
#include "match3/Pieces/Piece.h"
#include "match3/UI/SpriteLibrarySwapper.h"

namespace Match3 {

void DiscoPieceVariant::OnEnabled() {
    if (auto* swapper = GetComponent<PieceTypeSpriteLibrarySwapper>())
        swapper->SetLibrary(GetPiece()->GetColorType());
}

DESCRIBE(DiscoPieceVariant) {}
DESCRIBE(SuperDiscoPieceVariant) {}

}
