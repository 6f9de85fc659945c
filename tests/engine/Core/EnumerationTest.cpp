/*
 * Checks that enumerators can be turned into names and back and listed, including those with gaps,
 * negative values or values far from zero.
 */
#include "engine/Core/Enumeration.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Piece {
    enum class PieceType { NONE, BLUE, ROCKET_VERTICAL = 6, FAR = 5000, BEFORE = -2 };
};
enum class Small : uint8_t { First, Last = 200 };

}

// Names FAR for the lookup, as 5000 lies far from the other values.
template <>
inline constexpr ValueList<Piece::PieceType, Piece::PieceType::FAR> Engine::ExtraValues<Piece::PieceType>;

TEST(Enumeration, NamesGoBothWays) {
    using T = Piece::PieceType;
    EXPECT_EQ(NameOf(T::ROCKET_VERTICAL), "ROCKET_VERTICAL");
    EXPECT_EQ(NameOf(T(3)), "");
    EXPECT_EQ(NameOf(T::FAR), "FAR");
    EXPECT_EQ(ValuesOf<T>(), (std::vector{T::NONE, T::BLUE, T::ROCKET_VERTICAL, T::FAR, T::BEFORE}));
    // Last has the value 200 and no ExtraValues, so it is not found.
    EXPECT_EQ(ValuesOf<Small>(), (std::vector{Small::First}));

    // A number is accepted even if no enumerator has it, as 3 shows, but an empty text or a
    // trailing space is not.
    struct Case {
        const char* text;
        bool ignoreCase;
        std::optional<T> value;
    } cases[] = {
        {"BLUE", false, T::BLUE}, {"blue", false, {}},  {"rocket_vertical", true, T::ROCKET_VERTICAL},
        {"6", false, T(6)},       {"-2", false, T(-2)}, {"", true, {}},
        {"BLUE ", false, {}},     {"3", false, T(3)},
    };
    for (const Case& c : cases) EXPECT_EQ(ParseEnum<T>(c.text, c.ignoreCase), c.value) << c.text;
}
