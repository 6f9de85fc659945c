#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

class PlayerFeedPostList;
class TopPostsContainer;

// The feed screen, which lies over the main menu's pages. Template: Feed/Screen.
class PlayerFeedCanvas : public Component {
    DESCRIBED(PlayerFeedCanvas, Component)
public:
    // None outside the main menu.
    static PlayerFeedCanvas* Find();

    // The source is for analytics. A new post is the player's own, just shared.
    void ShowFeed(std::string_view source, bool newPost = false);
    // It forgets its posts, and begins with new ones the next time.
    void HideFeed();
    // It steps aside, and comes back as it was. One that was not open stays closed.
    void HideFeedWithoutUpdate();
    void ShowFeedWithoutUpdate();
    bool IsFeedVisible() const;

private:
    void SetShown(bool shown);

    Ref<SceneObject> playerFeedPage;
    Ref<PlayerFeedPostList> playerFeedPostList;
    Ref<TopPostsContainer> topPostsContainer;
    bool _isAside = false;
};

}
