/*
 * Holds hashes, Base64 and GUIDs to known answers, round trips and malformed input.
 */
#include "engine/Text/Digest.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Digest, KnownAnswers) {
    EXPECT_EQ(Md5(""), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(Md5("abc"), "900150983CD24FB0D6963F7D28E17F72");
    const char* const fox = "The quick brown fox jumps over the lazy dog";
    EXPECT_EQ(HmacSha1Base64("key", fox), "3nybhbi3iqa8ino29wqQcBydtNk=");
    EXPECT_EQ(HmacSha256("key", fox), "f7bc83f430538424b13298e6aa6fb143ef4d59a14946175997479dbc2d1a3cd8");
    EXPECT_EQ(HmacSha256("", ""), "b613679a0814d9ec772f95d778c35fc5ff1697c493715653c6c712144292c5ad");
}

TEST(Digest, Base64ReturnsEveryLength) {
    std::string data;
    // Lengths 0 to 8 meet each remainder of the division by three, on which the padding depends,
    // and the bytes run over 255 to 0 and 1.
    for (int i = 0; i < 9; i++) {
        EXPECT_EQ(FromBase64(ToBase64(data)), data);
        data += static_cast<char>(250 + i);
    }
    for (const char* bad : {"A", "AAA", "AA=A", "A===", "AA A", "AAAA\n"})
        EXPECT_EQ(FromBase64(bad), std::nullopt) << bad;
}

TEST(Digest, Guids) {
    const std::string guid = NewGuid();
    EXPECT_TRUE(IsGuid(guid));
    // The third group starts with the version, 4 for random GUIDs.
    EXPECT_EQ(guid[14], '4');
    EXPECT_NE(guid, NewGuid());
    EXPECT_FALSE(IsGuid(guid.substr(1)));
    // The g at the end is no hex digit.
    EXPECT_FALSE(IsGuid("3f2504e0-4f89-41d3-9a0c-0305e82c330g"));
}
