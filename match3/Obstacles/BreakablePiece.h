#pragma once
#include "match3/Pieces/PieceTypePairs.h"

#include "engine/Scene/Component.h"

namespace Engine {
class SpriteRenderer;
}

namespace Match3 {

// One visible part of an obstacle, such as a link of a chain: it shows the obstacle's colour and breaks into
// an effect. Its obstacle decides when.
class BreakablePiece : public Component {
    DESCRIBED(BreakablePiece, Component)
public:
    PieceType ColorType = PieceType::NONE;

    virtual void Init(bool show);
    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }
    virtual void SetColor(PieceType color); // nothing changes for one that it has no picture of
    virtual void Break();
    void ChangeSortOrder(int order);
    void ResetSortOrder() { ChangeSortOrder(_startLayerOrder.value_or(0)); }

protected:
    void ShowBreakEffect() const;

    Ref<SpriteRenderer> _rend;
    std::vector<PieceTypeSpritePair> _pieceTypeSpritePairs;
    std::vector<PieceTypeSceneObjectPair> _matchEffectTemplates;
    std::optional<int> _startLayerOrder;
};

}
