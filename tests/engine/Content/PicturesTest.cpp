/*
 * Checks that compressed pixel pages come back unchanged, and that bytes which are cut short or
 * hold a false count are refused. The pages mix long runs, short runs and single pixels, since
 * these may be stored in different ways.
 */
#include "engine/Content/Pictures.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

PagePixels Page(int width, int height, const std::vector<uint32_t>& pixels) {
    // The list has to hold width times height pixels, such as 12 for 4 by 3.
    PagePixels page{width, height, std::make_unique<uint32_t[]>(pixels.size())};
    std::copy(pixels.begin(), pixels.end(), page.pixels.get());
    return page;
}

}

TEST(PagePixels, ComeBackAsTheyWere) {
    const std::vector<std::vector<uint32_t>> pages = {
        std::vector<uint32_t>(12, 7),            // one run
        {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}, // none
        {1, 1, 1, 1, 1, 2, 3, 3, 4, 4, 4, 4},
        {9, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 5},
    };
    for (const std::vector<uint32_t>& pixels : pages) {
        const std::string bytes = Page(4, 3, pixels).Compress();
        const std::optional<PagePixels> page = PagePixels::Decompress(bytes);
        ASSERT_TRUE(page);
        EXPECT_EQ(page->width, 4);
        EXPECT_EQ(std::vector<uint32_t>(page->pixels.get(), page->pixels.get() + 12), pixels);
        // Tries each shorter beginning, from empty to one byte missing.
        for (size_t length = 0; length < bytes.size(); length++) {
            EXPECT_FALSE(PagePixels::Decompress(std::string_view(bytes).substr(0, length))) << length;
        }
    }
}

TEST(PagePixels, LengthsThatLieAreRefused) {
    std::string bytes = Page(4, 1, {1, 2, 3, 4}).Compress();
    // The page has four pixels, so 5 is just one too many; the other values are huge or have the
    // highest bit set.
    for (const uint32_t count : {5u, 0x7FFFFFFFu, 0x80000005u, 0xFFFFFFFFu}) {
        std::memcpy(bytes.data() + 12, &count, 4);
        EXPECT_FALSE(PagePixels::Decompress(bytes));
    }
}
