/*
 * Fills in the feed-specific parts of the swipe list: its provider, the notice for an empty feed,
 * the mark on a new post and the swipe tutorial. Wishes made before a page exists, such as the
 * mark or hidden character buttons, are kept as flags and carried out in OnElementsCreated. The
 * tutorial starts as a timed wait when the list is enabled empty, and a swipe stops it.
 */
#include "app/Feed/PlayerFeedPostList.h"

#include "app/Navigation/FeedDialogs.h"
#include "common/Popups/PopupManager.h"
#include "common/Values/Kept.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "player/Inventory/ResourceService.h"
#include "player/Missions/DailyCoinsService.h"
#include "player/Tutorials/ITutorials.h"

namespace Snorb {

void PlayerFeedPostList::OnCreated() {
    _provider = std::make_shared<PlayerFeedPostsProvider>(*_dailyCoinsService, *_resourceService,
                                                          *_curatedPostService, *_tutorials);
}

void PlayerFeedPostList::OnEnabled() {
    // Read before the base class runs, since that may begin to fill the list. A feed coming back
    // with its posts starts no tutorial wait.
    const bool isFresh = _elements.empty();
    SocialSwipeFeedList::OnEnabled();
    if (isFresh && TutorialShown() < _maxTutorialShowCount) _tutorialWait = StartRoutine(WaitForTutorial());
}

void PlayerFeedPostList::ClearPosts() {
    Clear();
    _showNewPostIndicatorPending = false;
    _emptyNotice->SetActive(false);
    // A tutorial may have switched these off.
    _characterButtonsActiveOnCreate = true;
    inputListener->SetEnabled(true);
}

void PlayerFeedPostList::ToggleCharacterButtons(bool active) {
    for (PlayerFeedPostElement* element : _elements) element->SetCharacterButtonsActive(active);
}

void PlayerFeedPostList::OnElementsCreated() {
    _emptyNotice->SetActive(_elements.empty());
    ToggleCharacterButtons(_characterButtonsActiveOnCreate);
    // The exchange uses up the request even when the page is empty, so the mark can't turn up on a
    // later, unrelated page.
    if (!std::exchange(_showNewPostIndicatorPending, false)) return;
    if (_elements.empty()) return Log::Error("Unable to show new post indicator, first post is null!");
    Log::Info("Showing new post indicator for first post...");
    _elements.front()->SetNewPostIndicatorActive(true);
}

void PlayerFeedPostList::OnSwiped() {
    ToggleCharacterButtons(true);
    // Whoever swipes has no need of the lesson, so a wait still running ends here.
    _tutorialWait.Stop();
}

void PlayerFeedPostList::OnDataError(const std::string& message) {
    Log::Error("Player feed data error: " + message);
    if (auto* dialogs = FeedDialogs::Instance()) dialogs->InstantiateFeedErrorDialog();
}

int PlayerFeedPostList::TutorialShown() {
    return Kept<int>(TutorialShowCountKey).Get();
}

Routine PlayerFeedPostList::WaitForTutorial() {
    // Checked before the wait, so a player busy with another tutorial neither waits nor uses up
    // one of the counted showings.
    if (_tutorials->IsPlayingTutorial())
        co_return Log::Info("Can't play tutorial since another tutorial is playing.");
    co_await Seconds(_tutorialWaitTime);
    TriggerSwipeTutorial();
    Kept<int>(TutorialShowCountKey).Add(1);
}

void PlayerFeedPostList::TriggerSwipeTutorial() {
    if (PopupManager::Instance()->IsPopupOpen()) return;
    Log::Info("Try to play tutorial " + _tutorialId + ".");
    _tutorials->PlayTutorial(_tutorialId);
    // The buttons go off only if the tutorial really began; OnSwiped or ClearPosts brings them
    // back.
    if (_tutorials->IsPlayingTutorial()) ToggleCharacterButtons(false);
}

DESCRIBE(PlayerFeedPostList) {
    Inject(&Self::_tutorials, &Self::_dailyCoinsService, &Self::_resourceService, &Self::_curatedPostService);
    Field<&Self::_scrollSpeed>("scrollSpeed");
    Field<&Self::_loadingIndicator>("loadingIndicator");
    Field<&Self::_content>("content");
    Field<&Self::_elementTemplate>();
    Field<&Self::inputListener>();
    Field<&Self::_emptyNotice>();
    Field<&Self::_tutorialId>();
    Field<&Self::_maxTutorialShowCount>();
    Field<&Self::_tutorialWaitTime>();
}

}
