#pragma once
#include "tools/testers/SensiblePlayer.h"

#include <functional>
#include <span>

namespace Snorb {

// A walk through the game that takes it as it finds it: what is locked or gone is passed by. The driver fails where the
// way home or into a level is barred.
class Tour {
public:
    Tour(Driver& driver, uint64_t seed) : _driver(driver), _player(driver, seed) {}

    // Through whatever is in the way, to the home page.
    void GoHome();
    // Lets what comes by itself come, and goes home again.
    void Linger();
    void VisitPages();
    // Buys, crafts and watches an advert.
    void Spend();
    // And likes another.
    void ShareAPost();
    // Looks at the best players, takes a name, signs in, out and in again.
    void TendAccount();
    void DeleteAccount();
    void StartLevel();
    // These two cut the running level short, and go home.
    void Win();
    void MakeLastMove();

private:
    void Run(const SensiblePlayer::Errand& errand);
    void RunAll(std::span<const SensiblePlayer::Errand> errands);
    void ActUntil(std::string_view what, int tries, const std::function<bool()>& holds);

    Driver& _driver;
    SensiblePlayer _player;
};

}
