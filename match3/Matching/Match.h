#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

#include <memory>
#include <vector>

namespace Match3 {

class Tile;

// What a match makes. The numbers are not those of PieceType.
enum class MatchType {
    NONE,
    NORMAL,
    ROCKET_VERTICAL,
    ROCKET_HORIZONTAL,
    HELICOPTER,
    BOMB,
    DISCO,
    SUPER_DISCO,
    POWERUP_USED, // a powerup that the player swapped: always one tile
};

// What two swapped powerups make together.
enum class ComboType {
    NONE,
    DOUBLE_ROCKET,
    DOUBLE_BOMB,
    DOUBLE_HELICOPTER,
    ROCKET_BOMB,
    HELICOPTER_FERRY,
    DISCO_COMBO,
    DOUBLE_DISCO,
};

// One found match. It is held by whoever works on it and by the pieces it has claimed; who only wants to know
// it again keeps its Id.
class Match : public Object {
public:
    MatchType MyMatchType = MatchType::NONE;
    std::vector<Ref<Tile>> Tiles; // in the order in which they were found

    // Takes over the tiles that it does not have yet. Its type stays.
    void Combine(const Match& other);
    bool Contains(const Tile* tile) const;

    // Those whose pieces gather into a powerup.
    static bool IsBurstMatchType(MatchType type) {
        return type >= MatchType::ROCKET_VERTICAL && type <= MatchType::SUPER_DISCO;
    }
};

using MatchPtr = std::shared_ptr<Match>;
using MatchList = std::vector<MatchPtr>;

}
