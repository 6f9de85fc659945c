/*
 * Checks the JSON parser and writer, then the form that moves described records to and from JSON.
 * Save gathers one member for each kind of value to be converted, with defaults that let a test
 * see whether a member was read or left alone. The Json tests compare texts and numbers, and the
 * JsonForm tests write or read a Save and look at its members or at the error's message.
 */
#include "engine/Core/Describe.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

// The gap before 4 makes sure that values, and not positions, are converted.
enum class Kind { Coins, Lives = 4 };

struct Prize : Object {
    DESCRIBED(Prize, Object)
public:
    int amount = 1;
};
struct BigPrize : Prize {
    DESCRIBED(BigPrize, Prize)
public:
    std::string title;
};

struct Save {
    RECORD(Save)
    bool open = true;
    uint8_t small = 3;
    int64_t big = 0;
    float share = 0.1f;
    std::string name = "kept", _secret;
    Kind kind = Kind::Coins;
    // The default entry shows whether reading replaces the list or appends to it.
    std::vector<int> list{9};
    std::map<Kind, int> counts;
    std::map<int, std::string> rows;
    std::optional<int> maybe;
    std::shared_ptr<Prize> prize;
    Vector2 place;
    int Doubled() const { return small * 2; }
};

DESCRIBE(Prize) {
    Field<&Self::amount>();
}
DESCRIBE(BigPrize) {
    Field<&Self::title>();
}
DESCRIBE(Save) {
    Field<&Self::open>();
    Field<&Self::small>();
    Field<&Self::big>();
    Field<&Self::share>();
    // The member can also be read under the name "label".
    Field<&Self::name>().alias = "label";
    Field<&Self::_secret>();
    Field<&Self::kind>();
    Field<&Self::list>();
    Field<&Self::counts>();
    Field<&Self::rows>();
    Field<&Self::maybe>();
    Field<&Self::prize>();
    Field<&Self::place>();
    // A computed value with nothing to write back to; it shows up in the general form below.
    Property<&Self::Doubled>();
}

}

TEST(Json, TextsGoThroughUnharmed) {
    const char* const texts[] = {"null",
                                 "true",
                                 "-9223372036854775808",
                                 "9223372036854775807",
                                 "5000000000",
                                 "0.1",
                                 "1e+100",
                                 "[]",
                                 R"({"a":[1,{"b":"\"ü\\"}],"c":{}})"};
    // The texts must come back letter for letter, so whole numbers keep their 64 bits and members
    // their order.
    for (const char* text : texts) EXPECT_EQ(Json::Parse(text).ToText(), text);
    // A float is written with the digits that it needs itself; as a double it would show more than
    // 0.1.
    EXPECT_EQ(Json(0.1f).ToText(), "0.1");
    // The ".0" keeps the number from being read back as a whole one.
    EXPECT_EQ(Json(1.0).ToText(), "1.0");
    EXPECT_EQ(Json::Parse("5000000000").AsInteger(), 5000000000);
}

TEST(Json, NumbersReadAsTheStandardLibraryReadsThem) {
    // These sit at the edges of the format: zeros with large exponents, values at the lower and
    // upper end of a double, 2^53 + 1, which a double can't hold, and whole numbers one past
    // either end of 64 bits.
    const char* const numbers[] = {"0.00000000000000000000000000000000e-325",
                                   "0e44",
                                   "-0.0",
                                   "0.0000000000000000000000000000001e40",
                                   "1E5",
                                   "1e-5000",
                                   "2e-324",
                                   "4.9e-324",
                                   "2.2250738585072011e-308",
                                   "1.7976931348623157e308",
                                   "9007199254740993",
                                   "9223372036854775808",
                                   "-9223372036854775809",
                                   "0.30000000000000004",
                                   "179769313486231570000000000000000000000000000000000000000e252",
                                   "123456789012345678901234567890e-20"};
    for (const char* text : numbers) {
        const Json read = Json::Parse(text);
        EXPECT_EQ(read.AsNumber(), std::strtod(text, nullptr)) << text;
        // What is written must read as the same value, even if the text differs from the first
        // one.
        EXPECT_EQ(Json::Parse(read.ToText()), read) << text;
    }
    // The first two are too large for a double, the others are not JSON numbers. A number too
    // small, such as 1e-5000 above, is accepted as zero instead.
    for (const char* text : {"1e999", "-1.8e308", "1.", ".5", "+1", "01", "1e", "0x10", "NaN"})
        EXPECT_THROW(Json::Parse(text), JsonError) << text;
}

TEST(Json, MistakesNameTheirLine) {
    // A text that ends too early is reported at its last line, as "[1,\n2" shows. The byte in the
    // last case is not valid UTF-8.
    const std::pair<const char*, int> cases[] = {
        {"", 1}, {"{\n\"a\": 1,\n\"b\" 2 }", 3}, {"[1,\n2", 2}, {"\"\xff\"", 1}};
    for (const auto& [text, line] : cases) {
        try {
            Json::Parse(text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            EXPECT_EQ(error.line, line) << text;
        }
    }
    // Nesting this deep has to end in an error before it uses up the stack.
    EXPECT_THROW(Json::Parse(std::string(100000, '[')), JsonError);
}

// If each member were compared with all others, this would take minutes.
TEST(Json, OfVeryManyMembersEachIsFoundAtOnce) {
    constexpr int Count = 200'000;
    // 7919 shares no factor with Count, so Count steps in a row give each name from 0 to Count - 1
    // once, in scattered order. The LL is needed because the product passes the range of int:
    // 399999 * 7919 is over three billion.
    const auto nameOf = [](int i) { return std::to_string(i * 7919LL % Count); };
    Json object;
    // The second half meets the same names again and replaces their values, so the size stays at
    // Count and the name of i ends with Count + i.
    for (int i = 0; i < 2 * Count; i++) object.Set(nameOf(i), i);
    const Json read = Json::Parse(object.ToText());
    EXPECT_TRUE(read == object);
    EXPECT_EQ(read.Size(), size_t(Count));
    EXPECT_EQ(read.Find("x"), nullptr);
    int found = 0;
    for (int i = 0; i < Count; i++) found += read[nameOf(i)] == Json(Count + i);
    EXPECT_EQ(found, Count);
}

TEST(JsonForm, ARecordComesBackAsItWas) {
    Save save;
    save.open = false;
    save.big = -5000000000;
    save.kind = Kind::Lives;
    save.counts = {{Kind::Lives, 2}};
    save.rows = {{-7, "seven"}};
    save.maybe = 4;
    // The pointer holds a derived type, while the member is declared with the base.
    save.prize = std::make_shared<BigPrize>();
    save.place = {1, 2};
    // Enumerations are written as numbers in one round and as names in the other, and both must
    // read back alike.
    for (const bool names : {false, true}) {
        Save back;
        FromJson(back, ToJson(save, {.enumerationNames = names}));
        EXPECT_EQ(back.open, false);
        EXPECT_EQ(back.big, -5000000000);
        EXPECT_EQ(back.kind, Kind::Lives);
        EXPECT_EQ(back.counts, save.counts);
        EXPECT_EQ(back.rows, save.rows);
        EXPECT_EQ(back.maybe, 4);
        EXPECT_EQ(back.prize->amount, 1);
        EXPECT_EQ(back.place, save.place);
    }
}

TEST(JsonForm, MissingMembersKeepWhatWasThereAndUnknownOnesAreIgnored) {
    Save save;
    // Set beforehand so that the null in the text has something to clear.
    save.maybe = 1;
    // Reading is lenient here: "lives" matches without regard to case, 0 counts as false and the
    // unknown "what" is passed over. small is not mentioned and keeps its 3, while the list loses
    // its default 9. 1e99 is too large for a float and must not become infinite.
    FromJson(
        save,
        R"({ "label": "new", "list": [1, 2], "maybe": null, "what": 5, "kind": "lives", "open": 0, "share": 1e99 })");
    EXPECT_EQ(save.name, "new");
    EXPECT_EQ(save.list, (std::vector{1, 2}));
    EXPECT_EQ(save.small, 3);
    EXPECT_EQ(save.maybe, std::nullopt);
    EXPECT_EQ(save.kind, Kind::Lives);
    EXPECT_FALSE(save.open);
    EXPECT_TRUE(std::isfinite(save.share)) << "or it could not be written";
}

TEST(JsonForm, TheGeneralFormLeavesOutWhatIsPrivate) {
    Save save;
    save._secret = "hidden";
    const Json json = Json::Parse(ToJson(save, {.general = true}));
    EXPECT_EQ(json.Find("_secret"), nullptr);
    // small has its default 3, so the computed property is 6.
    EXPECT_EQ(json["Doubled"].AsInteger(), 6);
}

TEST(JsonForm, MistakesNameTheMember) {
    // A message leads from the outer member inwards, with list places counted from zero: 2.5 is
    // the second entry, so it is "list: [1]".
    const std::pair<const char*, const char*> cases[] = {
        {R"({ "small": 256 })", "small: expected a number from 0 to 255, found 256"},
        {R"({ "small": -1 })", "small: expected a number from 0 to 255, found -1"},
        {R"({ "list": [1, 2.5] })", "list: [1]: expected a whole number, found a number"},
        {R"({ "kind": "Stars" })", "kind: expected one of Coins, Lives, found \"Stars\""},
        {R"({ "rows": { "x": "" } })", "rows: x: expected a whole number as key, found \"x\""},
        {R"({ "prize": { "amount": "1" } })", "prize: amount: expected a whole number, found a text"},
        {R"([])", "expected an object, found a list"},
    };
    for (const auto& [text, message] : cases) {
        Save save;
        try {
            FromJson(save, text);
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            // The whole message is compared, so the path and wording must match exactly.
            EXPECT_STREQ(error.what(), message);
        }
    }
}
