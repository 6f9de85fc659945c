/*
 * Colours a balloon piece, decides which matches it accepts, and makes the object that plays its
 * pop. The piece's colour is read afresh at each of these steps and handed to Balloon::SetUp,
 * which ties the sound and the burst to animator states, so the animator sets their timing.
 */
#include "match3/Pieces/Variants/BalloonPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"
#include "match3/UI/SpriteLibrarySwapper.h"

namespace Match3 {

void BalloonPieceVariant::OnEnabled() {
    if (auto* swapper = GetComponent<PieceTypeSpriteLibrarySwapper>())
        swapper->SetLibrary(GetPiece()->GetColorType());
}

bool BalloonPieceVariant::IsValidMatch(Match3::PieceType matchedColor) {
    // NONE on the balloon itself accepts every match, whatever colour is passed in.
    const Match3::PieceType color = GetPiece()->GetColorType();
    return color == Match3::PieceType::NONE || matchedColor == color || IsPowerup(matchedColor);
}

VariantExplodeAnimationSystem* BalloonPieceVariant::GetVariantExplodeAnimationSystem() {
    const SceneObject* source = GameModeBase::Instance()->GameSettings().BalloonTemplate;
    if (source == nullptr) return nullptr;
    SceneObject* object = Instantiate(*source, {.parent = &GetPiece()->Owner()});
    // The new object's parent is the piece, so the variant's local position is copied to keep any
    // offset from it.
    object->SetLocalPosition(Owner().LocalPosition());
    Balloon* balloon = object->GetComponent<Balloon>();
    balloon->SetUp(GetPiece()->GetColorType());
    return balloon;
}

// ---- the pop

void Balloon::SetUp(PieceType color) {
    // Set before the listeners are added, since the last of them is registered under this number.
    EXPLODE_STATE = 1;
    const auto* effect = PieceTypeSceneObjectPair::GetPairFromList(color, _popEffectTemplates);
    // A colour without a pair in the list leaves this null, and Explode hands that on to
    // ShowEffect.
    _popEffectTemplate = effect != nullptr ? effect->SceneObject : nullptr;
    const SceneObject* image = Owner().FindChild("Image");
    auto* swapper = image != nullptr ? image->GetComponent<PieceTypeSpriteLibrarySwapper>() : nullptr;
    if (swapper != nullptr) swapper->SetLibrary(color);
    _animatorStateHandler->AddListener(SCALE_IN_STATE, this, &Balloon::PlaySound);
    _animatorStateHandler->AddListener(EXPLODE_STATE, this, &Balloon::Explode);
}

void Balloon::PlaySound() {
    SoundManager::TryPlayRestart(_customMatchSoundId.empty() ? SoundDictionary::MATCH_BALLOON
                                                             : _customMatchSoundId);
}

void Balloon::Explode() {
    ShowEffect(_popEffectTemplate, Owner().Parent()->Position());
    Owner().SetActive(false);
}

DESCRIBE(BalloonPieceVariant) {}
DESCRIBE(Balloon) {
    Field<&Self::_popEffectTemplates>();
}

}
