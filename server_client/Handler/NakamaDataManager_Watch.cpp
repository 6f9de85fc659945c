#include "server_client/Handler/NakamaDataManager.h"

#include "common/Cloud/WireText.h"
#include "engine/App/App.h"
#include "engine/Input/Input.h"
#include "engine/Store/DeviceStore.h"
#include "engine/Time/Clock.h"
#include "engine/UI/MousePointer.h"
#include "server_client/Handler/KnownCopy.h"
#include "server_client/Handler/NakamaHandler.h"

namespace QuorNakama {

// Whether the device's copy differs from the one that the server has last confirmed.
bool NakamaDataManager::HasChanged(const StorageObjectInfo& info) {
    if (info.Data.empty()) return false;
    // Another account has taken the present one's place while the game was open: there nothing is saved yet.
    if (_account != DeviceStore::Account()) return true;
    const KnownCopy known(info);
    std::pair present(known.Version(), info.Data);
    auto& unchanged = _unchanged[NameOf(info)];
    if (present == unchanged) return false;
    if (!known.Says(Wire::ParseOrNull(info.Data))) return true;
    unchanged = std::move(present);
    return false;
}

void NakamaDataManager::OnCreated() {
    _lastSeen = Clock::RealSeconds();
    App::EndAfter([self = Ref(this)] { return self != nullptr && self->IsStillSaving(); });
    // Services may still hold the deleted player: he is not saved.
    DeviceStore::AddClearAction([self = Ref(this)] {
        if (self != nullptr) self->_isLoaded = false;
    });
}

static bool IsAccountAtRest() {
    return CloudServiceHandler::Instance()->AuthenticationService()->GetAuthStatus() == AuthStatus::NONE;
}

void NakamaDataManager::OnFrame() {
    NoticeReturn();
    if (!_isLoaded || _saveInProgress) return;
    if (!_lookingAt) {
        if (_mayHaveNews && Clock::GameSeconds() >= _nextLook && IsAccountAtRest()) return void(HearNews());
        if (Clock::GameSeconds() < _nextLook || DeviceStore::Changes() == _lastChange) return;
        _lookingAt = 0;
        _changed.clear();
        _lastChange = DeviceStore::Changes();
    }
    if (*_lookingAt < _subscribers.size())
        LookAt(_subscribers[(*_lookingAt)++]);
    else
        FinishLook();
}

void NakamaDataManager::NoticeReturn() {
    // The mouse moves before it clicks, and the news may be there in between.
    const std::optional<Vector2> mouse = MousePointer::Place();
    if (std::exchange(_mouse, mouse) == mouse && Input::Touches().empty()) return;
    const double now = Clock::RealSeconds();
    if (now - std::exchange(_lastSeen, now) <= SecondsUntilAway) return;
    _mayHaveNews = true;
    _backSince = Clock::GameSeconds();
    LookSoon();
}

void NakamaDataManager::LookSoon() {
    _nextLook = std::min(_nextLook, Clock::GameSeconds() + SecondsBetweenLooks);
}

// Loads what another computer has saved, before the player goes on from what is old.
Task<void> NakamaDataManager::HearNews() {
    _saveInProgress = true; // nothing is written meanwhile
    co_await AnyTask(CheckConnection());
    const AnyTask loading = LoadDataAsync(GetAllKeysToLoad(), false);
    co_await loading;
    _saveInProgress = false;
    _mayHaveNews = !loading.IsCompleted() || !CompareSetupStatus(HAS_INTERNET | HAS_NAKAMA_CONNECTION);
    // The network may wake some seconds after the player.
    const double now = Clock::GameSeconds();
    if (_mayHaveNews) _nextLook = now + std::clamp(now - _backSince, 1.0, SecondsBetweenLooksOffline);
    StartNextSaveOperation();
    if (!_mayHaveNews) co_await AnyTask(NakamaHandler::Instance()->ReadAccount());
}

void NakamaDataManager::LookAt(const Subscription& subscription) {
    for (StorageObjectInfo& info : Gather({subscription.key}, true, false)) {
        if (HasChanged(info) && _refused[NameOf(info)] != info.Data) _changed.push_back(std::move(info));
    }
}

void NakamaDataManager::FinishLook() {
    _lookingAt.reset();
    const bool isOnline = CompareSetupStatus(HAS_INTERNET | HAS_NAKAMA_CONNECTION);
    _nextLook = Clock::GameSeconds() + (isOnline ? SecondsBetweenLooks : SecondsBetweenLooksOffline);
    if (_changed.empty()) return void(_pause = SecondsBetweenLooks);
    _lastChange = -1; // until a look finds all of it saved
    if (isOnline)
        _pause = std::min(_pause + SecondsBetweenLooks, MostSecondsBetweenLooks); // until a write succeeds
    SaveDataAsync(std::exchange(_changed, {}), true, false);
}

bool NakamaDataManager::IsAllSaved() const {
    return _isLoaded && CompareSetupStatus(HAS_INTERNET | HAS_NAKAMA_CONNECTION) && !_saveInProgress &&
           !_lookingAt && DeviceStore::Changes() == _lastChange;
}

bool NakamaDataManager::IsStillSaving() {
    if (!CompareSetupStatus(HAS_INTERNET | HAS_NAKAMA_CONNECTION)) return false;
    if (_saveInProgress) return true;
    if (!_isLoaded) return false;
    _changed.clear();
    for (const Subscription& subscription : _subscribers) LookAt(subscription);
    if (!_changed.empty() && Clock::GameSeconds() < _nextLastTry) return true;
    FinishLook();
    return _saveInProgress;
}

}
