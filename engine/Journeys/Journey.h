#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Driver;
class TimeSpan;

// What a player does and sees, as a text: one order a line, carried out one after the other by a Driver. "#"
// begins a comment line, a path (engine/Journeys/Sight.h) with a space in it stands in quotes.
//
//   tap PATH             waits until the object can really be touched, then touches it
//   touch PATH           touches where it is seen, whatever lies over it
//   drag PATH PATH       swipe PATH left|right|up|down       scroll LIST PATH
//   hand 50 20 -5 0      from now on each tap takes 50 steps and slips by 20 -5; 12 in place of 0: again 12 steps later
//   type TEXT            key Back                            steps N
//   wait PATH            gone PATH                           expect PATH TEXT    ("*" is any text)
//   pass 3d              also 2h, 30m, 10s: time goes by for every clock
//   sleep 8h             the same, while the computer sleeps
//   restart [3d]         kill [3d]      starts anew on the same profile, after a clean or a sudden end
//   settings JSON        more settings, for this start and all later ones
//   allow TEXT           errors with this text are expected; any other fails the journey
//   shot FILE.png        see            prints what can be touched and read now
//
// The game adds orders of its own with JOURNEY_ORDER. Lines that begin with a step number are touches by place
// and time (engine/Input/InputScript.h).
class Journey {
public:
    // The tests play with this chance, on the date that comes with it; so does --input, for its new player.
    static constexpr uint64_t Seed = 1;

    // These throw ContentError, which names the line. The file's name is for messages only.
    Journey(const std::string& text, std::string file);
    static Journey Load(const std::string& file);

    // Throws Driver::Failure, with the line that did not come true.
    void Play(Driver& driver) const;
    bool HasOrders() const { return !_lines.empty(); }
    bool TakesPictures() const;

    // What follows an order's name. Whoever asks for something that is not there ends the journey.
    class Words {
    public:
        explicit Words(std::string_view text) : _rest(text) {}
        bool IsEmpty() const { return _rest.empty(); }
        std::string Next();
        int Number(); // from 0
        int Signed();
        TimeSpan Time();
        std::string Rest();

    private:
        std::string_view _rest;
    };
    struct Order {
        Order(std::string_view name, void (*run)(Driver&, Words&));
    };

private:
    struct Line {
        int number;
        std::string order, words;
    };

    std::string _file;
    std::vector<Line> _lines;
    std::string _byStep;
};

}

//   JOURNEY_ORDER(win) { ... driver ... words.Number() ... }
#define JOURNEY_ORDER(name)                                                                                  \
    static void Order_##name(::Engine::Driver&, ::Engine::Journey::Words&);                                  \
    static const ::Engine::Journey::Order order_##name(#name, &Order_##name);                                \
    static void Order_##name(::Engine::Driver& driver, ::Engine::Journey::Words& words)
