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
