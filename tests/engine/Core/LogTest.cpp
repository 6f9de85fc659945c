/*
 * Log lines go to each LogCapture alive at that moment, inner or outer, and bytes that could steer
 * a terminal are spelled out as \x escapes before they reach a capture.
 */
#include "engine/Core/Log.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Log, InnerAndOuterCapturesBothSeeALine) {
    LogCapture outer;
    Log::Warning("first");
    {
        LogCapture inner;
        Log::Error("second");
        EXPECT_EQ(inner.Lines(), (std::vector<LogCapture::Line>{{LogLevel::Error, "second"}}));
    }
    Log::Info("second");
    EXPECT_EQ(outer.Count("first"), 1);
    EXPECT_EQ(outer.Count("second"), 2);
}

TEST(Log, NobodyWritesControlCharactersThroughALine) {
    const std::pair<const char*, const char*> cases[] = {
        {"Pim \x1B]0;mine\a", "Pim \\x1b]0;mine\\x07"},
        {"a\r\x7F", "a\\x0d\\x7f"},
        {"\xC2\x9BJ", "\\xc2\\x9bJ"},
        {"Zoë, 日本 🎉 Û", "Zoë, 日本 🎉 Û"},
    };
    for (const auto& [given, shown] : cases) {
        LogCapture log;
        Log::Info(given);
        EXPECT_EQ(log.Lines()[0].text, shown);
    }
    Log::SetPrinted(LogLevel::Warning); // a game that has run before prints only errors
    testing::internal::CaptureStderr();
    // The line break is kept, but what follows it is indented by four spaces, so the second half
    // cannot pass for an error line of its own.
    Log::Warning("a\nerror: b");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "warning: a\n    error: b\n");
}
