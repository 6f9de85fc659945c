#include "match3/Pieces/PieceTypePairs.h"

#include "engine/Core/Describe.h"
#include "engine/Scene/SceneObject.h"

namespace Match3 {

const PieceTypeSceneObjectPair*
PieceTypeSceneObjectPair::GetPairFromList(Match3::PieceType type,
                                          const std::vector<PieceTypeSceneObjectPair>& list) {
    const auto found =
        std::find_if(list.begin(), list.end(), [type](const auto& pair) { return pair.PieceType == type; });
    return found != list.end() ? &*found : nullptr;
}

DESCRIBE(PieceTypeColorPair) {
    Field("PieceType", &Self::PieceType);
    Field("Color", &Self::Color);
}
DESCRIBE(PieceTypeSceneObjectPair) {
    Field("PieceType", &Self::PieceType);
    Field("SceneObject", &Self::SceneObject);
}

}
