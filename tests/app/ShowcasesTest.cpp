#include "tests/app/GameFixture.h"

using namespace Snorb;

class Showcases : public GameFixture, public testing::WithParamInterface<std::string> {};

TEST_P(Showcases, Open) {
    Showcase::Find(GetParam())->Open(game);
}

INSTANTIATE_TEST_SUITE_P(, Showcases, testing::ValuesIn(Showcase::Names()),
                         [](const auto& info) { return info.param; });

using Services = GameFixture;

TEST_F(Services, CanAllBeMade) {
    EnterMenu(game);
    EXPECT_EQ(Container::App().TryAll(), std::vector<std::string>());
}
