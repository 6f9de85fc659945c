/*
 * Puts the terms of service before the player until they are accepted. The checkpoint and the
 * accept operation share one kept flag, so a yes given once lets later checkpoints pass without
 * the screen.
 */
#include "common/Spare/Parts/TOSHandler.h"

#include "common/Values/Kept.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/UI/Canvas.h"

namespace Common {

static const Kept<bool> IsAccepted{TOSHandler::ACCEPTED_TOS_KEY, OfThisComputer};

bool TOSHandler::RunTOSCheckpoint() {
    const bool mustAccept = !IsAccepted.Get();
    // Set in both cases, so a canvas that content left on goes away for a player who has already
    // accepted.
    GetComponent<Canvas>()->SetEnabled(mustAccept);
    return mustAccept;
}

void TOSHandler::AcceptTOS() {
    GetComponent<Canvas>()->SetEnabled(false);
    IsAccepted.Set(true);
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
