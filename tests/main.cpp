/*
 * Prepares the environment and GoogleTest, narrows the run by the options given and starts it.
 * GoogleTest reads its own flags first; the loop in main then handles the rest in pairs of option
 * and value. Both options work through the filter, so the last one given decides: a source becomes
 * a list of its tests, while a journey becomes a test registered on the spot. After every test a
 * listener shuts the world down, so that nothing is left for the next.
 */
#include "engine/Core/Log.h"
#include "engine/Journeys/Journey.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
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

// What only the tests of that source pass; empty where there are none.
std::string FilterOf(std::string_view file) {
    std::string filter;
    const testing::UnitTest& all = *testing::UnitTest::GetInstance();
    for (int s = 0; s < all.total_test_suite_count(); s++) {
        const testing::TestSuite& suite = *all.GetTestSuite(s);
        for (int t = 0; t < suite.total_test_count(); t++) {
            const testing::TestInfo& test = *suite.GetTestInfo(t);
            // The path is compared by its end, so it doesn't matter where the sources were built,
            // and the file is given without "tests/". Each match adds "Suite.Test:", the colon
            // being what parts the patterns of a filter.
            if (std::string_view(test.file()).ends_with(Engine::Format("tests/{0}", file)))
                filter += Engine::Format("{0}.{1}:", suite.name(), test.name());
        }
    }
    return filter;
}

int Refuse(std::string_view why) {
    // The text goes through %s, so a percent sign in an option is printed as it stands.
    std::fprintf(stderr, "%s\n", std::string(why).c_str());
    return 1;
}

}

// Runs the tests; "--file engine/Time/DateTimeTest.cpp" runs only those of that source, "--journey FILE"
// only that journey.
int main(int argc, char** argv) {
    // Wherever they run, the tests find an English computer without a proxy.
    setenv("LC_ALL", "C.UTF-8", 1);
    setenv("no_proxy", "*", 1);
    // Takes the flags it knows out of argv and lowers argc, so the loop below meets only the
    // others.
    testing::InitGoogleTest(&argc, argv);
    // It's enough that the variable is set, even to nothing, to keep the log as it is.
    if (std::getenv("SNORBELS_LOG") == nullptr) Engine::Log::SetPrinted(Engine::LogLevel::Warning);
    // GoogleTest takes ownership of the listener and deletes it.
    testing::UnitTest::GetInstance()->listeners().Append(new FreshApp());
    for (int i = 1; i < argc; i += 2) {
        const std::string_view option = argv[i];
        if (option == "--help") {
            std::puts("\nBesides: --file SOURCE runs the tests of one source, --journey FILE one journey.");
            return 0;
        }
        // An option at the very end has no value and is refused like an unknown one; --help is
        // dealt with before, as it needs none.
        if (i + 1 == argc || (option != "--file" && option != "--journey"))
            return Refuse(Engine::Format(
                "Unknown: {0}. There are --file SOURCE, --journey FILE, and --help for more.", option));
        if (option == "--journey") {
            // GoogleTest takes the fixture's class from the return type of the factory, so the
            // lambda names GameFixture and not JourneyTest.
            testing::RegisterTest("Journey", "ComesTrue", nullptr, nullptr, __FILE__, __LINE__,
                                  [file = argv[i + 1]]() -> GameFixture* { return new JourneyTest(file); });
            GTEST_FLAG_SET(filter, "Journey.ComesTrue");
        } else {
            const std::string filter = FilterOf(argv[i + 1]);
            // An empty filter would run nothing and could pass for success, for instance after a
            // misspelt path.
            if (filter.empty()) return Refuse(Engine::Format("No test stands in {0}.", argv[i + 1]));
            GTEST_FLAG_SET(filter, filter);
        }
    }
    return RUN_ALL_TESTS();
}
