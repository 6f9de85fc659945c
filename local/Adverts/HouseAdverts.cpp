/*
 * Plays short films as adverts and reports their progress as news. Load takes the slot of a kind
 * from Empty through Loading to Loaded; Show empties it and starts Run, which opens the advert,
 * has PlayNextFilm play a film and then reports reward and close. The settings can make a load or
 * a showing fail. Nothing here resets _player, so IsPlaying relies on that Ref comparing equal to
 * null once the player's object is destroyed.
 */
#include "local/Adverts/HouseAdverts.h"

#include "common/Values/Kept.h"
#include "engine/App/App.h"
#include "engine/Core/Describe.h"
#include "engine/Text/Digest.h"
#include "local/Adverts/HouseFilmPlayer.h"

namespace Local {

using Outcome = HouseAdvertSettings::Outcome;
using enum AdNews::What;

static const Common::Kept<int> FilmsShown{"HOUSE_FILMS_SHOWN"};
static constexpr double MadeUpRevenue = 0.01;

// Who closes the game at the end of a film gets what its close button brings. Who only minimises it comes back to that.
void HouseAdverts::OnCreated() {
    AdMediation::OnCreated();
    App::EndAfter([self = Ref(this)] {
        return App::IsEnding() && self != nullptr && self->IsPlaying() && self->_player->LeaveAfterEnd();
    });
}

void HouseAdverts::Tell(AdNews news) {
    if (_logsNews) Log::Info(Format("HouseAdverts: {0} {1} {2}", news.kind, news.showing, news.what));
    OnNews(news);
}

void HouseAdverts::Load(AdKind kind) {
    // A slot that is loading or loaded is left alone, so repeated calls start no second Fetch.
    if (_isInitialized && _slots[size_t(kind)] == Slot::Empty) StartRoutine(Fetch(kind));
}

Routine HouseAdverts::Fetch(AdKind kind) {
    _slots[size_t(kind)] = Slot::Loading;
    co_await RealSeconds(houseAdvertSettings->loadSeconds);
    // Read after the wait, so a setting changed while loading still counts.
    const bool isThere = houseAdvertSettings->outcome != Outcome::Unavailable;
    _slots[size_t(kind)] = isThere ? Slot::Loaded : Slot::Empty;
    Tell({isThere ? Loaded : LoadFailed, kind});
}

bool HouseAdverts::IsLoaded(AdKind kind) const {
    // While a film plays nothing is on offer, though the slot may stay Loaded.
    return _slots[size_t(kind)] == Slot::Loaded && !IsPlaying();
}

bool HouseAdverts::IsPlaying() const {
    return _player != nullptr;
}

int HouseAdverts::Show(AdKind kind) {
    const bool wasLoaded = IsLoaded(kind);
    // Emptied here and not in Run, so that a second Show in the same frame can't use the same
    // load.
    if (wasLoaded) _slots[size_t(kind)] = Slot::Empty;
    StartRoutine(Run(kind, ++_showings, wasLoaded));
    return _showings;
}

Routine HouseAdverts::Run(AdKind kind, int showing, bool wasLoaded) {
    // A copy, so that changes to the settings during the film don't alter this showing.
    const HouseAdvertSettings settings = *houseAdvertSettings;
    // The caller of Show gets the showing's number before any news that carries it.
    co_await NextFrame();
    if (kind == AdKind::Rewarded) Load(kind);
    // Checked again because two kinds can be shown in the same frame: both were loaded, but the
    // one that runs second finds the first one's film playing and fails.
    if (!wasLoaded || IsPlaying() || settings.outcome == Outcome::FailToShow)
        co_return Tell({ShowFailed, kind, showing});

    Tell({Opened, kind, showing});
    OnImpression({MadeUpRevenue, PlatformName(), ToText(kind), "house", "House films", NewGuid()});
    bool wasWatched = false;
    co_await PlayNextFilm(kind, wasWatched);

    const bool isRewarded = wasWatched && kind == AdKind::Rewarded;
    // With a delay of 0 the reward comes before Closed; with a delay of 3 it comes three seconds
    // after it.
    if (isRewarded && settings.rewardDelaySeconds <= 0) Tell({Rewarded, kind, showing});
    Tell({Closed, kind, showing});
    if (isRewarded && settings.rewardDelaySeconds > 0) {
        co_await RealSeconds(settings.rewardDelaySeconds);
        Tell({Rewarded, kind, showing});
    }
}

Routine HouseAdverts::PlayNextFilm(AdKind kind, bool& wasWatched) {
    // The kept count wraps round, and there must be at least one film. With three films a stored 2
    // plays the last and stores 3, and 3 % 3 starts again at 0.
    const size_t index = size_t(FilmsShown.Get()) % _films->films.size();
    FilmsShown.Set(int(index) + 1);
    _player = Instantiate(*_playerTemplate, &Owner());
    co_await _player->Play(_films->films[index], kind == AdKind::Rewarded, wasWatched);
    _player->Owner().Destroy();
}

void HouseAdverts::ValidateIntegration() {
    Log::Info(Format("HouseAdverts: {0} films, initialized: {1}", _films->films.size(), _isInitialized));
}

void HouseAdverts::LaunchTestSuite() {
    if (IsPlaying()) return;
    StartRoutine([this]() -> Routine {
        // Starts as true so that the first film plays; skipping one ends the suite.
        bool wasWatched = true;
        for (size_t i = 0; i < _films->films.size() && wasWatched; i++)
            co_await PlayNextFilm(AdKind::Interstitial, wasWatched);
    });
}

DESCRIBE(HouseAdvertSettings) {
    Field<&Self::outcome>();
    Field<&Self::loadSeconds>();
    Field<&Self::rewardDelaySeconds>();
}
SETTINGS_SECTION(HouseAdvertSettings, houseAdvertSettings, "local.adverts");

DESCRIBE(HouseAdverts) {
    Field<&Self::_films>();
    Field<&Self::_playerTemplate>();
}

}
