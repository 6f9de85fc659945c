#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Text;
}

namespace Common {

// Writes lines that are tagged with their caller. It keeps none of them, and works without an instance.
class DebugLogger : public Component {
    DESCRIBED(DebugLogger, Component)
public:
    enum class LogLevel { LOG, WARNING, ERROR };
    enum class DebugLogType { Generic, IAP, Events };

    static DebugLogger* Instance() { return _instance.Get(); }

    static void UpdateDebugText(DebugLogType logType, LogLevel level, std::string_view callerName,
                                std::string_view text);
    std::string GetDebugStringsFormatted(DebugLogType) const { return {}; }
    void ClearDebugText() {}

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<DebugLogger> _instance;
};

// Shows the logger's lines of one area.
class DebugLoggerView : public Component {
    DESCRIBED(DebugLoggerView, Component)
public:
    void PrintLog();

protected:
    void OnStarted() override { PrintLog(); }

private:
    DebugLogger::DebugLogType _logType = DebugLogger::DebugLogType::Generic;
    Ref<Text> _debugText;
};

}
