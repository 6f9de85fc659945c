/*
 * Draws boards from small maps and examines the frame round their tiles: which corners show, how
 * many lines there are and how long they are. The helpers gather corners and lines from the
 * borders of the tiles, so the tests can state a whole frame in a few numbers. Further tests
 * reload the board, work out the outline of a hint and turn a single corner over.
 */
#include "engine/Physics/HitShape.h"
#include "engine/View/SpriteRenderer.h"
#include "match3/Board/TileBorderCorner.h"
#include "match3/Board/TileHintController.h"
#include "tests/match3/BoardFixture.h"

using namespace Match3;
using Corner = TileBorder::CornerType;

class TileBorderTest : public BoardTest {
protected:
    void Draw(const Map& map) {
        Load(map);
        // The frame is read only after these steps.
        World::Steps(4);
    }
    static int CornersOf(const Tile& tile) {
        int shown = 0;
        for (const TileBorderCorner* corner : tile.GetBorder()->GetComponentsInChildren<TileBorderCorner>()) {
            // Each type of corner is a bit of its own, so the sum tells which are shown: 15 is all
            // four, 0 none.
            shown |= int(corner->GetCornerType());
        }
        return shown;
    }
    static std::vector<SceneObject*> Lines() {
        std::vector<SceneObject*> lines;
        for (const Tile* tile : Board::Instance()->GetAllTiles()) {
            for (SceneObject* child : tile->GetBorder()->Owner().Children()) {
                if (child->Name().starts_with("BorderLine")) lines.push_back(child);
            }
        }
        return lines;
    }
};

TEST_F(TileBorderTest, ShowsACornerWhereTheEdgeTurns) {
    const int topLeft = int(Corner::TOP_LEFT), topRight = int(Corner::TOP_RIGHT);
    const int bottomLeft = int(Corner::BOTTOM_LEFT), bottomRight = int(Corner::BOTTOM_RIGHT);
    // A line covers a whole straight edge, not one tile: three by three tiles need 4 lines, not
    // 12. A hole in the middle adds its own 4. Two holes side by side share one outline, so each
    // shows just the two corners at its outer end, and the count is 8 again.
    struct {
        Map map;
        std::vector<std::tuple<int, int, int>> corners; // x, y, those shown
        size_t lines;
    } const cases[] = {
        {{"."}, {{0, 0, 15}}, 4},
        {{"...", "...", "..."}, {{0, 0, bottomLeft}, {1, 1, 0}, {1, 0, 0}, {2, 2, topRight}}, 4},
        {{"...", ".#.", "..."}, {{1, 1, 15}, {0, 1, 0}, {1, 2, 0}}, 8},
        {{"....", ".##.", "...."}, {{1, 1, topLeft | bottomLeft}, {2, 1, topRight | bottomRight}}, 8},
        // A missing corner: the edge turns the other way in the hole.
        {{"#..", "...", "..."}, {{0, 2, bottomRight}, {1, 2, topLeft}, {0, 1, topLeft}, {1, 1, 0}}, 6},
        // Tiles that touch at a corner only: the holes between draw the edge.
        {{"#.", ".#"}, {{0, 0, topLeft | bottomLeft | bottomRight}, {0, 1, bottomRight}, {1, 0, topLeft}}, 8},
    };
    for (const auto& one : cases) {
        Draw(one.map);
        for (const auto& [x, y, corners] : one.corners) {
            EXPECT_EQ(CornersOf(At(x, y)), corners) << one.map[0] << ": " << x << " " << y;
        }
        EXPECT_EQ(Lines().size(), one.lines) << one.map[0];
        // The next map must start in an empty world, or the lines of this one would be counted
        // too.
        World::Shutdown();
    }
}

TEST_F(TileBorderTest, LinesReachFromCornerToCorner) {
    Draw({"....", "...."});
    for (const SceneObject* line : Lines()) {
        // A line may point up or down, hence the absolute value. Its length lies along its own y
        // either way.
        const bool isUpright = std::abs(line->Up().y) > 0.9f;
        const float length = line->GetComponent<SpriteRenderer>()->Size().y;
        const TileBorderCorner& corner = *At(0, 0).GetBorder()->GetComponentInChildren<TileBorderCorner>();
        const float corners = 2 * (corner.GetComponent<HitBox>()->Size().x - 0.15625f);
        // The board is 4 wide and 2 high. A line is shorter than its side by the two corners at
        // its ends, each counted as its box less 0.15625, and has 0.02 added.
        EXPECT_NEAR(length, (isUpright ? 2 : 4) - corners + 0.02f, 0.01f) << line->Name();
    }
}

TEST_F(TileBorderTest, TheFrameGoesWithTheBoardAndComesAgain) {
    Draw({"...", ".#.", "..."});
    mode->ReloadGame();
    World::Steps(2);
    // The ring has 4 lines outside and 4 inside. Sixteen would mean that the old frame had stayed.
    EXPECT_EQ(Lines().size(), 8u);
}

TEST_F(TileBorderTest, AHintsOutlineRunsRoundItsTiles) {
    Draw({"...", "...", "..."});
    const TileHintController& hints = *At(0, 0).GetComponentInChildren<TileHintController>();
    const auto around = hints.GetHintAdjacencyMatrix({&At(0, 0), &At(1, 0), &At(1, 1), &At(2, 2)});
    // The tile itself is at [1][1]; the first index grows with x, the second with y. So the tile
    // at 1 0 falls on [2][1] and the one at 1 1 on [2][2], while 2 2 is too far away to appear.
    const SpriteAutotiler::Neighbours expected{
        {{false, false, false}, {false, true, false}, {false, true, true}}};
    EXPECT_EQ(around, expected);
}

TEST_F(TileBorderTest, ACornerTurnsInsideOut) {
    Draw({"."});
    TileBorderCorner& corner = *At(0, 0).GetBorder()->GetComponentInChildren<TileBorderCorner>();
    // The points compared below depend on the type of corner, so the test stops here if the first
    // one found is another.
    ASSERT_EQ(corner.GetCornerType(), Corner::TOP_LEFT);
    const Vector3 right =
        corner.GetDrawPoint(TileBorder::DrawDirection::RIGHT)->Position() - corner.Owner().Position();
    corner.FlipXY();
    const Vector3 left =
        corner.GetDrawPoint(TileBorder::DrawDirection::LEFT)->Position() - corner.Owner().Position();
    EXPECT_TRUE(corner.IsFlipped());
    // After the flip the left point must lie exactly opposite to where the right one was. Only x
    // and y are compared.
    EXPECT_LT(Distance(Vector2(left), Vector2(right) * -1), 1e-4f);
    EXPECT_EQ(corner.GetDrawPoint(TileBorder::DrawDirection::RIGHT), nullptr);
}
