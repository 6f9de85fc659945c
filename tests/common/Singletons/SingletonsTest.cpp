/*
 * Checks the rules for objects and settings tables that exist once: who becomes the instance, what
 * happens to a second one, and what is returned when there is none. Small classes stand for the
 * variants, and their DESCRIBE blocks decide whether a missing one may be made by default. Log
 * captures tell the silent lookups from those that warn. Several tests use the same classes, so
 * each relies on starting without an instance left over from another.
 */
#include "common/Singletons/SceneSingleton.h"
#include "common/Singletons/SingletonDataAsset.h"
#include "common/Spare/Parts/LifecycleEventTrigger.h"
#include "common/Spare/Parts/SingletonComponent.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Scenes.h"
#include "engine/Scene/World.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// Keeps the result of SetInstance, so a test can see whether this object became the instance or
// was turned away as a later one.
class Kept : public SceneSingleton<Kept> {
    DESCRIBED(Kept, SceneSingleton<Kept>)
public:
    bool isSetUp = false;

protected:
    void OnCreated() override { isSetUp = SetInstance(); }
};
class OfScene : public SceneSingleton<OfScene> {
    DESCRIBED(OfScene, SceneSingleton<OfScene>)
protected:
    // Gives up the default of living on when another scene is loaded.
    bool KeepAcrossScenes() const override { return false; }
};
class MadeOnDemand : public SceneSingleton<MadeOnDemand> {
    DESCRIBED(MadeOnDemand, SceneSingleton<MadeOnDemand>)
};
class Light : public SingletonComponent<Light> {
    DESCRIBED(Light, SingletonComponent<Light>)
};
class Table : public SingletonDataAsset<Table> {
    DESCRIBED(Table, SingletonDataAsset<Table>)
public:
    int number = 7;
};
class PlainSettings : public DataAsset {
    DESCRIBED(PlainSettings, DataAsset)
public:
    int number = 7;
};
class SpecialSettings : public PlainSettings {
    DESCRIBED(SpecialSettings, PlainSettings)
};

DESCRIBE(Kept) {}
DESCRIBE(OfScene) {}
DESCRIBE(MadeOnDemand) {
    // This mark lets Instance() create the object. Kept and OfScene lack it, so they have to be
    // added by hand.
    InstantiateDefault();
}
DESCRIBE(Light) {}
DESCRIBE(Table) {
    Field<&Self::number>();
}
DESCRIBE(PlainSettings) {
    Field<&Self::number>();
    InstantiateDefault();
}
// It has no mark of its own, so a default for it can only come from PlainSettings.
DESCRIBE(SpecialSettings) {}

template <class T>
T* Make() {
    return SceneObject::Create("manager")->AddComponent<T>();
}

}

TEST(SceneSingleton, TheFirstWinsAndALaterOneTakesItsObjectAlong) {
    Kept* first = Make<Kept>();
    // A Ref becomes null when its object is destroyed, which shows that the whole object goes and
    // not just the component.
    Ref<SceneObject> later = SceneObject::Create("later");
    Kept* second = later->AddComponent<Kept>();
    EXPECT_FALSE(second->isSetUp);
    EXPECT_EQ(later, nullptr);
    EXPECT_EQ(Kept::Instance(), first);

    Assets::AddFile("scenes/Next.json", R"({"objects": []})");
    Scenes::Load("Next", LoadMode::Single);
    // The new scene is looked at only after a step, and the instance must have outlived the old
    // one.
    World::Step();
    EXPECT_EQ(Scenes::Active().Name(), "Next");
    EXPECT_EQ(Kept::Instance(), first);
}

TEST(SceneSingleton, AMissingOneIsWarnedOf) {
    LogCapture log;
    // Exists() asks without a warning, so it is the one to use where a missing instance is normal.
    // Instance() warns.
    EXPECT_FALSE(Kept::Exists());
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_EQ(Kept::Instance(), nullptr);
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Lines()[0].level, LogLevel::Warning);
    EXPECT_TRUE(log.Lines()[0].text.ends_with("Kept Instance is null"));
}

TEST(SceneSingleton, IsMadeOnDemandButNotWhenItWasToLiveToTheEnd) {
    MadeOnDemand* made = MadeOnDemand::Instance();
    ASSERT_NE(made, nullptr);
    EXPECT_EQ(MadeOnDemand::Instance(), made);
    made->Owner().Destroy();
    LogCapture log;
    // Once the instance has been destroyed, the mark no longer helps: no new one is made, and
    // unlike a plain missing one this passes without a warning.
    EXPECT_EQ(MadeOnDemand::Instance(), nullptr);
    EXPECT_TRUE(log.Lines().empty());
}

TEST(SceneSingleton, IsNotMadeWhileTheGameEnds) {
    // Starts as true, so the test also fails if the handler is never called during the shutdown.
    bool wasMade = true;
    auto* trigger = SceneObject::Create("last")->AddComponent<LifecycleEventTrigger>();
    trigger->destroy.Add([&] { wasMade = MadeOnDemand::Instance() != nullptr; });
    World::Shutdown();
    EXPECT_FALSE(wasMade);
}

TEST(SceneSingleton, OneOfASceneCanComeAgain) {
    Make<OfScene>()->Owner().Destroy();
    EXPECT_FALSE(OfScene::Exists());
    // An instance bound to its scene leaves the place free, so the next scene can bring its own.
    OfScene* next = Make<OfScene>();
    EXPECT_EQ(OfScene::Instance(), next);
}

TEST(SingletonComponent, IsSearchedForOnlyWhenAskedFor) {
    LogCapture log;
    EXPECT_FALSE(Light::Exists());
    EXPECT_TRUE(log.Lines().empty());
    // The failed search is reported but not remembered: the light added below is found by the next
    // call.
    EXPECT_EQ(Light::Instance(), nullptr);
    EXPECT_EQ(log.Lines().size(), 1u);
    Light* light = Make<Light>();
    Make<Light>();
    EXPECT_EQ(Light::Instance(), light);
    // Two were added, and only the first is left.
    EXPECT_EQ(World::FindAll<Light>().size(), 1u);
}

TEST(SettingsTables, AreFoundByTheNameOfTheirClass) {
    LogCapture log;
    Assets::AddFile("tables/Table.json", R"({"number": 8})");
    // The file's 8 replaces the 7 of the class, and no name has to be given because the class is
    // called Table.
    EXPECT_EQ(Table::Instance().number, 8);
    EXPECT_TRUE(log.Lines().empty());

    // The mark for a default is inherited.
    EXPECT_EQ(DataAssetExtensions::LoadResource<SpecialSettings>()->number, 7);
    EXPECT_TRUE(log.Has("Using a default SpecialSettings, according to InstantiateDefault attribute"));
    log.Clear();
    // With a name given, a missing file yields null and no message, so the caller has to check.
    EXPECT_EQ(DataAssetExtensions::LoadResource<Table>("Other"), nullptr);
    EXPECT_TRUE(log.Lines().empty());
    Assets::AddFile("tables/Other.json", R"({"number": 9})");
    EXPECT_EQ(DataAssetExtensions::LoadResource<PlainSettings>("Other")->number, 9);
}

TEST(SettingsTables, AMissingSingleOneHasItsDefaults) {
    LogCapture log;
    EXPECT_EQ(Table::Instance().number, 7);
    EXPECT_EQ(&Table::Instance(), &Table::Instance());
    // Instance() was called three times but reported once, so the default table is kept after the
    // first call. The reference it returns is therefore valid even without a file.
    EXPECT_EQ(log.Count("There is no tables/Table.json: its default values are used."), 1);
}
