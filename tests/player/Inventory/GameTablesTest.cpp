/*
 * Loads the game's data tables and checks that broken rows are refused with a telling message and
 * that the tables fit one another. Some tests feed small JSON texts straight to ObjectLoader,
 * others fetch tables through RequireTable or a service and walk them side by side. The tests
 * share no fixture. A change to one table that leaves its partner behind, such as a new area
 * without its chests or its looks, shows up here.
 */
#include "engine/Assets/ContentError.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/Type.h"
#include "engine/Graphics/Sprite.h"
#include "match3/UI/LevelBackdrop.h"
#include "player/Claw/AreaService.h"
#include "player/Collection/CharacterData.h"
#include "player/Collection/ItemServices.h"
#include "player/Inventory/ResourceService.h"
#include "player/RewardRoad/RewardRoadData.h"
#include "player/Seasons/SeasonConfigs.h"
#include "player/Shop/PromoData.h"

#include <gtest/gtest.h>

using namespace Snorb;

TEST(GameTablesTest, MistakesAreFoundAtLoad) {
    const struct {
        const char *table, *json, *mistake;
    } cases[] = {
        {"CharacterDataContainer", R"({ "characterDataList": [{ "Snorbel": "Bo_Peep" }] })",
         "a name holds no"},
        {"CharacterDataContainer", R"({ "characterDataList": [{ "Snorbel": "Nobody" }] })",
         "there is no picture"},
        {"AreaDataContainer", R"({ "AreaDataList": [{ "Area": "A" }] })", "it has no pulls"},
        {"AreaDataContainer", R"({ "AreaDataList": [{ "Pulls": [1, 2], "Total Levels": 4 }] })",
         "its total levels"},
        {"StickerDataContainer", R"({ "stickerDataList": [{ "Sprite Path": "Chestnut" }] })",
         "an id is unique"},
        {"StickerDataContainer", R"({ "stickerDataList": [{ "Sprite Path": "Zibble" }] })",
         "there is no picture"},
        {"SeasonClawBalanceDataContainer", R"({ "SeasonClawBalanceData": [{ "Spin": 1, "Cost": 0 }] })",
         "none is free"},
        {"SeasonPassRewards", R"({ "DefaultRewardDescriptions": [{}] })", "one length"},
        {"SeasonPassRewards", R"({ "DefaultRewardDescriptions": [{}], "VipRewardDescriptions": [
            { "EventRewardParameter": { "EventReward": "Custom", "CustomReward": "Chest-Tin" } }] })",
         "there is no chest Tin"},
        {"RewardRoadDataContainer",
         R"({ "_rewardRoadStepDataList": [{ "EventRewardParameters": [{ "RewardQuantity": 150 }] }] })",
         "whole hundreds"},
    };
    // ADD_FAILURE only records a failure, and it is reached only when the load went through
    // without an error. Of the message just a fragment is compared, so the wording around it may
    // change. For the row with pulls 1 and 2 beside a total of 4 levels, the message must contain
    // "its total levels".
    for (const auto& c : cases) {
        try {
            ObjectLoader::LoadAsset(*Type::Find(c.table), c.json, "table");
            ADD_FAILURE() << c.json;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(c.mistake), std::string::npos) << error.what();
        }
    }
}

TEST(GameTablesTest, TheAreasCostTheStarsOfAllLevels) {
    const AreaService areas;
    EXPECT_EQ(areas.TotalStarCost(), 150 - 1); // the last level brings a blue one
    // The cost of the areas before area i, plus one, is its first level, and the cost up to its
    // end is its last level. Both edges are tested, where an error by one would show. On the last
    // turn StarCostBefore gets TotalAreas(), one past the last index, and must still answer.
    // Addresses are compared, so both lookups must return the same stored row and not an equal
    // copy.
    for (int i = 0; i < areas.TotalAreas(); i++) {
        EXPECT_EQ(&areas.GetByLevelNumber(areas.StarCostBefore(i) + 1), &areas.Get(i));
        EXPECT_EQ(&areas.GetByLevelNumber(areas.StarCostBefore(i + 1)), &areas.Get(i));
    }
}

TEST(GameTablesTest, EverySnorbelHasItsBioAndEveryRewardNamesSomethingThatIsThere) {
    const ResourceService resources;
    // Holds the ids a custom reward may name. These five are written out by hand; snorbels,
    // stickers and backgrounds join them below. The set numbers starts empty and only serves to
    // find a collector number used twice.
    std::set<std::string> things = {"Key", "Ticket", "EventBonus", "SeasonToken", "SquadPoint"}, numbers;
    for (const CharacterResource* character : resources.GetCharacters(CharacterSource::All)) {
        EXPECT_NE(character->Bio.Text(), character->Bio.Path());
        // insert().second is false for a value that is already in the set, so a repeated name or
        // collector number fails here.
        EXPECT_TRUE(things.insert("Snorbels-" + character->Name).second &&
                    numbers.insert(character->CollectorNumber).second)
            << character->Name;
    }
    // Items that are neither for sale nor free must be named by some reward. addItems puts them
    // in, check takes them out again, so both calls of addItems must come before the first check.
    std::set<std::string> notYetGiven;
    const auto addItems = [&](const auto& rows, const std::string& kind) {
        for (const ItemData& item : rows) {
            EXPECT_NE(item.DisplayName.Text(), item.DisplayName.Path());
            things.insert(kind + item.SpritePath);
            if (!item.Purchasable() && item.Source != "Free") notYetGiven.insert(kind + item.SpritePath);
        }
    };
    addItems(RequireTable<StickerDataContainer>("Decorations/StickerDataContainer").stickerDataList,
             "Sticker-");
    addItems(RequireTable<BackgroundDataContainer>("Decorations/BackgroundDataContainer").backgroundDataList,
             "Background-");

    // Chests are passed over here because their contents are walked on their own further down.
    // Erasing an id that is no longer there does nothing, so one item may be given by several
    // rewards. The sets are captured by reference, so the copies of this lambda that for_each
    // takes still work on the same ones.
    const auto check = [&](const EventRewardParameter& reward) {
        if (reward.EventReward != EventRewardType::Custom ||
            EventRewardParameterExtensions::IsChestReward(reward))
            return;
        EXPECT_TRUE(things.contains(reward.CustomReward)) << reward.CustomReward;
        notYetGiven.erase(reward.CustomReward);
    };
    for (int season = 0; season < SeasonTypeExtensions::Total(); season++) {
        for (const auto track : {SeasonPassRewardType::Free, SeasonPassRewardType::Vip}) {
            for (const SeasonRewardDescription& step : resources.GetSeasonPassRewards(season, track))
                check(step.EventRewardParameter);
        }
    }
    const auto& road = RequireTable<RewardRoadDataContainer>("RewardRoad/RewardRoadDataContainer");
    for (int step = 0; step < road.GetRewardCount(); step++)
        std::ranges::for_each(road.GetRewardChest(step)->EventRewardParameters, check);
    for (const ChestRewardData& chest :
         RequireTable<ChestRewardsContainer>("Rewards/ChestRewardsContainer").chestRewardDataList)
        std::ranges::for_each(chest.EventRewardParameters, check);
    // Comparing with an empty set, instead of asking for empty(), makes a failure print the ids
    // that are left.
    EXPECT_EQ(notYetGiven, std::set<std::string>());
}

TEST(GameTablesTest, ThereIsASeasonOnEveryDate) {
    const auto schedule = SeasonConfigs::GetRemoteConfigs();
    ASSERT_EQ(schedule->seasons.size(), 144u);
    // Runs of one month each, 144 of them from January 2026, reach to the end of 2037. As a run
    // must end at the moment the next one starts, there is no gap between them.
    for (int month = 0; const SeasonRemoteConfig& run : schedule->seasons) {
        const DateTime start = DateTime(2026, 1, 1).AddMonths(month);
        // The first 14 runs must keep the order of SeasonType. From month 14, which is March 2027,
        // the run's own theme goes into the expected one, so another order of themes passes there.
        const SeasonType theme = month < 14 ? SeasonType(month) : run.GetSeasonType(); // the first have begun
        const SeasonRemoteConfig expected(theme, start, start.AddMonths(1));
        month++;
        EXPECT_EQ(run.id + run.seasonType + run.startTime + run.endTime,
                  expected.id + expected.seasonType + expected.startTime + expected.endTime);
    }
}

TEST(GameTablesTest, CustomIdsLoseTheWordForTheirKind) {
    const std::pair<const char*, const char*> cases[] = {{"Background-Beach", "Beach"},
                                                         {"background-beach", "beach"},
                                                         {"Background", "Background"},
                                                         {"Snorbels-Bo", "Bo"},
                                                         {"Chest-Area Chest 3", "Area Chest 3"},
                                                         {"Key", "Key"},
                                                         {"", ""}};
    // Only a leading word with its hyphen is cut off, in capitals or not. "Background" without a
    // hyphen stays whole, and so does the space in "Area Chest 3".
    for (const auto& [id, clean] : cases)
        EXPECT_EQ(EventRewardParameterExtensions::CleanCustomId(EventRewardParameter::OfCustom(id)), clean);
}

TEST(GameTablesTest, EveryAreaIsFullyDressed) {
    for (const char* table : {"GameData/AreaInfoDescriptions", "GameData/PluskModeInfoDescriptions"}) {
        const auto& looks = RequireTable<AreaInfoDescriptions>(table);
        for (const AreaDescription& area : looks.Descriptions) {
            // Walks the whole enum, so a new value of AreaArtID needs a picture in the areas of
            // both tables.
            for (const AreaArtID part : ValuesOf<AreaArtID>())
                EXPECT_TRUE(looks.GetAreaArtDescription(area.Id, part)->Sprite)
                    << area.Theme << " " << NameOf(part);
        }
    }
}

TEST(GameTablesTest, EveryAreasEndPaysTwoChests) {
    const size_t areas = RequireTable<AreaDataContainer>("GameData/AreaData").AreaDataList.size();
    const auto& chests = RequireTable<ChestRewardsContainer>("Rewards/ChestRewardsContainer");
    for (size_t area = 1; area <= areas; area++) {
        // Chests are found by name with areas counted from 1, so the first area needs "Bonus Chest
        // 1" and "Area Chest 1".
        for (const char* chest : {"Bonus Chest {0}", "Area Chest {0}"})
            EXPECT_TRUE(chests.GetRewardChest(Format(chest, area))) << chest << " " << area;
    }
}

TEST(GameTablesTest, ALevelPlaysInTheAreaOfItsClawMachine) {
    const auto& looks = RequireTable<AreaInfoDescriptions>("GameData/AreaInfoDescriptions").Descriptions;
    int level = 1;
    for (size_t i = 0;
         const AreaData& area : RequireTable<AreaDataContainer>("GameData/AreaData").AreaDataList) {
        // Looks and areas are paired by position alone, so both tables must keep the same order.
        const std::string backdrop = "Themes/" + looks[i++].Theme + "/Backdrop";
        // The level is not set back between areas, because TotalLevels is a running total: an area
        // begins one level after the total of the area before it.
        for (; level <= area.TotalLevels; level++)
            EXPECT_EQ(Match3::LevelSceneries::Of(level).Backdrop->name, backdrop) << level;
    }
    // The loops leave level one past the last total. That level shares the scenery of the one
    // before it, and the level after it starts again with the scenery of level 1.
    EXPECT_EQ(&Match3::LevelSceneries::Of(level), &Match3::LevelSceneries::Of(level - 1)) << "the finale";
    EXPECT_EQ(&Match3::LevelSceneries::Of(level + 1), &Match3::LevelSceneries::Of(1));
}

TEST(GameTablesTest, PromotionsAreReadByTheirColumnsTitles) {
    PromoDataContainer table;
    ObjectLoader::ReadAsset(
        table, R"({ "promoDataList": [{ "Id": "spring", "Description": "More coins" }] })", "test");
    ASSERT_EQ(table.promoDataList.size(), 1);
    EXPECT_EQ(table.promoDataList[0].Details, "More coins");
}
