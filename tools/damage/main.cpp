// Damages every stored key, remote record, cloud record and kind of server answer in turn, and says where the game then
// crashes, lets an exception go or stands still.
//
//   damage [--jobs N] [--seed N] [--together N] [--long] [--list] [--here] FOLDER [PATTERN]
//
// The folder gets a profile of each stage, unless it has them. Each case is played on a copy, in a process of its own.
// The pattern chooses cases by their titles: "* Key * NUM_*". With --together, so many things suffer the same harm in one
// start, and are told apart only when it fails. --long gives every case the longest tour. --here plays in this process
// and with the whole log, for a debugger. It ends with 1 when anything went wrong.
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Journeys/Sight.h"
#include "tools/Arguments.h"
#include "tools/testers/Trial.h"

#include <csignal>
#include <cstring>
#include <deque>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Snorb;

namespace {

// Of one case. The sanitizers take more of both.
constexpr bool IsSanitized = __has_feature(address_sanitizer);
constexpr rlim_t MostSeconds = IsSanitized ? 400 : 40;
constexpr rlim_t MostBytes = IsSanitized ? RLIM_INFINITY : rlim_t(2) << 30;

struct Options {
    int jobs = 2, seed = 1, together = 1;
    bool isLong = false, lists = false, isHere = false;
    std::string folder, pattern = "*";
};

Options Parse(int argc, char** argv) {
    Options options;
    const std::string usage = "Usage: damage [--jobs N] [--seed N] [--together N] [--long] [--list] [--here] "
                              "FOLDER [PATTERN]";
    const std::vector<std::string> arguments = ReadArguments(
        argc, argv, usage,
        {{"--jobs", {&options.jobs}}, {"--seed", {&options.seed}}, {"--together", {&options.together}}},
        {{"--long", &options.isLong}, {"--list", &options.lists}, {"--here", &options.isHere}});
    if (arguments.empty() || arguments.size() > 2) Refuse(usage);
    options.folder = arguments[0];
    if (arguments.size() == 2) options.pattern = arguments[1];
    return options;
}

// Neighbours in the alphabet belong to one feature and would hide each other's faults, so they are dealt out like cards.
std::deque<Damage> Bundle(const std::vector<Damage>& cases, size_t together) {
    std::map<std::tuple<Stage, Damage::Place, Harm, Damage::Length>, std::vector<Damage>> alike;
    for (const Damage& damage : cases)
        alike[{damage.stage, damage.place, damage.harm, damage.length}].push_back(damage);
    std::deque<Damage> bundles;
    for (const auto& [kind, all] : alike) {
        const size_t first = bundles.size(), count = (all.size() + together - 1) / together;
        bundles.insert(bundles.end(), all.begin(), all.begin() + ptrdiff_t(count));
        for (size_t i = count; i < all.size(); i++)
            bundles[first + i % count].names.push_back(all[i].names[0]);
    }
    return bundles;
}

void Report(const Damage& damage, const std::string& fault) {
    if (damage.names.size() > 1) return;
    std::printf("%s: %s\n", damage.Title().c_str(), fault.c_str());
    std::fflush(stdout);
}

bool Play(const Options& options, const Damage& damage) {
    const std::vector<std::string> faults = Trial::Run(options.folder, damage);
    for (const std::string& fault : faults) Report(damage, fault);
    return faults.empty();
}

pid_t Start(const Options& options, const Damage& damage) {
    if (const pid_t child = fork(); child != 0) return child;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    const rlimit time{MostSeconds, MostSeconds + 1}, memory{MostBytes, MostBytes};
    setrlimit(RLIMIT_CPU, &time);
    setrlimit(RLIMIT_DATA, &memory);
    std::freopen("/dev/null", "w", stderr);
    _exit(Play(options, damage) ? 0 : 1);
}

int Sweep(const Options& options, const std::vector<Damage>& cases) {
    std::deque<Damage> waiting = Bundle(cases, size_t(options.together));
    std::map<pid_t, Damage> running;
    int starts = 0, failed = 0;
    while (!waiting.empty() || !running.empty()) {
        for (; !waiting.empty() && std::ssize(running) < options.jobs; waiting.pop_front(), starts++)
            running.emplace(Start(options, waiting.front()), waiting.front());
        int status = 0;
        const Damage damage = running.extract(wait(&status)).mapped();
        if (status == 0) continue;
        if (WIFSIGNALED(status)) Report(damage, strsignal(WTERMSIG(status)));
        if (damage.names.size() == 1) {
            failed++;
            continue;
        }
        const auto middle = damage.names.begin() + std::ssize(damage.names) / 2;
        waiting.emplace_front(damage).names.assign(middle, damage.names.end());
        waiting.emplace_front(damage).names.assign(damage.names.begin(), middle);
    }
    std::printf("%zu cases in %d starts: %d failed\n", cases.size(), starts, failed);
    return failed == 0 ? 0 : 1;
}

}

int main(int argc, char** argv) {
    const Options options = Parse(argc, argv);
    Log::SetPrinted(LogLevel::Error);
    std::vector<Damage> cases = Trial::AllDamage(options.folder);
    std::erase_if(cases,
                  [&](const Damage& damage) { return !Sight::Matches(damage.Title(), options.pattern); });
    if (cases.empty()) Refuse("No case is called \"" + options.pattern + "\": --list names them all.");
    for (Damage& damage : cases) {
        damage.seed = uint64_t(options.seed);
        if (options.isLong) damage.length = Damage::Length::Long;
    }
    if (options.lists) {
        for (const Damage& damage : cases)
            std::puts((damage.Title() + "\t" + std::string(NameOf(damage.length))).c_str());
        return 0;
    }
    if (!options.isHere) return Sweep(options, cases);
    Log::SetPrinted(LogLevel::Info);
    return std::ranges::count_if(cases, [&](const Damage& damage) { return !Play(options, damage); }) > 0;
}
