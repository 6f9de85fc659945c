/*
 * Holds the ways into the feed and the post editor, and the text shown while the feed is locked.
 * The hunt button works out its bubble anew at start, when the page gains focus and when the
 * number of magnets changes; both buttons report to DailyCoinsService before they open anything.
 */
#include "app/Feed/TopPosts/FeedEntryButtons.h"

#include "app/Feed/Editor/PostEditorCanvas.h"
#include "app/Feed/PlayerFeedCanvas.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Analytics/AnalyticsEventService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Save/PKXProgressionHandler.h"
#include "player/Signals/Signals.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

void SnorbHuntButton::OnEnabled() {
    _signalBus->On<TopPostPageFocusedSignal>().Add(this, &SnorbHuntButton::OnPageFocused);
    PKXProgressionHandler::OnMagnetAmountChanged().Add(this, &SnorbHuntButton::OnMagnetsChanged);
}

void SnorbHuntButton::OnDisabled() {
    // Takes back what OnEnabled added, with the same object and methods; a new subscription there
    // needs its pair here.
    _signalBus->On<TopPostPageFocusedSignal>().Remove(this, &SnorbHuntButton::OnPageFocused);
    PKXProgressionHandler::OnMagnetAmountChanged().Remove(this, &SnorbHuntButton::OnMagnetsChanged);
}

void SnorbHuntButton::EnterHunt() {
    _dailyCoinsService->EnterSnorbHunt();
    PlayerFeedCanvas::Find()->ShowFeed("characterHunt");
}

void SnorbHuntButton::ShowBubble() {
    // A magnet alone is not enough: during the feed tutorial the bubble stays hidden.
    magnetBubble->SetActive(PKXProgressionHandler::Instance()->GetNumMagnets() > 0 &&
                            _tutorials->CurrentTutorialId() != TutorialIDs::FeedId);
}

void CreatePostButton::OnCreated() {
    FeatureLockButton::OnCreated();
    allowed.Add(this, &CreatePostButton::OpenEditor);
}

void CreatePostButton::OpenEditor() {
    _dailyCoinsService->EnterSnorbHunt();
    PostEditorCanvas::Instance()->ShowPostEditor(false);
    AnalyticsEventService::SendFeedActionEvent("feedCreatePostStart", "myTopPosts");
}

void FeedLockText::Refresh() {
    FeatureLockTextArea::Refresh();
    const int levelsWon = PKXProgressionHandler::Instance()->Match3LevelsCompleted();
    // Runs after the base, whose result stands while the level is short: with an unlock level of
    // 20, 19 wins keep it and 20 bring the offline text.
    if (levelsWon >= _featureLockService.GetFeatureUnlockLevel(_featureId))
        _unlockText->SetText(LocalisedText("Feed/offline"));
}

DESCRIBE(FeedLockText) {}

DESCRIBE(SnorbHuntButton) {
    Inject(&Self::_tutorials, &Self::_dailyCoinsService, &Self::_signalBus);
    Field<&Self::magnetBubble>();
    Operation<&Self::EnterHunt>();
}

DESCRIBE(CreatePostButton) {
    Inject(&Self::_dailyCoinsService);
}

}
