#include "match3/Pieces/Variants/CoinPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/View/Camera.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/GoalFlyers.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Goals/GoalsManager.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"

namespace Match3 {

void CoinPieceVariant::OnSelected() {
    PieceColorSubvariant::Show(GetPiece()->GetColorType(), _colorSubvariants);
}

bool CoinPieceVariant::OnMatched(int, Object*, Match*) {
    const Match3::PieceType color = GetPiece()->GetColorType();
    const SceneObject* source = GameModeBase::Instance()->GameSettings().CoinTemplate;
    const FlyToUIParent* flights = FlyToUIParent::Instance();
    const Camera* camera = Camera::Main();
    if (source == nullptr || flights == nullptr || camera == nullptr) {
        GoalsManager::Instance()->Increment(GoalType::COIN, color, 1); // nothing can fly: it counts at once
        return true;
    }
    SceneObject* coin = Instantiate(*source, {.parent = &flights->Owner()});
    coin->GetComponent<FlyingCoin>()->SetColorSubvariant(color);
    const Vector2 onScreen = camera->WorldToScreen(GetPiece()->Owner().Position());
    coin->SetLocalPosition(onScreen - camera->PixelSize() * 0.5f);
    coin->GetRect()->SetSize(camera->WorldToScreen({1, 1}) - camera->WorldToScreen({0, 0}));
    SoundManager::TryPlayRestart(SoundDictionary::END_GAME_SPAWN_COIN);
    return true;
}

DESCRIBE(CoinPieceVariant) {
    Field("_colorSubvariants", &Self::_colorSubvariants);
}

}
