/*
 * Replaces control bytes in a logged text, then hands it to the watches if it is an error or
 * worse, to each living capture, and to the standard error stream unless its level or a capture
 * forbids that. Captures form a chain from the innermost outward through _outer, watches a list;
 * both enter themselves on construction and leave on destruction. One mutex guards these globals.
 */
#include "engine/Core/Log.h"

#include "engine/Core/ErrorWatch.h"

#include <cstdio>
#include <mutex>

namespace Engine {

namespace {

std::recursive_mutex mutex; // workers log too
LogCapture* innermost = nullptr;
std::vector<ErrorWatch*> watches;
LogLevel printed = LogLevel::Info;

// Those from 0x80 on take two bytes, of which the first is 0xC2.
bool IsControl(std::string_view text, size_t at) {
    if (text[at] == '\n') return false;
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : uint8_t(0); };
    const auto isSecond = [&](size_t i) { return byte(i) >= 0x80 && byte(i) < 0xA0; };
    // Both bytes of 0xC2 0x9B are flagged, while 0xC3 0x80 is an ordinary letter and passes: a
    // second byte counts only after 0xC2.
    return byte(at) < ' ' || byte(at) == 0x7F || (byte(at) == 0xC2 && isSecond(at + 1)) ||
           (isSecond(at) && at > 0 && byte(at - 1) == 0xC2);
}

// A line may quote anybody, and a terminal would obey what he has written.
std::string WithoutControl(std::string_view text) {
    std::string visible;
    for (size_t at = 0; at < text.size(); at++) {
        if (!IsControl(text, at)) {
            visible += text[at];
        } else {
            char code[5];
            std::snprintf(code, sizeof(code), "\\x%02x", uint8_t(text[at]));
            visible += code;
        }
    }
    return visible;
}

}

void Log::Write(LogLevel level, std::string_view given) {
    // Captures and watches hold this cleaned text, so Count finds an escape byte as the four
    // characters \x1b.
    const std::string text = WithoutControl(given);
    std::lock_guard lock(mutex);
    for (ErrorWatch* watch : watches) {
        if (level >= LogLevel::Error) watch->_errors.emplace_back(text);
    }
    bool print = level >= printed;
    // One capture that does not also print is enough to silence the line, yet the walk goes on so
    // that outer captures receive it too.
    for (LogCapture* capture = innermost; capture != nullptr; capture = capture->_outer) {
        capture->_lines.push_back({level, text});
        print = print && capture->_alsoPrint;
    }
    if (!print) return;
    static constexpr const char* Names[] = {"info", "warning", "error", "exception"};
    std::string shown = std::string(Names[int(level)]) + ": ";
    for (const char letter : text) {
        shown += letter;
        if (letter == '\n') shown += "    "; // what follows must not pass for a line of its own
    }
    std::fprintf(stderr, "%s\n", shown.c_str());
}

void Log::SetPrinted(LogLevel lowest) {
    std::lock_guard lock(mutex);
    printed = lowest;
}

ErrorWatch::ErrorWatch() {
    std::lock_guard lock(mutex);
    watches.push_back(this);
}

ErrorWatch::~ErrorWatch() {
    std::lock_guard lock(mutex);
    std::erase(watches, this);
}

std::vector<std::string> ErrorWatch::Take() {
    std::lock_guard lock(mutex);
    // Leaves the list empty, so each error is handed out once.
    return std::exchange(_errors, {});
}

LogCapture::LogCapture(bool alsoPrint) : _alsoPrint(alsoPrint) {
    std::lock_guard lock(mutex);
    _outer = innermost;
    innermost = this;
}

LogCapture::~LogCapture() {
    std::lock_guard lock(mutex);
    // Captures may end in any order: the walk finds the link that points here, be it innermost or
    // the _outer of another.
    LogCapture** link = &innermost;
    while (*link != this) link = &(*link)->_outer;
    *link = _outer;
}

int LogCapture::Count(std::string_view text) const {
    std::lock_guard lock(mutex);
    return int(
        std::count_if(_lines.begin(), _lines.end(), [&](const Line& line) { return line.text == text; }));
}

}
