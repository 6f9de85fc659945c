/*
 * Shows one part of an obstacle and replaces it with an effect when it breaks. Init has to come
 * before ResetSortOrder, which falls back to order 0 if none was recorded. SetColor stores the
 * colour together with its sprite, and Break later picks the effect by that colour.
 */
#include "match3/Obstacles/BreakablePiece.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"

namespace Match3 {

void BreakablePiece::Init(bool show) {
    // Recorded once, so a repeated Init cannot store a lowered order.
    if (!_startLayerOrder) _startLayerOrder = _rend->SortingOrder(); // later it may lie behind a cover
    Owner().SetActive(show);
}

void BreakablePiece::SetColor(PieceType color) {
    const auto* pair = PieceTypeSpritePair::GetPairFromList(color, _pieceTypeSpritePairs);
    if (pair == nullptr) return;
    _rend->SetSprite(pair->_sprite);
    ColorType = color;
}

void BreakablePiece::Break() {
    ShowBreakEffect();
    Hide();
}

void BreakablePiece::ShowBreakEffect() const {
    const auto* pair = PieceTypeSceneObjectPair::GetPairFromList(ColorType, _matchEffectTemplates);
    // A colour without an effect just disappears.
    if (pair != nullptr && pair->SceneObject != nullptr)
        Instantiate(*pair->SceneObject, CopyOptions{.position = Owner().Position()});
}

void BreakablePiece::ChangeSortOrder(int order) {
    _rend->SetSortingOrder(order);
}

DESCRIBE(BreakablePiece) {
    Field<&Self::_rend>();
    Field<&Self::_pieceTypeSpritePairs>();
    Field<&Self::_matchEffectTemplates>();
    Field<&Self::ColorType>();
}

}
