/*
 * Sends tagged lines to the engine's log by their level, and fills a text on the screen from the
 * logger's instance. Writing a line is static and needs no instance, while the view has to look
 * for one.
 */
#include "common/Debug/DebugLogger.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Text/Format.h"
#include "engine/UI/Text.h"

namespace Common {

void DebugLogger::OnCreated() {
    // One that doesn't get the slot destroys itself and returns before its owner is kept across
    // scenes.
    if (!_instance.Take(*this)) return Destroy();
    Owner().KeepAcrossScenes();
}

void DebugLogger::UpdateDebugText(DebugLogType, LogLevel level, std::string_view callerName,
                                  std::string_view text) {
    // The caller's name is wrapped in colour tags, which become part of the logged line.
    const std::string line = Format("<color=green>[{0}]</color> {1}", callerName, text);
    switch (level) {
    case LogLevel::LOG:
        return Log::Info(line);
    case LogLevel::WARNING:
        return Log::Warning(line);
    case LogLevel::ERROR:
        return Log::Error(line);
    }
}

void DebugLoggerView::PrintLog() {
    const DebugLogger* logger = DebugLogger::Instance();
    // Without an instance the view shows a hint instead of failing.
    _debugText->SetText(logger != nullptr ? logger->GetDebugStringsFormatted(_logType)
                                          : "The instance of DebugLogger you are trying to access is "
                                            "null!\nMaybe it was removed from ProgramStart?");
}

DESCRIBE(DebugLogger) {}

DESCRIBE(DebugLoggerView) {
    Field<&Self::_logType>();
    Field<&Self::_debugText>();
    Operation<&Self::PrintLog>();
}

}
