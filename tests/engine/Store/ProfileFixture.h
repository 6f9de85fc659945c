#pragma once
#include "engine/Core/AppStatic.h"
#include "engine/Store/Profile.h"
#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>

// A test with a profile of its own in a folder that goes with it.
class ProfileFixture : public testing::Test {
protected:
    ProfileFixture() {
        std::string name = (std::filesystem::temp_directory_path() / "profile-XXXXXX").string();
        _folder = mkdtemp(name.data());
        StartRun();
    }
    ~ProfileFixture() override {
        Engine::AppStaticBase::ResetAll();
        std::filesystem::remove_all(_folder);
    }

    // As after a new start of the game; what was not written is gone.
    void StartRun() {
        Engine::AppStaticBase::ResetAll();
        ASSERT_TRUE(Engine::Profile::SetFolder(Folder()));
    }
    std::string Folder() const { return _folder + "/player"; }

    std::string _folder;
};
