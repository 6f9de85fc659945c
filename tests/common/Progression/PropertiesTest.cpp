/*
 * Checks how values move between memory and the device store, and what becomes of texts that can't
 * be read. An optional holds a value once it is read, and equal writes stop there, so the tests
 * delete records or reset the optional to see which side answers. A StatsCache is tested by itself
 * for how it treats the types of its values.
 */
#include "common/Spare/Parts/DeviceStoreValue.h"
#include "tests/common/Progression/ProgressionFixture.h"

namespace {

struct Seen {
    RECORD(Seen)
    int count = 1;
    bool operator==(const Seen&) const = default;
};
DESCRIBE(Seen) {
    Field<&Self::count>();
}

}

using Properties = ProgressionFixture;

TEST_F(Properties, AreReadOnceAndWrittenWhenTheyChange) {
    const std::string id = store->PlayerID();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id.find_first_not_of("0123456789ABCDEF"), id.npos);
    EXPECT_EQ(DeviceStore::GetText("PlayerID"), id);

    std::optional<bool> flag;
    EXPECT_TRUE(store->Get(flag, true, "flag"));
    // A plain default is not written, while the default of a record below is.
    EXPECT_FALSE(DeviceStore::Has("flag"));
    store->Set(flag, false, "flag");
    EXPECT_EQ(DeviceStore::GetInt("flag", 5), 0);
    DeviceStore::Delete("flag");
    store->Set(flag, false, "flag"); // as it was
    EXPECT_FALSE(DeviceStore::Has("flag"));

    std::optional<Seen> seen;
    EXPECT_EQ(store->Get(seen, Seen{3}, "seen").count, 3);
    EXPECT_TRUE(DeviceStore::Has("seen"));
    seen.reset();
    // Finds the stored 3 after the reset, so the function that makes 4 does not count.
    EXPECT_EQ(store->GetOrSetLazy(seen, [] { return Seen{4}; }, "seen").count, 3);
}

TEST_F(Properties, AreForgottenWithTheStore) {
    // 77 lies above the _maxLevel of 5, so a value still held in memory would show.
    store->SetRandomLevel(77);
    DeviceStore::DeleteAll();
    EXPECT_LE(store->RandomLevel(), 5);
}

TEST_F(Properties, ADamagedRecordIsKeptAside) {
    LogCapture log;
    DeviceStore::SetText("seen", "{\"count\": ");
    std::optional<Seen> seen;
    EXPECT_EQ(store->Get(seen, Seen{3}, "seen").count, 3);
    EXPECT_EQ(DeviceStore::GetText("seen.damaged"), "{\"count\": ");
    EXPECT_NE(DeviceStore::GetText("seen"), "");
    EXPECT_FALSE(log.Lines().empty());

    DeviceStoreValue<Seen> value("value");
    DeviceStore::SetText("value", "no record");
    value.LoadFromDisk(Seen{5});
    EXPECT_EQ(value.Value, Seen{5});
    EXPECT_EQ(DeviceStore::GetText("value.damaged"), "no record");
    value.OverrideDataFromString("nor this");
    EXPECT_EQ(value.Value, Seen{5});
    // A text that can be read also replaces the stored one, as the second value shows.
    value.OverrideDataFromString(R"({"count": 6})");
    DeviceStoreValue<Seen> next("value");
    next.LoadFromDisk();
    EXPECT_EQ(next.Value, Seen{6});
}

TEST(StatsCache, KeepsEachValueInItsType) {
    Common::StatsCache stats;
    LogCapture log;
    EXPECT_EQ(stats.Get<int>("NUM_COINS"), 0);
    stats.Increment("NUM_COINS", 1);
    stats.Increment("NUM_COINS", 1);
    EXPECT_EQ(stats.Get<int>("NUM_COINS"), 2);
    stats.Set("GAME_TYPE", "Match3");
    EXPECT_EQ(stats.Get<std::string>("GAME_TYPE"), "Match3");
    EXPECT_TRUE(log.Lines().empty());

    stats.Set("SENT", true);
    EXPECT_EQ(stats.Get<int>("SENT", 7), 7);
    EXPECT_TRUE(log.Has("Stats value is wrong type, cannot convert True to type int"));
    // The bool counts as nothing here: the sum is 2, not 3, and the value is an int from now on.
    stats.Increment("SENT", 2);
    EXPECT_EQ(stats.Get<int>("SENT"), 2);
    stats.Clear();
    EXPECT_EQ(stats.Get<int>("SENT"), 0);
}
