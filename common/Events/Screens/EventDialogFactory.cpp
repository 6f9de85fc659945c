/*
 * Turns keys and event IDs into the icons and dialogs that events show in the main menu. A request
 * typically finds a template by key or in a field, instantiates it, sets it up and, for a dialog,
 * opens it; a key that finds nothing falls back to a plain template. Side icons are also kept in
 * two lists, which OrderIcons turns into the order of their siblings, while ScaleIcons works from
 * the live children of the columns and the remembered height of the top slot. Reward dialogs get
 * the flight targets of the page in view at the moment they are made.
 */
#include "common/Events/Screens/EventDialogFactory.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventLog.h"
#include "common/Events/EventManager.h"
#include "common/Events/Leaderboard/LeaderboardEventScreens.h"
#include "common/Events/Rewards/EventRewardDialog.h"
#include "common/Events/Screens/EventIconDictionaryDataAsset.h"
#include "common/Events/Screens/SuperDiscoBallEventIcon.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Objects/SceneObjects.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Text/Compare.h"
#include "engine/Text/Format.h"

namespace Common {

namespace {

// Gives back the found template or, after logging the key as an error, the plain one. The plain
// one is not checked here, so the result is null when that is null as well; CreateIcon and
// OpenEventDialog test for it.
template <class T>
const T* OrElse(const T* found, std::string_view key, const T* plain) {
    if (found != nullptr) return found;
    Log::Error(EventLogLine("EventDialogFactory",
                            Format("There is no {0} for the key '{1}'", T::StaticType.Name(), key)));
    return plain;
}

// Nulls go first, because the sort reads each icon's slot through its pointer. The sort is stable,
// so icons with the same slot keep the order they had in the list.
void Arrange(std::vector<Ref<BaseEventIcon>>& column) {
    std::erase(column, nullptr);
    std::ranges::stable_sort(column, {}, [](const BaseEventIcon* icon) { return icon->PreferredIconSlot(); });
    // Walking backwards and moving each icon to the front leaves the lowest slot first: slots 1,
    // 2, 3 are moved as 3, then 2, then 1, and end as 1, 2, 3. Children that are not in the list
    // end up behind them.
    for (auto icon = column.rbegin(); icon != column.rend(); ++icon) (*icon)->Owner().SetAsFirstSibling();
}

}

// ---- icons

BaseEventIcon* EventDialogFactory::CreateIcon(std::string_view iconKey, const std::string& eventID,
                                              IconLocation location, int preferredIconSlot) {
    // A missing dictionary is treated like a missing key, so the plain icon still serves.
    const EventIconDictionaryDataAsset* icons = EventManager::Instance()->EventIconDictionary();
    const auto* source = OrElse<BaseEventIcon>(icons != nullptr ? icons->GetIcon(iconKey) : nullptr, iconKey,
                                               _plainIconTemplate);
    if (source == nullptr) return nullptr;

    // Any location other than LEFT and RIGHT ends in the top slot's parent.
    SceneObject* parent = location == IconLocation::LEFT    ? _leftSideEventIconParent
                          : location == IconLocation::RIGHT ? _rightSideEventIconParent
                                                            : _progressBarParent;
    // Runs before the new icon is made, so the loop meets only icons that were there before.
    if (location == IconLocation::PROGRESSBAR) RetireEndedBars();
    BaseEventIcon* icon = Instantiate(*source, parent);
    icon->Owner().SetName(source->Name());
    icon->SetUpIcon(eventID, preferredIconSlot);
    // Only side icons are listed. The new one goes to the end and is not sorted here; it takes its
    // place by slot at the next OrderIcons.
    if (location == IconLocation::LEFT) _leftSideIcons.push_back(icon);
    if (location == IconLocation::RIGHT) _rightSideIcons.push_back(icon);
    // Comes last, so that the new icon can be counted among the column's children and its height
    // is read after its own setup.
    ScaleIcons(location, icon->Owner().GetRect()->Size().y);
    return icon;
}

// An event may still wait for its results when the next one needs the slot.
void EventDialogFactory::RetireEndedBars() {
    // A child is left alone if it has no icon component, if no organizer is found for its event,
    // or if that event has not passed its end time. Removal goes through the organizer instead of
    // destroying the object here.
    for (SceneObject* bar : _progressBarParent->Children()) {
        const auto* icon = bar->GetComponent<BaseEventIcon>();
        BaseEventOrganizer* event = icon != nullptr ? EventManager::FindOrganizer(icon->EventID()) : nullptr;
        if (event != nullptr && event->IsPastEndTime()) event->DestroyEventIcon();
    }
}

// Forgets the icon without destroying it or rescaling the columns. An icon from the top slot is in
// neither list, so for it the call changes nothing.
void EventDialogFactory::RemoveIcon(const BaseEventIcon& icon) {
    std::erase(_leftSideIcons, &icon);
    std::erase(_rightSideIcons, &icon);
}

// The scale is worked out anew from the active children, not multiplied onto the last one, so
// repeated calls do not add up and the columns grow back once icons are gone.
void EventDialogFactory::ScaleIcons(IconLocation location, float progressBarHeight) {
    if (location == IconLocation::PROGRESSBAR) {
        // Kept in a field because later calls for side icons must still leave room for the bar. A
        // bar 100 high with a spacing of 15 takes 115; a height of 0 takes nothing, not even the
        // gap, and so gives the room back to the columns.
        _progressBarTotalHeight = progressBarHeight + (progressBarHeight > 0 ? float(_iconSpacing) : 0);
        UIRect& slot = *_progressBarParent->GetRect();
        slot.SetSizeDelta({slot.SizeDelta().x, progressBarHeight});
    }
    // Both columns share one scale, so the longer one decides. Active children that are not event
    // icons count too, each as one icon's height.
    const int count = std::max(GetActiveChildCount(*_leftSideEventIconParent),
                               GetActiveChildCount(*_rightSideEventIconParent));
    // There is one gap fewer than there are icons: three icons of 215 with gaps of 15 need 645 +
    // 30 = 675. With no icons the sum is -15, which cannot exceed a positive room, so the scale
    // stays 1.
    const float needed = float(count * _iconHeight + (count - 1) * _iconSpacing);
    // The room is the part of the canvas above the group's lower anchor, corrected by its size
    // delta, less the top slot. With an anchor of 0.25, a canvas 1000 high, a delta of -50 and a
    // slot total of 115, that is 750 - 50 - 115 = 585.
    const UIRect& area = *_parentEventLayoutGroupRect->GetRect();
    const float available = (1 - area.AnchorMin().y) * _pagesCanvasRect->GetRect()->Size().y +
                            area.SizeDelta().y - _progressBarTotalHeight;

    // Without the test for positive room, the scale could become zero or negative.
    const bool shrinks = needed > available && available > 0;
    const float scale = shrinks ? available / needed : 1;
    for (SceneObject* column : {_leftSideEventIconParent.Get(), _rightSideEventIconParent.Get()}) {
        UIRect& rect = *column->GetRect();
        // The column's top moves down by the slot's total height, and up again by the shortfall
        // when it shrinks, so that extra height before scaling makes up for what the scale takes
        // away. With the numbers above, the offset is 675 - 585 - 115 = -25 and the scale 585 /
        // 675, about 0.87.
        rect.SetOffsetMax({rect.OffsetMax().x, (shrinks ? needed - available : 0) - _progressBarTotalHeight});
        column->SetLocalScale({scale, scale, 1});
    }
    // These columns only follow the scale; their offsets are left alone.
    for (SceneObject* column : _featureColumns) column->SetLocalScale({scale, scale, 1});
}

void EventDialogFactory::OrderIcons() {
    Arrange(_leftSideIcons);
    // Must come after Arrange, which moves each listed icon to the front and would undo an earlier
    // move of the ball.
    if (auto* ball = _leftSideEventIconParent->GetComponentInChildren<SuperDiscoBallEventIcon>(true))
        ball->SetIconFirst();
    Arrange(_rightSideIcons);
}

// ---- dialogs

BasePopupDialogController* EventDialogFactory::DialogTemplate(std::string_view key) {
    // Needs a living EventManager, but not its dictionary: without one the answer is null, and the
    // callers fall back to a plain template.
    const PopupDialogDictionaryDataAsset* dialogs = EventManager::Instance()->EventDialogDictionary();
    return dialogs != nullptr ? dialogs->GetDialog(key) : nullptr;
}

// A key that leads to a dialog of another kind fails the cast and counts as missing, so it too is
// logged and replaced by the plain dialog.
const BaseEventDialog* EventDialogFactory::EventDialogTemplate(std::string_view key) const {
    return OrElse<BaseEventDialog>(As<BaseEventDialog>(DialogTemplate(key)), key, _plainDialogTemplate);
}

// The order matters: prepare comes after setup, so that setup cannot overwrite what it sets, and
// before opening, so that a close callback is already in place if the dialog closes at once.
BaseEventDialog* EventDialogFactory::OpenEventDialog(const BaseEventDialog* source,
                                                     const std::string& eventID, BaseEventIcon* originIcon,
                                                     const std::function<void(BaseEventDialog&)>& prepare) {
    if (source == nullptr) return nullptr;
    // A Ref and not a bare pointer, because setup or prepare may destroy the dialog. The Ref then
    // equals null and the remaining steps are skipped.
    const Ref<BaseEventDialog> dialog = Instantiate(*source);
    dialog->SetUpDialog(eventID, originIcon);
    if (dialog != nullptr) prepare(*dialog);
    if (dialog != nullptr) dialog->OpenDialog();
    // Null as well when the dialog went away during these steps, so a caller must test the result.
    return dialog;
}

BaseEventDialog* EventDialogFactory::CreateEventDialog(std::string_view eventDialogKey,
                                                       const std::string& eventID, BaseEventIcon* originIcon,
                                                       bool wasAutoStarted) {
    // The lambda can capture by reference because OpenEventDialog runs it before returning and
    // does not store it.
    return OpenEventDialog(EventDialogTemplate(eventDialogKey), eventID, originIcon,
                           [&](BaseEventDialog& dialog) { dialog.SetWasAutoStarted(wasAutoStarted); });
}

BaseEventDialog* EventDialogFactory::SwapToStartingDialog(std::string_view startingDialogKey,
                                                          const std::string& eventID,
                                                          Action onStartingDialogClose,
                                                          BaseEventIcon* originIcon,
                                                          BaseEventDialog* pairedDialog) {
    return OpenEventDialog(EventDialogTemplate(startingDialogKey), eventID, originIcon,
                           [&](BaseEventDialog& dialog) {
                               // Moving out of the captured argument works because prepare runs at
                               // most once per call. An empty action is set too, unlike in
                               // SwapToEventDialog.
                               dialog.SetOnHideDialog(std::move(onStartingDialogClose));
                               dialog.SetPairedDialog(pairedDialog);
                           });
}

BaseEventDialog* EventDialogFactory::SwapToEventDialog(std::string_view eventDialogKey,
                                                       const std::string& eventID, Action onEventDialogClose,
                                                       BaseEventIcon* originIcon,
                                                       BaseEventDialog* pairedDialog) {
    return OpenEventDialog(EventDialogTemplate(eventDialogKey), eventID, originIcon,
                           [&](BaseEventDialog& dialog) {
                               // An empty action is not passed on, so a hide callback that the
                               // dialog gave itself during setup stays in place.
                               if (onEventDialogClose) dialog.SetOnHideDialog(std::move(onEventDialogClose));
                               dialog.SetPairedDialog(pairedDialog);
                           });
}

void EventDialogFactory::OpenSeasonPassInstructionDialog(const std::string& eventID, Action onCloseCallback) {
    // The template is a field, so there is no lookup and no plain fallback: if it is null, nothing
    // opens.
    OpenEventDialog(_seasonPassInstructionsDialogTemplate, eventID, nullptr,
                    [&](BaseEventDialog& dialog) { dialog.SetOnHideDialog(std::move(onCloseCallback)); });
}

void EventDialogFactory::OpenEventLeaderboardInstructionDialog(const std::string& eventID,
                                                               std::string_view instructionsDialogKey,
                                                               const std::string& score,
                                                               const std::string& rank,
                                                               Action onCloseCallback) {
    OpenEventDialog(EventDialogTemplate(instructionsDialogKey), eventID, nullptr,
                    [&](BaseEventDialog& dialog) {
                        dialog.SetOnHideDialog(std::move(onCloseCallback));
                        // The key may lead to a dialog of another kind, which then opens without
                        // score and rank.
                        if (auto* instructions = As<LeaderboardInstructionsDialog>(&dialog))
                            instructions->Initialize(score, rank);
                    });
}

void EventDialogFactory::OpenStageSelectDialog() {
    // Opened directly, without making a copy, so it is the same object each time.
    if (_stageSelectDialogController != nullptr) _stageSelectDialogController->OpenDialog();
}

// ---- reward dialogs

const IEventRewardDialog* EventDialogFactory::RewardDialogTemplate(EventRewardPresentationType type) const {
    // Null means that the type has no dialog here, or that the field for it is empty.
    switch (type) {
    case EventRewardPresentationType::DIALOG_AUTO:
        return _eventRewardDialogTemplate.Get();
    case EventRewardPresentationType::DIALOG_INTERACTIVE:
        return _interactableEventRewardDialogTemplate.Get();
    case EventRewardPresentationType::DIALOG_CHEST:
        return _chestEventRewardDialogTemplate.Get();
    default:
        return nullptr;
    }
}

// Serves templates whose setup takes just the shared arguments. The interactable and chest dialogs
// need more, a step index or a chest set and type, and so go through these steps on their own.
void EventDialogFactory::OpenRewardDialog(const IEventRewardDialog& source,
                                          EventRewardDialogDone onDoneAction, const EventRewardList& rewards,
                                          const LocalisedText& titleText, bool animateMenuBar,
                                          std::string_view sourceKey) {
    IEventRewardDialog* dialog = Instantiate(source);
    dialog->SetUpDialog(std::move(onDoneAction), rewards, titleText, GetRewardFlyToInfosForCurrentPage(),
                        animateMenuBar, sourceKey);
    dialog->OpenDialog();
}

void EventDialogFactory::CreateEventRewardDialog(EventRewardDialogDone onDoneAction,
                                                 const EventRewardList& rewardsToGive,
                                                 const LocalisedText& titleText, bool animateMenuBar,
                                                 std::string_view sourceKey) {
    OpenRewardDialog(*_eventRewardDialogTemplate, std::move(onDoneAction), rewardsToGive, titleText,
                     animateMenuBar, sourceKey);
}

void EventDialogFactory::CreateSeasonPassEventRewardDialog(EventRewardDialogDone onDoneAction,
                                                           std::string_view rewardDialogKey,
                                                           const EventRewardList& rewardsToGive,
                                                           const LocalisedText& titleText,
                                                           bool animateMenuBar, std::string_view sourceKey) {
    // An unknown key, or one for a dialog of another kind, gives the ordinary reward dialog after
    // an error in the log. That template must be set, since the result is dereferenced next.
    const auto* source = OrElse<IEventRewardDialog>(As<IEventRewardDialog>(DialogTemplate(rewardDialogKey)),
                                                    rewardDialogKey, _eventRewardDialogTemplate.Get());
    OpenRewardDialog(*source, std::move(onDoneAction), rewardsToGive, titleText, animateMenuBar, sourceKey);
}

void EventDialogFactory::CreateInteractableEventRewardDialog(EventRewardDialogDone onDoneAction,
                                                             const EventRewardList& rewardsToGive,
                                                             const LocalisedText& titleText,
                                                             bool animateMenuBar, int stepIndex,
                                                             std::string_view sourceKey) {
    // Held by its concrete type, since its SetUpDialog takes a stepIndex that OpenRewardDialog has
    // no way to pass.
    InteractableEventRewardDialog* dialog = Instantiate(*_interactableEventRewardDialogTemplate);
    dialog->SetUpDialog(std::move(onDoneAction), rewardsToGive, titleText,
                        GetRewardFlyToInfosForCurrentPage(), animateMenuBar, stepIndex, sourceKey);
    dialog->OpenDialog();
}

void EventDialogFactory::CreateChestEventRewardDialog(EventRewardDialogDone onDoneAction,
                                                      const EventRewardList& rewardsToGive,
                                                      const LocalisedText& titleText, bool animateMenuBar,
                                                      std::string_view chestSetKey, ChestRewardType chestType,
                                                      std::string_view sourceKey) {
    IEventRewardDialog* dialog = Instantiate(*_chestEventRewardDialogTemplate);
    dialog->SetUpChestDialog(std::move(onDoneAction), rewardsToGive, titleText,
                             GetRewardFlyToInfosForCurrentPage(), animateMenuBar, chestSetKey, chestType,
                             sourceKey);
    dialog->OpenDialog();
}

const RewardFlyToInfos& EventDialogFactory::GetRewardFlyToInfos(std::string_view setKey) const {
    // The first match wins, so a later set whose key differs only in letter case is not reached.
    for (const EventRewardTypeFlyToInfoSet& set : _rewardFlyToInfoLibrary) {
        if (EqualsIgnoreCase(set.SetKey, setKey)) return set.RewardFlyToInfos;
    }
    // _rewardFlyToInfos counts only while the library is empty. Either way the reference points
    // into this factory and must not outlive it.
    return _rewardFlyToInfoLibrary.empty() ? _rewardFlyToInfos
                                           : _rewardFlyToInfoLibrary.front().RewardFlyToInfos;
}

const RewardFlyToInfos& EventDialogFactory::GetRewardFlyToInfosForCurrentPage() const {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    // The lookup also runs without a menu, and it has an answer in every case, so callers need no
    // test.
    return GetRewardFlyToInfos(menu != nullptr ? menu->GetCurrentPageName() : "");
}

DESCRIBE(EventRewardTypeFlyToInfoSet) {
    Field<&Self::SetKey>();
    Field<&Self::RewardFlyToInfos>();
}

// The lists of side icons and the remembered slot height are left out, as they are filled while
// the menu runs.
DESCRIBE(EventDialogFactory) {
    Field<&Self::_stageSelectDialogController>();
    Field<&Self::_eventRewardDialogTemplate>();
    Field<&Self::_interactableEventRewardDialogTemplate>();
    Field<&Self::_chestEventRewardDialogTemplate>();
    Field<&Self::_seasonPassInstructionsDialogTemplate>();
    Field<&Self::_plainDialogTemplate>();
    Field<&Self::_plainIconTemplate>();
    Field<&Self::_pagesCanvasRect>();
    Field<&Self::_parentEventLayoutGroupRect>();
    Field<&Self::_progressBarParent>();
    Field<&Self::_leftSideEventIconParent>();
    Field<&Self::_rightSideEventIconParent>();
    Field<&Self::_featureColumns>();
    Field<&Self::_rewardsUIParent>();
    Field<&Self::_iconHeight>();
    Field<&Self::_iconSpacing>();
    Field<&Self::_rewardFlyToInfos>();
    Field<&Self::_rewardFlyToInfoLibrary>();
}

}
