/*
 * Moves a player's saved records between devices and merges them. Records are exported or written
 * by hand, loaded as if they came from the cloud, and then often read again after a restart, which
 * proves that they reached the device store and not just memory. Balances, claims, lists and
 * collections each follow rules of their own when a record comes in, and damaged data may cost no
 * more than itself. The last tests merge three states: the one both computers started from, and
 * what each has made of it.
 */
#include "common/Cloud/Receipt.h"
#include "common/Cloud/WireText.h"
#include "player/Collection/CharacterLists.h"
#include "player/Collection/CollectionScoreService.h"
#include "player/Save/SaveProgressionCommand.h"
#include "player/Save/SaveRecords.h"
#include "player/Seasons/SeasonProgressService.h"
#include "tests/common/Cloud/FakeCloud.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;

namespace {

using CloudSaveTest = PlayerFixture;

// Asks for the instance on each call, so it also works after a restart has made a new one.
void Load(const std::string& key, const std::string& json) {
    PKXProgressionHandler::Instance()->UpdateLocalSaveData(key, json, false);
}

}

TEST_F(CloudSaveTest, ANewDeviceGetsEverythingBackAndSendsNothingMeanwhile) {
    WinLevels(5);
    Player().UpdateBoost(2, 3, "");
    Player().SetRewardClaimed(Player().REWARD_ROAD_REWARDS_CLAIMED_NAME, "4");
    Inventory().PullAreaPrize(1);
    Inventory().PickAreaPrize();
    const std::string inMachine = Inventory().LatestPrizeName();
    Give("Zeppel");       // which lies in the area's machine, too
    Give("Sockrates", 2); // in one and the same second
    Give("Blotch", 1, PlacementType::CharacterLarge);
    Give("Wicket");
    Inventory().AddKeys(7);
    Inventory().AddSeasonCurrency(SeasonCurrencyType::SeasonToken, 9);
    Inventory().AddSticker("Acorn", "", "", "");
    Inventory().AddBackground("LilyPond", "", "", "");
    Inventory().PurchaseSeasonPassVip();
    Player().SetProfileAvatar("Sipsy");
    Player().SetInterstitialDisabledBecauseIAP(true);
    Player().SetInfiniteEndTime("INFINITE_BOOST_END_TIME1", 60, "", "");
    Service<WishlistService>().WishlistCharacter(*Resources().GetCharacter("Mammo"));
    Service<FavoriteService>().FavoriteCharacter(*Resources().GetCharacter("Pim"));
    const auto characters = Inventory().AllCharacters();
    // Taken before the store is emptied. These records are all that the new device gets.
    const std::vector<StorageObjectInfo> exported = Player().GetStorageObjectInfos(true, false);

    // Emptying the store within the restart makes it a new device, which the check for an empty
    // collection confirms before anything is loaded.
    Restart([] { DeviceStore::DeleteAll(); });
    FakeCloud& cloud = FakeCloud::Make();
    ASSERT_TRUE(Inventory().AllCharacters().empty());
    for (const StorageObjectInfo& object : exported) Load(object.Key, object.Data);
    // Loading changes a great deal, but none of it may be sent back while the rest is still coming
    // in.
    EXPECT_EQ(cloud.asked, "");

    // A second restart drops what is in memory, so the checks below read what loading has stored.
    Restart();
    EXPECT_EQ(Inventory().AllCharacters(), characters);
    EXPECT_EQ(Inventory().CurrentAreaPrizeCharacters().front(), inMachine);
    EXPECT_EQ(Player().GetNumGreenCash(), 50);
    EXPECT_EQ(Inventory().SpentStars(), 1);
    EXPECT_TRUE(Inventory().IsSeasonPassVipActive());
    EXPECT_TRUE(Inventory().OwnedBackgrounds().contains("LilyPond"));
    EXPECT_FALSE(Player().HasInfiniteTimeExpired("INFINITE_BOOST_END_TIME1"));
    EXPECT_EQ(Player().GetProfileStatData().AvatarName, "Sipsy");
    EXPECT_TRUE(Player().GetInterstitialDisabledBecauseIAP());
    EXPECT_TRUE(Service<FavoriteService>().IsCharacterFavorited("pim"));
    const std::vector<StorageObjectInfo> again = Player().GetStorageObjectInfos(true, false);
    ASSERT_EQ(again.size(), 8u);
    // Exporting again must give the same text, record by record, which also covers the values that
    // have no check of their own.
    for (size_t i = 0; i < again.size(); i++) EXPECT_EQ(again[i].Data, exported[i].Data);
}

TEST_F(CloudSaveTest, TheMainRecordReplacesBalancesAndMergesClaims) {
    Player().UpdatePowerup(1, 2, "");
    Player().SetRewardClaimed("RewardRoadRewardsClaimed", "x");
    Player().SetRewardClaimed("RewardRoadRewardsClaimed", "y");
    // What the record names replaces the balance, even with 0, while the powerups it doesn't name
    // keep their 2. Boosts are listed from the first on, so the 4 belongs to boost 2. Claims are
    // joined without duplicates: x,y and y,z make x,y,z.
    Load(
        "SaveGame",
        R"({ "NumOfCoins": 100, "Magnets": 0, "Boosts": [0, 4], "RewardRoadClaimedRewards": "y,z", "SeasonPassClaimedRewards": null })");
    EXPECT_EQ(Player().GetNumCoins(), 100);
    EXPECT_EQ(Player().GetNumMagnets(), 0);
    EXPECT_EQ(Player().GetPowerupCount(1), 2);
    EXPECT_EQ(Player().GetBoostCount(2), 4);
    EXPECT_EQ(DeviceStore::GetText("RewardRoadRewardsClaimed"), "x,y,z");
}

TEST_F(CloudSaveTest, WhatOnlyALaterGameKnowsOfThePlayerGoesAlong) {
    DeviceStore::SetInt("SHELLS", 1); // this computer's own
    Load("SaveGame", R"({ "FollowingValues": { "GEMS": 15, "REEF": "coral", "SHELLS": 2 } })");
    Restart();
    // The main record is the last in the list.
    const Json sent = Json::Parse(Player().GetStorageObjectInfos(true, false).back().Data);
    EXPECT_EQ(sent["FollowingValues"]["GEMS"], 15);
    EXPECT_EQ(sent["FollowingValues"]["REEF"], "coral");
    // A value that this device has under the same name is neither overwritten by the one that came
    // in nor sent out with the others.
    EXPECT_TRUE(sent["FollowingValues"]["SHELLS"].IsNull());
    EXPECT_EQ(DeviceStore::GetInt("SHELLS"), 1);
}

TEST_F(CloudSaveTest, OnlyASeasonThatHasFollowedMakesClaimsForgotten) {
    const auto run = [](int from, int to) {
        return SeasonRemoteConfig(SeasonType::GleeGang, Clock::UtcNow().AddDays(from),
                                  Clock::UtcNow().AddDays(to));
    };
    const Kept<SeasonRemoteConfig> own(SeasonProgressService::CurrentSeasonRunKey);
    // The player's own season runs from day -10 to day 20. One that began on day -40 is older, and
    // one that begins on day 20 hasn't started, so both leave the claims alone. One that began on
    // day -5 is later and already running, so the claims are dropped.
    for (const auto& [other, areKept] :
         {std::pair{run(-40, -10), true}, {run(20, 50), true}, {run(-5, 25), false}}) {
        // Set again on each round, since the record just loaded may have changed the season and
        // the claims.
        own.Set(run(-10, 20));
        Player().SetRewardClaimed(Player().SEASON_PASS_REWARDS_CLAIMED_NAME, "x");
        Json record = Json::Object(), values = Json::Object();
        values.Set(own.Key(), ToJson(other));
        record.Set("FollowingValues", values);
        Load("SaveGame", record.ToText());
        EXPECT_EQ(Player().HasRewardBeenClaimed(Player().SEASON_PASS_REWARDS_CLAIMED_NAME, "x"), areKept)
            << other.startTime;
    }
}

TEST_F(CloudSaveTest, ARestoredSeasonReplacesTheOneInMemory) {
    Give("Tullaby");
    Load("PullsProgression", R"({ "AreaPulls": null, "SeasonPulls": { "0": [
        { "CharacterName": "Dottie", "Size": 3, "EpochTimestamp": 5, "Valid": true } ] } })");
    // Had the old season stayed in memory, this save would write Tullaby back over what was
    // loaded.
    Inventory().AddKeys(1); // saves everything
    Restart();
    EXPECT_EQ(Inventory().GetSeasonPrizeNames(0), std::vector<std::string>{"Dottie"});
}

TEST_F(CloudSaveTest, WhatCantBeReadInACollectionCostsOnlyItself) {
    // A number in place of an entry and a size that doesn't exist are left out one by one, and the
    // entries around them stay. The record as it came is kept under a key of its own.
    Load("PullsProgression", R"({ "AreaPulls": [{ "CharacterName": "Pim", "Size": 2 }, 7,
        { "CharacterName": "Dottie", "Size": "Immense" }, { "CharacterName": "Mammo", "Size": 2 }] })");
    EXPECT_EQ(Inventory().AllCharactersNames(), (std::vector<std::string>{"Pim", "Mammo"}));
    EXPECT_TRUE(DeviceStore::Has("PullsProgression.damaged"));
    // A null isn't taken as zero: the coins stay at the 1000 that the player started with.
    Load("SaveGame", R"({ "NumOfCoins": null, "Match3LevelsCompleted": 3 })");
    EXPECT_EQ(Player().GetNumCoins(), 1000);
}

TEST_F(CloudSaveTest, ARecordThatCantBeReadChangesNothing) {
    Give("Pim");
    Service<WishlistService>().WishlistCharacter(*Resources().GetCharacter("Mammo"));
    const auto before = Player().GetStorageObjectInfos(true, false);
    for (const StorageObjectInfo& object : before) {
        LogCapture log;
        // The object is never closed, so not even the fields that could be read may be taken over.
        Load(object.Key, R"({ "NumOfCoins": 1, "KeyCurrency": 1, )");
        ASSERT_FALSE(log.Lines().empty()) << object.Key;
        EXPECT_TRUE(DeviceStore::Has(object.Key + ".damaged"));
        EXPECT_TRUE(
            log.Lines()[0].text.starts_with("Failed to load remote progression data for key " + object.Key));
    }
    const auto after = Player().GetStorageObjectInfos(true, false);
    for (size_t i = 0; i < after.size(); i++) EXPECT_EQ(after[i].Data, before[i].Data);
}

TEST_F(CloudSaveTest, EachListGoesOutWithTheOther) {
    Service<FavoriteService>().FavoriteCharacter(*Resources().GetCharacter("Pim"));
    // After the restart the favorites are in the store alone, and this test asks for the wishlist
    // service only. Saving the wishlist must still bring them along, as both share one record.
    Restart();
    FakeCloud& cloud = FakeCloud::Make();
    WishlistService& wishlist = Service<WishlistService>();
    DeviceStore::SetInt("NUM_WISHLIST_SLOTS", 1);
    for (const int slots : {5, 1}) Player().AddWishlistSlots(slots); // the first would reach the bound
    // One slot and one more make two. Mammo is refused the second time as a duplicate, and Bonsy
    // because Mammo and Rookle fill both slots.
    for (const auto& [name, isTaken] :
         {std::pair{"Mammo", true}, {"Mammo", false}, {"Rookle", true}, {"Bonsy", false}})
        EXPECT_EQ(wishlist.WishlistCharacter(*Resources().GetCharacter(name)), isTaken) << name;
    wishlist.RemoveCharacterFromWishlist("mammo");
    World::Step();
    ASSERT_EQ(cloud.saved.size(), 8u); // what one step has changed goes out in one request
    EXPECT_EQ(
        std::ranges::find(cloud.saved, "ListProgression", &StorageObjectInfo::Key)->Data,
        R"({"ProgressionDataID":"ListProgression","WishlistedCharacters":["Rookle"],"FavoritedCharacters":["Pim"]})");
}

TEST_F(CloudSaveTest, TheMainRecordIsBuiltAnewWheneverItIsAskedFor) {
    FakeCloud::Make();
    Player().SaveProgression();
    // The coins change after the save, and 1000 + 234 has to be in the record although no further
    // save is asked for.
    Player().AddCoins("", 234, "");
    EXPECT_NE(Player().GetStorageObjectInfos(true, false).back().Data.find("1234"), std::string::npos);
    EXPECT_NE(Player().GetSingleStorageObjectInfo("SaveGame", false)->Data.find("1234"), std::string::npos);
    // With false as the first argument there is one record more than the eight of the full export.
    EXPECT_EQ(Player().GetStorageObjectInfos(false, false).size(), 9u);
}

TEST_F(CloudSaveTest, ComparesWhatRecordsHoldNotHowTheyAreWritten) {
    // The stickers are compared as a set, so their order doesn't matter.
    EXPECT_TRUE(Player().CompareData("OwnedStickersProgression", R"({"OwnedStickers":["a","b"]})",
                                     R"({ "OwnedStickers": ["b", "a"] })"));
    EXPECT_FALSE(
        Player().CompareData("InventoryProgression", R"({"KeyCurrency":1})", R"({"KeyCurrency":2})"));
    EXPECT_FALSE(Player().CompareData("SaveGame", R"({"NumOfCoins":1})", R"({"NumOfCoins":2})"));
    // Text that can't be read counts as an empty record.
    EXPECT_TRUE(Player().CompareData("SaveGame", "{", "{}"));
}

TEST_F(CloudSaveTest, TheTopPostComesBackAndOnlyKeyedRecordsGoOut) {
    // The post is JSON kept as text inside the record, hence the escaped quotes. It is stored just
    // as it was, without them.
    Load("TopPostsProgression", R"({ "TopPosts": "{\"id\":1}" })");
    EXPECT_EQ(DeviceStore::GetText("CURRENT_TOP_POST"), R"({"id":1})");
    LogCapture log;
    // The plain base type has no key to be saved under, so the command logs that and goes on.
    SaveProgressionCommand().Execute(std::make_shared<ProgressionSaveData>());
    EXPECT_TRUE(log.Has("Progression type ProgressionSaveData is not supported."));
}

TEST_F(CloudSaveTest, TheTopPostHasNoMoreLikesThanTwoComputersHaveSeen) {
    const std::string key = "TopPostsProgression";
    const auto post = [&key](const char* id, int likes) {
        const std::string text = Format(R"({{"Id":"{0}","LikeCount":{1}}})", id, likes);
        return Records{{key, Wire::ObjectOf({{"TopPosts", text}}).ToText()}};
    };
    const Records seen = post("a", 5), newer = post("b", 9);
    // Both computers went from 2 likes to the same 5. Adding up what each has gained would give 8,
    // but likes are seen and not earned, so 5 stays. Where the posts differ, b with its 9 likes
    // wins on either side.
    for (const auto& [here, there] : {std::pair(&seen, &seen), {&seen, &newer}, {&newer, &seen}})
        EXPECT_EQ(Merge(key, post("a", 2), *here, *there).ToText(),
                  here == there ? seen.at(key) : newer.at(key));
}

TEST_F(CloudSaveTest, APaidGiftIsKnownToBothAndWhatTheyHavePaidApartStays) {
    const std::string_view lists[] = {Player().REWARD_ROAD_REWARDS_CLAIMED_NAME,
                                      Player().SEASON_PASS_REWARDS_CLAIMED_NAME};
    const auto give = [&lists](const char* gift, int coins) {
        // The receipt lives until the end of the call, so the coins and claims are booked while it
        // is held.
        const Receipt receipt(gift);
        Player().AddCoins("", coins, "");
        for (const auto list : lists) Player().SetRewardClaimed(list, gift);
    };
    for (int gift = 0; gift < 200; gift++) Receipt::Renew(ToText(gift)); // of the weeks before
    // The state that both computers start from. The 200 receipts already in it must not push out
    // the new ones.
    const Records before = SavedRecords();
    give("Cup", 200);
    give("Chest", 30);
    const Records there = SavedRecords();
    Restart([] { DeviceStore::DeleteAll(); });
    // The emptied device takes up the common state and so becomes the second computer, which knows
    // nothing of the Cup paid on the first.
    Load("SaveGame", before.at("SaveGame"));
    EXPECT_FALSE(Receipt::IsKnown("Cup"));
    give("Cup", 200);
    give("Bag", 4);
    // Stands for the moment both meet: what each has changed since the common state is put
    // together.
    Load("SaveGame", Merge("SaveGame", before, SavedRecords(), there).ToText());
    for (const char* gift : {"Cup", "Chest", "Bag"}) {
        EXPECT_TRUE(Receipt::IsKnown(gift)) << gift;
        for (const auto list : lists) EXPECT_TRUE(Player().HasRewardBeenClaimed(list, gift)) << list << gift;
    }
    // One computer gained 200 + 30 and the other 200 + 4, so 1434 is expected. The Cup was paid on
    // both before they met, and neither payment is taken back.
    EXPECT_EQ(Player().GetNumCoins(), 1000 + 200 + 30 + 200 + 4);
}

TEST_F(CloudSaveTest, WhoHasPlayedApartOnTwoComputersLosesNoLevelAndNoCoins) {
    const Records before = SavedRecords();
    for (int level = 0; level < 3; level++) PlayLevel();
    const Records there = SavedRecords();
    // Going back to the common state lets the same device play the part of the second computer.
    Load("SaveGame", before.at("SaveGame"));
    PlayLevel();
    const Records here = SavedRecords();
    // Merged both ways round, as the result may not depend on which computer does it.
    for (const auto& [first, second] : {std::pair{here, there}, {there, here}}) {
        Load("SaveGame", Merge("SaveGame", before, first, second).ToText());
        // Three levels on one computer and one on the other give 3 and not 4, because both began
        // at the same level. The coins of all four plays count, at 10 each.
        EXPECT_EQ(Player().Match3LevelsCompleted(), 3);
        EXPECT_EQ(Player().GetNumStars(), 3);
        EXPECT_EQ(Player().GetNumCoins(), 1000 + 4 * 10);
    }
}
