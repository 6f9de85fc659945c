/*
 * Fills a bubble with reward icons, places it by the corner its pointer sits at, and closes one
 * bubble when another opens. SetUp has to come before Show, which relies on the reward count and
 * default corner stored there. A tap reaches OnToggle, which flips the bubble itself or, once a
 * manager has registered it, leaves the decision to that manager.
 */
#include "common/Events/Rewards/EventRewardIconDescription.h"

#include "common/Events/Rewards/BaseEventRewardIcon.h"
#include "common/Sound/SoundManager.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/World.h"
#include "engine/UI/Canvas.h"
#include "engine/UI/Widgets/Button.h"

namespace Common {

// A line is made only when a reward with a template needs it, so no line stays empty. Five such
// rewards at 3 per line give a line of three with two pluses and a line of two with one.
void RewardLines::Fill(const EventRewardList& rewards) const {
    parent->DestroyChildren();
    SceneObject* line = nullptr;
    int inLine = 0;
    for (const EventRewardParameter& reward : rewards) {
        if (BaseEventRewardIcon::TemplateOf(reward) == nullptr) continue;
        if (line == nullptr || inLine == maxRewardsPerLine) {
            // The children are counted before the new line joins them, so that it does not count
            // itself.
            const std::string name = lineTemplate->Name() + std::to_string(parent->ChildCount());
            line = Instantiate(*lineTemplate, parent.Get());
            line->SetName(name);
            inLine = 0;
        }
        // The test uses the count before the increment, so the first icon of a line gets no plus
        // in front of it.
        if (inLine++ > 0) Instantiate(*plusSymbolTemplate, line);
        BaseEventRewardIcon::CreateInRow(reward, *line, gridItemSize)->SetUpShowDescriptionButton({});
    }
}

void EventRewardIconDescription::SetUp(const EventRewardList& rewards, Canvas* parentCanvas,
                                       CornerAnchor defaultAnchor) {
    // The search starts at the parent, because from the bubble itself it could find the bubble's
    // own canvas.
    if (parentCanvas == nullptr && Owner().Parent() != nullptr)
        parentCanvas = Owner().Parent()->GetComponentInParent<Canvas>();
    if (parentCanvas != nullptr && _canvas != nullptr) {
        _canvas->SetSortingLayer(parentCanvas->SortingLayer());
        _canvas->SetSortingOrder(parentCanvas->SortingOrder() + 1);
    }
    _defaultAnchor = defaultAnchor;
    _totalItemCount = rewards.size();
    _lines.Fill(rewards);
}

// A given corner overrides the default one. The corner decides the position, while the pointer,
// which may differ, decides which visual is shown.
void EventRewardIconDescription::Show(CornerAnchor cornerAnchor) {
    using enum CornerAnchor;
    const CornerAnchor corner = cornerAnchor == NONE ? _defaultAnchor : cornerAnchor;
    CornerAnchor pointer = corner;
    const bool isLeft = corner == BOT_LEFT || corner == TOP_LEFT;
    if (isLeft || corner == BOT_RIGHT || corner == TOP_RIGHT) {
        const float edge = corner == TOP_LEFT || corner == TOP_RIGHT ? 1 : 0;
        // A lone item is shifted inwards from its side: with a setting of 40, TOP_LEFT gives x =
        // 40 and TOP_RIGHT gives x = -40. Its pointer then changes to the centre of the same edge,
        // here TOP_CENTER.
        const float offset = _totalItemCount == 1 ? _xAbsPosIfOnlyOneItem : 0;
        UIRect& panel = *_displayPanelTranform->GetRect();
        panel.SetAnchorMin({0, edge});
        panel.SetAnchorMax({1, edge});
        panel.SetPivot({isLeft ? 0.f : 1.f, edge});
        panel.SetAnchoredPosition({isLeft ? offset : -offset, 0});
        if (_totalItemCount == 1) pointer = edge == 1 ? TOP_CENTER : BOT_CENTER;
    }
    for (const CornerAnchorObjectPair& visual : _anchorVisuals)
        visual.Visual->SetActive(visual.CornerAnchor == pointer);
    const auto place =
        std::ranges::find(_anchorPositions, corner, &CornerAnchorAnchoredPositionPair::CornerAnchor);
    // Looked up by the corner and not by the pointer, so a lone item still uses its corner's
    // entry. Without an entry the position stays as it was.
    if (place != _anchorPositions.end()) Owner().GetRect()->SetAnchoredPosition(place->AnchoredPosition);
    Owner().SetActive(true);
}

void EventRewardIconDescription::OnToggle() {
    if (_onToggleAction) return _onToggleAction(*this);
    Owner().ActiveSelf() ? Hide() : Show();
}

// Forgets the open bubble without hiding it; HideActive is the call that hides.
void EventRewardIconDescriptionManager::Reset() {
    _onOpenAction = nullptr;
    _activeDescription = nullptr;
}

void EventRewardIconDescriptionManager::RegisterIconDescription(EventRewardIconDescription& panel) {
    // A bubble may outlive its manager. Its listener remains set, so a tap then does nothing at
    // all.
    panel.SetOnToggleListener([self = Ref(this)](EventRewardIconDescription& toggled) {
        if (self != nullptr) self->ToggleDescriptionPanel(toggled);
    });
}

void EventRewardIconDescriptionManager::ToggleDescriptionPanel(
    EventRewardIconDescription& targetDescription) {
    // Read before HideActive clears the active bubble; afterwards a tap on the open bubble would
    // look like a new one and open it again.
    const bool wasOpen = _activeDescription == &targetDescription;
    HideActive();
    if (wasOpen) return SoundManager::TryPlay(BACK_SFX);
    _activeDescription = &targetDescription;
    targetDescription.Show();
    if (_onOpenAction) _onOpenAction();
    SoundManager::TryPlay(CLICK_SFX);
}

void EventRewardIconDescriptionManager::HideActive() {
    if (_activeDescription != nullptr) _activeDescription->Hide();
    _activeDescription = nullptr;
}

DESCRIBE(RewardLines) {
    Field<&Self::parent>();
    Field<&Self::lineTemplate>();
    Field<&Self::plusSymbolTemplate>();
    Field<&Self::gridItemSize>();
    Field<&Self::maxRewardsPerLine>();
}

DESCRIBE(EventRewardIconDescription::CornerAnchorObjectPair) {
    Field<&Self::CornerAnchor>();
    Field<&Self::Visual>();
}

DESCRIBE(EventRewardIconDescription::CornerAnchorAnchoredPositionPair) {
    Field<&Self::CornerAnchor>();
    Field<&Self::AnchoredPosition>();
}

// The count, the default corner and the listener are left out, as SetUp and SetOnToggleListener
// supply them at run time.
DESCRIBE(EventRewardIconDescription) {
    Field<&Self::_canvas>();
    Field<&Self::_lines>();
    Field<&Self::_displayPanelTranform>();
    Field<&Self::_xAbsPosIfOnlyOneItem>();
    Field<&Self::_anchorVisuals>();
    Field<&Self::_anchorPositions>();
    Operation<&Self::OnToggle>();
}

DESCRIBE(EventRewardIconDescriptionButtonPair) {
    Field<&Self::DescriptionPanel>();
    Field<&Self::DescriptionToggleButton>();
}

}
