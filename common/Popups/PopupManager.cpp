/*
 * Keeps purchase pages, menu popups and plain actions in separate queues and lets them out as the
 * menu becomes ready. OnFrame passes a chain of gates, serves purchases first and then opens
 * popups in the configured key order, up to a cut-off that can move on between visits. OnLateFrame
 * runs an action only when no popup is due. MarkPopupClosed lowers the count of open dialogs and
 * notes the step, from which IsStageFree tells whether the next one may come.
 */
#include "common/Popups/PopupManager.h"

#include "common/Events/BaseEventOrganizer.h"
#include "common/Events/EventManager.h"
#include "common/Json/SerializeJSON.h"
#include "common/Loading/LoadingManager.h"
#include "common/Menu/MainMenuInputController.h"
#include "common/Popups/PopupDialogDictionaryDataAsset.h"
#include "common/Purchases/IAPDialogsController.h"
#include "common/Purchases/IAPManager.h"
#include "common/Purchases/IAPPurchaseRewardAnimationManager.h"
#include "common/Time/TimeSync.h"
#include "common/TutorialKit/TutorialManager.h"
#include "common/Values/Lists.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Input/Input.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"

#include <ranges>

namespace Common {

static void Note(const std::string& text) {
    Log::Info(PopupManager::LOG_CODE + text);
}
static DateTime Now() {
    return TimeSync::Instance() != nullptr ? TimeSync::Instance()->ServerSyncedTime() : Clock::UtcNow();
}

void PopupManager::OnCreated() {
    if (!_instance.Take(*this)) return;
    LoadOrdering();
}

void PopupManager::MarkPopupClosed(std::string_view) {
    // Held at zero, so a closing without a counted opening doesn't cancel out the next opening.
    _numOpenDialogs = std::max(_numOpenDialogs - 1, 0);
    _lastClosing = World::StepNumber();
}

bool PopupManager::IsStageFree() const {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    // A dialog closed in step 100 frees the stage in step 102, which leaves step 101 to whatever
    // follows the closing directly. Without a menu controller the last condition is met.
    return !IsPopupOpen() && *Presentation::_count == 0 && World::StepNumber() > _lastClosing + 1 &&
           (menu == nullptr || menu->IsMainMenuOnTop());
}

bool PopupManager::IsTurnOfActions() const {
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    const bool areEventsAtRest = _doneAddingEventPopups && !EventManager::Instance()->IsShowingProgress();
    // Actions come after the popups, so none may be due. Events that don't come to rest hold them
    // up only until LongestEvents steps have passed since the last closing. Unlike in IsStageFree,
    // a missing menu means no here.
    return IsStageFree() && (areEventsAtRest || World::StepNumber() > _lastClosing + LongestEvents) &&
           !NextInOrder() && !TutorialManager::IsRunning() && menu != nullptr &&
           menu->IsMainMenuOnHomePage() && Input::Touches().empty();
}

void PopupManager::OnLateFrame() {
    if (!IsTurnOfNews()) _lastBusy = World::StepNumber();
    if (_actionQueue.empty() || !IsTurnOfActions()) return;
    // Taken out of the queue before it runs, so the action may queue others or itself. One runs
    // per frame.
    const std::function<void()> action = std::move(_actionQueue.front());
    _actionQueue.pop_front();
    action();
}

// ---- each frame

void PopupManager::OnFrame() {
    if (IsAwayFromMenu()) {
        // This block runs in each frame away from the menu, but the flag is cleared below, so the
        // index grows by one at most per visit. The next visit then gets the next cut-off.
        if (_hasHitCutoffIndex) _currentCutoffIndex++;
        // The purchase pages are not cleared with the rest, so one queued during a level can still
        // be shown.
        _queuedPopups.clear();
        _actionQueue.clear();
        _canShowPopups = _doneAddingEventPopups = _hasHitCutoffIndex = false;
        _numPopupsShownThisRound = 0;
        _lastClosing = World::StepNumber(); // the menu's first dialog follows as soon as any other
    }
    if (MustWait()) return;
    // Asked again each time, as a remote ordering may arrive while the game runs; the rollover
    // check reads it.
    LoadOrdering();
    CheckDayRollover();
    const LoadingManager& scenes = *LoadingManager::Instance();
    if (scenes.IsLoading() || !(scenes.IsMainMenuSceneActive() || scenes.IsGameModeSceneActive())) return;
    if (TutorialManager::IsRunning()) return;
    // Stands before the tests for _canShowPopups and the home page, so purchase pages wait for
    // neither and also appear in a level.
    ShowIAPPopup();
    const auto* bought = IAPPurchaseRewardAnimationManager::Instance();
    if (bought != nullptr && bought->IsAnimatingReward()) return;
    if (!_canShowPopups) return;
    if (IAPManager::Instance()->IsConnecting()) return;
    const MainMenuInputController* menu = MainMenuInputController::Instance();
    if (menu != nullptr && menu->IsMainMenuOnHomePage()) ShowPopup();
}

bool PopupManager::IsAwayFromMenu() const {
    const LoadingManager* scenes = LoadingManager::Instance();
    return scenes == nullptr || !(scenes->IsMainMenuSceneActive() || scenes->IsDebugSceneActive());
}

bool PopupManager::MustWait() {
    // Called before the scene is looked at, because it also advances and resets the menu's timer.
    // In a level it gives false, yet nothing has to wait there.
    const bool hasStarted = CanStartOnInitialLoad();
    const LoadingManager* scenes = LoadingManager::Instance();
    return !hasStarted && !(scenes != nullptr && scenes->IsGameModeSceneActive());
}

// Adds up step time while the menu is up and turns true once the delay has passed, which differs
// between a return from a level and the first load. _hitMainMenuScene remembers that, so leaving
// the menu resets the timer.
bool PopupManager::CanStartOnInitialLoad() {
    if (LoadingManager::IsInMainMenu()) {
        _timeSinceMainMenuSceneLoaded += float(Clock::StepSeconds());
        if (_timeSinceMainMenuSceneLoaded <
            (LoadingManager::Instance()->WasOnGameModeScene() ? _delayOnReturnFromGame : _delayOnInitialLoad))
            return false;
        _hitMainMenuScene = true;
        return true;
    }
    if (_hitMainMenuScene) {
        _timeSinceMainMenuSceneLoaded = 0;
        _hitMainMenuScene = false;
    }
    return false;
}

void PopupManager::LoadOrdering() {
    PopupOrderingDataRemoteConfig* remote = PopupOrderingDataRemoteConfig::Instance();
    // An ordering once loaded stays until the remote side reports an update; the first call goes
    // on in any case.
    if (_popupsOrder && (remote == nullptr || !remote->HasUpdateFromRemote())) return;
    if (remote != nullptr) {
        const PopupOrderingData* order = remote->GetConfig();
        if (order != nullptr && order->UseRemote) {
            _popupsOrder = *order;
            std::vector<std::string>& keys = _popupsOrder->PopupKeysInOrder;
            // Going backwards while inserting at the front keeps the missing keys in their own
            // order: for A and B missing from C, D, first B and then A goes in, which gives A, B,
            // C, D. Keys already listed stay where they are.
            for (const std::string& key : _keysInEveryOrder | std::views::reverse) {
                if (!Contains(keys, key)) keys.insert(keys.begin(), key);
            }
            return Note("Using remote popup ordering data");
        }
    }
    _popupsOrder =
        SerializeJSON::FromJson<PopupOrderingData>(Assets::Text(_defaultOrderingData).value_or("{}"));
    Note("Remote data cannot be used, falling back to default popup ordering");
}

void PopupManager::CheckDayRollover() {
    if (_nextRolloverDateTime > Now()) return;
    // Reckoned from now and not from the old rollover, so several days away count as one.
    _nextRolloverDateTime = _popupsOrder->GetNextDayRolloverTimeFormatted(Now());
    _currentCutoffIndex = 0;
    _hasHitCutoffIndex = false;
    _numPopupsShownThisRound = 0;
}

// ---- purchases

void PopupManager::AddIAPPopupToQueue(IAPPageType pageType, std::string productTitle) {
    _queuedIAPDialogs.emplace_back(pageType, std::move(productTitle));
    Note(Format("Added IAP Popup: {0}", pageType));
}

bool PopupManager::AreThanksQueued() const {
    return std::ranges::any_of(_queuedIAPDialogs,
                               [](const auto& page) { return page.first == IAPPageType::Success; });
}

// First in, first out. Thanks for a purchase wait until nothing lies open, or the next purchase speaks.
void PopupManager::ShowIAPPopup() {
    IAPDialogsController& dialogs = *IAPDialogsController::Instance();
    if (_queuedIAPDialogs.empty()) return;
    // While something lies open, a page may come only if the open dialog is replaceable or some
    // queued page can overlap. The whole queue is searched, so a page further back that can
    // overlap also pushes out those before it.
    if (IsPopupOpen() && !dialogs.IsShowingReplaceableDialog() &&
        std::ranges::none_of(_queuedIAPDialogs, [](const auto& page) {
            return IAPDialogsController::CanDialogOverlap(page.first);
        }))
        return;
    const auto [pageType, productTitle] = _queuedIAPDialogs.front();
    // A page that is refused stays in front and is tried again in the next frame.
    if (!dialogs.ShowDialog(pageType, productTitle)) return;
    _queuedIAPDialogs.pop_front();
    Note(Format("Showing IAP Popup: {0}", pageType));
}

// ---- the main menu's popups

int PopupManager::GetCutoffIndex() const {
    // With keys A, B, C, D and cut-offs B, C, index 0 gives position 1, index 1 gives 2, and index
    // 2 gives 4, the end, which holds nothing back.
    const std::vector<std::string>& keys = _popupsOrder->PopupKeysInOrder;
    if (_currentCutoffIndex >= int(_popupsOrder->PopupCutoffs.size())) return int(keys.size());
    const auto found =
        std::find(keys.begin(), keys.end(), _popupsOrder->PopupCutoffs[size_t(_currentCutoffIndex)]);
    return found != keys.end() ? int(found - keys.begin()) : -1; // an unknown one stands before them all
}

// After the last cut-off there is none until the next day.
void PopupManager::HitCutoff() {
    // Only the flag is set here; the index moves on in OnFrame, once the menu is left.
    if (_currentCutoffIndex < int(_popupsOrder->PopupCutoffs.size())) _hasHitCutoffIndex = true;
}

// The position of the first whose turn it is.
std::optional<int> PopupManager::NextInOrder() const {
    const std::vector<std::string>& keys = _popupsOrder->PopupKeysInOrder;
    // Until enough popups were shown the cut-off doesn't count. With a minimum of 2 and the
    // cut-off at position 3, the first two may come from the whole order, the third only from
    // positions 0 to 2.
    const bool isCutOff = _numPopupsShownThisRound >= _popupsOrder->MinPopupsForCutoff;
    const int end = isCutOff ? GetCutoffIndex() : int(keys.size());
    for (int position = 0; position < end; position++) {
        const auto found = _queuedPopups.find(keys[size_t(position)]);
        // Before the event popups are all in, only those that can force their way get a turn; any
        // other might overtake an event popup that belongs before it.
        if (found != _queuedPopups.end() && (found->second.CanForceOpen || _doneAddingEventPopups))
            return position;
    }
    return std::nullopt;
}

void PopupManager::ShowPopup() {
    if (_queuedPopups.empty()) return;
    // A screen that lies over the menu is no popup, but the player is busy there.
    if (!IsPopupOpen() && !MainMenuInputController::Instance()->IsMainMenuOnTop()) return;
    // Open takes a popup that declines out of the queue, so the next one gets its chance in the
    // same frame.
    while (const std::optional<int> position = NextInOrder()) {
        // Happens only while the minimum isn't reached, since NextInOrder otherwise stops before
        // the cut-off.
        if (*position >= GetCutoffIndex()) HitCutoff();
        if (Open(_popupsOrder->PopupKeysInOrder[size_t(*position)])) return;
    }
    HitCutoff();
}

// False if it did not want to: then the next one may.
bool PopupManager::Open(const std::string& key) {
    const auto found = _queuedPopups.find(key);
    // True although nothing opened: ShowPopup then stops, and this popup keeps its turn instead of
    // being passed by a later one.
    if (!found->second.CanOpenOverOtherPopups && !IsStageFree()) return true;
    // What is called may queue popups itself, also this one anew.
    const PopupOrderData popup = std::move(found->second);
    _queuedPopups.erase(found);
    if (popup.CanOpenPopupCallback && !popup.CanOpenPopupCallback()) return false;
    // Those that declined have left above and don't count towards the minimum for the cut-off.
    _numPopupsShownThisRound++;
    Note(Format("Showing: {0}, popups shown this round: {1}", key, _numPopupsShownThisRound));
    if (popup.IsRewardPopup()) {
        popup.OpenRewardPopupCallback(popup.Rewards);
    } else if (popup.OpenPopupCallback) {
        popup.OpenPopupCallback();
    }
    return true;
}

std::string PopupManager::KeyOf(const BasePopupDialogController* popup) const {
    // A dialog in both dictionaries goes by its event key. One in neither gives an empty key,
    // which Enqueue refuses.
    std::string key = _eventDialogDictionary != nullptr ? _eventDialogDictionary->GetKey(popup) : "";
    return key.empty() && _nonEventDialogDictionary != nullptr ? _nonEventDialogDictionary->GetKey(popup)
                                                               : key;
}

bool PopupManager::HasKey(std::string_view popupKey) const {
    return (_eventDialogDictionary != nullptr && _eventDialogDictionary->HasKey(popupKey)) ||
           (_nonEventDialogDictionary != nullptr && _nonEventDialogDictionary->HasKey(popupKey));
}

bool PopupManager::WaitsInVain(std::string_view popupKey) const {
    // NextInOrder walks only the listed keys, so a popup queued under another one gets no turn
    // unless a new ordering brings its key.
    return HasQueuedPopup(popupKey) && _popupsOrder && !Contains(_popupsOrder->PopupKeysInOrder, popupKey);
}

void PopupManager::Enqueue(std::string_view popupKey, PopupOrderData popup, bool preventDuplicates) {
    const bool isQueued = HasQueuedPopup(popupKey);
    if (isQueued && preventDuplicates) return;
    if (popupKey.empty() || !HasKey(popupKey)) return;
    // A new popup takes back the hit, so the index moves on only if the cut-off is reached again
    // with this one queued.
    _hasHitCutoffIndex = false;
    _queuedPopups.insert_or_assign(std::string(popupKey), std::move(popup));
    Note((isQueued ? "Overwrote existing: " : "Added: ") + std::string(popupKey));
}

void PopupManager::AddPopupToQueue(std::string_view popupKey, CanOpenPopupDelegate canOpen,
                                   OpenPopupDelegate open, bool canOpenOverOtherPopups, bool canForceOpen,
                                   bool preventDuplicates) {
    Enqueue(popupKey, {std::move(canOpen), std::move(open), {}, {}, canOpenOverOtherPopups, canForceOpen},
            preventDuplicates);
}
void PopupManager::AddPopupToQueue(const BasePopupDialogController* popup, CanOpenPopupDelegate canOpen,
                                   OpenPopupDelegate open, bool canOpenOverOtherPopups, bool canForceOpen,
                                   bool preventDuplicates) {
    AddPopupToQueue(KeyOf(popup), std::move(canOpen), std::move(open), canOpenOverOtherPopups, canForceOpen,
                    preventDuplicates);
}
void PopupManager::AddRewardPopupToQueue(std::string_view popupKey, CanOpenPopupDelegate canOpen,
                                         OpenRewardPopupDelegate open,
                                         std::vector<EventRewardParameter> rewards,
                                         bool canOpenOverOtherPopups, bool preventDuplicates) {
    // The fixed true is CanForceOpen: reward popups don't wait until the event popups are all in.
    Enqueue(popupKey,
            {std::move(canOpen), {}, std::move(open), std::move(rewards), canOpenOverOtherPopups, true},
            preventDuplicates);
}
void PopupManager::AddRewardPopupToQueue(const BasePopupDialogController* popup, CanOpenPopupDelegate canOpen,
                                         OpenRewardPopupDelegate open,
                                         std::vector<EventRewardParameter> rewards,
                                         bool canOpenOverOtherPopups, bool preventDuplicates) {
    AddRewardPopupToQueue(KeyOf(popup), std::move(canOpen), std::move(open), std::move(rewards),
                          canOpenOverOtherPopups, preventDuplicates);
}

std::string PopupManager::GetStatus() {
    std::string status =
        Format("[PopupManager] {0}, {1}, {2}, {3}, {4}, {5}, {6}", _hitMainMenuScene, _numOpenDialogs,
               _canShowPopups, _doneAddingEventPopups, _hasHitCutoffIndex, IsAwayFromMenu(), MustWait());
    // Lists the queued keys in the order of their turns; those the ordering doesn't know are left
    // out.
    for (const std::string& key : _popupsOrder->PopupKeysInOrder) {
        if (HasQueuedPopup(key)) status += "\n" + key;
    }
    return status;
}

DESCRIBE(PopupManager) {
    Field<&Self::_defaultOrderingData>();
    Field<&Self::_keysInEveryOrder>();
    Field<&Self::_eventDialogDictionary>();
    Field<&Self::_nonEventDialogDictionary>();
    Field<&Self::_delayOnInitialLoad>();
    Field<&Self::_delayOnReturnFromGame>();
}

}
