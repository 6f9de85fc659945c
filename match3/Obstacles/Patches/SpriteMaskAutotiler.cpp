/*
 * Shapes four sprite masks, one for each quarter of a cell, after the neighbours of that cell.
 * BuildTileQuad8Directions reduces the neighbour matrix to one value per quarter, and BuildSector
 * looks up the rule for that value and takes sprite, rotation and segment type from it. The
 * segment types are kept so that GetQuadSegmentType can answer later without another lookup.
 */
#include "match3/Obstacles/Patches/SpriteMaskAutotiler.h"

#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/View/SpriteMask.h"

namespace Match3 {

void SpriteMaskAutotiler::BuildTileQuad8Directions(const SpriteAutotiler::Neighbours& matrix) {
    for (const Sector sector : SpriteAutotiler::Sectors)
        BuildSector(SpriteAutotiler::ValueOf(matrix, sector), sector);
}

SpriteMask& SpriteMaskAutotiler::MaskOf(Sector quadSector) const {
    switch (quadSector) {
    case Sector::UP_LEFT:
        return *_upperLeftRend;
    case Sector::UP_RIGHT:
        return *_upperRightRend;
    case Sector::BOT_LEFT:
        return *_botLeftRend;
    // BOT_RIGHT has no case of its own and ends here.
    default:
        return *_botRightRend;
    }
}

void SpriteMaskAutotiler::BuildSector(int value, Sector quadSector) {
    // A missing rule is an allowed outcome: the mask is then emptied and switched off, and its
    // rotation is left as it was.
    const AutoTileMetaData* rule = _autotileMetaData->FindRule(quadSector, value);
    SpriteMask& mask = MaskOf(quadSector);
    mask.SetSprite(rule != nullptr ? rule->SpriteSegment.Get() : nullptr);
    mask.SetEnabled(rule != nullptr); // without a picture it would be a rectangle
    if (rule == nullptr) return;
    mask.Owner().SetLocalEulerAngles(rule->Rotation);
    _segmentTypeData[quadSector] = rule->SegmentType;
}

void SpriteMaskAutotiler::HideAllSectors() {
    // With the record cleared, every quarter answers NONE until it is built again.
    _segmentTypeData.clear();
    for (const Sector sector : SpriteAutotiler::Sectors) {
        MaskOf(sector).SetSprite(nullptr);
        MaskOf(sector).SetEnabled(false);
    }
}

SpriteAutotiler::SegmentType SpriteMaskAutotiler::GetQuadSegmentType(Sector quadSector) const {
    const auto found = _segmentTypeData.find(quadSector);
    return found != _segmentTypeData.end() ? found->second : SpriteAutotiler::SegmentType::NONE;
}

DESCRIBE(SpriteMaskAutotiler) {
    Field<&Self::_autotileMetaData>();
    Field<&Self::_upperLeftRend>();
    Field<&Self::_upperRightRend>();
    Field<&Self::_botLeftRend>();
    Field<&Self::_botRightRend>();
}

}
