#pragma once
#include "common/Posts/PlacementType.h"
#include "engine/Assets/Asset.h"
#include "engine/Core/Math.h"
#include "local/Namespaces.h"

namespace Local {

struct MadeUpPlayer {
    RECORD(MadeUpPlayer)

    std::string name;
    std::string avatar; // a Snorbel, who also turns up in many of the player's posts
    float zeal = 0;     // from 0 to 1: how much the player plays, collects and posts

    std::string Id() const;
};

// Snorbels who belong together, and where.
struct PostTheme {
    RECORD(PostTheme)

    std::string background;
    std::vector<std::string> cast;
    std::string hat; // stickers that suit the place
    std::vector<std::string> sky, ground;
};

struct PostPlace {
    RECORD(PostPlace)

    Vector2 position;
    PlacementType size = PlacementType::CharacterMedium;
    float angle = 0;
    bool isTwin = false; // the same Snorbel as in the place before
};

struct PostProp {
    RECORD(PostProp)
    std::string sticker; // its id, or "Hat", "Sky" or "Ground" for one of the theme's
    Vector2 position;
    float scale = 1, angle = 0;
    bool isBehind = false; // the Snorbels; else it lies in front of them
};

// A way to arrange a scene: its places, from the back to the front.
struct PostArrangement {
    RECORD(PostArrangement)

    std::string name;
    std::vector<PostPlace> places;
    std::vector<PostProp> props;
    bool mayBeMirrored = true;            // not with a sticker that points one way
    std::vector<std::string> backgrounds; // where it makes sense; anywhere without any
};

// For the boards of all players whose ids begin with the prefix.
struct BoardRules {
    RECORD(BoardRules)

    std::string prefix;
    float share = 1; // a made-up player's score, as a part of his squad points
};

// For the events' boards whose ids begin with the prefix.
struct CohortRules {
    RECORD(CohortRules)

    std::string prefix;
    int size = 0;
    int days = 0; // for which scores are taken
    // Of the week, from Monday 0:00 UTC, at which the event ends. 0 for one that lasts those days.
    int endHour = 0;
    int dailyScore = 0; // of a player of zeal 1
    int entryScore = 0; // that everybody has who gets on the board
    // Each win scores the whole win streak. dailyScore then counts wins, and the rivals come with streaks like the
    // player's.
    bool scoresStreaks = false;
};

// What the built-in server holds before any player has come: content/tables/Server/Population.json.
class PopulationTable : public DataAsset {
    DESCRIBED(PopulationTable, DataAsset)
public:
    // The first that fit, or none.
    const BoardRules* BoardOf(std::string_view id) const;
    const CohortRules* RulesOf(std::string_view id) const;

    std::vector<MadeUpPlayer> players;
    std::vector<PostTheme> themes;
    std::vector<std::string> hatWearers; // nobody else has a hat on
    std::vector<PostArrangement> arrangements;
    std::string regular; // a Snorbel who is in the feed several times a day
    std::vector<BoardRules> boards;
    int firstSquadPoints = 0, dailySquadPoints = 0; // of a player of zeal 1
    std::vector<CohortRules> cohorts;
    std::vector<std::pair<std::string, std::string>> massRewards; // key and value of a pending reward
};

}
