#pragma once
#include "app/Feed/TopPosts/TopPostPanel.h"
#include "common/Menu/BasePageController.h"
#include "engine/Tasks/Task.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

class ITutorials;
class DailyCoinsService;

struct TopPostIDs {
    RECORD(TopPostIDs)
    std::string Id;
    int64_t LikeCount = 0;
};

// The player's own posts with the most likes. It remembers the best one, and congratulates when another overtakes it.
class TopPostsContainer : public Component {
    DESCRIBED(TopPostsContainer, Component)
public:
    static constexpr int FetchLimit = 10;

    // When the server does not answer, the panels stay as they are.
    Task<void> RefreshPosts();
    void SetupPanels(std::vector<FeedPost> posts);

private:
    void AddLatestOwnPost(std::vector<FeedPost>& posts);
    bool IsOnShow() const;
    void TryShowNewTopPostDialog(const FeedPost& post);
    static TopPostIDs CurrentTopPost();
    static void SaveCurrentTopPost(const FeedPost& post);

    std::vector<Ref<TopPostPanel>> topPostPanels;
    Ref<SceneObject> callToActionContainer;
    DailyCoinsService* _dailyCoinsService = nullptr;
    ITutorials* _tutorials = nullptr;
};

// The menu's page with those posts.
class TopPostsPageController : public BasePageController {
    DESCRIBED(TopPostsPageController, BasePageController)
public:
    void OnPageFocus() override;

private:
    Ref<TopPostsContainer> topPostsContainer;
    SignalBus* _signalBus = nullptr;
};

}
