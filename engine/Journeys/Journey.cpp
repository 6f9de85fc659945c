/*
 * Turns the text of a journey into numbered lines and carries them out with a Driver. Static
 * objects made by JOURNEY_ORDER enter their functions into one table by name; the constructor
 * checks names against it, and Play calls them. An order takes its arguments from a Words and
 * reports a wrong one with std::invalid_argument, which Play turns into a ContentError with file
 * and line. Lines that begin with a digit go to InputScript instead.
 */
#include "engine/Journeys/Journey.h"

#include "engine/App/Session.h"
#include "engine/Assets/ContentError.h"
#include "engine/Input/InputScript.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Sight.h"
#include "engine/Text/Format.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace Engine {

namespace {

std::map<std::string_view, void (*)(Driver&, Journey::Words&)>& Orders() {
    // A local static is there as soon as the first order registers, whichever file's statics begin
    // first. The keys only view the names, so a name must live as long as the table, as the
    // macro's literals do.
    static std::map<std::string_view, void (*)(Driver&, Journey::Words&)> orders;
    return orders;
}

std::string_view Trimmed(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(" \t"), text.size()));
    return text.substr(0, text.find_last_not_of(" \t\r") + 1);
}

int NumberOf(std::string_view word) {
    int number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // The whole word must be used up, so "12x" is refused, and so is a number too large for an
    // int.
    if (error != std::errc() || end != word.data() + word.size())
        throw std::invalid_argument(Format("expected a number, found \"{0}\"", word));
    return number;
}

}

Journey::Order::Order(std::string_view name, void (*run)(Driver&, Words&)) {
    Orders()[name] = run;
}

Journey::Journey(const std::string& text, std::string file) : _file(std::move(file)) {
    std::istringstream lines(text);
    int number = 0;
    for (std::string whole; std::getline(lines, whole); _byStep += "\n") {
        number++;
        const std::string_view line = Trimmed(whole);
        if (line.empty() || line[0] == '#') continue;
        if (std::isdigit(uint8_t(line[0]))) {
            _byStep += line;
            continue;
        }
        const std::string order(line.substr(0, line.find(' ')));
        if (!Orders().contains(order))
            throw ContentError(_file, number, "there is no order \"" + order + "\"");
        _lines.push_back({number, order, std::string(Trimmed(line.substr(order.size())))});
    }
}

Journey Journey::Load(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    std::stringstream text;
    text << stream.rdbuf();
    // An empty file passes: it sets only the state of text, not that of stream, and gives a
    // journey without orders.
    if (!stream || std::filesystem::is_directory(file))
        throw Refused("Can't read the input file " + file + ".");
    return Journey(text.str(), file);
}

bool Journey::TakesPictures() const {
    return std::any_of(_lines.begin(), _lines.end(), [](const Line& line) { return line.order == "shot"; });
}

void Journey::Play(Driver& driver) const {
    InputScript::Play(_byStep, _file);
    for (const Line& line : _lines) {
        try {
            Words words(line.words);
            Orders()[line.order](driver, words);
            // Asked after the order has run, since only the order knows how many words it takes.
            if (!words.IsEmpty()) throw std::invalid_argument("expected the end of the line");
        } catch (const Driver::Failure& failure) {
            throw Driver::Failure(
                Format("{0}:{1}: {2} {3}\n{4}", _file, line.number, line.order, line.words, failure.what()));
        } catch (const std::invalid_argument& mistake) {
            throw ContentError(_file, line.number, mistake.what());
        }
    }
}

// ---- words

std::string Journey::Words::Next() {
    if (IsEmpty()) throw std::invalid_argument("expected more on this line");
    const bool isQuoted = _rest[0] == '"';
    // A quote that isn't closed takes the rest of the line. With "Top Bar" 5 the closing quote is
    // at 8, the word is the 7 characters between the quotes, and 5 is left.
    const size_t end = std::min(_rest.find(isQuoted ? '"' : ' ', 1), _rest.size());
    const std::string word(_rest.substr(isQuoted, end - isQuoted));
    _rest = Trimmed(_rest.substr(std::min(end + 1, _rest.size())));
    return word;
}

int Journey::Words::Number() {
    const int number = Signed();
    if (number < 0) throw std::invalid_argument(Format("expected a number from 0, found {0}", number));
    return number;
}

int Journey::Words::Signed() {
    return NumberOf(Next());
}

TimeSpan Journey::Words::Time() {
    const std::string word = Next();
    static constexpr int Seconds[] = {1, 60, 3600, 86400};
    // For 3d the unit is found at 3, which gives 3 * 86400 = 259200 seconds. An empty word,
    // written as two quotes, looks for a blank and finds no unit.
    const size_t unit = std::string_view("smhd").find(word.empty() ? ' ' : word.back());
    if (unit == word.npos || word[0] == '-')
        throw std::invalid_argument("expected a time like 3d, 2h, 30m or 10s");
    // Multiplied as double, because 25000d would be too many seconds for an int.
    return TimeSpan::FromSeconds(double(NumberOf(word.substr(0, word.size() - 1))) * Seconds[unit]);
}

std::string Journey::Words::Rest() {
    return std::string(std::exchange(_rest, {}));
}

// ---- orders

JOURNEY_ORDER(tap) {
    driver.Tap(words.Next());
}
JOURNEY_ORDER(touch) {
    driver.Touch(words.Next());
}
JOURNEY_ORDER(drag) {
    // Read into a variable first, because C++ doesn't fix the order in which arguments are
    // evaluated.
    const std::string from = words.Next();
    driver.Drag(from, words.Next());
}
JOURNEY_ORDER(swipe) {
    // Here y grows upwards. Swipe spreads the way over 8 steps, so left moves 65 a step.
    static const std::map<std::string, Vector2> Ways = {
        {"left", {-520, 0}}, {"right", {520, 0}}, {"up", {0, 900}}, {"down", {0, -900}}};
    const std::string path = words.Next();
    const auto way = Ways.find(words.Next());
    if (way == Ways.end()) throw std::invalid_argument("expected left, right, up or down");
    driver.Swipe(path, way->second);
}
JOURNEY_ORDER(hand) {
    const int steps = words.Number(), right = words.Signed(), up = words.Signed();
    driver.SetHand({steps, Vector2(float(right), float(up)), words.Number()});
}
JOURNEY_ORDER(scroll) {
    const std::string list = words.Next();
    driver.ScrollTo(list, words.Next());
}
JOURNEY_ORDER(type) {
    driver.Type(words.Rest());
}
JOURNEY_ORDER(key) {
    const std::optional<Key> key = ParseEnum<Key>(words.Next(), true);
    if (!key)
        throw std::invalid_argument(
            "expected Back, Enter, Backspace, Delete, Left, Right, Home, End or Space");
    driver.Press(*key);
}
JOURNEY_ORDER(steps) {
    driver.Steps(words.Number());
}
JOURNEY_ORDER(wait) {
    driver.Wait(words.Next());
}
JOURNEY_ORDER(gone) {
    driver.Gone(words.Next());
}
JOURNEY_ORDER(expect) {
    const std::string path = words.Next();
    driver.Expect(path, words.Rest());
}
JOURNEY_ORDER(pass) {
    driver.Pass(words.Time());
}
JOURNEY_ORDER(sleep) {
    driver.Sleep(words.Time());
}
JOURNEY_ORDER(restart) {
    driver.Restart(words.IsEmpty() ? TimeSpan() : words.Time());
}
JOURNEY_ORDER(kill) {
    driver.Kill(words.IsEmpty() ? TimeSpan() : words.Time());
}
JOURNEY_ORDER(settings) {
    driver.AddSettings(words.Rest());
}
JOURNEY_ORDER(allow) {
    driver.Allow(words.Rest());
}
JOURNEY_ORDER(shot) {
    driver.Shoot(words.Rest());
}
JOURNEY_ORDER(see) {
    std::fputs(Sight::Describe().c_str(), stdout);
}

}
