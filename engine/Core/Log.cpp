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

}

void Log::Write(LogLevel level, std::string_view text) {
    std::lock_guard lock(mutex);
    for (ErrorWatch* watch : watches) {
        if (level >= LogLevel::Error) watch->_errors.emplace_back(text);
    }
    bool print = level >= printed;
    for (LogCapture* capture = innermost; capture != nullptr; capture = capture->_outer) {
        capture->_lines.push_back({level, std::string(text)});
        print = print && capture->_alsoPrint;
    }
    if (!print) return;
    static constexpr const char* Names[] = {"info", "warning", "error", "exception"};
    std::fprintf(stderr, "%s: %.*s\n", Names[int(level)], int(text.size()), text.data());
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
    return std::exchange(_errors, {});
}

LogCapture::LogCapture(bool alsoPrint) : _alsoPrint(alsoPrint) {
    std::lock_guard lock(mutex);
    _outer = innermost;
    innermost = this;
}

LogCapture::~LogCapture() {
    std::lock_guard lock(mutex);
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
