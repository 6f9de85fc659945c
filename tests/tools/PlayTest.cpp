#include "tests/tools/ShellWord.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <thread>

namespace fs = std::filesystem;

// Started twice at once, through a link, with another compiler named, with another CMake first in the PATH, with files that
// came while the clock was ahead, after its folder was moved, with a newer game that an archive has brought, with one that
// was saved during the build, after the system or its compiler was upgraded, and after a build that does not say what made
// it; with games that only repeat their options.
TEST(PlayTest, StartsOnAnyComputer) {
    std::string name = (fs::temp_directory_path() / "play-XXXXXX").string();
    const fs::path folder = mkdtemp(name.data()), game = folder / "game", moved = folder / "Spiel für zwei";
    fs::create_directories(game / "tools");
    fs::copy("play", game);
    fs::copy("tools/setup.sh", game / "tools");
    fs::copy("/bin/echo", game / "game");
    std::ofstream(game / "CMakeLists.txt") << R"(cmake_minimum_required(VERSION 3.25)
project(Game NONE)
if(DEFINED ENV{CXX})
  message(FATAL_ERROR "Another compiler")
endif()
if(EXISTS ${CMAKE_SOURCE_DIR}/busy)
  message(FATAL_ERROR "Two at once")
endif()
file(TOUCH ${CMAKE_SOURCE_DIR}/busy)
execute_process(COMMAND sleep 0.5)
file(REMOVE ${CMAKE_SOURCE_DIR}/busy)
add_custom_command(OUTPUT snorbels DEPENDS ${CMAKE_SOURCE_DIR}/game
                   COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/game snorbels
                   COMMAND sh -c "! mv ../saved ../game 2>/dev/null || { touch ../game; sleep 0.02; touch snorbels; }" VERBATIM)
add_custom_target(game DEPENDS snorbels)
add_custom_target(checked-content ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/content.checked VERBATIM)
)";
    fs::last_write_time(game / "CMakeLists.txt", fs::file_time_type::clock::now() + std::chrono::hours(2));
    setenv("CXX", "g++", 1);
    fs::copy("/bin/false", folder / "cmake");
    const auto start = [&] {
        const std::string command =
            "PATH=" + ShellWord(folder) + ":$PATH " + ShellWord(folder / "link") + " --steps 1 2>&1";
        return popen(command.c_str(), "r");
    };
    const auto read = [](FILE* output) {
        std::string said;
        for (int c = 0; (c = std::fgetc(output)) != EOF;) said += char(c);
        pclose(output);
        return said;
    };
    fs::create_symlink(game / "play", folder / "link");
    FILE* const two[] = {start(), start()};
    for (FILE* output : two) {
        const std::string said = read(output);
        EXPECT_TRUE(said.ends_with("\n--steps 1\n")) << said;
    }
    fs::rename(game, moved);
    fs::remove(folder / "link");
    fs::create_symlink(moved / "play", folder / "link");
    std::string said = read(start());
    EXPECT_TRUE(said.ends_with("\n--steps 1\n")) << said;
    // Files of the same tick of the clock have the same age.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    std::ofstream(moved / "game") << "#!/bin/sh\necho newer $@\n";
    fs::last_write_time(moved / "game", fs::file_time_type::clock::now() - std::chrono::hours(2));
    said = read(start());
    EXPECT_TRUE(said.ends_with("\nnewer --steps 1\n")) << said;
    std::ofstream(moved / "saved") << "#!/bin/sh\necho saved $@\n";
    fs::permissions(moved / "saved", fs::perms::owner_all);
    fs::last_write_time(moved / "game", fs::file_time_type::clock::now());
    read(start());
    said = read(start());
    EXPECT_TRUE(said.ends_with("\nsaved --steps 1\n")) << said;
    // What was edited and then built by hand is left alone.
    std::ofstream(moved / "game") << "#!/bin/sh\necho edited $@\n";
    const fs::file_time_type edited = fs::last_write_time(moved / "game");
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    read(popen(("ninja -C " + ShellWord(moved / "build") + " game").c_str(), "r"));
    read(start());
    EXPECT_EQ(fs::last_write_time(moved / "game"), edited);
    const auto isPrepared = [&] { return read(start()).starts_with("Preparing"); };
    std::ofstream(moved / "build/made-on") << "libc6-dev 2.19 libicu-dev 52.1";
    EXPECT_TRUE(isPrepared());
    EXPECT_FALSE(isPrepared());
    fs::remove(moved / "build/made-on");
    EXPECT_TRUE(isPrepared());
    const std::string compiler =
        read(popen("bash -c '. tools/setup.sh; printf clang%s $(clang_version)'", "r"));
    std::ofstream(folder / compiler) << "#!/bin/sh\necho newer\n";
    fs::permissions(folder / compiler, fs::perms::owner_all);
    EXPECT_TRUE(isPrepared());
    EXPECT_FALSE(isPrepared());
    unsetenv("CXX");
    fs::remove_all(folder);
}
