/*
 * Supplies tests with sources of a hit and with plain matches. MakeSource puts one of the hitters,
 * or another component, on a new scene object, and MakeMatch wraps given tiles as a normal match
 * without a board having found it.
 */
#pragma once
#include "match3/Matching/Match.h"
#include "match3/Obstacles/ObstacleInfo.h"
#include "match3/Powerups/Consumable.h"
#include "match3/Powerups/Powerup.h"

namespace Match3 {

// Things that hit, without flight or picture.

class TestPowerup : public Powerup {
    DESCRIBED(TestPowerup, Powerup)
};

class TestHelicopter : public Powerup, public IHelicopter {
    DESCRIBED(TestHelicopter, Powerup)
};

class TestRocket : public Powerup, public IRocket {
    DESCRIBED(TestRocket, Powerup)
public:
    // Null until a test sets it, and GetHitterInfo then returns null too. The pointer it hands out
    // lives only as long as a shared_ptr to the info.
    std::shared_ptr<HitterInfo> combo;
    HitterInfo* GetHitterInfo() const override { return combo.get(); }
};

class TestHammer : public Consumable {
    DESCRIBED(TestHammer, Consumable)
public:
    void Use(Tile*) override {}
};

template <class T>
T& MakeSource() {
    return *SceneObject::Create("Source")->AddComponent<T>();
}

inline MatchPtr MakeMatch(std::vector<Ref<Tile>> tiles) {
    auto match = std::make_shared<Match>();
    match->MyMatchType = MatchType::NORMAL;
    match->Tiles = std::move(tiles);
    return match;
}

}
