/*
 * Fixes how kept values look in the device store, what happens to damaged ones and how far each
 * kind of value reaches. Values are written through Kept and read raw from DeviceStore, or the
 * other way round, so a change of the stored form shows up even if Kept could still read its own
 * writing.
 */
#include "common/Values/Kept.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(KeptValues, StandInTheStoreAsTheyAlwaysHave) {
    Kept<int>("count").Add(3);
    Kept<bool>("flag").Set(true);
    Kept<MergeRule>("kind").Set(MergeRule::Joined);
    Kept<DateTime>("date").Set(DateTime(2025, 6, 3, 21, 5, 7));
    // A set is stored in sorted order as a JSON list, so Bo comes before Pim whatever the order
    // given here.
    Kept<std::set<std::string>>("names").Set({"Pim", "Bo"});
    KeptEach<std::string>("note_{0}_{1}")("a", 7).Set("seven");
    EXPECT_EQ(DeviceStore::GetInt("count"), 3);
    EXPECT_EQ(DeviceStore::GetInt("flag"), 1);
    EXPECT_EQ(DeviceStore::GetInt("kind"), 2);
    EXPECT_EQ(DeviceStore::GetText("date"), "06/03/2025 21:05:07");
    EXPECT_EQ(DeviceStore::GetText("names"), R"(["Bo","Pim"])");
    EXPECT_EQ(DeviceStore::GetText("note_a_7"), "seven");

    // Take returns the value and removes its key from the store.
    EXPECT_EQ(Kept<std::set<std::string>>("names").Take().size(), 2u);
    EXPECT_FALSE(DeviceStore::Has("names"));
    DeviceStore::SetText("date", "6/3/2025 9:05:07 PM"); // by a device that is set to US English
    EXPECT_EQ(Kept<DateTime>("date").Get(), DateTime(2025, 6, 3, 21, 5, 7));
}

TEST(KeptValues, ReadAsTheirDefaultWhenTheyAreDamaged) {
    // Get comes first because it does the work: it returns the default, logs one line and moves
    // the stored value to the key with .damaged added. After that Find has nothing left to return.
    const auto expectSetAside = [](const auto& value, const auto& otherwise) {
        LogCapture log;
        EXPECT_EQ(value.Get(), otherwise);
        EXPECT_EQ(log.Lines().size(), 1u) << value.Key();
        EXPECT_TRUE(DeviceStore::Has(value.Key() + ".damaged"));
        EXPECT_FALSE(value.Find());
    };
    DeviceStore::SetInt("count", -3);
    DeviceStore::SetText("date", "3 juin");
    DeviceStore::SetText("names", R"(["Bo",)");
    DeviceStore::SetText("flag", "yes");
    expectSetAside(Kept<int>("count", 4), 4);
    expectSetAside(Kept<DateTime>("date"), DateTime::MinValue());
    expectSetAside(Kept<std::vector<std::string>>("names"), std::vector<std::string>());
    expectSetAside(Kept<bool>("flag", true), true);
    // Unlike the -3 for count, this negative number is accepted, as it is also the default of its
    // value.
    DeviceStore::SetInt("index", -1); // says that there is none
    EXPECT_EQ(Kept<int>("index", -1).Find(), -1);
}

TEST(KeptValues, GoAsFarAsTheySay) {
    const Kept<int> here{"KeptHere"}, everywhere{"KeptEverywhere", MergeRule::Higher};
    const KeptEach<int> each{"KeptEach_{0}", MergeRule::Latest};
    EXPECT_EQ(FollowsPlayer::RuleOf(here.Key()), std::nullopt);
    EXPECT_EQ(FollowsPlayer::RuleOf(everywhere.Key()), MergeRule::Higher);
    EXPECT_EQ(FollowsPlayer::RuleOf(each("a").Key()), MergeRule::Latest);
    const Kept<int> computers{"KeptForAll", OfThisComputer};
    here.Set(1);
    computers.Set(1);
    // Both values are written before the drawer changes. The plain one stays behind in the old
    // drawer, while the one of this computer is still found.
    DeviceStore::OpenDrawer("another");
    EXPECT_FALSE(here.Has());
    EXPECT_TRUE(computers.Has());
}
