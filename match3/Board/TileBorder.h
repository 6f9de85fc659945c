#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Match3 {

class Tile;
class TileBorderCorner;

// The outline that a tile contributes to the edge of the board. It shows the corners where the edge turns,
// and draws straight lines from corner to corner, also across other tiles. A hole draws the edge of the tiles
// round it. BoardView builds all of them when the level starts, in this order: SetBorder for all,
// AdjustCorner for all, a frame later GenerateLines for all.
class TileBorder : public Component {
    DESCRIBED(TileBorder, Component)
public:
    // Both are flags: a border keeps sums of them.
    enum class BorderSide { NONE = 0, ABOVE = 1, BELOW = 2, LEFT = 4, RIGHT = 8 };
    enum class CornerType { NONE = 0, TOP_LEFT = 1, TOP_RIGHT = 2, BOTTOM_LEFT = 4, BOTTOM_RIGHT = 8 };
    enum class DrawDirection { UP, DOWN, LEFT, RIGHT };

    void SetBorder(Tile* tile);
    void ParseMatrix();
    virtual void AdjustCorner();
    void GenerateLines(bool tileBackingActive);

    Tile* GetTile() const { return _tile; }
    virtual bool HasBorderSide(BorderSide side) const { return _borderLines.count(side) != 0; }
    void AddBorderSide(BorderSide side) { _borderLines.insert(side); }
    static BorderSide GetOppositeSide(BorderSide side);

    // The side along which a line from one of this tile's corners to another one runs. A shared line also is
    // the opposite side of the other tile.
    struct SharedSide {
        BorderSide side = BorderSide::NONE;
        bool checkOppositeSide = false;
        bool operator==(const SharedSide&) const = default;
    };
    SharedSide FindSharedBorderSide(CornerType myType, const TileBorderCorner& checkCorner) const;

protected:
    // Says which sides of the tile belong to the edge, which corners stay hidden in any case, and which are
    // turned inside out.
    virtual void DefineMatrix();

    int _borderMatrix = 0, _ignoreCornerMatrix = 0, _flippedCornerMatrix = 0;
    std::vector<Ref<TileBorderCorner>> _corners;
    Ref<Tile> _tile;
    bool _doGrowTopBorders = false; // corners follow tiles that are drawn higher

private:
    static constexpr float SKIN = 0.01f;

    void GenerateLine(DrawDirection direction, const TileBorderCorner& corner, bool tileBackingActive);

    Ref<SceneObject> _borderLineTemplate;
    int _borderCornerLayers = 0; // mask of the layers on which lines find corners
    int _sidesToMirror = 0;
    bool _mirrorCounterclockwiseBorders = false; // for pictures whose inner side looks different
    std::set<BorderSide> _borderLines;           // the sides that have a line
};

}
