#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Engine {
class Text;
}

// Small aids for developers. Those that would show something are switched off, so that scenes may hold them.

namespace Common {

struct DebugMode {
    static bool IsDebugMode() { return false; }
};

// Runs one action in the frame after its flag was set.
class DebugRunnable : public Component {
    DESCRIBED(DebugRunnable, Component)
public:
    void RequestRun() { _run = true; }

protected:
    virtual void Run() = 0;
    void OnFrame() override;

private:
    bool _run = false;
};

// A text that goes by itself after a while.
class DebugText : public Component {
    DESCRIBED(DebugText, Component)
public:
    static constexpr float SHOW_TIME = 3;

    static DebugText* Instance() { return _instance.Get(); }
    void Show(std::string_view text, float showTime = SHOW_TIME) {}
    void Hide();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<Text> _text;
    float _showTimeRemaining = 0;

    static inline InstanceSlot<DebugText> _instance;
};

// Keeps its object out of the player's sight.
class DebugButton : public Component {
    DESCRIBED(DebugButton, Component)
public:
    bool IsVisible() const { return false; }

protected:
    void OnFrame() override;

private:
    Ref<SceneObject> _button;
};

class DebugButtonsManager : public Component {
    DESCRIBED(DebugButtonsManager, Component)
public:
    static DebugButtonsManager* Instance() { return _instance.Get(); }

    bool ShowButtons = true;

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<DebugButtonsManager> _instance;
};

}
