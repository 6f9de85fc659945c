/*
 * Shows the player's own profile in two places: one view follows ProfileService for name and
 * avatar while it is enabled, the other picks the icon in the top bar from a library. Where a
 * name, an avatar or a library entry is missing, what is already in place is left alone.
 */
#include "app/Profile/OwnProfileViews.h"

#include "app/Navigation/RewardRoadDialogs.h"
#include "common/Values/Lists.h"
#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "player/Profile/ProfileService.h"
#include "player/Save/PKXProgressionHandler.h"

namespace Snorb {

void ProfileUpdater::OnEnabled() {
    ProfileService::OnProfileChanged().Add(this, &ProfileUpdater::OnProfileChanged);
    // Catches up with changes made while it was disabled and not listening.
    UpdateProfile();
}

void ProfileUpdater::OnDisabled() {
    ProfileService::OnProfileChanged().Remove(this, &ProfileUpdater::OnProfileChanged);
}

void ProfileUpdater::UpdateProfile() {
    if (usernameText != nullptr && !ProfileService::OwnName().empty())
        usernameText->SetText(ProfileService::OwnName());
    if (_profileService->OwnAvatarName().empty()) return;
    if (const Ref<Sprite> avatar = _profileService->OwnAvatar()) avatarImage->SetSprite(avatar);
}

void PZQProfileHUDView::SetProfileIcon() {
    const AvatarType stored = ParseEnum<AvatarType>(PKXProgressionHandler::Instance()->GetProfileAvatar())
                                  .value_or(AvatarType::NONE);
    // The stored type is tried first. NONE is the fallback for a type without a library entry, and
    // it is also what text that does not parse becomes. If NONE has no entry either, the icon
    // stays.
    for (const AvatarType type : {stored, AvatarType::NONE}) {
        if (const auto* pair = FindBy(_avatarLibrary->AvatarLibrary, &ProfileAvatarSpritePair::Type, type))
            return ProfileHUDView::SetProfileIcon(pair->Icon, nullptr, nullptr);
    }
}

void PZQProfileHUDView::OnButtonPress() {
    if (auto* dialogs = RewardRoadDialogs::Instance()) dialogs->InstantiateRewardRoadDialog();
}

DESCRIBE(ProfileUpdater) {
    Inject(&Self::_profileService);
    Field<&Self::avatarImage>();
    Field<&Self::usernameText>();
}

DESCRIBE(ProfileAvatarLibraryDataAsset) {
    Field<&Self::AvatarLibrary>();
}

DESCRIBE(PZQProfileHUDView) {
    Field<&Self::_avatarLibrary>();
    Operation<&Self::OnButtonPress>();
}

}
