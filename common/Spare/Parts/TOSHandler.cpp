#include "common/Spare/Parts/TOSHandler.h"

#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/Store/DeviceStore.h"
#include "engine/UI/Canvas.h"

namespace Common {

static const ComputersOwn own{TOSHandler::ACCEPTED_TOS_KEY};

bool TOSHandler::RunTOSCheckpoint() {
    const bool mustAccept = DeviceStore::GetInt(ACCEPTED_TOS_KEY) != 1;
    GetComponent<Canvas>()->SetEnabled(mustAccept);
    return mustAccept;
}

void TOSHandler::AcceptTOS() {
    GetComponent<Canvas>()->SetEnabled(false);
    DeviceStore::SetInt(ACCEPTED_TOS_KEY, 1);
}

void TOSHandler::OpenTOSLink() {
    Links::Open(linkSettings->termsOfService);
}

void TOSHandler::OpenPPLink() {
    Links::Open(linkSettings->privacyPolicy);
}

DESCRIBE(TOSHandler) {
    Operation<&Self::AcceptTOS>();
    Operation<&Self::OpenTOSLink>();
    Operation<&Self::OpenPPLink>();
}

}
