#pragma once
#include "common/Events/EventTypes.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Canvas;
}

namespace Common {

// Reward icons in lines, with a plus between two.
struct RewardLines {
    RECORD(RewardLines)
    Ref<SceneObject> parent, lineTemplate, plusSymbolTemplate;
    Vector2 gridItemSize{100, 100};
    int maxRewardsPerLine = 3;

    // In place of those before.
    void Fill(const EventRewardList& rewards) const;
};

// The bubble that tells what a chest holds. It draws above the canvas that its chest lies on.
class EventRewardIconDescription : public Component {
    DESCRIBED(EventRewardIconDescription, Component)

public:
    // Where its pointer is.
    enum class CornerAnchor { NONE, BOT_CENTER, BOT_LEFT, BOT_RIGHT, TOP_CENTER, TOP_LEFT, TOP_RIGHT };

    struct CornerAnchorObjectPair {
        RECORD(CornerAnchorObjectPair)
        EventRewardIconDescription::CornerAnchor CornerAnchor =
            EventRewardIconDescription::CornerAnchor::NONE;
        Ref<SceneObject> Visual;
    };
    struct CornerAnchorAnchoredPositionPair {
        RECORD(CornerAnchorAnchoredPositionPair)
        EventRewardIconDescription::CornerAnchor CornerAnchor =
            EventRewardIconDescription::CornerAnchor::NONE;
        Vector2 AnchoredPosition;
    };

    bool StepComplete = false; // for the screens that use it

    // Without a canvas it is the nearest above.
    void SetUp(const EventRewardList& rewards, Canvas* parentCanvas, CornerAnchor defaultAnchor);
    void Show(CornerAnchor cornerAnchor = CornerAnchor::NONE);
    void Hide() { Owner().SetActive(false); }
    void OnToggle();
    // Takes the toggling over.
    void SetOnToggleListener(std::function<void(EventRewardIconDescription&)> action) {
        _onToggleAction = std::move(action);
    }

private:
    Ref<Canvas> _canvas;
    RewardLines _lines;
    Ref<SceneObject> _displayPanelTranform;
    float _xAbsPosIfOnlyOneItem = 0;
    std::vector<CornerAnchorObjectPair> _anchorVisuals;
    std::vector<CornerAnchorAnchoredPositionPair> _anchorPositions;

    size_t _totalItemCount = 0;
    CornerAnchor _defaultAnchor = CornerAnchor::NONE;
    std::function<void(EventRewardIconDescription&)> _onToggleAction;
};

struct EventRewardIconDescriptionButtonPair {
    RECORD(EventRewardIconDescriptionButtonPair)
    Ref<EventRewardIconDescription> DescriptionPanel;
    Ref<Button> DescriptionToggleButton;
};

// Keeps at most one of a dialog's bubbles open. A member of that dialog.
class EventRewardIconDescriptionManager : public Object {
public:
    static constexpr const char *CLICK_SFX = "button_click", *BACK_SFX = "button_click_back";

    void Init(std::function<void()> onOpenAction) { _onOpenAction = std::move(onOpenAction); }
    void Reset();
    void RegisterIconDescription(EventRewardIconDescription& panel);
    void ToggleDescriptionPanel(EventRewardIconDescription& targetDescription);
    EventRewardIconDescription* ActiveDescription() const { return _activeDescription; }
    bool HasActiveDescriptions() const { return _activeDescription != nullptr; }
    void HideActive();

private:
    Ref<EventRewardIconDescription> _activeDescription;
    std::function<void()> _onOpenAction;
};

}
