#pragma once
#include "engine/Core/Math.h"
#include "engine/Core/Object.h"
#include "match3/Pieces/PieceType.h"

namespace Engine {
class SceneObject;
struct Sprite;
}

namespace Match3 {

// Small rows of tables that say something for each type of piece. The first row of a type counts.

struct PieceTypeValuePair {
    RECORD(PieceTypeValuePair)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    int Value = 0;
};

struct PieceTypeColorPair {
    RECORD(PieceTypeColorPair)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Engine::Color Color;
};

struct PieceTypeSpritePair {
    RECORD(PieceTypeSpritePair)
    PieceType _pieceType = PieceType::NONE;
    Ref<Sprite> _sprite;

    // None for a type that is not listed.
    static const PieceTypeSpritePair* GetPairFromList(PieceType type,
                                                      const std::vector<PieceTypeSpritePair>& list);
};

struct PieceTypeSceneObjectPair {
    RECORD(PieceTypeSceneObjectPair)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Ref<Engine::SceneObject> SceneObject;

    // None for a type that is not listed.
    static const PieceTypeSceneObjectPair* GetPairFromList(Match3::PieceType type,
                                                           const std::vector<PieceTypeSceneObjectPair>& list);
};

// What is copied for a type, and under what.
struct PieceTypeTemplateParentSet {
    RECORD(PieceTypeTemplateParentSet)
    Match3::PieceType PieceType = Match3::PieceType::NONE;
    Ref<SceneObject> Template, TargetParent;
};

// How a coin looks in one colour.
struct PieceColorSubvariant {
    RECORD(PieceColorSubvariant)
    PieceType ColorType = PieceType::NONE;
    Ref<SceneObject> View;

    // Shows that of the colour alone. A missing one is logged; a coin without any needs none for NONE.
    static void Show(PieceType color, const std::vector<PieceColorSubvariant>& list);
};

}
