#pragma once
#include "common/Namespaces.h"
#include "engine/Time/DateTime.h"

#include <string_view>
#include <vector>

namespace Snorb {

// The states in which damage finds a player. No one profile can be in all of them.
enum class Stage {
    Settled,    // has something of everything: a season, events, missions, a post, a purchase
    Bonus,      // has won the first bonus level, and not opened its chest
    Learning,   // among tutorials and the first missions
    Hunting,    // left in the middle of a magnet's pull; has wishes, the pass and a place in the streak cup
    Collecting, // left in the middle of a magnet's pull in the season; has crafted, a sticker and a top post
    Endless,    // left in the middle of a pull of the Plusk mode; is signed in, and in the rarer events
};

struct StagePlan {
    DateTime begin, today; // of the past, and of the damage
    const char* past;      // a journey
    // What an earlier stage has, too, is damaged again only where its name fits one of these.
    std::vector<std::string_view> again;
    const char* afterStart = ""; // a journey that brings back what a run forgets

    static const StagePlan& Of(Stage stage);
};

}
