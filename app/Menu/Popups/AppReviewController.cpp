/*
 * Asks for a store review after a won level. OnCreated subscribes CheckReview to cleared levels,
 * CheckReview compares the progress with the remote minimum, and TryShowReviewPopup starts
 * RequestAndLaunch unless the review was seen or a flow is running. The routine waits for the
 * result dialog before it launches the store's window, and sets HasSeenReview only when that has
 * succeeded. InitializeAppReview turns a start without an instance into an error.
 */
#include "app/Menu/Popups/AppReviewController.h"

#include "app/Menu/Popups/ForcedPopupConfig.h"
#include "common/Values/Kept.h"
#include "engine/Core/Describe.h"
#include "engine/Platform/AdMediation.h"
#include "engine/Platform/ReviewService.h"
#include "match3/Dialogs/LevelCompleteDialog.h"
#include "match3/GameMode/GameModeMatch3.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

static const Kept<bool> HasSeenReview{AppReviewController::HAS_SEEN_REVIEW_PLAYERPREF_KEY,
                                      OfThisComputer}; // it is asked for once

void AppReviewController::OnCreated() {
    // A second copy ends here, before it is kept across scenes or subscribed. Otherwise one win
    // would ask twice.
    if (!_instance.TakeOrDestroy(*this)) return;
    Owner().KeepAcrossScenes();
    PKXProgressionHandler::OnLevelCleared().Add(this, &Self::CheckReview);
}

void AppReviewController::CheckReview() {
    // One above the completed count: with the default minimum of 30, 29 completed levels give 30
    // and pass, 28 do not.
    const int level = ProgressionHandler::Instance()->GetLevelsCompleted(PKXProgressionHandler::GameMode) + 1;
    const int minimum = ForcedPopupConfig::GetRemoteConfig()._ratingsPopupMinLevel;
    Log::Info(Format("ReviewController: Attempting to show review popup with level: {0}", level));
    if (level >= minimum) return TryShowReviewPopup(false);
    Log::Info("Did not show review popup. Review already shown");
    Log::Info(Format("ReviewController: Is review level: False Correct levels are: {0}", minimum));
}

void AppReviewController::TryShowReviewPopup(bool forceShowPopup) {
    // Force passes over the seen mark only. A running flow or a missing service still stops the
    // request.
    if (HasSeenReview.Get() && !forceShowPopup)
        return Log::Info("Attempt to show review, but Review already seen.");
    Log::Info("Requesting Android Review");
    if (_flow.IsRunning()) return Log::Error("Not ready to launch review flow!");
    ReviewService* reviewManager = GetComponent<ReviewService>();
    if (reviewManager == nullptr) return Log::Error("ReviewController: ReviewManager instance is null!");
    _flow = StartRoutine(RequestAndLaunch(*reviewManager));
}

static bool IsResultOpen() {
    const LevelCompleteDialog* result = LevelCompleteDialog::Instance();
    return result != nullptr && result->IsDialogShowing();
}

Routine AppReviewController::RequestAndLaunch(ReviewService& reviewManager) {
    Log::Info("Request Review Flow");
    const Task<ReviewErrorCode> request = reviewManager.RequestReviewFlow();
    // Leaving the match ends the wait, too, or a player who goes without seeing a result would
    // keep the flow running and block later requests.
    co_await Until([] { return IsResultOpen() || GameModeMatch3::Instance() == nullptr; });
    const bool followsResult = IsResultOpen();
    if (followsResult) co_await Seconds(1); // its star and coins are there
    ReviewErrorCode error = co_await request;
    // Who has left it by then, or watches a film, is asked after his next win.
    if (followsResult && (!IsResultOpen() || AdMediation::Instance()->IsPlaying())) co_return;
    if (error == ReviewErrorCode::NoError) {
        Log::Info("Launch Review Flow");
        error = co_await reviewManager.LaunchReviewFlow();
    }
    // The next won level tries again.
    if (error != ReviewErrorCode::NoError) co_return Log::Error(Format("ReviewController: {0}", error));
    // Each early exit above leaves the mark unset.
    HasSeenReview.Set(true);
}

Task<InitializationModule::Result> InitializeAppReview::InitializeInternal() {
    const Result made = co_await InitializationTemplate::InitializeInternal();
    // Only a result of Initialized is questioned. Others are passed on as they are.
    const bool isMissing = made == Result::Initialized && AppReviewController::Instance() == nullptr;
    co_return isMissing ? Result::Error : made;
}

DESCRIBE(AppReviewController) {}
DESCRIBE(InitializeAppReview) {}

}
