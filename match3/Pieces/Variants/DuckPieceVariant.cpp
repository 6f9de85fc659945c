/*
 * Shows a small or a big duck, watches for the bottom and plays its way off the board. In a big
 * duck only the master polls HasReachedBottom; the linked pieces show nothing, make no animation
 * and answer Matched from the master's flag. On arrival the master breaks its piece, and the
 * explode system it creates launches the flyer and has the tethered pieces removed.
 */
#include "match3/Pieces/Variants/DuckPieceVariant.h"

#include "common/Sound/SoundManager.h"
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Collection/FlyToUIParent.h"
#include "match3/Collection/GoalFlyers.h"
#include "match3/GameMode/GameModeBase.h"
#include "match3/Obstacles/ObstacleParts.h"
#include "match3/Pieces/Piece.h"
#include "match3/Sound/SoundDictionary.h"
#include "match3/UI/SpriteLibrarySwapper.h"

namespace Match3 {

// A block that was swapped would come apart.
void DuckPieceVariant::SetSize(Match3::PieceType type) {
    // Other types keep the size and movement flags they already have.
    if (type != Match3::PieceType::BIGDUCK) return;
    _width = _bigDuckWidth;
    _height = _bigDuckHeight;
    IsSwipable = FallsDiagonally = false;
}

void DuckPieceVariant::InitLittleDuck() {
    Show(_littleDuckTransform);
}

void DuckPieceVariant::InitBigDuck(Piece& masterPiece) {
    _masterPiece = &masterPiece;
    // Every piece of the block is given the same master. The master is given itself, which leaves
    // it unlinked.
    _isLinkedDuck = GetPiece() != &masterPiece;
    Show(_isLinkedDuck ? nullptr : _bigDuckTransform.Get());
}

// Where ducks come in colours, one without a colour takes any.
void DuckPieceVariant::Show(SceneObject* visual) {
    _currentDuckTransform = visual;
    // A null visual is equal to neither duck, so a linked piece hides both.
    _littleDuckTransform->SetActive(_littleDuckTransform == visual);
    _bigDuckTransform->SetActive(_bigDuckTransform == visual);
    auto* swapper = visual != nullptr ? visual->GetComponent<PieceTypeSpriteLibrarySwapper>() : nullptr;
    if (swapper == nullptr) return;
    // The random colour is stored on the piece and not just shown, so the explode animation later
    // reads the same one.
    if (GetPiece()->GetColorType() == Match3::PieceType::NONE)
        GetPiece()->SetColorType(swapper->GetRandomKey());
    swapper->SetLibrary(GetPiece()->GetColorType());
}

// ---- at the bottom

bool DuckPieceVariant::Matched() const {
    if (!_isLinkedDuck || _masterPiece == nullptr) return _matched;
    // The master's current variant must be a duck as well, since the result of the cast is used
    // directly.
    return As<DuckPieceVariant>(_masterPiece->GetCurrentPieceVariant())->_matched;
}

void DuckPieceVariant::OnFrame() {
    if (_isLinkedDuck || !HasReachedBottom()) return;
    // Set before the piece is broken, because IsValidMatch accepts nothing until this flag is up.
    _matched = true;
    GetPiece()->OnBroken(false, Match3::PieceType::NONE, nullptr, nullptr);
}

VariantExplodeAnimationSystem* DuckPieceVariant::GetVariantExplodeAnimationSystem() {
    if (_isLinkedDuck) return nullptr;
    Piece& piece = *GetPiece();
    // Falls back to the small duck when no visual has been chosen through Show.
    const SceneObject& visual =
        _currentDuckTransform != nullptr ? *_currentDuckTransform : *_littleDuckTransform;
    const SceneObject& blueprint =
        *GameModeBase::Instance()->GameSettings().DuckExplodeAnimationSystemTemplate;
    auto* system = Instantiate(blueprint, {.parent = &piece.Owner(), .position = visual.Position()})
                       ->GetComponent<DuckExplodeAnimationSystem>();
    system->SetUp(visual.Position(), piece.GetPieceType(), piece.GetColorType());
    system->AddListenerToExplode([this] { BreakTethered(); });
    return system;
}

// They go with their master, whatever lies on their tiles.
void DuckPieceVariant::BreakTethered() {
    for (Piece* member : GetPiece()->GetTetheredPieces()) {
        // The list may hold the master itself. It is skipped because its own piece is already
        // being broken.
        if (member == nullptr || member == GetPiece()) continue;
        member->NotifyMatched();
        member->RemoveFromBoard();
    }
    GetPiece()->ClearTetheredPieces();
}

// ---- off the board

void DuckExplodeAnimationSystem::SetUp(Vector3 piecePosition, PieceType pieceType, PieceType color) {
    _piecePosition = piecePosition;
    _pieceType = pieceType;
    const bool isBig = pieceType == PieceType::BIGDUCK;
    _duckVisual->Owner().SetActive(!isBig);
    _bigDuckVisual->Owner().SetActive(isBig);
    const SpriteRenderer& visual = isBig ? *_bigDuckVisual : *_duckVisual;
    // The animator and its handler must come from the visual just chosen, before the listener is
    // added: on the hidden duck's animator the listener would wait for a state that is not being
    // played.
    _animator = visual.GetComponent<Animator>();
    _animatorStateHandler = &StatesOf(*_animator);
    if (auto* swapper = visual.GetComponent<PieceTypeSpriteLibrarySwapper>()) swapper->SetLibrary(color);
    // A small duck flies with its flying sprite if one is set. A big duck, or a small one without
    // such a sprite, keeps the one it shows, read after the swapper has been given the colour.
    _flyingSprite = !isBig && _duckFlyingSprite != nullptr ? _duckFlyingSprite.Get() : visual.GetSprite();
    ShowEffect(isBig ? _bigDuckMatchEffectTemplate : _duckMatchEffectTemplate, piecePosition);
    PlaySound();
    _animatorStateHandler->AddListener(EXPLODE_STATE, this, &DuckExplodeAnimationSystem::Explode);
}

void DuckExplodeAnimationSystem::PlaySound() {
    SoundManager::TryPlayRestart(_customMatchSoundId.empty() ? SoundDictionary::DUCK_MATCH
                                                             : _customMatchSoundId);
}

void DuckExplodeAnimationSystem::Explode() {
    const bool isBig = _pieceType == PieceType::BIGDUCK;
    const GoalType goal = isBig ? GoalType::BIGDUCK : GoalType::DUCK;
    const SceneObject* blueprint = GameModeBase::Instance()->GameSettings().FlyingDuckTemplate;
    // The flight starts from the position stored in SetUp, so movement during the animation does
    // not shift it.
    if (SceneObject* flyer = FlyToUIParent::Launch(blueprint, goal, _piecePosition, isBig ? 2 : 1))
        flyer->GetComponent<FlyingDuck>()->Init(_flyingSprite, goal);
}

DESCRIBE(DuckPieceVariant) {
    Field<&Self::_littleDuckTransform>();
    Field<&Self::_bigDuckTransform>();
    Field<&Self::_bigDuckWidth>();
    Field<&Self::_bigDuckHeight>();
}
DESCRIBE(DuckExplodeAnimationSystem) {
    Field<&Self::_duckVisual>();
    Field<&Self::_duckMatchEffectTemplate>();
    Field<&Self::_duckFlyingSprite>();
    Field<&Self::_bigDuckVisual>();
    Field<&Self::_bigDuckMatchEffectTemplate>();
}

}
