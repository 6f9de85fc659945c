#include "player/Tutorials/ITutorials.h"

#include "common/Cloud/FollowsPlayer.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Text/Format.h"

namespace Snorb {

static const FollowsPlayer lessons{MergeRule::Higher, {"TutorialCompleted_*"}};

bool ITutorials::IsTutorialComplete(std::string_view id) {
    return DeviceStore::Has(Format(TUTORIAL_COMPLETED_PLAYER_PREFS_FORMAT, id));
}

void ITutorials::SetTutorialComplete(std::string_view id) {
    DeviceStore::SetInt(Format(TUTORIAL_COMPLETED_PLAYER_PREFS_FORMAT, id), 1);
}

}
