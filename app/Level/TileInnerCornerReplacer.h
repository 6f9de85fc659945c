#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class SpriteRenderer;
struct Sprite;
}
namespace Match3 {
class Tile;
}

namespace Snorb::Match3Helpers {

// A hole in the board has corners of its own: shows them in place of the tile's.
class TileInnerCornerReplacer : public Component {
    DESCRIBED(TileInnerCornerReplacer, Component)
protected:
    void OnStarted() override;

private:
    Ref<Tile> _tile;
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;
    std::vector<Ref<Sprite>> _innerCornerSprites; // in the same order
};

}
