#include "engine/Core/Log.h"
#include "engine/Journeys/Journey.h"
#include "engine/Scene/World.h"
#include "tests/app/GameFixture.h"

#include <gtest/gtest.h>

namespace {

// Each test plays in an app of its own.
class FreshApp : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { Engine::World::Shutdown(); }
};

class JourneyTest : public GameFixture {
public:
    explicit JourneyTest(std::string file) : _file(std::move(file)) {}
    void TestBody() override { Engine::Journey::Load(_file).Play(game); }

private:
    std::string _file;
};

}

// Runs the tests; "--file engine/Time/DateTimeTest.cpp" runs only those of that source, "--journey FILE"
// only that journey.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    if (std::getenv("SNORBELS_LOG") == nullptr) Engine::Log::SetPrinted(Engine::LogLevel::Warning);
    testing::UnitTest::GetInstance()->listeners().Append(new FreshApp());
    for (int i = 1; i + 1 < argc; i++) {
        if (std::string_view(argv[i]) == "--journey") {
            testing::RegisterTest("Journey", "ComesTrue", nullptr, nullptr, __FILE__, __LINE__,
                                  [file = argv[i + 1]]() -> GameFixture* { return new JourneyTest(file); });
            GTEST_FLAG_SET(filter, "Journey.ComesTrue");
        }
        if (std::string_view(argv[i]) != "--file") continue;
        const std::string suffix = std::string("/tests/") + argv[i + 1];
        std::string filter;
        const testing::UnitTest& all = *testing::UnitTest::GetInstance();
        for (int s = 0; s < all.total_test_suite_count(); s++) {
            const testing::TestSuite& suite = *all.GetTestSuite(s);
            for (int t = 0; t < suite.total_test_count(); t++) {
                const testing::TestInfo& test = *suite.GetTestInfo(t);
                if (std::string_view(test.file()).ends_with(suffix)) {
                    filter += std::string(suite.name()) + "." + test.name() + ":";
                }
            }
        }
        if (filter.empty()) {
            std::fprintf(stderr, "No test stands in %s.\n", argv[i + 1]);
            return 1;
        }
        GTEST_FLAG_SET(filter, filter);
    }
    return RUN_ALL_TESTS();
}
