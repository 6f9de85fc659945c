/*
 * Sorts a command line into numbers, flags and the rest. Numbers and flags are written straight
 * into the caller's variables through pointers, and what remains is returned in its order. A wrong
 * argument ends the program, so the caller needs no check of its own.
 */
#pragma once
#include "engine/Text/Numbers.h"

#include <cstdio>
#include <map>
#include <string>
#include <vector>

// What a tool is called with. Where it can't do that, it says why and ends with 2.

[[noreturn]] inline void Refuse(const std::string& why) {
    std::fprintf(stderr, "%s\n", why.c_str());
    std::exit(2);
}

// With the usual least of 1, a 0 is refused just like a word.
inline int ReadNumber(const std::string& name, const std::string& text, int least = 1) {
    const std::optional<int> number = Engine::ParseNumber<int>(text);
    if (!number || *number < least)
        Refuse(name + " needs a number from " + std::to_string(least) + ", not \"" + text + "\".");
    return *number;
}

// The pointer is written to without a check, so it must not be null. If the option is not given,
// the variable keeps what the caller has put there.
struct NumberOption {
    int* value;
    int least = 1;
};

// Takes the options, which may stand anywhere, and answers the rest.
inline std::vector<std::string> ReadArguments(int argc, char** argv, const std::string& usage,
                                              const std::map<std::string, NumberOption>& numbers,
                                              const std::map<std::string, bool*>& flags = {}) {
    std::vector<std::string> rest;
    for (int i = 1; i < argc; i++) {
        const std::string argument = argv[i];
        // A number option also takes the argument behind it, whatever that looks like: "-5" is
        // read as its value here, but refused as an unknown option elsewhere. At the end of the
        // line an empty text is read in its place.
        if (const auto number = numbers.find(argument); number != numbers.end()) {
            *number->second.value = ReadNumber(argument, ++i < argc ? argv[i] : "", number->second.least);
        } else if (const auto flag = flags.find(argument); flag != flags.end()) {
            *flag->second = true;
        } else if (argument.empty() || argument.starts_with("-")) {
            Refuse("There is no option \"" + argument + "\".\n" + usage);
        } else {
            rest.push_back(argument);
        }
    }
    return rest;
}
