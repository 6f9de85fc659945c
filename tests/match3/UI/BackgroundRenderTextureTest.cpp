#include "match3/UI/BackgroundRenderTexture.h"
#include "common/Services/IGeneratedRenderTexture.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/UI/RawImage.h"
#include "engine/View/RenderTexture.h"

#include <gtest/gtest.h>

using namespace Match3;

namespace {

struct Area : IGeneratedRenderTexture {
    RenderTexture picture{10, 20};
    bool isBackground = true;
    Area() { TakeRole(); }
    bool IsGameBackground() override { return isBackground; }
    RenderTexture* RTexture() override { return &picture; }
};

RawImage& Show() {
    SceneObject* backdrop = Instantiate(Assets::RequireTemplate("Match3/Backdrop"));
    World::Step();
    return *backdrop->GetComponentInChildren<RawImage>();
}

}

TEST(BackgroundRenderTexture, ShowsTheAreaWhereThereIsOne) {
    EXPECT_FALSE(Show().IsEnabled());
    Area area;
    EXPECT_TRUE(Show().IsEnabled());
    EXPECT_EQ(Show().GetTexture(), &area.picture);
    area.isBackground = false;
    EXPECT_FALSE(Show().IsEnabled());
}
