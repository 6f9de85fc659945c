/*
 * Declares the feed screen's swipe list, which plugs a PlayerFeedPostsProvider and a page size of
 * nine into the general list through its overrides. Callers set flags or clear the list from
 * outside, and the base class calls back when elements are created, swiped or fail to load.
 */
#pragma once
#include "app/Feed/PlayerFeedPostsProvider.h"
#include "app/Feed/Post/PlayerFeedPostElement.h"

namespace Snorb {

class ITutorials;

// The list of the feed screen. A player who lingers on the first post is shown how to swipe, a few times.
class PlayerFeedPostList : public SocialSwipeFeedList<PlayerFeedPostElement, FeedPost> {
    DESCRIBED(PlayerFeedPostList, Component)
public:
    static constexpr const char* TutorialShowCountKey = "PLAYER_FEED_SWIPE_TUTORIAL_SHOW_COUNT";
    static constexpr int PageSize = 9;

    void ClearPosts();
    void ToggleCharacterButtons(bool active);
    // Takes effect when elements are next created and lasts until ClearPosts sets it back to true;
    // ToggleCharacterButtons acts on the present elements at once.
    void SetInitialCharacterButtonState(bool active) { _characterButtonsActiveOnCreate = active; }
    // On the first post of the page that comes next.
    void ShowNewPostIndicator() { _showNewPostIndicatorPending = true; }
    void TriggerSwipeTutorial();
    static int TutorialShown();

protected:
    void OnCreated() override;
    void OnEnabled() override;

    ISocialSwipeFeedProvider<FeedPost>& GetProvider() override { return *_provider; }
    ISocialSwipeFeedInputListener* GetInputListener() override { return inputListener; }
    int ItemsInAPage() const override { return PageSize; }
    void OnElementsCreated() override;
    void OnSwiped() override;
    void OnDataError(const std::string& message) override;

private:
    Routine WaitForTutorial();

    Ref<SocialCanvasSwipeFeedInputListener> inputListener;
    Ref<SceneObject> _emptyNotice;
    std::string _tutorialId;
    // Compared with the kept count before a wait starts: at 4, counts 0 to 3 still start one.
    int _maxTutorialShowCount = 4;
    float _tutorialWaitTime = 15;

    DailyCoinsService* _dailyCoinsService = nullptr;
    ResourceService* _resourceService = nullptr;
    CuratedPostService* _curatedPostService = nullptr;
    ITutorials* _tutorials = nullptr;

    // Shared because a running fetch holds the provider too, and so can finish after the list is
    // gone.
    std::shared_ptr<PlayerFeedPostsProvider> _provider;
    RoutineHandle _tutorialWait;
    bool _characterButtonsActiveOnCreate = true, _showNewPostIndicatorPending = false;
};

}
