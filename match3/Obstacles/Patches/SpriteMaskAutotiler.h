#pragma once
#include "common/Widgets/SpriteAutotiler.h"

namespace Engine {
class SpriteMask;
}

namespace Match3 {

// The autotiler's twin for masks: each quarter of a cell cuts what it holds to the outline that its three
// neighbours ask for.
class SpriteMaskAutotiler : public Component {
    DESCRIBED(SpriteMaskAutotiler, Component)
public:
    using Sector = SpriteAutotiler::TileQuadSector;

    void BuildTileQuad8Directions(const SpriteAutotiler::Neighbours& matrix);
    void BuildSector(int value, Sector quadSector);
    void HideAllSectors();
    // One that has found no rule keeps its last answer.
    SpriteAutotiler::SegmentType GetQuadSegmentType(Sector quadSector) const;

private:
    SpriteMask& MaskOf(Sector quadSector) const;

    Ref<AutoTileMetaDataAsset> _autotileMetaData;
    Ref<SpriteMask> _upperLeftRend, _upperRightRend, _botLeftRend, _botRightRend;
    std::map<Sector, SpriteAutotiler::SegmentType> _segmentTypeData;
};

}
