/*
 * Plays a session from the first start to a purchase and a restart in a process that the kernel
 * ends at its first socket. With the default settings it must reach the end and leave with code 0.
 * The second run names a remote configuration and must be killed, which proves that the ban works.
 */
#include "app/Debug/MadeUpPlayer.h"
#include "engine/App/Session.h"
#include "engine/Journeys/Journey.h"
#include "engine/Store/ScratchProfile.h"
#include "tools/testers/Tour.h"

#include <csignal>
#include <gtest/gtest.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <unistd.h>

using namespace Snorb;

namespace {

// From now on the kernel ends this process when it asks for a socket of any kind, through whichever library.
void ForbidSockets() {
    // Loads the number of the system call. If it is SYS_socket, the jump skips 0 rules and reaches
    // the kill; otherwise it skips 1 and reaches the permission.
    sock_filter rules[] = {BPF_STMT(BPF_LD | BPF_W | BPF_ABS, offsetof(seccomp_data, nr)),
                           BPF_JUMP(BPF_JMP | BPF_JEQ | BPF_K, SYS_socket, 0, 1),
                           BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_KILL_PROCESS),
                           BPF_STMT(BPF_RET | BPF_K, SECCOMP_RET_ALLOW)};
    const sock_fprog filter{std::size(rules), rules};
    // Without the first call an unprivileged process may not install a filter. Should either fail,
    // code 2 makes the test fail instead of passing without a ban.
    if (prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) != 0 ||
        prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &filter) != 0)
        _exit(2);
}

[[noreturn]] void PlayWithoutSockets(const std::string& profile, std::string_view settings) {
    // Comes before the session, so that its start is covered too.
    ForbidSockets();
    Session session({.profile = profile, .headless = true, .seed = 1}, "Boot");
    Driver game(session);
    game.AddSettings(settings);
    EnterMenu(game);
    Tour tour(game, 1);
    tour.VisitPages();
    tour.ShareAPost();
    tour.TendAccount();
    tour.StartLevel();
    tour.Win();
    Journey(R"(
        tap Tabs/Shop
        scroll Body/Store coins_1/Buy
        tap coins_1/Buy
        tap PurchaseSheet/Confirm
        tap PurchaseComplete/OK
        restart 1d
        menu)",
            "journey")
        .Play(game);
    // Reached when the whole tour went through. It leaves at once, without running destructors or
    // exit handlers.
    _exit(0);
}

}

TEST(Offline, WithTheDefaultSettingsNoSocketIsOpened) {
    const ScratchProfile profile, other;
    EXPECT_EXIT(PlayWithoutSockets(profile.Folder(), "{}"), testing::ExitedWithCode(0), "");
    EXPECT_EXIT(PlayWithoutSockets(other.Folder(), R"({"remoteConfiguration": "http://127.0.0.1:9/"})"),
                testing::KilledBySignal(SIGSYS), "");
}
