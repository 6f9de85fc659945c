#include "engine/Core/Json.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Json, WholeNumbersStayExact) {
    for (const int64_t number :
         {int64_t(0), int64_t(4294967296), INT64_MAX, INT64_MIN, int64_t(9007199254740993)}) {
        const Json read = Json::Parse(Json(number).ToText());
        EXPECT_EQ(read.GetKind(), Json::Kind::Integer);
        EXPECT_EQ(read.AsInteger(), number);
    }
}

TEST(Json, AMistakeIsNamedByItsPlace) {
    struct Case {
        const char* text;
        int line;
        const char* message;
    };
    const Case cases[] = {
        {"[1 2]", 1, "Missing a comma or ']' after an array element, at column 4"},
        {"{\n  // a remark\n  \"a\": nul\n}", 3, "Invalid value, at column 11"},
        {"", 1, "The document is empty, at column 1"},
    };
    for (const Case& c : cases) {
        try {
            Json::Parse(c.text);
            ADD_FAILURE() << c.text;
        } catch (const JsonError& error) {
            EXPECT_EQ(error.line, c.line) << c.text;
            EXPECT_STREQ(error.what(), c.message);
        }
    }
}
