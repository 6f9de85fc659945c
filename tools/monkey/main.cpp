// Lets a monkey play the game for hours, as fast as the machine can, and says what broke.
//
//   monkey [--seed N] [--hours N] [--life N] FOLDER
//
// The game is started again and again, each time in a process of its own. Most of these lives end with a kill, and
// half of the ends come just after something was paid, or after a dialog, a film or the like has come or gone. Some
// players are back only hours later, or when something ends. Now and then another player takes over, a new one or one some way
// in. Half of the players have two computers with one account, and may leave the game open on one: it stands still while
// they play on the other, and then goes on.
//
// The folder gets the profile, and for a life with a fault a picture and the profile that it began with: --life N plays
// that life alone, with the whole log. It ends with 1 when anything went wrong.
#include "app/Debug/MadeUpPlayer.h"
#include "common/Menu/MainMenuMetaController.h"
#include "engine/App/Session.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Journey.h"
#include "engine/Scene/World.h"
#include "engine/Text/Format.h"
#include "engine/Time/Clock.h"
#include "tools/Arguments.h"
#include "tools/testers/Monkey.h"
#include "tools/testers/SharedBooks.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Snorb;
namespace fs = std::filesystem;

namespace {

constexpr int Minute = 3600; // in steps
const DateTime Beginning(2026, 1, 1, 12, 0, 0), LastStart(2030, 1, 1, 0, 0, 0);

// What outlives a killed game.
struct Record {
    int seed = 1;
    uint64_t steps = 0;
    int kills = 0, faults = 0, guests = 0;
    DateTime now = Beginning;
    TimeSpan pause;                     // before the next start
    std::array<Ledger::Books, 2> books; // of each computer
    bool isOver = true;                 // for this player
    bool hasTwoComputers = false;
    int openComputer = -1; // where the game is left open
    SharedBooks::Pages pages;
    Monkey::Moments moments{};
};

struct Options {
    int seed = 1, hours = 1, life = -1;
    fs::path folder;

    fs::path Profile() const { return folder / (life < 0 ? "profile" : "again"); }
    fs::path Kept(int number) const { return folder / Format("life{0}", number); }
};

class Life {
public:
    // A guest plays on the computer where the game is not left open.
    Life(const Options& options, Record& record, int number, bool isGuest)
        : _options(options), _record(record), _number(number), _isGuest(isGuest),
          _chance(uint64_t(record.seed) * 100003 + uint64_t(number) + (isGuest ? 50'000 : 0)) {}

    void Play() {
        const bool isNewPlayer =
            !_isGuest && (_chance.Range(0, 12) == 0 || _record.isOver || _record.now > LastStart);
        if (isNewPlayer) {
            fs::remove_all(_options.Profile());
            _record.books = {};
            _record.pages = {};
            _record.isOver = false;
            _record.hasTwoComputers = _chance.Range(0, 2) == 0;
            _record.now = Beginning + TimeSpan::FromDays(_chance.Range(0, 365));
        }
        const int computer = _isGuest                                  ? 1 - _record.openComputer
                             : !isNewPlayer && _record.hasTwoComputers ? _chance.Range(0, 2)
                                                                       : 0;
        const fs::path profile = _options.Profile() / Format("computer{0}", computer);
        const bool isNewComputer = !fs::exists(profile / "store.db");
        fs::create_directories(profile);
        _record.now += std::exchange(_record.pause, TimeSpan::Zero());
        Session session({.profile = profile, .headless = true, .seed = _chance.Next(), .now = _record.now},
                        "Boot");
        Driver driver(session);
        driver.AddSettings(Format(R"({{"local": {{"server": {{"file": "{0}/server.db"}}}}}})",
                                  fs::absolute(_options.Profile()).string()));
        const auto begin = [&] {
            if (_record.hasTwoComputers && isNewComputer) {
                driver.Allow("");
                EnterMenu(driver, computer == 0 ? _chance.Range(10, 150) : 3);
                computer == 0 ? SignIn(driver) : Join(driver);
                Journey("popups", "start").Play(driver);
            } else if (isNewPlayer && _chance.Range(0, 4) > 0) {
                Journey(Format("player {0}\npopups", _chance.Range(1, 150)), "start").Play(driver);
            }
        };
        try {
            begin();
        } catch (const Driver::Failure& failure) {
            return Report(driver, failure.what());
        }
        _record.books[size_t(computer)].isShared = _record.hasTwoComputers;
        Monkey monkey(driver, _record.books[size_t(computer)], _record.moments, _chance.Next());
        if (_record.hasTwoComputers && _shared == nullptr)
            _shared = &SharedBooks::Open(_record.pages, computer);

        if (_record.hasTwoComputers && !isNewComputer && _chance.Range(0, 3) == 0) monkey.GoAway();

        const bool isKilled = _chance.Range(0, 4) > 0;
        const int endsAfter = _chance.Range(0, 2) == 0 ? _chance.Range(0, 120) : -1;
        const auto stepsSince =
            _chance.Range(0, 2) == 0 ? &Monkey::StepsSinceEarning : &Monkey::StepsSinceMoment;
        const uint64_t length =
            uint64_t(_chance.Range(1, _chance.Range(0, 4) == 0 ? 40 * Minute : 8 * Minute));
        const bool isLeftOpen =
            !_isGuest && _record.hasTwoComputers && !isNewPlayer && _chance.Range(0, 2) == 0;
        const uint64_t leftAt = isLeftOpen ? uint64_t(_chance.Range(0, 2 * Minute)) : UINT64_MAX;
        uint64_t steps = World::StepNumber();
        try {
            while (endsAfter < 0 ? World::StepNumber() < length
                                 : World::StepNumber() < 20 * Minute &&
                                       (World::StepNumber() < length / 4 || (monkey.*stepsSince)() > 150 ||
                                        (monkey.*stepsSince)() < endsAfter)) {
                if (World::StepNumber() >= leftAt && monkey.StepsSinceMoment() < 120 && !_wasLeft)
                    monkey.StandStill([&] { return Leave(computer); });
                monkey.Step();
                _record.steps += World::StepNumber() - std::exchange(steps, World::StepNumber());
                _record.now = Clock::UtcNow();
                for (const std::string& fault : monkey.TakeFaults()) Report(driver, fault);
                if (_shared == nullptr) continue;
                for (const std::string& fault : _shared->TakeFaults()) Report(driver, fault);
            }
        } catch (const Driver::AppEnded&) { // it has found a way out
        } catch (const Driver::Failure& failure) {
            Report(driver, failure.what());
        }
        std::ofstream seen(_options.folder / "dialogs.txt", std::ios::app);
        for (const std::string& dialog : monkey.SeenDialogs()) seen << dialog << std::endl;
        _record.pause = _chance.Range(0, 2) == 0 ? monkey.AnyWhile() : TimeSpan::Zero();
        if (!isKilled) return;
        _record.kills++;
        raise(SIGKILL);
    }

private:
    // Whoever waits for this process plays on the other computer meanwhile. Answers when he is back.
    DateTime Leave(int computer) {
        _wasLeft = true;
        _record.openComputer = computer;
        raise(SIGSTOP);
        _record.openComputer = -1;
        return _record.now;
    }

    // The second computer signs in. Its menu may pay at once, and so the books are open before it comes up.
    void Join(Driver& driver) {
        ChooseAccount(driver);
        driver.Until("the game begins anew", [] { return MainMenuMetaController::Instance() == nullptr; });
        _shared = &SharedBooks::Open(_record.pages, 1);
        WaitForMenu(driver);
    }

    void Report(Driver& driver, const std::string& fault) {
        if (!_told.insert(fault).second) return;
        _record.faults++;
        std::printf("life %d%s, step %llu: %s\n", _number, _isGuest ? " beside an open game" : "",
                    (unsigned long long)World::StepNumber(), fault.c_str());
        std::fflush(stdout);
        if (_told.size() == 1) driver.Shoot(_options.Kept(_number).string() + ".png");
    }

    const Options& _options;
    Record& _record;
    const int _number;
    const bool _isGuest;
    RandomSource _chance;
    std::set<std::string> _told;
    bool _wasLeft = false;
    Ref<SharedBooks> _shared; // where the account is played on two computers
};

void Keep(const Options& options, const Record& record, int life) {
    fs::copy(options.Profile(), options.Kept(life), fs::copy_options::recursive);
    std::ofstream(options.Kept(life) / "record", std::ios::binary)
        .write(reinterpret_cast<const char*>(&record), sizeof record);
}

// In a process of its own, and in another one what is played while it stands still. Answers whether one has crashed.
bool PlayLife(const Options& options, Record& record, int number, bool isGuest = false) {
    int kills = record.kills;
    const pid_t child = fork();
    if (child == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL); // nobody plays on when the tool is stopped
        setpgid(0, 0); // nor wakes a game that stands still when the tool's shell has ended
        Life(options, record, number, isGuest).Play();
        std::exit(0);
    }
    int status = 0;
    bool hasCrashed = false;
    while (waitpid(child, &status, WUNTRACED) == child && WIFSTOPPED(status)) {
        hasCrashed = PlayLife(options, record, number, true);
        record.guests++;
        kills = record.kills;
        kill(child, SIGCONT);
    }
    return hasCrashed || (status != 0 && record.kills == kills);
}

int PlayAgain(const Options& options, Record& record) {
    std::ifstream file(options.Kept(options.life) / "record", std::ios::binary);
    if (!file.read(reinterpret_cast<char*>(&record), sizeof record))
        Refuse(Format("Life {0} was not kept in {1}.", options.life, options.folder.string()));
    fs::remove_all(options.Profile());
    fs::copy(options.Kept(options.life), options.Profile(), fs::copy_options::recursive);
    Log::SetPrinted(LogLevel::Info);
    const int before = record.faults;
    return PlayLife(options, record, options.life) || record.faults > before;
}

Options Parse(int argc, char** argv) {
    Options options;
    const std::string usage = "Usage: monkey [--seed N] [--hours N] [--life N] FOLDER";
    const std::vector<std::string> arguments = ReadArguments(
        argc, argv, usage,
        {{"--seed", {&options.seed}}, {"--hours", {&options.hours}}, {"--life", {&options.life, 0}}});
    if (arguments.size() != 1) Refuse(usage);
    options.folder = arguments[0];
    return options;
}

}

int main(int argc, char** argv) {
    const Options options = Parse(argc, argv);
    void* shared = mmap(nullptr, sizeof(Record), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Record& record = *new (shared) Record;
    if (options.life >= 0) return PlayAgain(options, record);
    record.seed = options.seed;
    Log::SetPrinted(LogLevel::Exception);
    fs::create_directories(options.Profile());
    int life = 0;
    for (; record.steps < uint64_t(options.hours) * 60 * Minute; life++) {
        const Record before = record;
        fs::remove_all(options.Kept(life));
        Keep(options, record, life);
        if (PlayLife(options, record, life)) {
            record.faults++;
            record.isOver = true;
            std::printf("life %d, step %llu: crashed\n", life,
                        (unsigned long long)(record.steps - before.steps));
            std::fflush(stdout);
            if (record.steps == 0) break;
        }
        if (record.faults == before.faults) fs::remove_all(options.Kept(life));
    }
    std::printf("%.1f hours in %d lives, %d beside an open game, with %d kills: %d faults\n",
                double(record.steps) / (60 * Minute), life + record.guests, record.guests, record.kills,
                record.faults);
    return record.faults == 0 ? 0 : 1;
}
