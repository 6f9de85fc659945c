/*
 * Counts the calls of a list's changed handlers, which come only when its contents differ
 * afterwards.
 */
#include "engine/Core/ObservableList.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(ObservableList, TellsOfRealChangesOnly) {
    ObservableList<std::string> names;
    int changes = 0;
    names.changed.Add([&] { changes++; });
    names.Add("Pim");
    names.Add("Bo");
    EXPECT_EQ(changes, 2);
    EXPECT_FALSE(names.Remove("Ada"));
    names.Set({"Pim", "Bo"});
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(names.Remove("Pim"));
    names.Clear();
    names.Clear();
    // Two adds, one removal and the first Clear; the second Clear finds nothing left.
    EXPECT_EQ(changes, 4);
}
