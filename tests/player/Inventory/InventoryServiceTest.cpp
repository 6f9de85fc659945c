/*
 * Changes the player's inventory, or writes raw values into DeviceStore, and then restarts to see
 * what is read back. Restart can take a function that prepares the store for the next start, which
 * is how damaged, outdated and incomplete saves are staged. Calls after a restart go through
 * Inventory() or Service again, so they ask the services of the new start. The rest covers scores,
 * sorting and spending, which work on the same inventory.
 */
#include "common/Values/TextUtility.h"
#include "player/Claw/ProgressService.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Collection/SeenService.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;
using enum PlacementType;

using InventoryServiceTest = PlayerFixture;
using Names = InventoryService::Names;

// The spent stars follow from the area and its pulls, not from the stored number. The rows show
// that area 0 costs 4 stars in all, and that area 1 costs 3 for two pulls and 6 for all of them.
// So area 1 with two pulls gives 4 + 3 = 7, and with nine pulls 4 + 6 = 10, since pulls beyond the
// area's own do not count.
TEST_F(InventoryServiceTest, RepairsTheSpentStarsAtLoad) {
    const struct {
        int area, pulls, stars, stored, repaired;
    } cases[] = {
        {0, 1, 12, 1, 1},   // nothing to repair
        {1, 2, 12, 3, 7},   // too few
        {1, 0, 12, 9, 4},   // too many
        {1, 2, 5, 0, 5},    // never more than there are
        {1, 9, 12, 0, 10},  // more pulls than the area has
        {3, 0, 12, 12, 12}, // after the last area all are spent
    };
    for (const auto& c : cases) {
        Restart([&c] {
            DeviceStore::SetInt("ClawMachineAreaIndex", c.area);
            DeviceStore::SetInt("ClawMachineAreaPulls", c.pulls);
            DeviceStore::SetInt("ClawMachineAreaPrizes", c.pulls);
            DeviceStore::SetInt("ClawMachineSpentStars", c.stored);
            DeviceStore::SetInt("NUM_STARS", c.stars);
        });
        EXPECT_EQ(Inventory().SpentStars(), c.repaired) << c.area << " " << c.pulls;
        // The repaired number must also be back in the store, not just in memory.
        EXPECT_EQ(DeviceStore::GetInt("ClawMachineSpentStars"), c.repaired);
    }
}

TEST_F(InventoryServiceTest, LoadsWhatCanBeReadOfADamagedSave) {
    Inventory().AddKeys(3);
    LogCapture log;
    Restart([] {
        // An entry is a name, a time and a size joined by underscores. A missing size and None
        // both load as small, while the empty entry and "rubbish" are dropped without harm to
        // their neighbours.
        DeviceStore::SetText("PulledAreaPrizes", "Pim_5,,rubbish,Sipsy_6_CharacterLarge,Bloop_7_None");
        DeviceStore::SetText("PurchasedSourceLTS", "{ half");
        DeviceStore::SetText(
            "PurchasedSourcePermanentStore",
            R"({ "source": "PermanentStore", "characters": [{ "name": "Sudsy", "timestamp": 8, "Size": 0 }] })");
        DeviceStore::SetText("OwnedStickers-", "7");
    });
    EXPECT_EQ(Inventory().AllCharacters(), (InventoryService::Characters{{"Pim", CharacterSmall, 5},
                                                                         {"Sipsy", CharacterLarge, 6},
                                                                         {"Bloop", CharacterSmall, 7},
                                                                         {"Sudsy", CharacterSmall, 8}}));
    // The keys were saved before the damage and must not be lost along with the unreadable
    // records.
    EXPECT_EQ(Inventory().KeyCurrency(), 3);
    // Text that cannot be parsed is kept under its key with ".damaged" added, so it is not lost
    // when the record is written anew.
    EXPECT_EQ(DeviceStore::GetText("PurchasedSourceLTS.damaged"), "{ half");
}

TEST_F(InventoryServiceTest, ASaveOfAnotherFormatKeepsOnlyWhatWasBoughtOrCostTickets) {
    for (const char* name : {"Pim", "Sudsy", "Origor", "Caboodle"}) Give(name);
    Inventory().AddKeys(3);
    Inventory().SetEventBonus(4);
    Inventory().AddSticker("Acorn", "", "", "");
    DeviceStore::SetInt("SeasonPassRewardClaimed-1-Vip-7", 1);
    Restart([] { DeviceStore::SetInt("InventoryServiceSaveFormat", 2); });
    // Checks the same things after two starts. The first start meets the other format; the second
    // shows that what was kept has been saved and is not cut down again.
    for (int start = 0; start < 2; start++) {
        EXPECT_EQ(Inventory().AllCharactersNames(), (Names{"Origor", "Sudsy", "Caboodle"}));
        EXPECT_EQ(Inventory().KeyCurrency(), 3);
        EXPECT_EQ(Inventory().EventBonus(), 4);
        EXPECT_TRUE(Inventory().OwnedStickers().empty());
        EXPECT_NE(SavedRecords().at("PurchasedSnorbProgression").find("Origor"), std::string::npos);
        Restart();
    }
    EXPECT_FALSE(DeviceStore::Has("SeasonPassRewardClaimed-1-Vip-7"));
    // The score starts again from nothing, although three snorbels are still owned.
    EXPECT_EQ(Service<CollectionScoreService>().CollectionScore(), 0);
}

TEST_F(InventoryServiceTest, OneLostKeyDoesNotCostTheCollection) {
    Give("Pim");
    // A missing format number must not be taken for another format, which would throw Pim out as
    // in the test above.
    for (const char* key : {"InventoryServiceSaveFormat", "ClawMachineAreaIndex"}) {
        Restart([key] { DeviceStore::Delete(key); });
        EXPECT_EQ(Inventory().AllCharacters().size(), 1u) << key;
    }
}

TEST_F(InventoryServiceTest, NothingOfADeletedPlayerIsSavedAgain) {
    WinLevels(3);
    ASSERT_EQ(ProgressService::TotalStars(), 3);
    Give("Pim");
    Give("Sudsy");
    Inventory().PurchaseSeasonPassVip();
    Service<SeenService>().AddSeenCharacter("Pim");
    // The services are still running and hold the old player in memory. The calls below make them
    // save again, and none of these saves may bring back what was deleted.
    DeviceStore::DeleteAll();
    WinLevels(1);
    Inventory().AddKeys(1);
    Service<SeenService>().AddSeenSticker("Acorn");
    // One star from the single win since then; 4 would mean that the old three were still counted.
    EXPECT_EQ(ProgressService::TotalStars(), 1);
    Restart();
    // Saving the seen sticker must not write the seen Pim back along with it.
    EXPECT_TRUE(Inventory().AllCharacters().empty() && Service<SeenService>().SeenCharacters().empty());
    EXPECT_EQ(Service<SeenService>().SeenStickers().size(), 1u);
    EXPECT_EQ(Player().GetMaxLives(), 5);
}

// The order of the rows matters. The second is a repeat of the first, as names are compared
// without regard to case, and so brings 3 points instead of 10. A new size of a known name counts
// as a first one again.
TEST_F(InventoryServiceTest, TheFirstOfANameAndSizeScoresMore) {
    const struct {
        const char* name;
        PlacementType size;
        int points;
    } cases[] = {{"Pim", CharacterSmall, 10},
                 {"pim", CharacterSmall, 3},
                 {"Pim", CharacterMedium, 20},
                 {"Origor", CharacterSmall, 25}};
    for (const auto& c : cases) {
        // Taken anew on each turn, so that points is the gain from this one snorbel.
        const int before = Service<CollectionScoreService>().CollectionScore();
        Give(c.name, 1, c.size);
        EXPECT_EQ(Service<CollectionScoreService>().CollectionScore() - before, c.points) << c.name;
    }
    // None stands for any size here: two small ones and a medium one make 3.
    EXPECT_EQ(Inventory().GetOwnedCharacterAmount("PIM", None), 3);
    EXPECT_EQ(Inventory().GetOwnedCharacterAmount("Pim", CharacterSmall), 2);
    // With a source given, only the copies from that source are counted, here one of the three.
    EXPECT_EQ(Inventory().GetFullCharacterDictionary(CharacterSource::AreaClaw).at("Pim"), 1);
    EXPECT_EQ(Inventory().GetFullCharacterDictionary().at("Pim"), 3);
}

TEST_F(InventoryServiceTest, SortsItsSnorbels) {
    for (const auto& [name, size] : {std::pair{"Sudsy", CharacterSmall},
                                     {"Pim", CharacterLarge},
                                     {"Bloop", CharacterMedium},
                                     {"Pim", CharacterSmall}}) {
        // Moves the time on before each gift, so that no two copies are of the same age and
        // sorting by Newest has just one right answer.
        Clock::Advance(2);
        Give(name, 1, size);
    }
    const struct {
        SortingType type;
        bool descending;
        const char* order;
    } cases[] = {
        {SortingType::Name, false, "Bloop m,Pim s,Pim l,Sudsy s"},
        {SortingType::Name, true, "Sudsy s,Pim s,Pim l,Bloop m"},
        {SortingType::Newest, true, "Pim s,Bloop m,Pim l,Sudsy s"},
        {SortingType::Size, false, "Pim s,Sudsy s,Bloop m,Pim l"},
        {SortingType::Source, false, "Pim l,Bloop m,Pim s,Sudsy s"},
    };
    // The rows also fix the order of equals. Descending by name turns the names round but keeps
    // Pim's small one before the large one, equal sizes go by name, and copies of one source stay
    // in the order they came.
    for (const auto& c : cases) {
        Names cards;
        for (const InventoryCharacter& copy :
             Inventory().GetSortedInventoryCharacterList({c.type, c.descending}))
            cards.push_back(copy.CharacterName + " " +
                            PlacementTypeExtensions::ToCollectionCardId(copy.Size));
        EXPECT_EQ(TextUtility::Join(cards, ","), c.order);
    }
}

TEST_F(InventoryServiceTest, ASeasonSnorbelWithoutASeasonIsKeptAllTheSame) {
    Inventory().AddPurchasedSnorb("Stranger", CharacterSource::SeasonClaw, CharacterSmall, "", "", false,
                                  false);
    // Another computer with a later game may have brought one of a season that comes later.
    Restart([] { DeviceStore::SetText("PulledSeasonPrizes-99", "Newcomer_5_CharacterSmall"); });
    // Stranger was added without any known season and must still be found after the restart.
    EXPECT_EQ(Inventory().AllSeasonPrizeNames(), (Names{"Stranger", "Newcomer"}));
}

TEST_F(InventoryServiceTest, SpendsOnlyWhatThereIs) {
    InventoryService& inventory = Inventory();
    inventory.AddKeys(2);
    inventory.AddLastChanceCurrency(2);
    inventory.AddSeasonPassCurrency(2);
    inventory.AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 2);
    // The amounts build on one another. Asking for 3 of 2 must fail and take nothing, or paying 2
    // would fail next; after that nothing is left, so even 1 is refused.
    for (const auto& [amount, isPaid] : {std::pair{3, false}, {2, true}, {1, false}}) {
        EXPECT_EQ(inventory.SpendKeys(amount), isPaid);
        EXPECT_EQ(inventory.SpendLastChanceCurrency(amount), isPaid);
        EXPECT_EQ(inventory.SpendSeasonPassCurrency(amount), isPaid);
        EXPECT_EQ(inventory.SpendSeasonCurrency(amount, "", "", "", true), isPaid);
    }
    Restart();
    // Spending must have been saved too, or the restart would bring the old amounts back.
    EXPECT_EQ(Inventory().KeyCurrency() + Inventory().LastChanceCurrency() +
                  Inventory().SeasonPassCurrency() + Inventory().GetSeasonCurrency(),
              0);
}
