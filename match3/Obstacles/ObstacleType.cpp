#include "match3/Obstacles/ObstacleType.h"

namespace Match3 {

static Enumeration& Names() {
    static Enumeration names = [] {
        Enumeration listed;
        Engine::Detail::ReadRange<ObstacleType, 0>(listed, std::make_integer_sequence<int64_t, 128>());
        return listed;
    }();
    return names;
}

ObstacleType AddObstacleType(std::string_view name) {
    const int64_t next = Names().Members().back().value + 1;
    Names().Read("<" + std::string(name) + ">", &next, 1);
    return ObstacleType(next);
}

}

template <>
const Engine::Enumeration& Engine::EnumerationOf<Match3::ObstacleType>() {
    return Match3::Names();
}
