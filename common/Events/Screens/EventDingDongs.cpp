/*
 * Shows short notices: over the board for what an event collects, in a panel for a reward, and at
 * a button when an advert is missing. The factory instantiates a template and sets it up; from
 * then on the notice runs by itself until its animator leaves state 0, which destroys it.
 * DingDongContainer_UI stands apart from that path and only hands out places, so its
 * SetActiveSpaces belongs before the first GetAvailableSpace.
 */
#include "common/Events/Screens/EventDingDongs.h"

#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Screens/EventGoalIconDictionaryDataAsset.h"
#include "common/Events/Screens/Showing.h"
#include "engine/Animation/AnimatorStateHandler.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/UI/Canvas.h"
#include "engine/View/SpriteRenderer.h"

namespace Common {

void EventDingDong::OnCreated() {
    _dingDongAnimatorStateHandler->AddListenerExit(0, this, &Self::DestroyThis);
}

void EventDingDong::SetUpDingDong(const Sprite* goalIconSprite, int amount) {
    _iconSprite->SetSprite(goalIconSprite);
    // Dividing by the longer side fits the picture into a square of _iconSize and keeps its
    // proportions: at 0.6, a sprite of 1.2 by 0.8 units is scaled by 0.5 to 0.6 by 0.4. Without a
    // sprite there is nothing to measure, and the scale stays as it was.
    if (goalIconSprite != nullptr)
        _iconSprite->Owner().SetLocalScale(_iconSize /
                                           std::max(goalIconSprite->Units().x, goalIconSprite->Units().y));
    Write(_amountText, Format("+{0:N0}", amount));
}

void EventDingDong_UI::SetUpDingDong(const EventRewardParameter& reward,
                                     std::function<void()> onDingDongDestroyed) {
    // A reward without an icon template leaves the image as the notice's own template has it.
    if (const BaseEventRewardIcon* icon = BaseEventRewardIcon::TemplateOf(reward))
        Picture(_iconSprite, icon->RewardSprite());
    const bool isTimed = reward.RewardTypeIsInfinite();
    Show(_infiniteRewardParent, isTimed);
    // ExtraMaxLives, unless timed, shows neither parent, so only the picture remains. Both texts
    // are written regardless, as the parents decide which is seen.
    Show(_fixedRewardParent, !isTimed && reward.EventReward != EventRewardType::ExtraMaxLives);
    Write(_infiniteRewardText, "+" + _suffixes.TextOf(reward.RewardQuantity));
    Write(_fixedRewardText, Format("+{0:N0}", reward.RewardQuantity));

    // The caller's callback is registered ahead of DestroyThis, and only if there is one.
    if (onDingDongDestroyed)
        _dingDongAnimatorStateHandler->AddListenerExit(0, std::move(onDingDongDestroyed));
    _dingDongAnimatorStateHandler->AddListenerExit(0, this, &Self::DestroyThis);
}

// A row shows when its first place is in use. With two icons per row and three spaces, rows 0 and
// 1 show (0 and 2 are below 3) and row 2 does not (4 is not). The count of used places is not
// reset.
void DingDongContainer_UI::SetActiveSpaces(int numSpaces) {
    for (size_t i = 0; i < _rewardRows.size(); i++)
        Show(_rewardRows[i], int(i) * _maxIconsPerRow < numSpaces);
    for (size_t i = 0; i < _rewardSpots.size(); i++) Show(_rewardSpots[i], int(i) < numSpaces);
}

bool DingDongContainer_UI::IsSpotAvailable() const {
    // The bounds test must come first, as it guards the index. An inactive next spot counts as
    // taken, which is how SetActiveSpaces limits the supply.
    return _numIconsUsed < _rewardSpots.size() && _rewardSpots[_numIconsUsed]->ActiveSelf();
}

SceneObject* DingDongContainer_UI::GetAvailableSpace() {
    if (IsSpotAvailable()) return _rewardSpots[_numIconsUsed++];
    // The count stays put here, so further calls keep returning the same spot. If none was ever
    // handed out, the container itself serves as the parent, so the result is not null.
    return _numIconsUsed > 0 ? _rewardSpots[_numIconsUsed - 1].Get() : &Owner();
}

void EventDingDongFactory::OnCreated() {
    // Only the factory that took the slot is kept; a second one must not survive the change of
    // scene.
    if (_instance.TakeOrDestroy(*this)) Owner().KeepAcrossScenes();
}

void EventDingDongFactory::CreateDingDong(Match3EventGoalTypes goalType, int amount, Vector3 position) const {
    CreateDingDong(NameOf(goalType), amount, position);
}

void EventDingDongFactory::CreateDingDong(std::string_view goalType, int amount, Vector3 position) const {
    // The error does not end the call; the check for a running event below still decides whether a
    // notice appears.
    if (goalType == NameOf(DefaultEventGoalTypes::Unknown)) {
        Log::Error(EventLogLine(
            "EventDingDongFactory",
            "Attempted to create a dingdong for an unknown goal type, this is not allowed\nIf you "
            "have added a new piece type, it may not be accounted for in the current game mode"));
    }
    if (!EventManager::Instance()->IsGoalTypeInRunningCollectionEvent(goalType)) return;
    // A goal without an entry still gets its notice, with the amount but no picture.
    const BaseEventGoalIconParameter* goal =
        EventGoalIconDictionaryDataAsset::Of({std::string(goalType), ""});
    EventDingDong* notice = Instantiate(*_dingDongTemplate);
    notice->Owner().SetPosition(position);
    notice->SetUpDingDong(goal != nullptr ? goal->GoalIcon() : nullptr, amount);
}

void EventDingDongFactory::CreateRewardDingDong(const EventRewardParameter& reward,
                                                SceneObject* parentTransform,
                                                std::function<void()> onDingDongDestroyed) const {
    Instantiate(*_rewardDingDongTemplate, parentTransform)
        ->SetUpDingDong(reward, std::move(onDingDongDestroyed));
}

std::function<void()> EventDingDongFactory::NoAdvertNotice(const SceneObject& button) {
    // The callback may run much later, so it holds a Ref and looks up the factory only when
    // called.
    return [button = Ref(&button)] {
        if (button != nullptr && Instance() != nullptr) Instance()->CreateNoAdvertNotice(*button);
    };
}

void EventDingDongFactory::CreateNoAdvertNotice(const SceneObject& button) {
    // At most one such notice exists at a time. The Ref turns null once a notice has destroyed
    // itself, so the field needs no reset.
    if (_noAdvertNotice != nullptr) _noAdvertNotice->Destroy();
    // The button must stand under a Canvas, which becomes the parent.
    _noAdvertNotice = Instantiate(*_noAdvertTemplate, &button.GetComponentInParent<Canvas>()->Owner());
    // Only the height follows the button; x stays where the template puts it.
    _noAdvertNotice->SetPosition({_noAdvertNotice->Position().x, button.Position().y});
    // The listener captures its own notice and not the field, which may hold a newer one by then.
    _noAdvertNotice->GetComponent<AnimatorStateHandler>()->AddListenerExit(
        0, [notice = _noAdvertNotice] { notice->Destroy(); });
}

DESCRIBE(EventDingDong) {
    Field<&Self::_iconSprite>();
    Field<&Self::_iconSize>();
    Field<&Self::_amountText>();
    Field<&Self::_dingDongAnimatorStateHandler>();
}

DESCRIBE(EventDingDong_UI) {
    Field<&Self::_iconSprite>();
    Field<&Self::_fixedRewardParent>();
    Field<&Self::_fixedRewardText>();
    Field<&Self::_infiniteRewardParent>();
    Field<&Self::_infiniteRewardText>();
    Field<&Self::_dingDongAnimatorStateHandler>();
}

DESCRIBE(DingDongContainer_UI) {
    Field<&Self::_maxIconsPerRow>();
    Field<&Self::_rewardRows>();
    Field<&Self::_rewardSpots>();
}

// _noAdvertNotice is left out, being set only at run time.
DESCRIBE(EventDingDongFactory) {
    Field<&Self::_dingDongTemplate>();
    Field<&Self::_rewardDingDongTemplate>();
    Field<&Self::_noAdvertTemplate>();
}

}
