/*
 * Makes the advert and consent services reachable through static access: each enters itself when
 * it is created, and a later one takes the place of an earlier.
 */
#include "engine/Platform/AdMediation.h"

#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"

namespace Engine {

static AppStatic<Ref<AdMediation>> mediation;
static AppStatic<Ref<AdConsent>> consent;

AdMediation* AdMediation::Instance() {
    return *mediation;
}

void AdMediation::OnCreated() {
    *mediation = this;
    // The consent service makes no such request for its object.
    Owner().KeepAcrossScenes();
}

AdConsent* AdConsent::Instance() {
    return *consent;
}

void AdConsent::OnCreated() {
    *consent = this;
}

DESCRIBE(AdMediationSettings) {
    Field<&Self::appKey>();
    Field<&Self::enableAdapterDebug>();
    Field<&Self::enableIntegrationHelper>();
}

DESCRIBE(AdMediation) {}
DESCRIBE(AdConsent) {}

}
