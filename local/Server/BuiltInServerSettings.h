#pragma once
#include "engine/App/Settings.h"
#include "engine/Core/Object.h"
#include "local/Namespaces.h"

namespace Local {

// "local.server". All but the first four may be changed while the server runs.
struct BuiltInServerSettings {
    RECORD(BuiltInServerSettings)

    std::string file;  // in place of server.db in the profile; profiles that name the same one share a server
    uint16_t port = 0; // it also listens there, on 127.0.0.1
    std::string serverKey, httpKey; // for those who come that way; drawn at random where they are empty

    int tokenSeconds = 60;
    int refreshTokenSeconds = 30 * 24 * 3600;
    int delayMs = 25; // before each answer

    // Faults. They befall the requests whose address contains `only`.
    std::string only;
    bool offline = false;
    bool hangs = false;
    int loseRequests = 0; // so many are not carried out,
    int loseAnswers = 0;  // so many are, but not answered,
    int failAnswers = 0;  // and so many are, but answered with an error
};
extern SettingsSection<BuiltInServerSettings> builtInServerSettings;

}
