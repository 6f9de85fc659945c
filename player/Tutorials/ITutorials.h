#pragma once
#include "common/Namespaces.h"

#include <string_view>

namespace Snorb {

// Those that the code names.
struct TutorialIDs {
    static constexpr const char* TutorialMissionsCompleteTutorialId = "TUTORIAL_DAILY_MISSIONS_COMPLETE";
    static constexpr const char* FirstMissionsCompleteTutorialId = "TUTORIAL_FIRST_MISSIONS_COMPLETE";
    static constexpr const char* NewMissionsUnlockedId = "TUTORIAL_NEW_MISSIONS_UNLOCKED";
    static constexpr const char* FeedId = "TUTORIAL_FEED_1";
    static constexpr const char* CraftingTutorialId = "TUTORIAL_SIZING_CREATE_MEDIUM_PIM";
};

// The main menu's tutorials, for all that they lead through. TutorialService plays them.
class ITutorials {
public:
    static constexpr const char* TUTORIAL_COMPLETED_PLAYER_PREFS_FORMAT = "TutorialCompleted_{0}";

    virtual ~ITutorials() = default;

    static bool IsTutorialComplete(std::string_view id);
    static void SetTutorialComplete(std::string_view id);
    // One whose canvas goes with its scene is over, and not complete.
    bool IsPlayingTutorial() const { return !CurrentTutorialId().empty(); }
    virtual std::string_view CurrentTutorialId() const = 0;
    virtual bool IsTutorialQueued() const = 0;
    // Whether the player has won few enough levels for it, even if he has seen it.
    virtual bool MayStillCome(std::string_view id) const = 0;

    // Now, whatever its conditions say; it is queued if its check fails.
    virtual void PlayTutorial(std::string_view id) = 0;
    // Ends the one that plays, for what it leads through has failed. It comes again in another run.
    virtual void AbandonTutorial() = 0;
};

}
