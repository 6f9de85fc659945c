/*
 * Reads the command line into AppOptions in one pass. Switches without a value are handled first;
 * other names are looked up in two tables that point at the fields to fill. The first mistake is
 * printed to stderr and ends the parse. What concerns two options together, and the time, is
 * checked after the loop, when the order of the arguments no longer matters.
 */
#include "engine/App/App.h"

#include <charconv>
#include <cstdio>

namespace Engine {

namespace {

constexpr const char* Help =
    R"(Options:
  --profile DIR     where the player's data is kept (default: the user's data folder)
  --settings FILE   the servers and links to use (default: settings.json in the profile, if there is one)
  --headless        runs without a window, as fast as the machine can
  --seed N          the same seed, input and steps give the same result; the clocks then follow the steps
  --steps N         stops after N steps; a step is 1/60 s
  --scene NAME      begins with this scene
  --template NAME   shows this template alone: Buttons/Primary
  --shot FILE.png   writes a picture of the last step
  --input FILE      plays a journey, or touches by step number (how: engine/Journeys/Journey.h)
  --dialog NAME     opens this dialog or page for a made-up player; "list" prints the names
  --now TIME        where the clocks begin: 2027-03-01T12:00:00Z
  --cheats          brings the testers' debug panels
  --help            shows this

Your own game stays as it is with --seed, --input, --now and --cheats: a new player plays, unless --profile names one.
)";

}

std::optional<AppOptions> AppOptions::Parse(int argc, char** argv, int& exitCode) {
    AppOptions options;
    std::string now;
    // Holds for each return through fail; only --help and a complete parse set it to 0.
    exitCode = 2;
    const auto fail = [](const std::string& message) {
        std::fprintf(stderr, "%s\n", message.c_str());
        return std::nullopt;
    };
    // A new option with a value needs a row here or in the numbers, and its line in Help. The time
    // goes to a local text first, since it still has to be parsed.
    const std::pair<std::string_view, std::string*> texts[] = {
        {"--profile", &options.profile}, {"--settings", &options.settings},
        {"--scene", &options.scene},     {"--template", &options.templateName},
        {"--shot", &options.shot},       {"--input", &options.input},
        {"--dialog", &options.dialog},   {"--now", &now}};
    const std::pair<std::string_view, std::optional<uint64_t>*> numbers[] = {{"--seed", &options.seed},
                                                                             {"--steps", &options.steps}};

    for (int i = 1; i < argc; i++) {
        const std::string_view name = argv[i];
        if (name == "--help") {
            std::fputs(Help, stdout);
            // Help ends the parse at once: later arguments are not looked at, but a mistake before
            // it has already been refused.
            exitCode = 0;
            return std::nullopt;
        }
        if (name == "--cheats") {
            options.cheats = true;
            continue;
        }
        if (name == "--headless") {
            options.headless = true;
            continue;
        }
        const auto text = std::find_if(std::begin(texts), std::end(texts),
                                       [name](const auto& item) { return item.first == name; });
        const auto number = std::find_if(std::begin(numbers), std::end(numbers),
                                         [name](const auto& item) { return item.first == name; });
        if (text == std::end(texts) && number == std::end(numbers)) {
            return fail("There is no option " + std::string(name) + "; --help lists those there are.");
        }
        // Moving i on here keeps the loop from reading the value as an option. A name at the very
        // end gets an empty value, which is refused like one given as "".
        const std::string_view value = i + 1 < argc ? argv[++i] : "";
        if (value.empty()) return fail("The option " + std::string(name) + " needs a value.");
        // An option given twice keeps its last value.
        if (text != std::end(texts)) {
            *text->second = value;
            continue;
        }
        uint64_t parsed = 0;
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), parsed);
        // Both tests are needed: "12x" parses as 12 without an error but stops at the x, while
        // "-1" or a number beyond 64 bits gives an error.
        if (error != std::errc() || end != value.data() + value.size()) {
            return fail("The option " + std::string(name) + " needs a whole number, not \"" +
                        std::string(value) + "\".");
        }
        *number->second = parsed;
    }
    if (!options.scene.empty() && !options.templateName.empty())
        return fail("Give --scene or --template, not both.");
    if (!now.empty()) options.now = DateTime::Parse(now);
    if (!now.empty() && !options.now)
        return fail("The option --now needs a time like 2027-03-01T12:00:00Z, not \"" + now + "\".");
    exitCode = 0;
    return options;
}

}
