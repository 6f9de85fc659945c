#pragma once
#include "common/Widgets/SpriteAutotiler.h"
#include "match3/Board/Directions.h"

namespace Engine {
class Animator;
}

namespace Match3 {

class Tile;

struct HintBorderSegmentGlowInfo {
    RECORD(HintBorderSegmentGlowInfo)
    SpriteAutotiler::SegmentType SegmentType = SpriteAutotiler::SegmentType::NONE;
    Ref<SceneObject> GlowObject;
};

// What glows in a quarter of the tile, for each kind of outline that it may show.
struct HintBorderQuadGlowInfo {
    RECORD(HintBorderQuadGlowInfo)
    SpriteAutotiler::TileQuadSector QuadSector = SpriteAutotiler::TileQuadSector::NONE;
    std::vector<HintBorderSegmentGlowInfo> SegmentInfos;
};

// The glow with which a tile hints at a move: an outline round all tiles of the move, to which each adds its
// part. The tile sets itself when it starts.
class TileHintController : public Component {
    DESCRIBED(TileHintController, Component)
public:
    void Init(Tile& tile) { _tile = &tile; }
    void BuildHintBorders(const std::vector<Tile*>& tiles);
    void TogglePieceHighlight(bool turnOn);
    void ShimmyPiece(Directions direction);
    void TurnOffHintEffects();
    SpriteAutotiler::Neighbours GetHintAdjacencyMatrix(const std::vector<Tile*>& tiles) const;

private:
    void SetHintBorderGlows();
    void HideHintBorderGlows();
    void Run(bool isOn);

    Ref<SpriteAutotiler> _hintSpriteAutotiler;
    Ref<Animator> _animator;
    std::vector<HintBorderQuadGlowInfo> _borderGlowInfos;
    Ref<Tile> _tile;
};

}
