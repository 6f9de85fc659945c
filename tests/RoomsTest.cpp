/*
 * Checks the order of the source folders by reading the #include lines as text. IncludesOf
 * collects them for one top folder, and FolderAt picks the folder names that the two tests
 * compare. The paths are relative, so the tests have to run in the root of the sources.
 */
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <set>

using std::filesystem::path;

namespace {

struct Include {
    path source, target;
};

// A folder that doesn't exist makes the iterator throw, so a wrong working directory can't pass as
// "no includes".
std::vector<Include> IncludesOf(const std::string& room) {
    constexpr std::string_view Start = "#include \"";
    std::vector<Include> includes;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(room)) {
        if (!entry.is_regular_file()) continue;
        std::ifstream source(entry.path());
        for (std::string line; std::getline(source, line);) {
            // Includes in angle brackets and indented ones are not looked at.
            if (!line.starts_with(Start)) continue;
            line.erase(0, Start.size());
            includes.push_back({entry.path(), line.substr(0, line.find('"'))});
        }
    }
    return includes;
}

// For app/Menu/Popups/A.h, depth 0 is "app" and depth 1 is "Menu". The path must have more than
// depth parts.
std::string FolderAt(const path& file, int depth) {
    return std::next(file.begin(), depth)->string();
}

}

// The table "The house" in ARCHITECTURE.md.
TEST(Rooms, IncludeOnlyWhatLiesBelow) {
    // A row must name all that its room may use, since nothing is inherited from the rooms it
    // names. A room without a row is not searched.
    const std::map<std::string, std::set<std::string>> below = {
        {"engine", {}},
        {"common", {"engine"}},
        {"match3", {"engine", "common"}},
        {"server_client", {"engine", "common"}},
        {"local", {"engine", "common"}},
        {"player", {"engine", "common", "match3", "server_client"}},
        {"app", {"engine", "common", "match3", "server_client", "local", "player"}},
    };
    for (const auto& [room, others] : below) {
        for (const auto& [source, target] : IncludesOf(room)) {
            const std::string other = FolderAt(target, 0);
            EXPECT_TRUE(other == room || others.contains(other)) << source << " includes " << target;
        }
    }
}

// Showcases are left out: each stands beside what it shows, and uses app/Debug, which may use everything.
TEST(Rooms, FeaturesOfTheAppIncludeEachOtherInNoCircle) {
    std::vector<Include> includes = IncludesOf("app");
    std::erase_if(includes, [](const Include& include) {
        return FolderAt(include.target, 0) != "app" ||
               include.source.string().find("Showcases") != std::string::npos ||
               FolderAt(include.source, 1) == FolderAt(include.target, 1);
    });
    std::map<std::string, std::set<std::string>> reached; // from each folder, by whatever way
    // Repeats until a pass adds nothing. The sets only grow, so an unchanged total of their sizes
    // means that they are complete. The unequal start values make the first pass run.
    for (size_t before = 0, now = 1; before != now;) {
        before = std::exchange(now, 0);
        for (const auto& [source, target] : includes) {
            std::set<std::string>& all = reached[FolderAt(source, 1)];
            const std::set<std::string> further = reached[FolderAt(target, 1)];
            all.insert(FolderAt(target, 1));
            all.insert(further.begin(), further.end());
        }
        for (const auto& [folder, all] : reached) now += all.size();
    }
    // An include from A to B is part of a circle if B reaches A. Every include of the circle is
    // reported, not just one.
    for (const auto& [source, target] : includes)
        EXPECT_FALSE(reached[FolderAt(target, 1)].contains(FolderAt(source, 1)))
            << source << " includes " << target << ", which leads back to it";
}
