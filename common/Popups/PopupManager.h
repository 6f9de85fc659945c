#pragma once
#include "common/Purchases/IAPPageType.h"
#include "common/RemoteConfig/PopupOrderingDataRemoteConfig.h"
#include "common/Rewards/EventRewardParameter.h"
#include "common/Singletons/LastingSlot.h"
#include "engine/Core/AppStatic.h"
#include "engine/Scene/World.h"
#include "engine/Time/DateTime.h"

#include <deque>

namespace Common {

class BasePopupDialogController;
class PopupDialogDictionaryDataAsset;

using CanOpenPopupDelegate = std::function<bool()>;
using OpenPopupDelegate = std::function<void()>;
using OpenRewardPopupDelegate = std::function<void(const std::vector<EventRewardParameter>&)>;

// A popup that waits for its turn.
struct PopupOrderData {
    CanOpenPopupDelegate CanOpenPopupCallback; // asked just before it opens; false drops it
    OpenPopupDelegate OpenPopupCallback;
    OpenRewardPopupDelegate OpenRewardPopupCallback;
    std::vector<EventRewardParameter> Rewards;
    bool CanOpenOverOtherPopups = false;
    bool CanForceOpen = false; // before the live events have queued all theirs

    bool IsRewardPopup() const { return OpenRewardPopupCallback != nullptr; }
};

// Says whose turn it is in the main menu: first what a level has brought flies in and is counted, then come the popups of
// the queue, queued actions, the claw's pull or the area's chests, news and lessons, and at last toasts.
//
// The popups that want to greet the player open one at a time, in the order of a table, and after some of them the less
// important ones wait for the next visit. It also counts the open dialogs, and shows how purchases go, in levels too. It
// lives to the end of the run and stores nothing.
class PopupManager : public Component {
    DESCRIBED(PopupManager, Component)
public:
    static constexpr const char* LOG_CODE = "<color=#E000E0>[PopupManager] </color>";

    static PopupManager* Instance() { return _instance.Get(); }

    // Dialogs report themselves.
    void MarkPopupOpened() { _numOpenDialogs++; }
    void MarkPopupClosed(std::string_view dialogName);
    bool IsPopupOpen() const { return _numOpenDialogs > 0; }
    // Whoever shows something in the menu that is no dialog, and may not be covered, holds one of these meanwhile.
    class Presentation {
    public:
        Presentation() { ++*_count; }
        ~Presentation() { --*_count; }
        Presentation(const Presentation&) = delete;
        Presentation& operator=(const Presentation&) = delete;

    private:
        friend class PopupManager;
        static inline AppStatic<int> _count;
    };

    // Nothing is being shown, and nothing lies over the menu. Whoever closed a dialog has a step to open his next.
    bool IsStageFree() const;
    // Nothing that comes earlier is left, and the player is at home. An area's chests have the pull's turn.
    bool IsTurnOfPull() const { return _actionQueue.empty() && IsTurnOfActions(); }
    bool IsTurnOfNews() const { return !IsPullDue() && IsTurnOfPull(); }
    bool IsTurnOfLessons() const { return !IsPullDue() && IsStageFree(); } // on any page
    // It has been the turn of news for a while, and nobody took it.
    bool IsTurnOfToasts() const { return IsTurnOfNews() && World::StepNumber() > _lastBusy + NewsTake; }
    // They run one at a time, and end with the menu.
    void AddtoQueue(std::function<void()> action) { _actionQueue.push_back(std::move(action)); }
    bool HasHitCutoffIndex() const { return _hasHitCutoffIndex; }

    // Keys and dialogs that stand in no dictionary are ignored.
    void AddPopupToQueue(std::string_view popupKey, CanOpenPopupDelegate canOpen, OpenPopupDelegate open,
                         bool canOpenOverOtherPopups, bool canForceOpen, bool preventDuplicates = true);
    void AddPopupToQueue(const BasePopupDialogController* popup, CanOpenPopupDelegate canOpen,
                         OpenPopupDelegate open, bool canOpenOverOtherPopups, bool canForceOpen,
                         bool preventDuplicates = true);
    void AddRewardPopupToQueue(std::string_view popupKey, CanOpenPopupDelegate canOpen,
                               OpenRewardPopupDelegate open, std::vector<EventRewardParameter> rewards,
                               bool canOpenOverOtherPopups, bool preventDuplicates = true);
    void AddRewardPopupToQueue(const BasePopupDialogController* popup, CanOpenPopupDelegate canOpen,
                               OpenRewardPopupDelegate open, std::vector<EventRewardParameter> rewards,
                               bool canOpenOverOtherPopups, bool preventDuplicates = true);
    std::string KeyOf(const BasePopupDialogController* popup) const; // empty for one in no dictionary
    bool HasKey(std::string_view popupKey) const;                    // in a dictionary
    bool HasQueuedPopup(std::string_view popupKey) const { return _queuedPopups.contains(popupKey); }
    // The order has no place for it: it never opens.
    bool WaitsInVain(std::string_view popupKey) const;
    void AddIAPPopupToQueue(IAPPageType pageType, std::string productTitle = {});
    bool AreThanksQueued() const; // for a purchase

    // The main menu is ready for them.
    void ShowQueuedPopups() { _canShowPopups = true; }
    // The live events have queued all theirs.
    void DoneAddingEventPopups() { _doneAddingEventPopups = true; }

    // For testers. Asking moves the start delay on.
    std::string GetStatus();

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnLateFrame() override;
    // The player has yet to make a pull that he has earned.
    virtual bool IsPullDue() const { return false; }

private:
    // In steps.
    static constexpr uint64_t LongestEvents = 15 * 60; // they may never come to rest
    static constexpr uint64_t NewsTake = 40;           // to come up

    bool IsTurnOfActions() const;
    bool IsAwayFromMenu() const;
    bool MustWait();
    bool CanStartOnInitialLoad();
    void LoadOrdering();
    void CheckDayRollover();
    void ShowIAPPopup();
    void ShowPopup();
    std::optional<int> NextInOrder() const;
    bool Open(const std::string& key);
    int GetCutoffIndex() const;
    void HitCutoff();
    void Enqueue(std::string_view popupKey, PopupOrderData popup, bool preventDuplicates);

    static inline LastingSlot<PopupManager> _instance{"Boot/Popups"};

    std::string _defaultOrderingData = "remote/POPUP_ORDERING_DATA.json";
    std::vector<std::string> _keysInEveryOrder; // the menu is locked until they have come
    Ref<PopupDialogDictionaryDataAsset> _eventDialogDictionary, _nonEventDialogDictionary;
    float _delayOnInitialLoad = 1, _delayOnReturnFromGame = 0.5f;

    std::optional<PopupOrderingData> _popupsOrder;
    std::deque<std::pair<IAPPageType, std::string>> _queuedIAPDialogs; // with the product's title
    std::map<std::string, PopupOrderData, std::less<>> _queuedPopups;
    std::deque<std::function<void()>> _actionQueue;
    float _timeSinceMainMenuSceneLoaded = 0;
    bool _hitMainMenuScene = false; // the start delay is over
    int _numOpenDialogs = 0;
    uint64_t _lastClosing = 0, _lastBusy = 0; // in steps
    bool _canShowPopups = false, _doneAddingEventPopups = false;
    int _currentCutoffIndex = 0; // which of the order's cut-offs applies
    bool _hasHitCutoffIndex = false;
    int _numPopupsShownThisRound = 0;
    DateTime _nextRolloverDateTime; // the first date there is: not set yet
};

}
