/*
 * Checks how settings are loaded from a file, how mistakes in them are worded, and which addresses
 * may be opened as links. Load and Read answer with the mistake as text, and an empty answer means
 * success.
 */
#include "engine/App/Device.h"
#include "engine/App/Links.h"
#include "engine/App/SettingsFile.h"
#include "engine/Store/PrivateFile.h"
#include "tests/engine/Store/ProfileFixture.h"

using namespace Engine;

using SettingsTest = ProfileFixture;

TEST_F(SettingsTest, TheProfilesFileIsOptionalAndANamedOneIsNot) {
    EXPECT_EQ(Settings::Load(""), "");
    EXPECT_EQ(Settings::Load("/no/such.json"), "Can't read the settings file /no/such.json.");
    // A folder can't be read as a settings file either.
    EXPECT_NE(Settings::Load(Folder()), "");

    PrivateFile::Write(
        Folder() + "/settings.json",
        R"({"links": {"support": "https://example.org"}, "local": {"device": {"offline": true}}})");
    EXPECT_EQ(Settings::Load(""), "");
    EXPECT_EQ(linkSettings->support, "https://example.org");
    EXPECT_FALSE(Device::IsInternetReachable());
    // A relative name is looked up in the profile's folder, while an absolute one stays as it is.
    EXPECT_EQ(FileOfSettings("remote.json"), Folder() + "/remote.json");
    EXPECT_EQ(FileOfSettings("/remote.json"), "/remote.json");
}

TEST_F(SettingsTest, AMistakeIsNamedByLineAndKey) {
    const std::pair<const char*, const char*> cases[] = {
        {"{\n\"link\": {}}", "line 2: unknown key \"link\", expected one of: "},
        {R"({"local": {"devise": {}}})", "line 1: unknown key \"local.devise\""},
        {R"({"links": {"suport": ""}})", "line 1: links: unknown field \"suport\""},
        {R"({"local": {"device": {"offline": "s3cret"}}})", "line 1: local.device: offline: expected"},
        {R"({"local": {"server": {"port": 70000}}})", "line 1: local.server: port: expected"},
        {R"({"local": 3})", "line 1: expected"},
        {"{\n\n\"links\"", "line 3: "},
    };
    for (const auto& [text, start] : cases) {
        const std::string mistake = Settings::Read(text);
        EXPECT_TRUE(mistake.starts_with(start)) << mistake;
        // The message names the key but must not repeat the value, which could be a secret.
        EXPECT_EQ(mistake.find("s3cret"), mistake.npos);
    }
}

TEST(Links, OnlyWebAddressesAreOpened) {
    std::vector<std::string> opened;
    Links::Opened().Add([&](std::string url) { opened.push_back(url); });
    for (const char* url : {"", "file:///etc/passwd", "--help", "https://", "http:///x", "https://a.org/ b",
                            "https://a.org/\n", "https://a.org/?q=1&r=2"})
        Links::Open(url);
    EXPECT_EQ(opened, std::vector<std::string>{"https://a.org/?q=1&r=2"});
}
