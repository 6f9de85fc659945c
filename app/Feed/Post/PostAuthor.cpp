#include "app/Feed/Post/PostAuthor.h"

#include "app/Navigation/FeedDialogs.h"
#include "engine/Core/Describe.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Compare.h"
#include "engine/UI/Question.h"
#include "engine/UI/Text.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

Task<void> PlayerFeedUserNameText::InitializeUsername(Task<std::string> userNameTask, bool isCurrentUser) {
    // Made before the early return, so that the player's own name also ends the earlier question;
    // otherwise a name still awaited for the previous post could overwrite it.
    const Question asked(*this);
    _userNameBacking->SetActive(isCurrentUser);
    if (isCurrentUser) co_return _userNameText->SetText(LocalisedText("Feed", "you"));
    _userNameText->SetText("");
    const std::string name = co_await userNameTask;
    if (!asked.IsOver()) _userNameText->SetText(name);
}

Task<void> PlayerFeedProfileButton::InitializeAvatar(Task<Ref<Sprite>> avatarSpriteTask, std::string userId) {
    const Question asked(*this);
    _userId = userId;
    _avatarSprite = nullptr;
    SetProfileIcon();
    const Ref<Sprite> avatar = co_await avatarSpriteTask;
    if (asked.IsOver()) co_return;
    _avatarSprite = avatar;
    SetProfileIcon();
}

void PlayerFeedProfileButton::SetProfileIcon() {
    // Both a picture that has not arrived yet and an answer of null end up as the default one.
    ProfileHUDView::SetProfileIcon(_avatarSprite != nullptr ? _avatarSprite : _defaultAvatar, nullptr,
                                   nullptr);
}

void PlayerFeedProfileButton::OnButtonPress() {
    auto* dialogs = FeedDialogs::Instance();
    if (dialogs == nullptr) return;
    if (EqualsIgnoreCase(_userId, SnorbUser::DefaultCuratedPostUsername))
        return dialogs->InstantiateOfficialProfileDialog(SnorbUser::DefaultCuratedPostUsername);
    dialogs->InstantiatePlayerProfileDialog(_userId);
}

DESCRIBE(PlayerFeedUserNameText) {
    Field<&Self::_userNameText>();
    Field<&Self::_userNameBacking>();
}

DESCRIBE(PlayerFeedProfileButton) {
    Field<&Self::_defaultAvatar>();
    Operation<&Self::OnButtonPress>();
}

}
