/*
 * Prepares the rows of the background and sticker tables and answers from their text where an item
 * is to be had. OnLoaded checks the ids of a table, derives display name and picture from
 * SpritePath, and requires that a picture was found. The questions about a row then read its own
 * fields: Source decides the place and the season, SubSource the pass track or the currency. The
 * DESCRIBE blocks at the end tie the fields to the names they have in the data.
 */
#include "player/Collection/ItemData.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"

namespace Snorb {

namespace {

constexpr std::pair<std::string_view, SeasonPassRewardType> RewardTypes[] = {
    {"Season Pass", SeasonPassRewardType::Free},
    {"VIP Pass", SeasonPassRewardType::Vip},
    {"LB", SeasonPassRewardType::Leaderboard},
    {"Event Leaderboard", SeasonPassRewardType::EventLeaderboard},
    {"Event Milestone", SeasonPassRewardType::EventMilestone},
    {ItemData::PurchaseSourceTokens, SeasonPassRewardType::BuyTokens},
    {ItemData::PurchaseSourceVerozavoze, SeasonPassRewardType::BuyVerozavoze},
};

// Several texts lead to one season. A Source that is missing here gives SeasonType::None, so a new
// season name needs a row of its own.
constexpr std::pair<std::string_view, SeasonType> SeasonSources[] = {
    {"Season Meadow Glow", SeasonType::MeadowGlow},
    {"Season Snorbels Calm Tide", SeasonType::MeadowGlow},
    {"Season Snorb Calm Tide", SeasonType::MeadowGlow},
    {"Season Inkwell Sky", SeasonType::InkwellSky},
    {"Season Snorbels Starfield", SeasonType::InkwellSky},
    {"Season Snorb Starfield", SeasonType::InkwellSky},
    {"Season Glee Gang", SeasonType::GleeGang},
    {"Season Quiet Hours", SeasonType::QuietHours},
    {"Season Warm Nest", SeasonType::QuietHours},
    {"Season Moonrise Revels", SeasonType::MoonriseRevels},
    {"Season Snorbels Hauntfest", SeasonType::SnorbelsHauntfest},
};

// Rewards name an item as "Sticker-ID" and are told apart by the words in them.
constexpr const char* IdRule = "an id is unique and holds no \"-\" and no word that names a kind of reward";
constexpr const char* PictureRule = "there is no picture of that name";

// Ids are kept in lower case in taken, because look-ups by id ignore case: "sky" is refused after
// "Sky". An id that fails an earlier test never enters the set.
bool IsGoodId(const std::string& id, std::set<std::string>& taken) {
    for (const char* part : {"-", "Background", "Sticker", "Snorbels", "Chest"}) {
        if (ContainsIgnoreCase(id, part)) return false;
    }
    return !id.empty() && taken.insert(ToLower(id)).second;
}

}

// Makes one plain word of the name: " Cat's Big Hat " becomes "Cats_Big_Hat".
std::string ItemData::AnalyticsName() const {
    constexpr const char* Blanks = " \t\r\n";
    std::string name = Name;
    // With nothing but blanks, the search gives npos and this erases the whole name; below, npos +
    // 1 wraps to 0, which is still a valid position in the empty string.
    name.erase(0, name.find_first_not_of(Blanks));
    name.erase(name.find_last_not_of(Blanks) + 1);
    std::erase(name, '\'');
    std::ranges::replace(name, ' ', '_');
    return name;
}

// LevelUnlock is 0 by default, which keeps a row out even if its Source names an area.
bool ItemData::InAreaRewards() const {
    return Enabled && ContainsIgnoreCase(Source, "Area") && LevelUnlock >= 1;
}

bool ItemData::InSeasonRewards() const {
    return Enabled && Source.find("Season") != std::string::npos;
}

bool ItemData::InStore() const {
    return Enabled && EqualsIgnoreCase(Source, "UI");
}

bool ItemData::InRewardRoad() const {
    return Enabled && ContainsIgnoreCase(Source, "Reward Road");
}

// The first match wins: a Source with both "Area" and "Season" is an area reward from LevelUnlock
// 1 on, and a season item below that. A disabled row fails all four tests and gives All.
ItemSource ItemData::GetItemSource() const {
    if (InAreaRewards()) return ItemSource::AreaReward;
    if (InSeasonRewards()) return ItemSource::Season;
    if (InStore()) return ItemSource::Store;
    return InRewardRoad() ? ItemSource::RewardRoad : ItemSource::All;
}

// Needs the exact text, letter case included; an empty or unknown SubSource gives None.
SeasonPassRewardType ItemData::GetRewardType() const {
    for (const auto& [text, type] : RewardTypes) {
        if (text == SubSource) return type;
    }
    return SeasonPassRewardType::None;
}

// Does not ask for Enabled, so a disabled row still has its season.
SeasonType ItemData::GetSeasonType() const {
    for (const auto& [text, type] : SeasonSources) {
        if (text == Source) return type;
    }
    return SeasonType::None;
}

bool ItemData::PurchasableByTokens() const {
    return EqualsIgnoreCase(SubSource, PurchaseSourceTokens);
}

bool ItemData::PurchasableByVerozavoze() const {
    return EqualsIgnoreCase(SubSource, PurchaseSourceVerozavoze);
}

void BackgroundDataContainer::OnLoaded() {
    Require(!backgroundDataList.empty(), "backgroundDataList", "a post needs a background");
    std::set<std::string> ids;
    for (BackgroundData& row : backgroundDataList) {
        // Comes first because the same id then serves as translation key and as file name.
        Require(IsGoodId(row.SpritePath, ids), row.SpritePath, IdRule);
        row.DisplayName = LocalisedText("Decorations", row.SpritePath);
        // A picture that the row names itself is kept; otherwise the id leads to it.
        if (!row.backgroundSprite)
            row.backgroundSprite = Assets::Load<Sprite>("Posts/Backgrounds/" + row.SpritePath);
        Require(row.backgroundSprite != nullptr, row.SpritePath, PictureRule);
    }
}

// Works like the backgrounds, except that this table may be empty.
void StickerDataContainer::OnLoaded() {
    std::set<std::string> ids;
    for (StickerData& row : stickerDataList) {
        Require(IsGoodId(row.SpritePath, ids), row.SpritePath, IdRule);
        row.DisplayName = LocalisedText("Decorations", row.SpritePath);
        if (!row.stickerSprite) row.stickerSprite = Assets::Load<Sprite>("Posts/Stickers/" + row.SpritePath);
        Require(row.stickerSprite != nullptr, row.SpritePath, PictureRule);
    }
}

DESCRIBE(ItemData) {
    Field<&Self::Name>();
    Field<&Self::Source>();
    Field<&Self::SubSource>("Subsource");
    Field<&Self::RewardPoints>("Reward Points");
    Field<&Self::LevelUnlock>("Level Unlock");
    // The data calls this cost by another name than the field does; changing the text here would
    // cut the field off from its column.
    Field<&Self::SnorbbuckCost>("Verozavoze Cost");
    Field<&Self::TokenCost>("Token Cost");
    Field<&Self::Enabled>();
    Field<&Self::OldSpritePath>("Old Sprite Path");
    Field<&Self::SpritePath>("Sprite Path");
    // Filled in by OnLoaded from SpritePath.
    Field<&Self::DisplayName>().isHidden = true;
}

DESCRIBE(BackgroundData) {
    Field<&Self::backgroundSprite>();
}

DESCRIBE(StickerData) {
    Field<&Self::stickerSprite>();
}

DESCRIBE(BackgroundDataContainer) {
    Field<&Self::backgroundDataList>();
}

DESCRIBE(StickerDataContainer) {
    Field<&Self::stickerDataList>();
}

}
