/*
 * Draws one cell of a tiled shape from four quarter sprites, chosen by which of its neighbours are
 * filled. BuildTileQuad8Directions makes one sum of neighbours for each quarter, and Build looks
 * that sum up in the asset's rules and sets the sprite, mask, rotation and flips. The segment type
 * of the chosen rule is remembered for GetQuadSegmentType, and HideAllSectors empties all of this
 * again.
 */
#include "common/UI/SpriteAutotiler.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"

namespace Common {

using Sector = SpriteAutotiler::TileQuadSector;

void SpriteAutotiler::BuildTileQuad8Directions(const Neighbours& matrix) {
    // The neighbours' bits as they lie round the cell.
    static constexpr int Bits[3][3] = {{1, 8, 32}, {2, 0, 64}, {4, 16, 128}};
    // A quarter asks the 2 x 2 cells round its own corner.
    const auto at = [&matrix](int left, int below) {
        // The matrix is read as [x][y], with y growing upwards. For the upper left quarter the
        // left neighbour gives 8, the corner 32 and the upper one 64, so left and upper without
        // the corner make 72. The cell itself has the bit 0 and never counts. As each neighbour
        // has its own bit, no two patterns share a sum.
        int sum = 0;
        for (int x = left; x < left + 2; x++) {
            for (int y = below; y < below + 2; y++) sum += matrix[size_t(x)][size_t(y)] ? Bits[x][y] : 0;
        }
        return sum;
    };
    Build(Sector::UP_LEFT, at(0, 1));
    Build(Sector::UP_RIGHT, at(1, 1));
    Build(Sector::BOT_LEFT, at(0, 0));
    Build(Sector::BOT_RIGHT, at(1, 0));
}

SpriteAutotiler::Quarter SpriteAutotiler::PartsOf(TileQuadSector sector) const {
    switch (sector) {
    case Sector::UP_LEFT:
        return {_upLeft, _upLeftMask};
    case Sector::UP_RIGHT:
        return {_upRight, _upRightMask};
    case Sector::BOT_LEFT:
        return {_botLeft, _botLeftMask};
    default:
        return {_botRight, _botRightMask};
    }
}

void SpriteAutotiler::Build(TileQuadSector sector, int neighbours) {
    const Quarter quarter = PartsOf(sector);
    const AutoTileQuadData* rules = GetQuadData(sector);
    const AutoTileMetaData* rule = nullptr;
    if (rules != nullptr) {
        const auto found = std::find_if(
            rules->SectorMetaData.begin(), rules->SectorMetaData.end(), [neighbours](const auto& candidate) {
                // A rule lists every sum that it serves, so one sprite can stand for several
                // patterns. If two rules list the same sum, the earlier one wins.
                const std::vector<int>& sums = candidate.DirectionalValues;
                return std::find(sums.begin(), sums.end(), neighbours) != sums.end();
            });
        if (found != rules->SectorMetaData.end()) rule = &*found;
    }
    // Without asset, rules for the quarter or a matching sum, the quarter is emptied and its mask
    // switched off. Masks may be missing, but each quarter needs its renderer.
    quarter.renderer->SetSprite(rule != nullptr ? rule->SpriteSegment.Get() : nullptr);
    if (quarter.mask != nullptr) quarter.mask->SetActive(rule != nullptr && rule->EnableMask);
    if (rule == nullptr) return;
    // Set at every build, even to no rotation and no flip, because the renderer is used again and
    // would keep those of the rule before.
    quarter.renderer->Owner().SetLocalEulerAngles(rule->Rotation);
    quarter.renderer->SetFlipX(rule->FlipX);
    quarter.renderer->SetFlipY(rule->FlipY);
    _segmentTypes[sector] = rule->SegmentType;
}

void SpriteAutotiler::HideAllSectors() {
    _segmentTypes.clear();
    for (const TileQuadSector sector :
         {Sector::UP_LEFT, Sector::UP_RIGHT, Sector::BOT_LEFT, Sector::BOT_RIGHT}) {
        const Quarter quarter = PartsOf(sector);
        quarter.renderer->SetSprite(nullptr);
        if (quarter.mask != nullptr) quarter.mask->SetActive(false);
    }
}

SpriteAutotiler::SegmentType SpriteAutotiler::GetQuadSegmentType(TileQuadSector sector) const {
    const auto found = _segmentTypes.find(sector);
    // NONE means that no rule has matched this quarter since the types were last cleared.
    return found != _segmentTypes.end() ? found->second : SegmentType::NONE;
}

const AutoTileQuadData* SpriteAutotiler::GetQuadData(TileQuadSector sector) const {
    if (_tileMetaData == nullptr) return nullptr;
    for (const AutoTileQuadData& data : _tileMetaData->TileMetaData) {
        // Points into the asset, which must stay loaded while the result is used. The first entry
        // for a quarter counts.
        if (data.QuadSector == sector) return &data;
    }
    return nullptr;
}

DESCRIBE(SpriteAutotiler) {
    // The names are given as text, so they don't follow when a member is renamed.
    Field("_tileMetaData", &Self::_tileMetaData);
    Field("_upLeft", &Self::_upLeft);
    Field("_upRight", &Self::_upRight);
    Field("_botLeft", &Self::_botLeft);
    Field("_botRight", &Self::_botRight);
    Field("_upLeftMask", &Self::_upLeftMask);
    Field("_upRightMask", &Self::_upRightMask);
    Field("_botLeftMask", &Self::_botLeftMask);
    Field("_botRightMask", &Self::_botRightMask);
}
DESCRIBE(AutoTileMetaData) {
    Field("DirectionalValues", &Self::DirectionalValues);
    Field("SegmentType", &Self::SegmentType);
    Field("SpriteSegment", &Self::SpriteSegment);
    Field("Rotation", &Self::Rotation);
    Field("EnableMask", &Self::EnableMask);
    Field("FlipX", &Self::FlipX);
    Field("FlipY", &Self::FlipY);
}
DESCRIBE(AutoTileQuadData) {
    Field("QuadSector", &Self::QuadSector);
    Field("SectorMetaData", &Self::SectorMetaData);
}
DESCRIBE(AutoTileMetaDataAsset) {
    Field("TileMetaData", &Self::TileMetaData);
}

}
