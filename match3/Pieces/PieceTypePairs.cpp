/*
 * Searches small tables by piece type and switches the coloured views of a coin. The two lookups
 * go through a list in order and return its first matching row, while Show visits every row,
 * because the views that don't match must be hidden.
 */
#include "match3/Pieces/PieceTypePairs.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/SceneObject.h"

namespace Match3 {

const PieceTypeSpritePair*
PieceTypeSpritePair::GetPairFromList(PieceType type, const std::vector<PieceTypeSpritePair>& list) {
    for (const PieceTypeSpritePair& pair : list) {
        // The result points into the caller's list, so it holds only as long as that list lives
        // and is not changed.
        if (pair._pieceType == type) return &pair;
    }
    return nullptr;
}

const PieceTypeSceneObjectPair*
PieceTypeSceneObjectPair::GetPairFromList(Match3::PieceType type,
                                          const std::vector<PieceTypeSceneObjectPair>& list) {
    for (const PieceTypeSceneObjectPair& pair : list) {
        if (pair.PieceType == type) return &pair;
    }
    return nullptr;
}

void PieceColorSubvariant::Show(PieceType color, const std::vector<PieceColorSubvariant>& list) {
    // Only NONE with an empty list counts as found from the start.
    bool found = color == PieceType::NONE && list.empty();
    for (const PieceColorSubvariant& variant : list) {
        // There is no early exit: for RED in a list of BLUE and RED, BLUE goes off and RED comes
        // on. For GREEN both go off and the error is logged. Each row needs its View set.
        variant.View->SetActive(variant.ColorType == color);
        found |= variant.ColorType == color;
    }
    if (!found) {
        Log::Error("[Match3] CoinPieceVariant couldn't find colored variant for color " +
                   std::string(NameOf(color)));
    }
}

DESCRIBE(PieceTypeColorPair) {
    Field<&Self::PieceType>();
    Field<&Self::Color>();
}
DESCRIBE(PieceTypeValuePair) {
    Field<&Self::PieceType>();
    Field<&Self::Value>();
}
DESCRIBE(PieceTypeSpritePair) {
    Field<&Self::_pieceType>();
    Field<&Self::_sprite>();
}
DESCRIBE(PieceTypeSceneObjectPair) {
    Field<&Self::PieceType>();
    Field<&Self::SceneObject>();
}
DESCRIBE(PieceTypeTemplateParentSet) {
    Field<&Self::PieceType>();
    Field<&Self::Template>();
    Field<&Self::TargetParent>();
}
DESCRIBE(PieceColorSubvariant) {
    Field<&Self::ColorType>();
    Field<&Self::View>();
}

}
