/*
 * Writes the player's id into a text once the profile service has one, since the id can still be
 * empty when the component starts.
 */
#include "app/Account/UserIdText.h"

#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"
#include "player/Profile/ProfileService.h"

namespace Snorb {

Routine UserIdText::Write() {
    co_await Until([] { return !ProfileService::OwnPlayerId().empty(); });
    _userIdText->SetText((_showPrefix ? UserIdPrefix : "") + ProfileService::OwnPlayerId());
}

DESCRIBE(UserIdText) {
    Field<&Self::_userIdText>();
    Field<&Self::_showPrefix>();
}

}
