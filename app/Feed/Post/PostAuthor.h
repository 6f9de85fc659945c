#pragma once
#include "common/Hud/HUDView.h"
#include "engine/Tasks/Task.h"

// Who made a post. Name and picture come from the server later; an answer for an earlier post is dropped.

namespace Snorb {

class PlayerFeedUserNameText : public Component {
    DESCRIBED(PlayerFeedUserNameText, Component)
public:
    Task<void> InitializeUsername(Task<std::string> userNameTask, bool isCurrentUser);

private:
    Ref<Text> _userNameText;
    Ref<SceneObject> _userNameBacking; // marks the player's own name
};

// Opens the author's profile.
class PlayerFeedProfileButton : public ProfileHUDView {
    DESCRIBED(PlayerFeedProfileButton, ProfileHUDView)
public:
    Task<void> InitializeAvatar(Task<Ref<Sprite>> avatarSpriteTask, std::string userId);
    void SetProfileIcon() override;
    void OnButtonPress() override;

private:
    Ref<Sprite> _defaultAvatar, _avatarSprite;
    std::string _userId;
};

}
