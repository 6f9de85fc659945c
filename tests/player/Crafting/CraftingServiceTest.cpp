/*
 * Checks how owned Snorbs are crafted into larger sizes, what the badges count and in which order
 * the crafting machine moves. Crafting runs through the command with its callback, and results are
 * read after a restart, so they must have been saved. The machine itself is tested apart from the
 * inventory, by calling its steps directly.
 */
#include "player/Crafting/CraftingService.h"
#include "app/Crafting/CraftCharacterCommand.h"
#include "player/Collection/CollectionScoreService.h"
#include "tests/player/Save/PlayerFixture.h"

using namespace Snorb;
using enum PlacementType;

using CraftingServiceTest = PlayerFixture;

TEST_F(CraftingServiceTest, TwoCopiesBecomeOneOfTheNextSize) {
    const struct {
        const char* name;
        PlacementType owned;
        int copies;
        PlacementType asked, result; // None where it is refused
    } cases[] = {
        {"Pim", CharacterSmall, 3, CharacterSmall, CharacterMedium},
        {"Blotch", CharacterMedium, 2, CharacterMedium, CharacterLarge},
        {"Sudsy", CharacterLarge, 2, CharacterLarge, CharacterExtraLarge},
        {"Wicket", CharacterExtraLarge, 2, CharacterExtraLarge, None},
        {"Origor", CharacterSmall, 1, CharacterSmall, None},
        {"Sipsy", CharacterSmall, 2, None, None},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        Give(c.name, c.copies, c.owned);
        const int score = Service<CollectionScoreService>().CollectionScore();
        bool isDone = false;
        Container::App().Share<CraftCharacterCommand>()->Execute({Resources().GetCharacter(c.name), c.asked},
                                                                 [&isDone] { isDone = true; });
        Restart();
        EXPECT_EQ(isDone, c.result != None);
        EXPECT_EQ(Service<CollectionScoreService>().CollectionScore() > score, isDone);
        // isDone counts as 0 or 1 here: three small Pims leave 3 - 2 = 1, while a refusal leaves
        // all copies.
        EXPECT_EQ(Inventory().GetOwnedCharacterAmount(c.name, c.owned), c.copies - 2 * isDone);
        // After a refusal the result is None, and asking for that size is expected to give the
        // number of copies handed out above.
        EXPECT_EQ(Inventory().GetOwnedCharacterAmount(c.name, c.result), isDone ? 1 : c.copies);
        EXPECT_EQ(Service<CraftingService>().HasFirstTimeCraftRewardAvailable(c.name), !isDone);
    }
}

TEST_F(CraftingServiceTest, BadgesCountOnlyWhatCanBeCrafted) {
    Give("Pim", 6);
    Give("Pim", 3, CharacterMedium);
    Give("Pim", 3, CharacterExtraLarge);
    Give("Sipsy", 2);
    CraftingService& crafting = Service<CraftingService>();
    EXPECT_EQ(crafting.NewCharacterSizesToCraft(), 2);
    // The lower-case name must find "Pim" as well.
    EXPECT_EQ(crafting.CraftableCharacterSizeAmounts("pim"), 3);
    EXPECT_FALSE(crafting.CharacterCraftingAvailable());
    // Enough copies are there from the start; what is missing until now is the level.
    Player().SetMatch3LevelsCompleted(50);
    EXPECT_TRUE(crafting.CharacterCraftingAvailable());
}

TEST_F(CraftingServiceTest, TheMachineTakesOnlyTheStepThatIsDue) {
    using Self = CraftingService;
    const auto steps = {&Self::ReadyToCraft, &Self::StartToCraft, &Self::StartToCraftDone,
                        &Self::CraftingDone, &Self::SizeCrafted,  &Self::Done};
    CraftingService& crafting = Service<CraftingService>();
    // Before each due step the five others are called, and none may move the machine. The states
    // are expected to be numbered in the order of the steps, from 0 to 5, and Done leads to
    // Disabled, so a new round can begin.
    for (int state = 0; const auto due : steps) {
        for (const auto other : steps) {
            if (other != due) (crafting.*other)();
        }
        EXPECT_EQ(int(crafting.State()), state++);
        (crafting.*due)();
    }
    EXPECT_EQ(crafting.State(), CraftingMachineState::Disabled);
}
