#include "local/Server/BuiltInServerSettings.h"

#include "engine/Core/Describe.h"

namespace Local {

SETTINGS_SECTION(BuiltInServerSettings, builtInServerSettings, "local.server");

DESCRIBE(BuiltInServerSettings) {
    Field("file", &Self::file);
    Field("port", &Self::port);
    Field("serverKey", &Self::serverKey);
    Field("httpKey", &Self::httpKey);
    Field("tokenSeconds", &Self::tokenSeconds);
    Field("refreshTokenSeconds", &Self::refreshTokenSeconds);
    Field("delayMs", &Self::delayMs);
    Field("only", &Self::only);
    Field("offline", &Self::offline);
    Field("hangs", &Self::hangs);
    Field("loseRequests", &Self::loseRequests);
    Field("loseAnswers", &Self::loseAnswers);
}

}
