/*
 * Open checks a link, hands it to the browser on a desktop, and raises the event last, so
 * listeners hear only of links that got through.
 */
#include "engine/App/Links.h"

#include "engine/App/Device.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Net/Url.h"

#include <SDL.h>

namespace Engine {

DESCRIBE(LinkSettings) {
    Field<&Self::privacyPolicy>();
    Field<&Self::termsOfService>();
    Field<&Self::support>();
    Field<&Self::store>();
}
SETTINGS_SECTION(LinkSettings, linkSettings, "links");

namespace {

AppStatic<Event<std::string>> opened;

}

bool Links::CanOpen(std::string_view url) {
    return Url::IsHttp(url);
}

bool Links::Open(const std::string& url) {
    if (!CanOpen(url)) {
        Log::Warning("A link was not opened: it is no http or https address.");
        return false;
    }
    // Off the desktop the browser is never asked, so the link still counts as opened and the event
    // is raised.
    if (Device::IsOnDesktop() && SDL_OpenURL(url.c_str()) != 0) {
        Log::Warning("A link was not opened: there is no browser.");
        return false;
    }
    (*opened)(url);
    return true;
}

Event<std::string>& Links::Opened() {
    return *opened;
}

}
