#include "match3/Pieces/PieceTypePairs.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/SceneObject.h"

namespace Match3 {

const PieceTypeSpritePair*
PieceTypeSpritePair::GetPairFromList(PieceType type, const std::vector<PieceTypeSpritePair>& list) {
    for (const PieceTypeSpritePair& pair : list) {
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
    bool found = color == PieceType::NONE && list.empty();
    for (const PieceColorSubvariant& variant : list) {
        variant.View->SetActive(variant.ColorType == color);
        found |= variant.ColorType == color;
    }
    if (!found) {
        Log::Error("[Match3] CoinPieceVariant couldn't find colored variant for color " +
                   std::string(NameOf(color)));
    }
}

DESCRIBE(PieceTypeColorPair) {
    Field("PieceType", &Self::PieceType);
    Field("Color", &Self::Color);
}
DESCRIBE(PieceTypeValuePair) {
    Field("PieceType", &Self::PieceType);
    Field("Value", &Self::Value);
}
DESCRIBE(PieceTypeSpritePair) {
    Field("_pieceType", &Self::_pieceType);
    Field("_sprite", &Self::_sprite);
}
DESCRIBE(PieceTypeSceneObjectPair) {
    Field("PieceType", &Self::PieceType);
    Field("SceneObject", &Self::SceneObject);
}
DESCRIBE(PieceTypeTemplateParentSet) {
    Field("PieceType", &Self::PieceType);
    Field("Template", &Self::Template);
    Field("TargetParent", &Self::TargetParent);
}
DESCRIBE(PieceColorSubvariant) {
    Field("ColorType", &Self::ColorType);
    Field("View", &Self::View);
}

}
