/*
 * Decides which pools a Snorbel's row belongs to, and completes and checks the rows of a table
 * once it is loaded. The pool tests all come down to IsFrom, which compares the row's source text.
 * OnLoaded goes through the rows in order, checking each name before the default text and picture
 * are derived from it.
 */
#include "player/Collection/CharacterData.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"

namespace Snorb {

namespace {

// Each is compared whole, in any letter case, so every spelling that the tables use needs its own
// entry: "LB" does not match by way of "Leaderboard".
constexpr const char* ValidSeasonSources[] = {"Claw Machine", "Season Claw Machine", "VIP", "VIP Pass", "LB",
                                              "Leaderboard",  "Event Leaderboard"};

// One drawing serves all sizes, unless the row names others.
void FindPictures(CharacterData& row) {
    if (row.spritePath.empty()) row.spritePath = "Snorbels/" + row.name;
    if (!row.characterSprite) row.characterSprite = Assets::Load<Sprite>(row.spritePath);
    for (Ref<Sprite>* larger :
         {&row.characterSpriteMedium, &row.characterSpriteLarge, &row.characterSpriteExtraLarge}) {
        // This has to follow the loading of the base picture, or the larger sizes would be filled
        // with nothing.
        if (!*larger) *larger = row.characterSprite;
    }
}

}

bool CharacterData::IsFrom(std::string_view pool) const {
    // A disabled row is in no pool, since each pool test passes through here.
    return enabled && EqualsIgnoreCase(source, pool);
}

bool CharacterData::InSeasonPool() const {
    return std::ranges::any_of(ValidSeasonSources, [this](const char* pool) { return IsFrom(pool); });
}

bool CharacterData::InSeasonPoolWithId(std::string_view seasonId) const {
    return InSeasonPool() && EqualsIgnoreCase(season, seasonId);
}

void CharacterDataContainer::OnLoaded() {
    std::set<std::string> names;
    std::map<std::string, int> seasonWeights;
    for (CharacterData& row : characterDataList) {
        Require(!row.name.empty() && row.name.find_first_of("-_,") == std::string::npos, row.name,
                "a name holds no \"-\", \"_\" or \",\": ids of cards and stored prizes are split there");
        // Lower case makes "Bob" and "BOB" the same name, as the lists of Snorbels find names in
        // any letter case.
        Require(names.insert(ToLower(row.name)).second, row.name, "there are two of this name");
        Require(row.weight >= 0, row.name, "its weight is negative");
        // The first row of a season records its weight; for later rows emplace changes nothing and
        // yields that first one. If the first has 2 and the next has 3, the comparison is 3
        // against 2 and the check fails. Rows outside the season pool, disabled ones included, are
        // not compared.
        Require(
            !row.InSeasonPool() || seasonWeights.emplace(row.season, row.weight).first->second == row.weight,
            row.name, "a season's claw draws evenly, so its list of chances is true only with equal weights");
        if (row.bio.IsEmpty()) row.bio = LocalisedText("Snorbels", row.name);
        FindPictures(row);
        Require(row.characterSprite != nullptr, row.name, "there is no picture " + row.spritePath);
    }
}

DESCRIBE(CharacterData) {
    Field<&Self::season>("Season");
    Field<&Self::name>("Snorbel");
    Field<&Self::collectorNumber>("Collector #");
    Field<&Self::weight>("Weight");
    Field<&Self::source>("Source");
    Field<&Self::levelUnlock>("Level Unlock");
    Field<&Self::snorbbuckCost>("Snorbbuck Cost");
    Field<&Self::tokenCost>("Token Cost");
    Field<&Self::iapCost>("IAPCost");
    Field<&Self::keyCost>("Key Cost");
    Field<&Self::description>("Description");
    Field<&Self::bio>("Bio");
    Field<&Self::enabled>("Enabled");
    Field<&Self::spritePath>("Sprite Path");
    Field<&Self::characterSprite>();
    Field<&Self::characterSpriteMedium>();
    Field<&Self::characterSpriteLarge>();
    Field<&Self::characterSpriteExtraLarge>();
}

DESCRIBE(CharacterDataContainer) {
    Field<&Self::characterDataList>();
}

}
