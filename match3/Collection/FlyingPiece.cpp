/*
 * Shows the picture of one piece type, flies it along a curve in a routine, then calls the given
 * action and destroys the object.
 */
#include "match3/Collection/FlyingPiece.h"

#include "engine/Animation/Tween.h"
#include "engine/Core/Describe.h"

namespace Match3 {

void FlyingPiece::Init(Vector3 startPos, Vector3 destPos, PieceType pieceType,
                       std::function<void()> completeAction) {
    Owner().SetPosition(startPos);
    for (const PieceTypeSceneObjectPair& visual : _visuals) {
        visual.SceneObject->SetActive(visual.PieceType == pieceType);
    }
    _completeAction = std::move(completeAction);
    StartRoutine(Fly({startPos, {(startPos.x + destPos.x) * 0.5f, destPos.y - _dipAmount}, destPos}));
}

// The path is taken by value because the routine outlives the temporary that Init passes.
Routine FlyingPiece::Fly(BezierCurve path) {
    co_await Tween(_runTime, Easing::Linear, [&](float t) { Owner().SetPosition(path.GetPosition(t)); });
    // The action may destroy this flyer, so the reference tells whether Owner may still be used.
    const Ref<FlyingPiece> alive = this;
    if (_completeAction) _completeAction();
    if (alive != nullptr) Owner().Destroy();
}

DESCRIBE(FlyingPiece) {
    Field<&Self::_visuals>();
    Field<&Self::_dipAmount>();
    Field<&Self::_runTime>();
}

}
