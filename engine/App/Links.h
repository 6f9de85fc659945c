#pragma once
#include "engine/App/Settings.h"
#include "engine/Core/Event.h"

namespace Engine {

// The pages of whoever publishes the game. A button whose link can't be opened is hidden.
struct LinkSettings {
    RECORD(LinkSettings)
    std::string privacyPolicy;
    std::string termsOfService;
    std::string support;
    std::string store; // where the game is rated and updated
};
extern SettingsSection<LinkSettings> linkSettings;

// Shows pages in the system's browser. Links may come from a server, so nothing but a plain http or https address
// is ever passed on, and no shell sees it.
class Links {
public:
    static bool CanOpen(std::string_view url);
    // False for a link that is refused. A run without a window starts no browser.
    static bool Open(const std::string& url);

    static Event<std::string>& Opened();
};

}
