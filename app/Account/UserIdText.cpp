#include "app/Account/UserIdText.h"

#include "common/Events/Leaderboard/EventBoards.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

// Without a connection it is that of the player whose things are here.
Routine UserIdText::Write() {
    co_await Until([] { return !EventBoards::OwnId().empty(); });
    _userIdText->SetText((_showPrefix ? UserIdPrefix : "") + EventBoards::OwnId());
}

DESCRIBE(UserIdText) {
    Field<&Self::_userIdText>();
    Field<&Self::_showPrefix>();
}

}
