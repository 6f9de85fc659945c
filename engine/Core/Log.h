#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class LogLevel { Info, Warning, Error, Exception };

// The one way in which the game speaks to its developers. Lines go to the standard error stream and to every
// LogCapture alive. Nothing secret is ever logged.
class Log {
public:
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }
    // Logs what was caught; throws nothing.
    static void Exception(std::string_view text) { Write(LogLevel::Exception, text); }

    static void Write(LogLevel level, std::string_view text);

    // Lines below this level are not printed, but captures still see them.
    static void SetPrinted(LogLevel lowest);
};

// Collects all lines that are logged during its life and keeps them from being printed.
class LogCapture {
public:
    struct Line {
        LogLevel level;
        std::string text;
        bool operator==(const Line&) const = default;
    };

    explicit LogCapture(bool alsoPrint = false);
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    const std::vector<Line>& Lines() const { return _lines; }
    // How often this exact text was logged, at any level.
    int Count(std::string_view text) const;
    bool Has(std::string_view text) const { return Count(text) > 0; }
    void Clear() { _lines.clear(); }

private:
    friend class Log;
    std::vector<Line> _lines;
    LogCapture* _outer;
    bool _alsoPrint;
};

}
