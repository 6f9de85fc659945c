#pragma once
#include "app/Navigation/FeatureLock.h"

namespace Engine {
class SignalBus;
}

namespace Snorb {

class ITutorials;
class DailyCoinsService;
struct MagnetsChangedArgs;
struct TopPostPageFocusedSignal;

// Leads into the feed, where Snorbels are hunted. Its bubble says that the player has a magnet for that.
class SnorbHuntButton : public Component {
    DESCRIBED(SnorbHuntButton, Component)
public:
    void EnterHunt();

protected:
    void OnStarted() override { ShowBubble(); }
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnPageFocused(const TopPostPageFocusedSignal&) { ShowBubble(); }
    void OnMagnetsChanged(const MagnetsChangedArgs&) { ShowBubble(); }
    void ShowBubble();

    Ref<SceneObject> magnetBubble;
    DailyCoinsService* _dailyCoinsService = nullptr;
    SignalBus* _signalBus = nullptr;
    ITutorials* _tutorials = nullptr;
};

// Says when the feed opens, or that the server is away.
class FeedLockText : public FeatureLockTextArea {
    DESCRIBED(FeedLockText, FeatureLockTextArea)
protected:
    void Refresh() override;
};

// Leads into the post editor.
class CreatePostButton : public FeatureLockButton {
    DESCRIBED(CreatePostButton, FeatureLockButton)
protected:
    void OnCreated() override;

private:
    void OpenEditor();

    DailyCoinsService* _dailyCoinsService = nullptr;
};

}
