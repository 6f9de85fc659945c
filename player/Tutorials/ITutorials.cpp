/*
 * Keeps one completion flag for each tutorial id.
 */
#include "player/Tutorials/ITutorials.h"

#include "common/Values/Kept.h"

namespace Snorb {

static const KeptEach<bool> IsCompleted{ITutorials::TUTORIAL_COMPLETED_PLAYER_PREFS_FORMAT,
                                        MergeRule::Higher};

bool ITutorials::IsTutorialComplete(std::string_view id) {
    // Presence decides, not the stored value, so SetTutorialComplete need only ever store true.
    return IsCompleted(id).Has();
}

void ITutorials::SetTutorialComplete(std::string_view id) {
    IsCompleted(id).Set(true);
}

}
