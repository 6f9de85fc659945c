/*
 * Works out which edges and corners of one shelf tile need a frame, by asking whether the tiles
 * around it belong to the same obstacle. Init must supply that obstacle before DefineMatrix runs,
 * or the matrices stay empty. The override then takes away draw points so that a line shared by
 * two corners is drawn from one of them, and hides the inner corners at the end.
 */
#include "match3/Obstacles/Patches/TeacupShelfBorder.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Board/TileBorderCorner.h"
#include "match3/Obstacles/Obstacle.h"

namespace Match3 {

namespace {

using Corner = TileBorder::CornerType;
using Way = TileBorder::DrawDirection;

// Each corner with the way that it faces, and where its lines go clockwise and the other way round.
struct CornerWays {
    Corner corner;
    Vector2Int outward;
    Way clockwise, counterclockwise;
    Vector2Int ahead; // one step clockwise
};
constexpr CornerWays Corners[] = {{Corner::TOP_LEFT, {-1, 1}, Way::RIGHT, Way::DOWN, {1, 0}},
                                  {Corner::TOP_RIGHT, {1, 1}, Way::DOWN, Way::LEFT, {0, -1}},
                                  {Corner::BOTTOM_RIGHT, {1, -1}, Way::LEFT, Way::UP, {-1, 0}},
                                  {Corner::BOTTOM_LEFT, {-1, -1}, Way::UP, Way::RIGHT, {0, 1}}};

}

void TeacupShelfBorder::Init(const Obstacle& master) {
    _master = &master;
}

bool TeacupShelfBorder::Belongs(int dx, int dy) const {
    // A position where the board has no tile counts as outside, so the frame also closes there.
    const Tile* tile = Board::Instance()->GetTile(_tile->BoardPos() + Vector2Int(dx, dy));
    return tile != nullptr &&
           std::find(_master->Tiles.begin(), _master->Tiles.end(), tile) != _master->Tiles.end();
}

void TeacupShelfBorder::DefineMatrix() {
    // Both matrices are reset before the early return, so a missing tile or an absent master
    // leaves no old sides behind.
    _borderMatrix = _flippedCornerMatrix = 0;
    if (_tile->IsMissingTile() || _master == nullptr) return;
    if (!Belongs(0, 1)) _borderMatrix |= int(BorderSide::ABOVE);
    if (!Belongs(0, -1)) _borderMatrix |= int(BorderSide::BELOW);
    if (!Belongs(-1, 0)) _borderMatrix |= int(BorderSide::LEFT);
    if (!Belongs(1, 0)) _borderMatrix |= int(BorderSide::RIGHT);
    for (const CornerWays& ways : Corners) {
        const Vector2Int out = ways.outward;
        // An inner corner has shelf tiles on both sides but none on the diagonal. In an L of (0,
        // 0), (1, 0) and (0, 1), the tile at (0, 0) finds its right and upper neighbours but not
        // (1, 1), so its TOP_RIGHT is flipped.
        if (Belongs(out.x, 0) && Belongs(0, out.y) && !Belongs(out.x, out.y))
            _flippedCornerMatrix |= int(ways.corner);
    }
}

void TeacupShelfBorder::AdjustCorner() {
    for (TileBorderCorner* corner : _corners) {
        if (corner->Owner().IsActive() && !corner->IsFlipped()) corner->ShowBacking(false);
    }
}

// ---- each line once

void TeacupShelfBorderOverride::DefineMatrix() {
    // The base call fills _flippedCornerMatrix, which the removal of lines reads to tell inner
    // corners from outer ones.
    TeacupShelfBorder::DefineMatrix();
    // The base accepts an absent master, but Belongs dereferences it, so the method has to stop
    // here.
    if (_master == nullptr)
        return Log::Warning(
            "TeacupShelfBorderOverride: Parent obstacle is null. Can't remove duplicate lines.");
    DisableDuplicateLines();
}

// Lines run counterclockwise, but for one of a single tile that ends in an inner corner. The ways of an inner
// corner are still those of an outer one here.
void TeacupShelfBorderOverride::DisableDuplicateLines() {
    for (TileBorderCorner* corner : _corners) {
        const auto ways = std::ranges::find(Corners, corner->GetCornerType(), &CornerWays::corner);
        if (ways == std::end(Corners)) continue;
        const bool isInner = (_flippedCornerMatrix & int(ways->corner)) != 0;
        const Vector2Int ahead = ways->ahead;
        // This is the tile that decides whether the clockwise line stays. For an outer TOP_LEFT it
        // is (-1, 1) + (1, 0) + (1, 0) = (1, 1): the line to the right is kept only if the shelf
        // steps up after one tile. For an inner TOP_LEFT it is (-2, 0).
        const Vector2Int decisive =
            isInner ? Vector2Int(-2 * ahead.x, -2 * ahead.y) : ways->outward + ahead + ahead;
        // An inner corner loses its counterclockwise point whatever the decisive tile is, and its
        // clockwise one by the same test as the rest.
        if (isInner) corner->RemoveDrawPoint(ways->counterclockwise);
        if (!Belongs(decisive.x, decisive.y)) corner->RemoveDrawPoint(ways->clockwise);
    }
}

void TeacupShelfBorderOverride::AdjustCorner() {
    TeacupShelfBorder::AdjustCorner();
    for (TileBorderCorner* corner : _corners) {
        // The base call only touches corners that are not flipped, so the flipped ones are dealt
        // with here.
        if (corner->IsFlipped()) corner->Hide();
    }
}

DESCRIBE(TeacupShelfBorder) {}
DESCRIBE(TeacupShelfBorderOverride) {}

}
