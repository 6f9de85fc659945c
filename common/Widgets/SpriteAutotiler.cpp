/*
 * Turns a cell's neighbours into four quarter pictures. For each quarter, ValueOf adds up the bits
 * of the neighbours at its corner, the table is searched for a rule that lists this sum, and Build
 * applies the rule to the quarter's renderer and mask. The segment types found on the way are
 * remembered for later questions.
 */
#include "common/Widgets/SpriteAutotiler.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteRenderer.h"

namespace Common {

using Sector = SpriteAutotiler::TileQuadSector;

// For UP_LEFT, the left (8), upper left (32) and upper (64) neighbours count. With left and upper
// set the sum is 72, with all three 104. These are the numbers that the table's rules must list,
// and the bits match DirectionalValues.
int SpriteAutotiler::ValueOf(const Neighbours& matrix, TileQuadSector sector) {
    // The neighbours' bits as they lie round the cell.
    static constexpr int Bits[3][3] = {{1, 8, 32}, {2, 0, 64}, {4, 16, 128}};
    // A quarter asks the 2 x 2 cells round its own corner.
    const size_t left = sector == Sector::UP_RIGHT || sector == Sector::BOT_RIGHT;
    // Right quarters start at column 1 and upper ones at row 1, since rows count from below.
    const size_t below = sector == Sector::UP_LEFT || sector == Sector::UP_RIGHT;
    int sum = 0;
    for (size_t x = left; x < left + 2; x++) {
        // The cell itself lies in each of the four squares, but its bit is 0.
        for (size_t y = below; y < below + 2; y++) sum += matrix[x][y] ? Bits[x][y] : 0;
    }
    return sum;
}

void SpriteAutotiler::BuildTileQuad8Directions(const Neighbours& matrix) {
    for (const Sector sector : Sectors) Build(sector, ValueOf(matrix, sector));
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

// The quarter's renderer must be set, while its mask may be missing.
void SpriteAutotiler::Build(TileQuadSector sector, int neighbours) {
    const Quarter quarter = PartsOf(sector);
    const AutoTileMetaData* rule =
        _tileMetaData != nullptr ? _tileMetaData->FindRule(sector, neighbours) : nullptr;
    // Done before the return below, so a quarter without a rule goes blank instead of keeping the
    // piece of an earlier build.
    quarter.renderer->SetSprite(rule != nullptr ? rule->SpriteSegment.Get() : nullptr);
    if (quarter.mask != nullptr) quarter.mask->SetActive(rule != nullptr && rule->EnableMask);
    if (rule == nullptr) return;
    // Rotation and flips are written for each rule, even when they are zero or off, because the
    // renderer still has those of the rule before.
    quarter.renderer->Owner().SetLocalEulerAngles(rule->Rotation);
    quarter.renderer->SetFlipX(rule->FlipX);
    quarter.renderer->SetFlipY(rule->FlipY);
    _segmentTypes[sector] = rule->SegmentType;
}

void SpriteAutotiler::HideAllSectors() {
    // After this GetQuadSegmentType answers NONE, unlike after a build that found no rule.
    _segmentTypes.clear();
    for (const TileQuadSector sector : Sectors) {
        const Quarter quarter = PartsOf(sector);
        quarter.renderer->SetSprite(nullptr);
        if (quarter.mask != nullptr) quarter.mask->SetActive(false);
    }
}

SpriteAutotiler::SegmentType SpriteAutotiler::GetQuadSegmentType(TileQuadSector sector) const {
    // Looked up with find, as the index operator would add an entry and cannot be used on a const
    // map.
    const auto found = _segmentTypes.find(sector);
    return found != _segmentTypes.end() ? found->second : SegmentType::NONE;
}

const AutoTileQuadData* SpriteAutotiler::GetQuadData(TileQuadSector sector) const {
    return _tileMetaData != nullptr ? _tileMetaData->FindQuad(sector) : nullptr;
}

// The result points into the table's own list, so it holds only as long as that list is not
// changed.
const AutoTileQuadData* AutoTileMetaDataAsset::FindQuad(Sector sector) const {
    const auto found = std::ranges::find(TileMetaData, sector, &AutoTileQuadData::QuadSector);
    return found != TileMetaData.end() ? &*found : nullptr;
}

const AutoTileMetaData* AutoTileMetaDataAsset::FindRule(Sector sector, int neighbours) const {
    const AutoTileQuadData* quad = FindQuad(sector);
    if (quad == nullptr) return nullptr;
    for (const AutoTileMetaData& rule : quad->SectorMetaData) {
        // The whole sum must be listed, not just some of its bits: a rule for 72 does not fit 104.
        // A rule with an empty list never fits, and a quarter without neighbours needs one that
        // lists 0.
        if (std::ranges::count(rule.DirectionalValues, neighbours) > 0) return &rule;
    }
    return nullptr;
}

DESCRIBE(SpriteAutotiler) {
    Field<&Self::_tileMetaData>();
    Field<&Self::_upLeft>();
    Field<&Self::_upRight>();
    Field<&Self::_botLeft>();
    Field<&Self::_botRight>();
    Field<&Self::_upLeftMask>();
    Field<&Self::_upRightMask>();
    Field<&Self::_botLeftMask>();
    Field<&Self::_botRightMask>();
}
DESCRIBE(AutoTileMetaData) {
    Field<&Self::DirectionalValues>();
    Field<&Self::SegmentType>();
    Field<&Self::SpriteSegment>();
    Field<&Self::Rotation>();
    Field<&Self::EnableMask>();
    Field<&Self::FlipX>();
    Field<&Self::FlipY>();
}
DESCRIBE(AutoTileQuadData) {
    Field<&Self::QuadSector>();
    Field<&Self::SectorMetaData>();
}
DESCRIBE(AutoTileMetaDataAsset) {
    Field<&Self::TileMetaData>();
}

}
