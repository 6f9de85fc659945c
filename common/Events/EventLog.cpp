/*
 * Passes event traces on to DebugLogger if there is one and drops them otherwise, and builds log
 * lines that start with the speaker in cyan.
 */
#include "common/Events/EventLog.h"

#include "common/Debug/DebugLogger.h"
#include "engine/Text/Format.h"

namespace Common {

void TraceEvents(std::string_view caller, std::string_view text) {
    if (DebugLogger::Instance() != nullptr)
        DebugLogger::UpdateDebugText(DebugLogger::DebugLogType::Events, DebugLogger::LogLevel::LOG, caller,
                                     text);
}

std::string EventLogLine(std::string_view speaker, std::string_view text) {
    return Format("<color=cyan>[{0}]</color> {1}", speaker, text);
}

}
