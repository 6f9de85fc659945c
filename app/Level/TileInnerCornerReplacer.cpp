/*
 * Exchanges the corner sprites of a missing tile once, at the start; other tiles keep theirs.
 */
#include "app/Level/TileInnerCornerReplacer.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Tile.h"

namespace Snorb::Match3Helpers {

void TileInnerCornerReplacer::OnStarted() {
    if (_tile == nullptr || !_tile->IsMissingTile()) return;
    // Pairs by index up to the shorter list: with four renderers and three sprites the fourth
    // renderer stays as it is.
    for (size_t i = 0; i < std::min(_spriteRenderers.size(), _innerCornerSprites.size()); i++) {
        if (_spriteRenderers[i] != nullptr && _innerCornerSprites[i] != nullptr)
            _spriteRenderers[i]->SetSprite(_innerCornerSprites[i]);
    }
}

DESCRIBE(TileInnerCornerReplacer) {
    Field<&Self::_tile>();
    Field<&Self::_spriteRenderers>();
    Field<&Self::_innerCornerSprites>();
}

}
