/*
 * Takes the tagged lines of other classes to one logger component. ServerLog looks the logger up
 * on each call and drops the line if there is none; LogMessage then prints errors alone. Stored
 * lines take another way, to the log on the screen.
 */
#include "server_client/Handler/NakamaLogger.h"

#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace QuorNakama {

void NakamaLogger::OnCreated() {
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void NakamaLogger::LogMessage(std::string_view logCode, std::string_view message, MessageType messageType) {
    if (messageType == MessageType::ERROR) Log::Error(std::string(logCode).append(message));
}

void NakamaLogger::DoClearStoreMessages() {
    InGameDebugLogger* screen = InGameDebugLogger::Instance();
    // Without a screen the lines stay stored for a later call.
    if (screen == nullptr) return;
    for (const std::string& message : GetStoredMessages()) screen->PostMessage(message);
    ClearStoredMessages();
}

DESCRIBE(NakamaLogger) {}

void ServerLog::Write(std::string_view message, MessageType type) const {
    if (NakamaLogger* logger = NakamaLogger::Instance()) logger->LogMessage(logCode, message, type);
}

void ServerLog::Track(std::string_view message, const std::exception* error, MessageType severity,
                      const NakamaLogger::Details& details) const {
    NakamaLogger* logger = NakamaLogger::Instance();
    if (logger == nullptr) return;
    // A throwing tracker must not disturb the caller; if the first report throws, the second is
    // skipped.
    try {
        logger->LogToBugTracker(message, details);
        if (error != nullptr) logger->LogToBugTracker(*error, severity);
    } catch (const std::exception& failure) {
        Error(failure.what());
    }
}

}
