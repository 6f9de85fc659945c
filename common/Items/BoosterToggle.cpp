/*
 * Runs one boost's toggle as a small state machine. Refresh picks the state from the player's
 * store, Enter records it and sets the visuals to match, and OnChanged answers the toggle's own
 * changes. Each frame either moves the countdown of a free boost or looks for a change in the
 * store. The full SetUp must come first, because until then the state is NONE and the shorter one
 * does nothing.
 */
#include "common/Items/BoosterToggle.h"

#include "common/GameModes/BoosterAndPowerupSettings.h"
#include "common/Hud/NewLivesTimerView.h"
#include "common/Items/ItemShopPopup.h"
#include "common/Progression/ProgressionHandler.h"
#include "common/Time/Countdown.h"
#include "common/Values/Lists.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "engine/UI/CanvasGroup.h"
#include "engine/UI/Image.h"
#include "engine/UI/Text.h"
#include "engine/UI/Widgets/Toggle.h"

namespace Common {

using State = BoosterToggle::BoosterToggleState;

void BoosterToggle::OnCreated() {
    _toggle->changed.Add(this, &BoosterToggle::OnChanged);
}

void BoosterToggle::SetUp(int level, int boosterNum, const std::vector<BoosterOrPowerupInfo>& library,
                          CanvasGroup* panelParentGroup, BoosterShopPopup* boosterShopPopup,
                          Toggles allToggles) {
    _boosterNum = boosterNum;
    const BoosterOrPowerupInfo* info = FindBy(library, &BoosterOrPowerupInfo::NumKey, boosterNum);
    if (info == nullptr)
        return Log::Error("Cannot find booster info for booster number " + std::to_string(boosterNum));
    _panelParentGroup = panelParentGroup;
    _boosterShopPopup = boosterShopPopup;
    _allToggles = std::move(allToggles);
    _boosterImage->SetSprite(info->Texture);
    _unlockLevelText->SetArguments({info->Level});
    // A boost of level 12 is locked at 11 and goes on from 12. A locked toggle leaves that state
    // only through another full SetUp.
    if (level < info->Level) return Enter(State::LOCKED);
    // At that level or any later one.
    if (!info->SkipUnlock)
        ProgressionHandler::Instance()->UnlockBoost(boosterNum, info->NumAwardedAfterUnlock);
    Refresh();
}

void BoosterToggle::SetUp() {
    // Neither state may be refreshed: NONE has no boost yet, and LOCKED would open without its
    // level being reached.
    if (_state != State::NONE && _state != State::LOCKED) Refresh();
}

void BoosterToggle::SetUpUnlessChosen() {
    if (_state != State::ACTIVE) SetUp();
}

void BoosterToggle::OnCompletePurchase() {
    SetUp();
    // SetUp has just read the new stock and entered COUNT, so switching on passes through
    // OnChanged and makes the boost ACTIVE. During infinite time the toggle is already on.
    _toggle->SetOn(true);
}

std::string BoosterToggle::InfiniteKey() const {
    return StatDescriptions::Numbered(StatDescriptions::INFINITE_BOOST_END_TIME, _boosterNum);
}

void BoosterToggle::Refresh() {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    _shownCount = player.GetBoostCount(_boosterNum);
    _counterText->SetText(std::to_string(_shownCount));
    // Free time goes before the count, so owned boosts are not offered for use while it runs.
    if (!player.HasInfiniteTimeExpired(InfiniteKey())) return Enter(State::INFINITE);
    Enter(_shownCount > 0 ? State::COUNT : State::EMPTY);
}

bool BoosterToggle::HasNews() const {
    const ProgressionHandler& player = *ProgressionHandler::Instance();
    // Asked only in COUNT or EMPTY, where no free time ran at the last refresh, so any running now
    // is news.
    return player.GetBoostCount(_boosterNum) != _shownCount || !player.HasInfiniteTimeExpired(InfiniteKey());
}

void BoosterToggle::Enter(State state) {
    // Recorded before the toggle is touched, because OnChanged judges by this field. If it still
    // held ACTIVE, switching the toggle off below would start another Refresh.
    _state = state;
    _activeVisuals->SetActive(state != State::LOCKED);
    _lockVisual->SetActive(state == State::LOCKED);
    _timeBanner->SetActive(state == State::INFINITE);
    _infinityImage->SetActive(state == State::INFINITE);
    _counter->SetActive(state == State::COUNT);
    _plusIcon->SetActive(state == State::EMPTY);
    _checkmark->SetActive(state == State::ACTIVE);
    // Free and locked boosts cannot be switched by hand. An empty one can be pressed only when
    // there is a shop to lead to.
    _toggle->SetInteractable(state == State::COUNT || state == State::ACTIVE ||
                             (state == State::EMPTY && _boosterShopPopup != nullptr));
    // What costs nothing comes along by itself.
    _toggle->SetOn(state == State::INFINITE || state == State::ACTIVE);
    if (state == State::INFINITE) ShowTime();
}

void BoosterToggle::OnChanged(bool isOn) {
    if (isOn && _state == State::COUNT) Enter(State::ACTIVE);
    // Refreshing, rather than going straight to COUNT, picks up whatever changed in the store
    // while the boost was chosen.
    if (!isOn && _state == State::ACTIVE) Refresh();
    if (!isOn || _state != State::EMPTY) return;
    _toggle->SetOn(false); // nothing comes along that was not bought
    if (_boosterShopPopup != nullptr) _boosterShopPopup->OnOpen(_boosterNum, _panelParentGroup, _allToggles);
}

// A gift or a purchase may bring some at any time.
void BoosterToggle::OnFrame() {
    if (_state == State::INFINITE) return ShowTime();
    // ACTIVE is left out on purpose of the checks, since a refresh would undo the player's choice.
    if ((_state == State::COUNT || _state == State::EMPTY) && HasNews()) Refresh();
}

void BoosterToggle::ShowTime() {
    const int seconds = Countdown::SecondsOf(
        ProgressionHandler::Instance()->GetInfiniteEndTime(InfiniteKey()) - Clock::UtcNow());
    // The label is rewritten only when the whole second changes. The new value is stored before
    // the Refresh below, so a nested call through Enter with the same second returns at once.
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    _timerText->SetText(NewLivesTimerView::TimeText(TimeSpan::FromSeconds(seconds)));
    if (seconds <= 0) Refresh();
}

bool BoosterToggle::IsToggleOn() const {
    return _toggle->IsOn();
}

void BoosterToggle::ToggleOff() {
    // Switching off goes through OnChanged, which refreshes the state. A free boost is not ACTIVE
    // and so stays on.
    if (_state == State::ACTIVE) _toggle->SetOn(false);
}

DESCRIBE(BoosterToggle) {
    Field<&Self::_toggle>();
    Field<&Self::_boosterImage>();
    Field<&Self::_activeVisuals>();
    Field<&Self::_lockVisual>();
    Field<&Self::_timeBanner>();
    Field<&Self::_counter>();
    Field<&Self::_checkmark>();
    Field<&Self::_plusIcon>();
    Field<&Self::_infinityImage>();
    Field<&Self::_unlockLevelText>();
    Field<&Self::_counterText>();
    Field<&Self::_timerText>();
}

}
