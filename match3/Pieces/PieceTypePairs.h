#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class SceneObject;
}

namespace Match3 {

// What content sets for single types of pieces.
struct PieceTypeColorPair {
    RECORD(PieceTypeColorPair)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Engine::Color Color;
};

struct PieceTypeSceneObjectPair {
    RECORD(PieceTypeSceneObjectPair)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Ref<Engine::SceneObject> SceneObject;

    // None for a type that is not listed.
    static const PieceTypeSceneObjectPair* GetPairFromList(Match3::PieceType type,
                                                           const std::vector<PieceTypeSceneObjectPair>& list);
};

}
