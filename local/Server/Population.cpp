/*
 * Makes up the other players, their posts and their scores from the table "Server/Population".
 * Random draws are seeded with ids, names and other fixed texts, so the same question gets the
 * same answer in a later run; adding or reordering draws changes what comes out. Settle and Post
 * write players and posts to the database and skip what the realm's counters show as done for the
 * hour or day. Rivals stores nothing and works out its standings from the age it is given.
 */
#include "local/Server/Population.h"

#include "common/Values/Lists.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Random.h"
#include "engine/Text/Format.h"
#include "local/Server/PlayerCalls.h"

namespace Local::Population {

namespace {

constexpr int PostDays = 7;

// The upper bound is not drawn, so the index fits, but the list must have an entry.
template <class List>
const auto& Pick(const List& list, RandomSource& random) {
    return list[size_t(random.Range(0, int(list.size())))];
}

bool Happens(float chance, RandomSource& random) {
    return random.Range(0.0f, 1.0f) < chance;
}

// "Sky", "Ground" and "Hat" are roles that the theme fills; any other text is itself the sticker's
// id.
std::string StickerFor(const PostProp& prop, const PostTheme& theme, RandomSource& random) {
    if (prop.sticker == "Sky") return Pick(theme.sky, random);
    if (prop.sticker == "Ground") return Pick(theme.ground, random);
    return prop.sticker == "Hat" ? theme.hat : prop.sticker;
}

const PostArrangement& ArrangementFor(const PostTheme& theme, RandomSource& random) {
    constexpr int Liking = 3; // how much more often one is chosen that was made for the place
    std::vector<const PostArrangement*> lots;
    for (const PostArrangement& one : Table().arrangements) {
        // An arrangement without backgrounds gets one lot, one that names the theme's background
        // three, and one made for other places none. With two general ones and a fitting one, the
        // fitting one has 3 of 5 lots. At least one must suit each theme, or there is nothing to
        // pick from.
        const auto count =
            one.backgrounds.empty() ? 1 : Liking * std::ranges::count(one.backgrounds, theme.background);
        lots.insert(lots.end(), size_t(count), &one);
    }
    return *Pick(lots, random);
}

// Whoever stands closest is under it.
bool IsWorn(const PostProp& hat, const PostArrangement& arrangement, const PlacementData& picture) {
    // Compares the arrangement's own positions, before mirroring and shifting. The index found
    // serves for the characters as well, because Compose adds one for each place in the same
    // order; so they must all be set down before this is asked.
    const auto place = std::ranges::min_element(
        arrangement.places, {}, [&](const PostPlace& one) { return Distance(one.position, hat.position); });
    return Contains(Table().hatWearers, picture.Characters[size_t(place - arrangement.places.begin())].Id);
}

// A theme's Snorbels in one of the arrangements, set down by a hand that is not quite exact. Often the player's
// favourite is visiting.
PlacementData Compose(const MadeUpPlayer& player, const std::string& guest, RandomSource& random) {
    const PostTheme& theme = Pick(Table().themes, random);
    const PostArrangement& arrangement = ArrangementFor(theme, random);
    std::vector<std::string> cast = theme.cast;
    random.Shuffle(cast);
    if (Happens(0.3f, random) && std::ranges::count(cast, player.avatar) == 0) cast.back() = player.avatar;
    if (!guest.empty()) {
        // Removed first, so that the guest is in the cast just once, at its end.
        std::erase(cast, guest);
        cast.push_back(guest);
    }
    // Turns positions and angles alike, so that a mirrored picture keeps its shape.
    const float side = arrangement.mayBeMirrored && Happens(0.5f, random) ? -1 : 1;

    PlacementData picture;
    picture.SetBackground(theme.background);
    // What lies behind the Snorbels has the lowest orders.
    int behind = 0, order = int(std::ranges::count(arrangement.props, true, &PostProp::isBehind));
    for (const PostPlace& place : arrangement.places) {
        // The last of the cast moves to the front and the one before it is next: A, B, C are set
        // down as C, B, A and then C again. A twin does not turn the cast and so repeats the
        // character before it. Nothing turns while the picture is empty, which leaves the last,
        // such as the guest, to the first place.
        if (!picture.IsEmpty() && !place.isTwin) std::ranges::rotate(cast, cast.end() - 1);
        PlacedCharacter& character = picture.Characters.emplace_back();
        character.Id = cast.back();
        character.ExtraLarge = place.size == PlacementType::CharacterExtraLarge;
        // The type stops at large; what is larger is told by the flag alone.
        character.Type = std::min(place.size, PlacementType::CharacterLarge);
        character.Order = ++order;
        character.X = side * place.position.x + float(random.Range(-12, 13));
        character.Y = place.position.y + float(random.Range(-6, 7));
        // Adding 360 before the remainder keeps the angle from being negative: a mirrored 10 with
        // a draw of -1 gives -10 + 359 = 349.
        character.AngleZ = std::fmod(side * place.angle + float(360 + random.Range(-2, 3)), 360.0f);
    }
    // Drawn once for the whole picture, so either all hats that have a wearer are shown or none.
    const bool wearsHats = Happens(0.6f, random);
    for (const PostProp& prop : arrangement.props) {
        if (prop.sticker == "Hat" && !(wearsHats && IsWorn(prop, arrangement, picture))) continue;
        PlacedSticker& sticker = picture.Stickers.emplace_back();
        sticker.Id = StickerFor(prop, theme, random);
        // With two props behind and three places, the props get 1 and 2, the characters 3 to 5,
        // and the props in front go on from 6.
        sticker.Order = prop.isBehind ? ++behind : ++order;
        sticker.X = side * prop.position.x;
        sticker.Y = prop.position.y;
        sticker.AngleZ = std::fmod(side * prop.angle + 360, 360.0f);
        sticker.Scale = prop.scale;
    }
    return picture;
}

// What so many wins score where each counts the whole win streak. The rival comes with one like the player's. Now and
// then a level is lost, and the streak begins anew.
int64_t StreakScoreOf(int64_t wins, int64_t playersFirst, RandomSource random) {
    constexpr float ChanceToLose = 0.12f;
    constexpr int64_t LongestStreak = 100'000;
    // A first score of 11 means a streak of 10 before that win, so the rival starts with 6 to 12.
    // From 6, three wins without a loss score 7 + 8 + 9 = 24. The source is a copy, so the
    // caller's draws are not moved on.
    int64_t score = 0, streak = std::llround(random.Range(0.6f, 1.2f) *
                                             float(std::clamp<int64_t>(playersFirst - 1, 0, LongestStreak)));
    for (int64_t win = 0; win < wins; win++) {
        if (Happens(ChanceToLose, random)) streak = 0;
        score += ++streak;
    }
    return score;
}

// A rival plays on joining, and then in a few sittings a day, not all of which come about.
int64_t ScoreOf(const MadeUpPlayer& player, const CohortRules& rules, RandomSource& random, int64_t age) {
    constexpr int SittingsPerDay = 4;
    constexpr float Turnout = 0.75f;
    constexpr int64_t Gap = Realm::Day / SittingsPerDay;
    // Makes up for the sittings that are missed: a daily score of 30 at zeal 1 gives 30 / 4 / 0.75
    // = 10 a sitting, and three of four sittings make 30 again.
    const float usual = float(rules.dailyScore) * player.zeal / SittingsPerDay / Turnout;

    float score = 1 + usual * random.Range(0.1f, 0.4f);
    // There is one sitting in every six hours, at a drawn moment, and the first that is still to
    // come ends the loop. With the same seed a greater age repeats the same draws and adds to
    // them, so a rival's score does not fall as time passes.
    for (int64_t begin = 0; begin + random.Range(0, int(Gap)) <= age; begin += Gap) {
        if (Happens(Turnout, random)) score += usual * random.Range(0.5f, 1.5f);
    }
    return rules.entryScore + std::llround(score);
}

}

const PopulationTable& Table() {
    return static_cast<const PopulationTable&>(
        Assets::Require(PopulationTable::StaticType, "Server/Population"));
}

std::vector<const MadeUpPlayer*> Some(int count, std::string_view seed) {
    std::vector<const MadeUpPlayer*> players;
    for (const MadeUpPlayer& player : Table().players) players.push_back(&player);
    // Shuffling the whole list before cutting it means that a smaller count with the same seed
    // gets the first of the same players. A count beyond the table gives all of them.
    RandomSource(Realm::SeedOf(seed)).Shuffle(players);
    players.resize(std::min(players.size(), size_t(count)));
    return players;
}

void Settle(Realm& realm) {
    const int64_t hour = Realm::Now() / Realm::Hour;
    // The number of players is compared too, so that a table that has grown is settled without
    // waiting for the next hour.
    if (realm.Counter("settled") == hour && realm.Counter("settlers") == std::ssize(Table().players)) return;
    if (realm.Counter("founded") == 0) realm.SetCounter("founded", Realm::Now());
    for (const MadeUpPlayer& player : Table().players) {
        // Zeal 1 means having joined 90 days ago.
        const int64_t joined = Realm::Now() - std::llround(player.zeal * 90) * Realm::Day;
        // A player may have taken the name before the table had it; then the id serves as the username.
        for (const std::string& username : {player.name, player.Id()}) {
            realm.db.Run(
                "INSERT OR IGNORE INTO users (id, username, display_name, avatar_url, created, updated) "
                "VALUES (?, ?, ?, ?, ?5, ?5)",
                {player.Id(), username, player.name, player.avatar, joined});
        }
        PlayerCalls::PutProfile(realm.db, player.Id(), SquadPoints(realm, player));
    }
    // Set last, so that a failure above leaves the work to be done again at the next call.
    realm.SetCounter("settled", hour);
    realm.SetCounter("settlers", std::ssize(Table().players));
}

int64_t SquadPoints(Realm& realm, const MadeUpPlayer& player) {
    // Each has an hour of the day for collecting. As a collection fills, it grows ever more slowly.
    const int64_t habit = int64_t(Realm::SeedOf(player.name) % 24) * Realm::Hour;
    const int64_t age = std::max(Realm::Now() - realm.Counter("founded"), int64_t(0));
    // Whole days, so the points rise in one step a day, at an hour that differs by name: with a
    // habit of 20 hours the first step comes 4 hours after the founding.
    const auto days = double((age + habit) / Realm::Day);
    // After 10 days the power is about 7.1 and after 20 about 12.8, so the second ten days bring
    // less than the first.
    return std::llround(player.zeal *
                        (Table().firstSquadPoints + Table().dailySquadPoints * std::pow(days, 0.85)));
}

void Post(Realm& realm) {
    const int64_t today = Realm::Now() / Realm::Day;
    if (realm.Counter("posted") == today) return;
    // Some stand on a screen until long after their time, and are liked there.
    realm.db.Run("DELETE FROM posts WHERE category = 'made-up' AND expiry_seconds < ?",
                 {(Realm::Now() - PostDays * Realm::Day) / 1000});
    // Goes back over the past week to fill in days on which the game was not run. The ids come
    // from name and day, so posts that are already there stay as they are.
    for (int64_t day = today - PostDays; day <= today; day++) {
        for (const MadeUpPlayer& player : Table().players) {
            const std::string id = Realm::IdOf(Format("{0} on {1}", player.name, day));
            // Another seed than the bare id, with which AddPost composes the picture, so the two
            // sets of draws are not the same.
            RandomSource random(Realm::SeedOf("whether " + id));
            // The time may be later today, so whoever reads posts has to leave out those that are
            // still to come.
            if (Happens(0.3f + player.zeal / 2, random))
                AddPost(realm.db, player, id, day * Realm::Day + random.Range(0, int(Realm::Day)));
        }
        // A mission asks the player to find one of them, and nobody scrolls for ever.
        for (int64_t time = day * Realm::Day; time < (day + 1) * Realm::Day; time += 6 * Realm::Hour) {
            // Four times a day the regular is the guest of some player's picture, whatever the
            // draws above decide.
            const std::string id = Realm::IdOf(Format("{0} at {1}", Table().regular, time));
            AddPost(realm.db, *Some(1, id).front(), id, time, Table().regular);
        }
    }
    realm.SetCounter("posted", today);
}

void AddPost(Database& db, const MadeUpPlayer& player, const std::string& id, int64_t time,
             const std::string& guest) {
    // Picture and admirers follow from the id, so adding the same post again would make the same
    // row.
    RandomSource random(Realm::SeedOf(id));
    const PlacementData picture = Compose(player, guest, random);
    db.Run("INSERT OR IGNORE INTO posts VALUES (?, ?, 4, ?, ?, ?, ?, 'made-up')",
           {id, player.Id(), picture.ToJsonText(), time, (time + PostDays * Realm::Day) / 1000,
            AdmirersOf(picture, id)});
}

int AdmirersOf(const PlacementData& picture, std::string_view postId) {
    // Stickers beyond the fourth add nothing: six of them and a background make 4 + 3 = 7 before
    // the characters, which the draw below turns into 4 to 11. There can't be more admirers than
    // made-up players.
    float charm = float(std::min<size_t>(picture.Stickers.size(), 4)) + (picture.BackgroundId ? 3 : 0);
    for (const PlacedCharacter& character : picture.Characters)
        charm += 1.5f * float(character.Type) + (character.ExtraLarge ? 4 : 0);
    RandomSource random(Realm::SeedOf(postId));
    return int(std::clamp(charm * random.Range(0.6f, 1.6f), 0.0f, float(Table().players.size())));
}

std::vector<Standing> Rivals(const CohortRules& rules, const std::string& seed, int64_t age,
                             int64_t firstScore) {
    std::vector<Standing> rivals;
    // One place of the cohort is left for the player.
    for (const MadeUpPlayer* player : Some(rules.size - 1, seed)) {
        RandomSource random(Realm::SeedOf(seed + player->name));
        // Two in three are there before the player, the others come within the hour.
        const int64_t joined = random.Range(-2 * int(Realm::Hour), int(Realm::Hour));
        if (joined > age) continue;
        int64_t score = ScoreOf(*player, rules, random, age - joined);
        // The score so far then serves as the number of wins. The streaks get a source of their
        // own because ScoreOf takes more draws as the age grows, which would change the streaks
        // from one look to the next.
        if (rules.scoresStreaks)
            score = StreakScoreOf(score, firstScore,
                                  RandomSource(Realm::SeedOf("streak " + seed + player->name)));
        rivals.push_back({player->Id(), player->name, score});
    }
    return rivals;
}

}
