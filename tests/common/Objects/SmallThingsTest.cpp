/*
 * Small checks of helpers that have little to do with one another: a curve, a countdown, a sorted
 * insert, scene object helpers, lifecycle events and a config file. The config types at the top
 * serve only the last test, which saves an object through its field descriptions and reads the
 * file back.
 */
#include "common/Flights/BezierCurve.h"
#include "common/Json/ConfigFile.h"
#include "common/Objects/SceneObjects.h"
#include "common/Spare/Parts/LifecycleEventTrigger.h"
#include "common/Time/Countdown.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/Store/UserFiles.h"
#include "tests/engine/Store/ProfileFixture.h"

#include <climits>

using namespace Common;

namespace {

struct NestedOption {
    RECORD(NestedOption)
    int IntConfig = 0;
};
class ExampleConfig : public ConfigFile {
    DESCRIBED(ExampleConfig, ConfigFile)
public:
    std::string LevelName = "MyLevel";
    // The 1 is the size, since an int does not turn into a NestedOption: one default element,
    // hence the IntConfig of 0 in the saved file.
    std::vector<NestedOption> NestedOptionList{1};
};
DESCRIBE(NestedOption) {
    Field<&Self::IntConfig>();
}
DESCRIBE(ExampleConfig) {
    Field<&Self::LevelName>();
    Field<&Self::NestedOptionList>();
}

}

TEST(BezierCurve, RunsFromEndToEnd) {
    BezierCurve curve({0, 0, 0}, {5, 10, 0}, {10, 0, 0});
    // Halfway the ends weigh a quarter each and the middle point a half: x is 0.5 * 5 + 0.25 * 10
    // = 5, y is 0.5 * 10 = 5. Beyond 0 and 1 the curve stays at its ends.
    EXPECT_EQ(curve.GetPosition(0.5f), Vector3(5, 5, 0));
    EXPECT_EQ(curve.GetPosition(-1), Vector3(0, 0, 0));
    EXPECT_EQ(curve.GetPosition(2), Vector3(10, 0, 0));
    curve.SetEndPoint({20, 0, 0});
    EXPECT_EQ(curve.GetPosition(1), Vector3(20, 0, 0));
}

TEST(Countdown, CountsWhatIsLeftHoweverLongThatIs) {
    // Parts of a second round up, so 0.2 is still 1; a time that has passed gives 0, and one too
    // long for an int gives INT_MAX.
    for (const auto& [left, seconds] : {std::pair(-5., 0), {0.2, 1}, {1799.5, 1800}, {1e10, INT_MAX}})
        EXPECT_EQ(Countdown::SecondsOf(TimeSpan::FromSeconds(left)), seconds);
}

TEST(Lists, StaySorted) {
    using Item = std::pair<int, char>;
    struct ByNumber {
        Item item;
        bool operator<(const ByNumber& other) const { return item.first < other.item.first; }
    };
    std::vector<ByNumber> list;
    for (Item item : {Item{3, 'a'}, {7, 'b'}, {1, 'c'}, {5, 'd'}, {7, 'e'}, {1, 'f'}})
        AddSorted(list, ByNumber{item});
    std::string order;
    for (const ByNumber& each : list) order += each.item.second;
    // Equals keep no order of arrival: f lands before the earlier c, but e behind the earlier b.
    EXPECT_EQ(order, "fcadbe");
}

TEST(SceneObjects, ChildrenCountByTheirOwnSwitch) {
    SceneObject* parent = SceneObject::Create("parent");
    SceneObject* on = SceneObject::Create("on", parent);
    SceneObject::Create("off", parent)->SetActive(false);
    // With the parent off neither child is active in the scene, yet the one whose own switch is on
    // still counts.
    parent->SetActive(false);
    EXPECT_EQ(GetActiveChildren(*parent), std::vector{on});
}

TEST(SceneObjects, RectanglesOverlapOnlyWithACommonArea) {
    const auto make = [](float x, float scale) {
        SceneObject* object = SceneObject::Create("rect");
        object->MakeRect().SetAnchoredPosition({x, 0});
        object->SetLocalScale(scale);
        return object->GetRect();
    };
    const UIRect* at0 = make(0, 1);
    EXPECT_FALSE(WorldSpaceOverlaps(*at0, *make(100, 1)));
    EXPECT_TRUE(WorldSpaceOverlaps(*at0, *make(99, 1)));
    // A negative scale swaps the corners, and the overlap must still be found.
    EXPECT_TRUE(WorldSpaceOverlaps(*at0, *make(99, -1)));
}

TEST(LifecycleEventTrigger, TellsWhenItsObjectComesAndGoes) {
    std::string told;
    auto* trigger = SceneObject::Create("object")->AddComponent<LifecycleEventTrigger>();
    trigger->start.Add([&] { told += "start "; });
    trigger->destroy.Add([&] { told += "end "; });
    World::Steps(2);
    EXPECT_EQ(told, "start ");
    trigger->Owner().Destroy();
    EXPECT_EQ(told, "start end ");
}

class ConfigFileTest : public ProfileFixture {};

TEST_F(ConfigFileTest, IsWrittenWithAllItsFields) {
    EXPECT_TRUE(ExampleConfig().SaveToFile("levels/example.json"));
    // Parsed on both sides, so that the content counts and not the layout of the text.
    EXPECT_EQ(Json::Parse(UserFiles::ReadText("levels/example.json").value_or("")),
              Json::Parse(R"({"LevelName": "MyLevel", "NestedOptionList": [{"IntConfig": 0}]})"));
}
