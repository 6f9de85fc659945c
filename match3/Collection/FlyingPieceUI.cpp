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
    if (own != nullptr && !own->IsDefaultStartSize()) Owner().GetRect()->SetSize(own->StartSize);
    _flyToUI->Init(GoalsManager::GetPieceGoal(pieceType), true, PieceType::NONE);
}

DESCRIBE(FlyingPieceUIInfo) {
    Field("PieceType", &Self::PieceType);
    Field("SceneObject", &Self::SceneObject);
    Field("StartSize", &Self::StartSize);
}
DESCRIBE(FlyingPieceUI) {
    Field("_flyToUI", &Self::_flyToUI);
    Field("_visuals", &Self::_visuals);
}

}
