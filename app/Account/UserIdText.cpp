#include "app/Account/UserIdText.h"

#include "common/Cloud/CloudServiceHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Text.h"

namespace Snorb {

// Without a connection it is that of the player whose things are here.
Routine UserIdText::Write() {
    co_await Until([] {
        return CloudServiceHandler::Instance() != nullptr && CloudServiceHandler::Instance()->Initialized();
    });
    const std::string id = CloudServiceHandler::Instance()->GetUserId();
    _userIdText->SetText((_showPrefix ? UserIdPrefix : "") + (id.empty() ? DeviceStore::Account() : id));
}

DESCRIBE(UserIdText) {
    Field<&Self::_userIdText>();
    Field<&Self::_showPrefix>();
}

}
