/*
 * Loads more pages than the budget holds and checks which are dropped: those drawn longest ago,
 * but none drawn in the current frame.
 */
#include "engine/Graphics/Sprites.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(SpritePage, TheLeastRecentlyDrawnGoUnderTheBudgetButNoneThatIsInSight) {
    constexpr int Side = 1024, Fitting = SpritePage::Budget / (Side * Side * 4);
    Sprites sprites;
    std::vector<SpritePage*> pages;
    int reads = 0;
    for (int i = 0; i < Fitting + 3; i++)
        pages.push_back(sprites.AddPage([&reads] { return reads++, std::optional(Bitmap(Side, Side)); }));

    // Page 0 is used in each frame and stays, so the three pages too many push out 1, 2 and 3.
    for (SpritePage* page : pages) {
        pages[0]->Pixels();
        page->Pixels();
        SpritePage::BeginFrame();
        EXPECT_LE(SpritePage::BytesInUse(), SpritePage::Budget);
    }
    EXPECT_TRUE(pages[0]->IsLoaded());
    EXPECT_FALSE(pages[3]->IsLoaded());
    EXPECT_TRUE(pages[4]->IsLoaded());

    reads = 0;
    for (int frame = 0; frame < 3; frame++) {
        for (SpritePage* page : pages) page->Pixels();
        SpritePage::BeginFrame();
    }
    // Only the three dropped pages are read again; then all stay, though together they exceed the
    // budget.
    EXPECT_EQ(reads, 3);
}
