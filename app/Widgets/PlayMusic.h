#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// Switches to the music of a game mode or of the menu, when its scene begins or when it is asked to.
class PlayMusic : public Component {
    DESCRIBED(PlayMusic, Component)
public:
    void SwapMusicTracks();

protected:
    void OnStarted() override;

private:
    std::string gameModeName = "Menu";
    bool playOnStart = false;
};

}
