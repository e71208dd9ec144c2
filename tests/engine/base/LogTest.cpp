#include "engine/base/Log.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(Log, WhatOthersCauseCannotFillItNorHideWhatIsNew) {
    LogCapture log;
    LogLimit limit;
    {
        const LogLimit::Use limited(limit);
        for (int i = 0; i < 100'000; ++i) {
            Log::Error("the same again");
            Log::Error("there is no object {}", i);
            Log::Error("a text of many lines:\n{}", std::string(1000, '\n'));
        }
        Log::Error("something else");
    }
    for (int i = 0; i < 5; ++i) Log::Error("our own mistake");
    EXPECT_LT(log.Lines().size(), 50u);
    EXPECT_TRUE(log.Has("something else"));
    EXPECT_EQ(std::ranges::count(log.Lines(), "our own mistake"), 5);
    for (const std::string& line : log.Lines()) {
        EXPECT_EQ(line.find('\n'), std::string::npos);
        EXPECT_LT(line.size(), 600u);
    }
}

}  // namespace
}  // namespace engine
