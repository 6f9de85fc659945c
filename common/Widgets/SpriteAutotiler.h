#pragma once
#include "common/Namespaces.h"
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"

namespace Engine {
class SpriteRenderer;
struct Sprite;
}

namespace Common {

class AutoTileMetaDataAsset;
struct AutoTileQuadData;

// Draws the outline of an area of cells, one cell at a time: each quarter of the cell shows the piece of
// outline that its three neighbours ask for. Which piece that is stands in a table.
class SpriteAutotiler : public Component {
    DESCRIBED(SpriteAutotiler, Component)
public:
    // A neighbour each; sums of them are what the table's rules name.
    enum class DirectionalValues {
        BOT_LEFT = 1,
        BOT = 2,
        BOT_RIGHT = 4,
        LEFT = 8,
        RIGHT = 16,
        UP_LEFT = 32,
        UP = 64,
        UP_RIGHT = 128,
    };
    enum class TileQuadSector { NONE = 0, UP_LEFT = 1, UP_RIGHT = 2, BOT_LEFT = 3, BOT_RIGHT = 4 };
    enum class SegmentType { NONE = 0, INNER = 1, OUTER = 2, STRAIGHT = 3 };

    // Whether the neighbours belong to the same area: by column from the left, then by row from below. The
    // cell itself stands in the middle and is not asked.
    using Neighbours = std::array<std::array<bool, 3>, 3>;

    static constexpr TileQuadSector Sectors[] = {TileQuadSector::UP_LEFT, TileQuadSector::UP_RIGHT,
                                                 TileQuadSector::BOT_LEFT, TileQuadSector::BOT_RIGHT};
    // The sum of that quarter's neighbours.
    static int ValueOf(const Neighbours& matrix, TileQuadSector sector);

    void BuildTileQuad8Directions(const Neighbours& matrix);
    void HideAllSectors();
    // What a quarter shows, for effects that follow the outline. One that has found no rule keeps its last
    // answer.
    SegmentType GetQuadSegmentType(TileQuadSector sector) const;
    const AutoTileQuadData* GetQuadData(TileQuadSector sector) const;

private:
    struct Quarter {
        Ref<SpriteRenderer> renderer;
        Ref<SceneObject> mask;
    };
    void Build(TileQuadSector sector, int neighbours);
    Quarter PartsOf(TileQuadSector sector) const;

    Ref<AutoTileMetaDataAsset> _tileMetaData;
    Ref<SpriteRenderer> _upLeft, _upRight, _botLeft, _botRight;
    Ref<SceneObject> _upLeftMask, _upRightMask, _botLeftMask, _botRightMask;
    std::map<TileQuadSector, SegmentType> _segmentTypes;
};

// One rule: the quarter looks like this when its neighbours are exactly one of these sums.
struct AutoTileMetaData {
    RECORD(AutoTileMetaData)
    std::vector<int> DirectionalValues;
    SpriteAutotiler::SegmentType SegmentType = SpriteAutotiler::SegmentType::NONE;
    Ref<Sprite> SpriteSegment;
    Vector3 Rotation; // degrees
    bool EnableMask = false, FlipX = false, FlipY = false;
};

struct AutoTileQuadData {
    RECORD(AutoTileQuadData)
    SpriteAutotiler::TileQuadSector QuadSector = SpriteAutotiler::TileQuadSector::NONE;
    std::vector<AutoTileMetaData> SectorMetaData; // the first that fits counts
};

class AutoTileMetaDataAsset : public DataAsset {
    DESCRIBED(AutoTileMetaDataAsset, DataAsset)
public:
    std::vector<AutoTileQuadData> TileMetaData;

    // None where the table has none.
    const AutoTileQuadData* FindQuad(SpriteAutotiler::TileQuadSector sector) const;
    const AutoTileMetaData* FindRule(SpriteAutotiler::TileQuadSector sector, int neighbours) const;
};

}
