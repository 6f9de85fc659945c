/*
 * Works out which sides of a tile lie on the edge of the board, shows or hides its corner pieces
 * to suit, and joins the visible corners with straight lines. SetBorder stores the tile and fills
 * the flag sums that ParseMatrix turns into visible corners. AdjustCorner then shifts those
 * corners, and GenerateLines casts rays from their final places to find the corners at which the
 * lines end. The borders of two tiles share state through their sets of drawn sides: a line is
 * entered at both ends, so that the second corner finds it there and draws nothing.
 */
#include "match3/Board/TileBorder.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Physics/Hits.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/Board.h"
#include "match3/Board/Tile.h"
#include "match3/Board/TileBorderCorner.h"

namespace Match3 {

using Side = TileBorder::BorderSide;
using Corner = TileBorder::CornerType;

namespace {

struct CornerSides {
    Corner corner;
    Side vertical, horizontal;
    Vector2Int outward;
};
// Offsets count y upwards. TOP_LEFT joins ABOVE (1) and LEFT (4), so its sides sum to 5; TOP_RIGHT
// gives 9, BOTTOM_LEFT 6 and BOTTOM_RIGHT 10.
constexpr CornerSides Corners[] = {{Corner::TOP_LEFT, Side::ABOVE, Side::LEFT, {-1, 1}},
                                   {Corner::TOP_RIGHT, Side::ABOVE, Side::RIGHT, {1, 1}},
                                   {Corner::BOTTOM_LEFT, Side::BELOW, Side::LEFT, {-1, -1}},
                                   {Corner::BOTTOM_RIGHT, Side::BELOW, Side::RIGHT, {1, -1}}};
constexpr std::pair<Side, Vector2Int> Neighbours[] = {
    {Side::ABOVE, {0, 1}}, {Side::BELOW, {0, -1}}, {Side::LEFT, {-1, 0}}, {Side::RIGHT, {1, 0}}};

// Turns a corner flag into a sum of side flags. The two enums use the same numbers for different
// things (TOP_LEFT and ABOVE are both 1), so a corner must pass through here before it is compared
// with _borderMatrix. NONE gives 0.
int SidesOf(Corner type) {
    for (const CornerSides& corner : Corners) {
        if (corner.corner == type) return int(corner.vertical) | int(corner.horizontal);
    }
    return 0;
}

// Open means off the board or a hole; the null test has to come first.
bool IsOpen(Vector2Int pos) {
    const Tile* tile = Board::Instance()->GetTile(pos);
    return tile == nullptr || tile->IsMissingTile();
}

}

void TileBorder::SetBorder(Tile* tile) {
    if (tile == nullptr) {
        Log::Error("Missing Tile. Cannot adjust borders");
        return;
    }
    // A null tile returns before this, so the border keeps its former tile and corners. The later
    // steps use _tile without a test and need one successful call here first.
    _tile = tile;
    DefineMatrix();
    ParseMatrix();
}

void TileBorder::DefineMatrix() {
    const Vector2Int pos = _tile->BoardPos();
    _borderMatrix = _ignoreCornerMatrix = _flippedCornerMatrix = 0;
    for (const auto& [side, offset] : Neighbours) {
        // The two kinds of tile ask different questions. A hole takes the sides where a real tile
        // lies, a real tile those where the board ends; its sides towards holes are left to the
        // holes. A hole with tiles on all four sides gets 1 + 2 + 4 + 8 = 15 and shows all four
        // corners.
        const bool isEdge = _tile->IsMissingTile() ? !IsOpen(pos + offset)
                                                   : Board::Instance()->GetTile(pos + offset) == nullptr;
        if (isEdge) _borderMatrix |= int(side);
    }
    if (_tile->IsMissingTile()) return;
    // The edge turns round this tile. Where another tile touches it there, the holes beside them draw the
    // edge.
    for (const CornerSides& corner : Corners) {
        const Vector2Int out = corner.outward;
        // A corner matters here if both neighbours beside it are open. If the diagonal cell is
        // open too, both sides are added, even towards holes, which the loop above did not count.
        // If a tile lies there, the corner goes into _ignoreCornerMatrix, which wins over the
        // sides in ParseMatrix.
        if (!IsOpen(pos + Vector2Int(out.x, 0)) || !IsOpen(pos + Vector2Int(0, out.y))) continue;
        if (IsOpen(pos + out)) {
            _borderMatrix |= SidesOf(corner.corner);
        } else {
            _ignoreCornerMatrix |= int(corner.corner);
        }
    }
}

// Needs the sums from DefineMatrix. A flipped corner is moved and turned anew by each call, so
// this should run once for such a border.
void TileBorder::ParseMatrix() {
    for (TileBorderCorner* corner : _corners) {
        const Corner type = corner->GetCornerType();
        const int sides = SidesOf(type);
        // NONE has to be caught here: its sides are 0, and the comparison below would hold for it
        // and show the corner.
        if (type == Corner::NONE || (_ignoreCornerMatrix & int(type)) != 0) {
            corner->Hide();
        } else if ((_flippedCornerMatrix & int(type)) != 0) {
            corner->FlipXY();
            // Both sides must be on the edge. With ABOVE and LEFT set (5), TOP_LEFT gives 5 & 5 =
            // 5 and shows; TOP_RIGHT gives 5 & 9 = 1, not 9, and hides.
            corner->Show();
        } else if (_borderMatrix <= 15) {
            (_borderMatrix & sides) == sides ? corner->Show() : corner->Hide();
        }
    }
}

// Moves the corners relative to where they are, so a second call would shift them again. It must
// follow ParseMatrix, since hidden corners are skipped, and precede the lines, which start and end
// at the shifted corners.
void TileBorder::AdjustCorner() {
    const float stretch = _tile->StretchAmount();
    for (TileBorderCorner* corner : _corners) {
        if (!corner->Owner().IsActive()) continue;
        const bool isTop =
            corner->GetCornerType() == Corner::TOP_LEFT || corner->GetCornerType() == Corner::TOP_RIGHT;
        if (_tile->IsMissingTile()) {
            corner->Pinch(stretch, _doGrowTopBorders);
        } else if (_doGrowTopBorders && isTop && (_borderMatrix & int(Side::ABOVE)) != 0) {
            corner->GrowScale({0, stretch});
        }
    }
}

// ---- lines

void TileBorder::GenerateLines(bool tileBackingActive) {
    for (TileBorderCorner* corner : _corners) {
        if (!corner->Owner().IsActive()) continue;
        for (const TileBorderCorner::DrawPoint& point : corner->GetDrawPoints()) {
            GenerateLine(point.Direction, *corner, tileBackingActive);
        }
    }
}

void TileBorder::GenerateLine(DrawDirection direction, const TileBorderCorner& corner,
                              bool tileBackingActive) {
    // Indexed by DrawDirection, so the order must stay UP, DOWN, LEFT, RIGHT. The line template
    // stands upright at rotation 0.
    static constexpr struct {
        Vector2 way;
        float rotation;
    } Ways[] = {{{0, 1}, 0}, {{0, -1}, 180}, {{-1, 0}, 90}, {{1, 0}, -90}};

    const SceneObject* point = corner.GetDrawPoint(direction);
    if (point == nullptr) {
        Log::Error("Draw transform for " + std::string(NameOf(direction)) + " is missing on " +
                   corner.Owner().Parent()->Parent()->Name() + "'s " + corner.Name());
        return;
    }
    const auto& [way, rotation] = Ways[size_t(direction)];
    const Vector3 start = point->Position();
    const Hit hit =
        Hits::Ray(start + way * SKIN, way, std::numeric_limits<float>::max(), uint32_t(_borderCornerLayers));
    const TileBorderCorner* other = hit ? hit.shape->GetComponent<TileBorderCorner>() : nullptr;
    // Nothing hit, or something that is not a corner: no line starts here.
    if (other == nullptr) return;

    const auto [side, isShared] = FindSharedBorderSide(corner.GetCornerType(), *other);
    const Side opposite = GetOppositeSide(side);
    // The side may have been drawn from the other end or by another corner. For a line between two
    // tiles the neighbour's opposite side counts as well, as its ABOVE is the same line as BELOW
    // here.
    if (HasBorderSide(side) || (isShared && other->BorderManager()->HasBorderSide(opposite))) return;

    SceneObject* line = Instantiate(*_borderLineTemplate.Get(), CopyOptions{.parent = &Owner()});
    line->SetName(line->Name() + std::string(NameOf(direction)));
    // The line overlaps both ends a little to leave no gap. For a hit distance of 0.98 the length
    // is 1.02 and the middle lies 0.49 from the start point, so the line reaches from -0.02 to
    // 1.00.
    const float length = hit.distance + 4 * SKIN;
    const Vector2 middle = way * (length * 0.5f - 2 * SKIN);
    line->SetPosition(start + Vector3(middle));
    line->SetRotation(Quaternion::FromEuler({0, 0, rotation}));
    // With the option on, lines that run clockwise are mirrored when there is no tile backing, and
    // the others when there is.
    const bool isMirrored =
        _mirrorCounterclockwiseBorders && (direction == corner.ClockwiseDirection()) != tileBackingActive;
    line->SetLocalScale({isMirrored ? -1.0f : 1.0f, 1, 1});
    SpriteRenderer& renderer = *line->GetComponent<SpriteRenderer>();
    renderer.SetSize({1, length});
    if ((_sidesToMirror & int(side)) == int(side)) renderer.SetFlipX(true);

    // The other corner must not draw the same line again: it runs along the same side there, or between the two.
    const bool isAcross = (SidesOf(corner.GetCornerType()) & SidesOf(other->GetCornerType())) == 0;
    // TOP_LEFT (5) and BOTTOM_RIGHT (10) have no side in common, so LEFT here is entered as RIGHT
    // there. TOP_LEFT and BOTTOM_LEFT (6) share LEFT, and both tiles enter LEFT.
    AddBorderSide(side);
    other->BorderManager()->AddBorderSide(isAcross ? opposite : side);
}

TileBorder::BorderSide TileBorder::GetOppositeSide(BorderSide side) {
    switch (side) {
    case Side::ABOVE:
        return Side::BELOW;
    case Side::BELOW:
        return Side::ABOVE;
    case Side::LEFT:
        return Side::RIGHT;
    case Side::RIGHT:
        return Side::LEFT;
    default:
        return Side::NONE;
    }
}

// Decides from the two corner types first, and looks at board positions only where the types leave
// it open. Needs _tile to be set on both borders.
TileBorder::SharedSide TileBorder::FindSharedBorderSide(CornerType myType,
                                                        const TileBorderCorner& checkCorner) const {
    const Corner hitType = checkCorner.GetCornerType();
    if (myType == Corner::NONE || hitType == Corner::NONE) return {};
    const int mine = SidesOf(myType), theirs = SidesOf(hitType);
    const Vector2Int me = _tile->BoardPos(), other = checkCorner.BorderManager()->GetTile()->BoardPos();
    const Side vertical = Side(mine & (int(Side::ABOVE) | int(Side::BELOW)));
    const Side horizontal = Side(mine & (int(Side::LEFT) | int(Side::RIGHT)));
    if (mine == theirs) { // only corners that were turned inside out face their own kind
        if (!checkCorner.IsFlipped()) return {};
        // In the same row the line runs level, so it follows the top or bottom side; otherwise it
        // follows the left or right one.
        return {me.y == other.y ? vertical : horizontal};
    }
    // Two different corners that are not opposite share exactly one side: TOP_LEFT and TOP_RIGHT
    // give 5 & 9 = 1, ABOVE.
    if (const int common = mine & theirs; common != 0) return {Side(common)};
    // Opposite corners: the line passes along this tile, or between the two.
    const bool isRightOf = me.x >= other.x, isLeftOf = me.x <= other.x;
    const bool isBeside = horizontal == Side::LEFT ? isRightOf : isLeftOf;
    const bool isBeyond = vertical == Side::ABOVE ? me.y >= other.y : me.y <= other.y;
    // For TOP_LEFT at (3, 3) and a BOTTOM_RIGHT at (2, 2) both tests hold, and the line runs along
    // LEFT. With the other tile at (3, 4), isBeyond fails: the line lies between the tiles, ABOVE
    // here and BELOW there.
    if (isBeside && isBeyond) return {horizontal};
    return {vertical, true};
}

DESCRIBE(TileBorder) {
    Field<&Self::_borderLineTemplate>();
    Field<&Self::_borderCornerLayers>();
    Field<&Self::_corners>();
    Field<&Self::_doGrowTopBorders>();
    Field<&Self::_sidesToMirror>();
    Field<&Self::_mirrorCounterclockwiseBorders>();
}

}
