/*
 * Dresses a flyer as one piece type and starts its FlyToGoalUI towards the goal that belongs to
 * that type.
 */
#include "match3/Collection/FlyingPieceUI.h"

#include "engine/Core/Describe.h"
#include "match3/Collection/FlyToGoalUI.h"
#include "match3/Goals/GoalsManager.h"

namespace Match3 {

void FlyingPieceUI::Init(PieceType pieceType) {
    const FlyingPieceUIInfo* own = nullptr;
    for (const FlyingPieceUIInfo& info : _visuals) {
        info.SceneObject->SetActive(info.PieceType == pieceType);
        if (info.PieceType == pieceType) own = &info;
    }
    // Must precede the Init below, which may begin the flight at once and take this size as the
    // start of the scaling.
    if (own != nullptr && !own->IsDefaultStartSize()) Owner().GetRect()->SetSize(own->StartSize);
    _flyToUI->Init(GoalsManager::GetPieceGoal(pieceType), true, PieceType::NONE);
}

DESCRIBE(FlyingPieceUIInfo) {
    Field<&Self::PieceType>();
    Field<&Self::SceneObject>();
    Field<&Self::StartSize>();
}
DESCRIBE(FlyingPieceUI) {
    Field<&Self::_flyToUI>();
    Field<&Self::_visuals>();
}

}
