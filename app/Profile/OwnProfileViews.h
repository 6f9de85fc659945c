#pragma once
#include "app/Profile/ProfileAvatarSpritePair.h"
#include "common/Hud/HUDView.h"
#include "engine/Assets/Asset.h"

namespace Snorb {

struct ProfileChangedArgs;
class ProfileService;

// Shows the player's own name and avatar, and follows them. What he has none of stays as the template has it.
class ProfileUpdater : public Component {
    DESCRIBED(ProfileUpdater, Component)
public:
    void UpdateProfile();

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnProfileChanged(const ProfileChangedArgs&) { UpdateProfile(); }

    Ref<Image> avatarImage;
    Ref<Text> usernameText; // may be none
    ProfileService* _profileService = nullptr;
};

class ProfileAvatarLibraryDataAsset : public DataAsset {
    DESCRIBED(ProfileAvatarLibraryDataAsset, DataAsset)
public:
    std::vector<ProfileAvatarSpritePair> AvatarLibrary;
};

// The top bar's way to the reward road. Its library gives the picture of a player who has not chosen a Snorbel.
class PZQProfileHUDView : public ProfileHUDView {
    DESCRIBED(PZQProfileHUDView, ProfileHUDView)
public:
    void SetProfileIcon() override;
    void OnButtonPress() override;

protected:
    void OnCreated() override { SetProfileIcon(); }

private:
    Ref<ProfileAvatarLibraryDataAsset> _avatarLibrary;
};

}
