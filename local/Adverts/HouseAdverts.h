#pragma once
#include "engine/App/Settings.h"
#include "engine/Platform/AdMediation.h"

namespace Local {

using namespace Engine;

class HouseFilmPlayer;
class HouseFilms;

// "local.adverts"
struct HouseAdvertSettings {
    RECORD(HouseAdvertSettings)
    enum class Outcome { Play, Unavailable, FailToShow };
    Outcome outcome = Outcome::Play;
    float loadSeconds = 1.5f;
    float rewardDelaySeconds = 0; // above 0, the reward comes so long after the close
};
extern SettingsSection<HouseAdvertSettings> houseAdvertSettings;

// Stands in for an advert network with short films about the game's own creatures. Nobody is tracked and nothing is
// fetched. Like a real network it keeps a rewarded advert ready by itself, while an interstitial must be asked for.
class HouseAdverts : public AdMediation {
    DESCRIBED(HouseAdverts, AdMediation)
public:
    std::string PlatformName() const override { return "HouseAdverts"; }
    void SetMetaData(std::string, std::string) override {} // its films are for all ages
    void Initialize(std::string_view) override { _isInitialized = true; }

    void Load(AdKind kind) override;
    bool IsLoaded(AdKind kind) const override;
    int Show(AdKind kind) override;
    bool IsPlaying() const override;

    void SetAdaptersDebug(bool isOn) override { _logsNews = isOn; }
    void ValidateIntegration() override;
    // Plays every film in turn, and tells nobody.
    void LaunchTestSuite() override;

protected:
    void OnCreated() override;

private:
    enum class Slot { Empty, Loading, Loaded };

    Routine Fetch(AdKind kind);
    Routine Run(AdKind kind, int showing, bool wasLoaded);
    Routine PlayNextFilm(AdKind kind, bool& wasWatched);
    void Tell(AdNews news);

    Ref<HouseFilms> _films;
    Ref<HouseFilmPlayer> _playerTemplate, _player;

    std::array<Slot, 2> _slots{}; // by kind
    bool _isInitialized = false, _logsNews = false;
    int _showings = 0;
};

}
