#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>

// The table "The house" in ARCHITECTURE.md.
TEST(Rooms, IncludeOnlyWhatLiesBelow) {
    const std::map<std::string, std::set<std::string>> below = {
        {"engine", {}},
        {"common", {"engine"}},
        {"match3", {"engine", "common"}},
        {"server_client", {"engine", "common"}},
        {"local", {"engine", "common"}},
        {"player", {"engine", "common", "match3", "server_client"}},
        {"app", {"engine", "common", "match3", "server_client", "local", "player"}},
    };
    constexpr std::string_view Include = "#include \"";
    for (const auto& [room, others] : below) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(room)) {
            if (!entry.is_regular_file()) continue;
            std::ifstream source(entry.path());
            for (std::string line; std::getline(source, line);) {
                if (!line.starts_with(Include)) continue;
                const std::string other =
                    line.substr(Include.size(), line.find('/', Include.size()) - Include.size());
                EXPECT_TRUE(other == room || others.contains(other)) << entry.path() << ": " << line;
            }
        }
    }
}
