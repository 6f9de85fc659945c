#pragma once
#include "common/Posts/FeedPost.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Snorb {

class PostPicture;

enum class ProfileDialogContext { None = 0, MainMenu = 1, PlayerFeed = 2 };

// A post in small, with its likes, or the empty place for one. A press shows it large. Template: Feed/TopPost.
class TopPostPanel : public Component {
    DESCRIBED(TopPostPanel, Component)
public:
    // The posts with the most likes first, one to each panel. Answers them in that order, as many as are shown.
    static std::vector<FeedPost> Fill(const std::vector<Ref<TopPostPanel>>& panels,
                                      std::vector<FeedPost> posts, ProfileDialogContext context);

    void Setup(const FeedPost& post, ProfileDialogContext context);
    void Clear();
    bool OwnPost() const;
    void ViewPost();
    void ShowTopPostPopUpDialog();

private:
    Ref<PostPicture> _picture;
    Ref<Text> likesLabel;
    Ref<SceneObject> interactionsContainer, noPostContainer, viewPostButton;

    std::optional<FeedPost> _feedPost;
    ProfileDialogContext _profileDialogContext = ProfileDialogContext::None;
};

}
