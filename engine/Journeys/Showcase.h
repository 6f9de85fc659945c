#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Driver;

// A dialog or page as `--dialog NAME` shows it: really opened, in the booted game, for a made-up player. It is a
// short journey in C++ that begins before the first step and ends when the screen is up:
//
//   SHOWCASE(Settings) {
//       EnterMenu(driver);
//       driver.Tap("TopBar/Settings");
//   }
class Showcase {
public:
    Showcase(std::string_view name, void (*open)(Driver&));

    static const Showcase* Find(std::string_view name);
    static std::vector<std::string> Names(); // sorted

    // What opens stands still after so many.
    static constexpr int StepsToSettle = 75;
    // Returns when what has opened has settled.
    void Open(Driver& driver) const;

private:
    void (*_open)(Driver&);
};

}

#define SHOWCASE(name)                                                                                       \
    static void Show_##name(::Engine::Driver&);                                                              \
    static const ::Engine::Showcase showcase_##name(#name, &Show_##name);                                    \
    static void Show_##name(::Engine::Driver& driver)
