#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "match3/Board/Directions.h"

namespace Match3 {

class Tile;

// The side from which new jelly grows over its tile, or what brought it there.
enum class JellySpawnOrigin { NONE, UP, DOWN, LEFT, RIGHT, BOMB, HELICOPTER, DISCO };

// Lets jelly spread. Only levels whose scene has it know jelly.
class JellyManager : public Component {
    DESCRIBED(JellyManager, Component)
public:
    static JellyManager* Instance() { return _instance.Get(); }
    virtual void Init() = 0; // the board is built
    // On demand a tile with another obstacle on top, or with an obstacle piece, counts as one without.
    virtual bool HasTileWithJelly(const Tile& tile, bool checkForObstacles) const = 0;
    // Nothing happens where jelly can't go, and when the level wants no more. What has one spawner id grows
    // one after the other.
    virtual void SpawnJelly(Tile& tile, uint64_t spawner, JellySpawnOrigin origin,
                            bool checkForObstacles) = 0;
    // By something that travels that way.
    void SpawnJelly(Tile& tile, uint64_t spawner, Directions direction, bool checkForObstacles) {
        SpawnJelly(tile, spawner, OriginOf(direction), checkForObstacles);
    }

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static JellySpawnOrigin OriginOf(Directions direction) {
        switch (direction) {
        case Directions::UP:
            return JellySpawnOrigin::DOWN;
        case Directions::DOWN:
            return JellySpawnOrigin::UP;
        case Directions::LEFT:
            return JellySpawnOrigin::RIGHT;
        case Directions::RIGHT:
            return JellySpawnOrigin::LEFT;
        default:
            return JellySpawnOrigin::NONE;
        }
    }

    static inline InstanceSlot<JellyManager> _instance;
};

}
