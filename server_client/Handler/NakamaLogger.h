#pragma once
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Debug/InGameDebugLogger.h"
#include "server_client/Namespaces.h"

namespace QuorNakama {

// The log of the game server's client and of the sign-in handlers. It prints errors only.
class NakamaLogger : public Component, public IInGameDebugLogPoster {
    DESCRIBED(NakamaLogger, Component)
public:
    using Details = std::vector<std::pair<std::string, std::string>>;

    static NakamaLogger* Instance() { return _instance.Get(); }

    void LogMessage(std::string_view logCode, std::string_view message, MessageType messageType) override;

    // Lines that wait for the log on the screen. This logger adds none.
    void AddStoredMessage(std::string message) override {}
    std::vector<std::string> GetStoredMessages() override { return _storedMessages; }
    void ClearStoredMessages() override { _storedMessages.clear(); }
    void DoClearStoreMessages();

    // For a subclass that has a bug tracker.
    virtual void LogToBugTracker(std::string_view message, const Details& metaData) {}
    virtual void LogToBugTracker(const std::exception& e, MessageType messageSeverity) {}

protected:
    void OnCreated() override;

    std::vector<std::string> _storedMessages;

private:
    static inline InstanceSlot<NakamaLogger> _instance;
};

// How one class writes to the logger: with its tag, and not at all while there is no logger.
struct ServerLog {
    const char* logCode;

    void Info(std::string_view message) const { Write(message, MessageType::NONE); }
    void Warning(std::string_view message) const { Write(message, MessageType::WARNING); }
    void Error(std::string_view message) const { Write(message, MessageType::ERROR); }
    void Write(std::string_view message, MessageType type) const;
    // To the bug tracker, whose own failure is only logged.
    void Track(std::string_view message, const std::exception* error = nullptr,
               MessageType severity = MessageType::ERROR, const NakamaLogger::Details& details = {}) const;
};

}
