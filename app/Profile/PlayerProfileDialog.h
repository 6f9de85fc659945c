#pragma once
#include "app/Feed/TopPosts/TopPostPanel.h"
#include "common/Dialogs/BasePopupDialogController.h"
#include "engine/Tasks/Task.h"

namespace Engine {
class Image;
}

namespace Snorb {

class CollectionScoreService;
class ProfileService;

// Anybody's posts with the most likes.
class PublicTopPostsContainer : public Component {
    DESCRIBED(PublicTopPostsContainer, Component)
public:
    Task<void> Setup(std::string userId);
    void ClearPanels() { SetupPanels({}); }
    void SetupPanels(std::vector<FeedPost> feedPosts);

private:
    std::vector<Ref<TopPostPanel>> _topPostPanels;
};

// What everybody may see of a player. It opens once the server has said who he is, unless the player looks at something
// else by then.
class PlayerProfileDialog : public BasePopupDialogController {
    DESCRIBED(PlayerProfileDialog, BasePopupDialogController)
public:
    using BasePopupDialogController::OpenDialog;
    Task<void> OpenDialog(std::string userId);

private:
    Ref<Image> _avatarImage;
    Ref<Text> _playerName, _squadPoints;             // the game's own account has no points,
    Ref<PublicTopPostsContainer> _topPostsContainer; // and no top posts
    ProfileService* _profileService = nullptr;
    CollectionScoreService* _collectionScoreService = nullptr;
};

}
