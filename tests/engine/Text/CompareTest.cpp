/*
 * Pins down comparing without regard to case, beyond ASCII too, and the sort order of names.
 */
#include "engine/Text/Compare.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Compare, IgnoringCase) {
    EXPECT_TRUE(EqualsIgnoreCase("Snorbels Match", "SNORBELS match"));
    EXPECT_TRUE(EqualsIgnoreCase("ÄPFEL", "äpfel"));
    EXPECT_FALSE(EqualsIgnoreCase("a", "ab"));
    // Bytes that differ by 32 without being letters.
    EXPECT_FALSE(EqualsIgnoreCase("[", "{"));
    EXPECT_TRUE(ContainsIgnoreCase("MyTimeOfDayAds_2", "timeofdayads"));
    EXPECT_TRUE(ContainsIgnoreCase("x", ""));
    EXPECT_FALSE(ContainsIgnoreCase("ads", "adsx"));
    EXPECT_TRUE(StartsWithIgnoreCase("Éclair", "éc"));
    // One letter may turn into two.
    EXPECT_EQ(ToUpper("straße i"), "STRASSE I");
    EXPECT_EQ(ToLower("ÄI"), "äi");
}

TEST(Compare, NamesHaveOneOrder) {
    std::vector<std::string> names{"bear", "Äpfel", "Zoe", "apple", "10", "Apple", "éclair", "_x", "apple "};
    std::sort(names.begin(), names.end(), NameOrder());
    // The underscore comes before digits and digits before letters. Äpfel sorts as if spelled
    // Apfel, and case decides only between otherwise equal words, small letters first.
    EXPECT_EQ(names, (std::vector<std::string>{"_x", "10", "Äpfel", "apple", "Apple", "apple ", "bear",
                                               "éclair", "Zoe"}));
}
