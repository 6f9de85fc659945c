/*
 * Checks how a tile picks a sprite for each of its four quarters from the cells around it. The
 * fixture writes a small table of rules and builds a cell with four renderers and a mask. Build
 * turns a drawn 3 by 3 field into the neighbour matrix, and Shown gives one letter for each
 * quarter, so a case reads as a picture and its result. Since a quarter without a fitting rule can
 * keep an old answer, the sectors are hidden between cases.
 */
#include "common/Widgets/SpriteAutotiler.h"

#include "engine/Assets/Assets.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Scene/World.h"
#include "engine/View/SpriteRenderer.h"

#include <gtest/gtest.h>

using namespace Common;
using Sector = SpriteAutotiler::TileQuadSector;
using Segment = SpriteAutotiler::SegmentType;

namespace {

class SpriteAutotilerTest : public testing::Test {
protected:
    // A rule fits when the values of the quarter's three set neighbours add up to one of its
    // DirectionalValues. For the upper left, the corner counts 32, the cell above 64 and the cell
    // to the left 8. So 0 and 32 are an outer corner, 72 is an inner one, and 104, with all three
    // set, has no rule. The other quarters each have one rule, for all three neighbours set. The
    // table must be added before the cell that names it is made.
    SpriteAutotilerTest() {
        // Alone: outer corners. Inside: nothing. One rule that only an inner corner of the upper left quarter
        // fits.
        Assets::AddFile("tables/Outline.json", R"({ "asset": "AutoTileMetaDataAsset", "TileMetaData": [
            { "QuadSector": "UP_LEFT", "SectorMetaData": [
                { "DirectionalValues": [0, 32], "SegmentType": "OUTER", "SpriteSegment": "UI/Coin", "Rotation": [0, 0, 90], "FlipX": true, "EnableMask": true },
                { "DirectionalValues": [72], "SegmentType": "INNER", "SpriteSegment": "UI/Star" } ] },
            { "QuadSector": "UP_RIGHT", "SectorMetaData": [{ "DirectionalValues": [208], "SegmentType": "STRAIGHT", "SpriteSegment": "UI/Heart" }] },
            { "QuadSector": "BOT_LEFT", "SectorMetaData": [{ "DirectionalValues": [11], "SegmentType": "STRAIGHT", "SpriteSegment": "UI/Heart" }] },
            { "QuadSector": "BOT_RIGHT", "SectorMetaData": [{ "DirectionalValues": [22], "SegmentType": "STRAIGHT", "SpriteSegment": "UI/Heart" }] } ] })");
        SceneObject* source = ObjectLoader::ReadTemplate(
            R"({ "name": "cell", "components": { "SpriteAutotiler": { "_tileMetaData": "Outline",
            "_upLeft": "ul", "_upRight": "ur", "_botLeft": "bl", "_botRight": "br", "_upLeftMask": "mask" } }, "children": [
            { "name": "ul", "components": { "SpriteRenderer": {} } }, { "name": "ur", "components": { "SpriteRenderer": {} } },
            { "name": "bl", "components": { "SpriteRenderer": {} } }, { "name": "br", "components": { "SpriteRenderer": {} } }, { "name": "mask" } ] })",
            "test");
        tiler = Instantiate(*source)->GetComponent<SpriteAutotiler>();
        delete source;
    }
    // Rows from above, as one sees them.
    void Build(std::string_view rows) {
        SpriteAutotiler::Neighbours matrix{};
        // The first index is the column from the left, the second the row from below. The first
        // sign of the text goes to [0][2], and the sixth, at the right of the middle row, to
        // [2][1].
        for (size_t i = 0; i < 9; i++) matrix[i % 3][2 - i / 3] = rows[i] == 'x';
        tiler->BuildTileQuad8Directions(matrix);
    }
    const SpriteRenderer& Quarter(const char* name) const {
        return *tiler->Owner().FindChild(name)->GetComponent<SpriteRenderer>();
    }
    // The first letters of what the quarters show.
    std::string Shown() const {
        std::string all;
        for (const char* name : {"ul", "ur", "bl", "br"}) {
            const Sprite* sprite = Quarter(name).GetSprite();
            // Skips the three signs of UI/, so UI/Coin gives C, UI/Star S and UI/Heart H. A
            // quarter without a sprite gives a dash.
            all += sprite != nullptr ? sprite->name[3] : '-';
        }
        return all;
    }
    Ref<SpriteAutotiler> tiler;
};

}

TEST_F(SpriteAutotilerTest, EachQuarterAsksItsThreeNeighbours) {
    struct {
        const char* rows;
        // In the order upper left, upper right, lower left, lower right. In the full field the
        // first is a dash, because its sum of 104 has no rule, while the other three show a heart.
        const char* shown;
    } cases[] = {
        {"... .x. ...", "C---"}, {"xxx xxx xxx", "-HHH"}, {".x. xx. ...", "S---"}, // inside a corner
        {"xx. xx. ...", "----"}, {"x.. .x. ...", "C---"}, {".xx .xx ...", "-H--"},
        {"... .xx .xx", "C--H"}, {"... xx. xx.", "--H-"},
    };
    for (const auto& test : cases) {
        std::string rows = test.rows;
        std::erase(rows, ' ');
        // Clears what the case before has shown, so that a dash really means that no rule fitted.
        tiler->HideAllSectors();
        Build(rows);
        EXPECT_EQ(Shown(), test.shown) << test.rows;
    }
}

TEST_F(SpriteAutotilerTest, AQuarterLooksAsItsRuleSays) {
    // A lone cell: the sum is 0, so the outer corner rule applies with its flip, its turn of 90
    // degrees and its mask.
    Build("....x....");
    EXPECT_TRUE(Quarter("ul").FlipX());
    EXPECT_NEAR(Quarter("ul").Owner().LocalEulerAngles().z, 90, 0.01f);
    EXPECT_TRUE(tiler->Owner().FindChild("mask")->ActiveSelf());
    EXPECT_EQ(tiler->GetQuadSegmentType(Sector::UP_LEFT), Segment::OUTER);
    Build("xxxxxxxxx");
    // Without a fitting rule the mask goes off, but the segment type keeps its last answer until
    // HideAllSectors resets it.
    EXPECT_FALSE(tiler->Owner().FindChild("mask")->ActiveSelf());
    EXPECT_EQ(tiler->GetQuadSegmentType(Sector::UP_LEFT), Segment::OUTER); // no rule, no new answer
    tiler->HideAllSectors();
    EXPECT_EQ(tiler->GetQuadSegmentType(Sector::UP_LEFT), Segment::NONE);
    EXPECT_EQ(Shown(), "----");
}
