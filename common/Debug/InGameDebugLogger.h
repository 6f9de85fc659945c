#pragma once
#include "common/Cloud/CloudServiceHandler.h"
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Canvas;
class ScrollView;
}

namespace Common {

// Whoever has messages for the log on the screen.
class IInGameDebugLogPoster {
public:
    virtual ~IInGameDebugLogPoster() = default;
    virtual void LogMessage(std::string_view logCode, std::string_view message, MessageType messageType) = 0;
    virtual void AddStoredMessage(std::string message) = 0;
    virtual std::vector<std::string> GetStoredMessages() = 0;
    virtual void ClearStoredMessages() = 0;
};

// A list of the latest messages on the screen, numbered through the whole run.
class InGameDebugLogger : public Component {
    DESCRIBED(InGameDebugLogger, Component)
public:
    static constexpr size_t MessageLimit = 30;

    static InGameDebugLogger* Instance() { return _instance.Get(); }
    virtual void PostMessage(std::string_view message);

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    Ref<ScrollView> _loggerScrollRect;
    Ref<SceneObject> _lineTemplate;

    static inline InstanceSlot<InGameDebugLogger> _instance;
    static inline AppStatic<int> _numerification{[] { return 1; }};
};

// A dialog of messages that is switched off in every build: it destroys its object when it is created.
class VandroDebugPrintDialog : public Component {
    DESCRIBED(VandroDebugPrintDialog, Component)
public:
    void Show();
    void Hide();
    void Toggle();
    void Clear();
    void PostMessage(std::string_view) {}
    void LogMessage(std::string_view, MessageType) {}

protected:
    void OnCreated() override { Owner().Destroy(); }

private:
    Ref<Canvas> _canvas;
    Ref<SceneObject> _contentTrans;
};

}
