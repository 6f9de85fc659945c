/*
 * Keeps the name lists of obstacle and goal types, which can grow at run time; the specialisations
 * at the end hand out these same lists, so added types are found like the declared ones.
 */
#include "match3/Goals/GoalType.h"

namespace Match3 {

namespace {

template <class E>
Enumeration& Names() {
    // Built on first use, so constants in other sources can add types during static
    // initialisation, whatever its order.
    static Enumeration names = [] {
        Enumeration listed;
        Engine::Detail::ReadRange<E, 0>(listed, std::make_integer_sequence<int64_t, 128>());
        return listed;
    }();
    return names;
}

template <class E>
E Add(std::string_view name) {
    // One past the last member: after HONEYPOT, which is 41, the first added obstacle type gets
    // 42.
    const int64_t next = Names<E>().Members().back().value + 1;
    Names<E>().Read("<" + std::string(name) + ">", &next, 1);
    return E(next);
}

}

ObstacleType AddObstacleType(std::string_view name) {
    Add<GoalType>(name);
    return Add<ObstacleType>(name);
}

}

template <>
const Engine::Enumeration& Engine::EnumerationOf<Match3::ObstacleType>() {
    return Match3::Names<Match3::ObstacleType>();
}
template <>
const Engine::Enumeration& Engine::EnumerationOf<Match3::GoalType>() {
    return Match3::Names<Match3::GoalType>();
}
