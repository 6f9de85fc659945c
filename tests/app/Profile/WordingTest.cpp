/*
 * Runs names through the two word filters, which judge differently, and checks the service that
 * answers such questions later through callbacks. The remaining tests look at the word lists
 * themselves: how spellings are multiplied by swapped characters, and which entry is refused on
 * loading.
 */
#include "app/Profile/Wording/BadWordFilterService.h"
#include "app/Profile/Wording/BadWordManager.h"
#include "app/Profile/Wording/BlockedWordsData.h"
#include "app/Profile/Wording/ProfanityValidator.h"
#include "engine/Assets/ContentError.h"
#include "tests/player/Save/PlayerFixture.h"

namespace Snorb {

using Wording = PlayerFixture;

TEST_F(Wording, TheFiltersStopBadNamesAndLetHarmlessOnesThrough) {
    // The two columns differ in both directions. The plain filter also objects to harmless names
    // such as "Smash It", which holds a bad word once the space is dropped; the thorough one lets
    // it pass, but catches "BigAss99" and digits used as letters.
    const struct {
        const char* name;
        bool plain, thorough;
    } cases[] = {{"", false, false},
                 {"Cassandra", false, false},
                 {"Essex Peacock", false, false},
                 {"Grape88", false, false},
                 {"DJ Izzy", false, false},
                 {"Craghead", false, false},
                 {"SHIT", true, true},
                 {"s h i t", true, true},
                 {"big ass", true, true},
                 {"big ass!", false, true},
                 {"BigAss99", false, true},
                 {"5h1t_happens", false, true},
                 {"Scunthorpe", true, false},
                 {"Yoshitaka", true, false},
                 {"Nightwatch", true, false},
                 {"Smash It", true, false},
                 {"Open Issue", true, false},
                 {"hotwater", true, false},
                 {"xXshitXx", true, true},
                 {"Motherfucker", true, true},
                 {"fu ck", true, true},
                 {"Snorbels Match", true, true}};
    const auto& manager =
        *Assets::Template<BadWordManager>(BadWordFilterService::BAD_WORD_MANAGER_RESOURCES_PATH);
    for (const auto& [name, plain, thorough] : cases) {
        EXPECT_EQ(ProfanityValidator::Instance()->HasProfanity(name), plain) << name;
        EXPECT_EQ(manager.Contains(name), thorough) << name;
    }
    // The game's own characters must pass the thorough filter.
    for (const CharacterResource* snorbel : Resources().GetCharacters(CharacterSource::All))
        EXPECT_FALSE(manager.Contains(snorbel->Name)) << snorbel->Name;
}

TEST_F(Wording, OneAnswerServesAllWhoAskedForThatTextTheLatestFirst) {
    std::string heard;
    for (const auto& [text, who] : {std::pair{"crap", "a"}, {"Pim", "b"}, {"crap", "c"}}) {
        // The callback runs in a later step, when this loop is over. It therefore keeps its own
        // copy of who, while heard lives on in the test.
        Service<IProfanityFilterService>().ContainsBadWord(
            text, [&heard, who = who](const std::string&, bool isBad) {
                heard += who + std::string(isBad ? "!" : ".");
            });
    }
    // Nothing may be answered within the call itself.
    EXPECT_EQ(heard, "");
    World::Step();
    World::Step();
    // One check of "crap" answers c and then a, the latest first; b asked about another text and
    // comes after them.
    EXPECT_EQ(heard, "c!a!b.");
}

TEST_F(Wording, VariationsHoldEverySwap) {
    BlockedWordsData data;
    data.SwappableCharacters = {{"a", {"4", "@"}}, {"o", {"0"}}};
    // In "ab" the a becomes 4 or @, while b has no swap. Each swapped form is expected twice, and
    // the word itself stands first.
    EXPECT_EQ(data.GetWordsWithVariations({"ab", "o"}),
              (BlockedWordsData::Words{"ab", "4b", "4b", "@b", "@b", "o", "0", "0"}));
}

TEST_F(Wording, AnEmptyBlockedWordIsAMistake) {
    // An empty word is contained in any text, so a filter with such an entry would object to all
    // names. Loading has to fail instead.
    Assets::AddFile("tables/Words.json", R"({ "HardWords": [""] })");
    EXPECT_THROW(Assets::Require(BlockedWordsData::StaticType, "Words"), ContentError);
}

}
