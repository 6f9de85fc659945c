// Lets a sensible player play a year from a new profile and prints his diary: a line for each day, up to the twelfth turn
// of the season on New Year's Day.
//
//   year [--seed N] [--days N] PROFILE
//
// It ends with 1 when he is stuck, when his books do not add up or when an error is logged; stuck.png in the profile
// then shows what he saw.
#include "common/Values/TextUtility.h"
#include "engine/App/Session.h"
#include "engine/Journeys/Driver.h"
#include "tools/Arguments.h"
#include "tools/testers/Regular.h"

#include <filesystem>
#include <malloc.h>

using namespace Snorb;

int main(int argc, char** argv) {
    int seed = 1, days = 366;
    const std::string usage = "Usage: year [--seed N] [--days N] PROFILE";
    const std::vector<std::string> arguments =
        ReadArguments(argc, argv, usage, {{"--seed", {&seed}}, {"--days", {&days}}});
    if (arguments.size() != 1) Refuse(usage);
    const std::string profile = arguments[0];
    if (std::filesystem::exists(profile + "/store.db"))
        Refuse("Somebody plays in " + profile + " already: name a new folder.");
    Log::SetPrinted(LogLevel::Error);
    Session session({.profile = profile, .headless = true, .seed = seed}, "Boot");
    Driver driver(session);
    Regular player(driver, uint64_t(seed));
    std::printf("day levels Snorbels  coins   cash heap MB | popups at the start | most in a row | news\n");
    try {
        for (int number = 1; number <= days; number++) {
            const Regular::Day day = player.PlayDay();
            std::printf("%3d %6d %8d %6d %6d %7.1f | %s | %s | %s\n", number, day.levels, day.snorbels,
                        day.coins, day.cash, double(mallinfo2().uordblks) / 1e6,
                        TextUtility::Join(day.popupsAtStart, " ").c_str(),
                        TextUtility::Join(day.longestRowOfPopups, " ").c_str(),
                        TextUtility::Join(day.news, ", ").c_str());
            std::fflush(stdout);
        }
    } catch (const Driver::Failure& failure) {
        std::fprintf(stderr, "%s", failure.what());
        driver.Shoot(profile + "/stuck.png");
        return 1;
    }
    std::printf("%d coins earned, %d spent\n", player.Books().coinsEarned, player.Books().coinsSpent);
}
