#pragma once
#include "match3/EndGame/EndGameManager.h"

namespace Engine {
class Effect;
}

namespace Match3 {

// A move on its way from the counter to the piece that it turns into a powerup.
class EndGamePowerupSpawn : public Component {
    DESCRIBED(EndGamePowerupSpawn, Component)
public:
    EndGameManager::SpawnData SpawnData;
    bool IsRunning() const { return _running; }

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static constexpr const char* SPAWN_SFX = "end_game_powerup_spawn";

    void Arrive();

    float _flySpeed = 10; // world units a second
    Ref<Effect> _particles;
    Ref<Effect> _arrivalEffectTemplate;
    bool _running = true;
};

}
