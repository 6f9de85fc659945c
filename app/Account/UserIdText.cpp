#include "app/Account/UserIdText.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Text.h"

namespace Snorb {

Routine UserIdText::Write() {
    co_await Until([] {
        return CloudServiceHandler::Instance() != nullptr && CloudServiceHandler::Instance()->Initialized();
    });
    _userIdText->SetText((_showPrefix ? UserIdPrefix : "") + CloudServiceHandler::Instance()->GetUserId());
}

DESCRIBE(UserIdText) {
    Field("_userIdText", &Self::_userIdText);
    Field("_showPrefix", &Self::_showPrefix);
}

}
