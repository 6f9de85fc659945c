#include "app/Account/UserIdText.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

// Without a connection it is that of the player whose things are here.
Routine UserIdText::Write() {
    co_await Until([] { return !CloudServiceHandler::OwnId().empty(); });
    _userIdText->SetText((_showPrefix ? UserIdPrefix : "") + CloudServiceHandler::OwnId());
}

DESCRIBE(UserIdText) {
    Field<&Self::_userIdText>();
    Field<&Self::_showPrefix>();
}

}
