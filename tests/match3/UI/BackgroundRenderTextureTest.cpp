/*
 * Builds the backdrop before and after a GeneratedRenderTexture exists, and expects its image to
 * be off without one and to show that texture with one.
 */
#include "match3/UI/BackgroundRenderTexture.h"
#include "common/ScreenFit/GeneratedRenderTexture.h"
#include "engine/Assets/Assets.h"
#include "engine/Scene/World.h"
#include "engine/UI/RawImage.h"
#include "engine/View/RenderTexture.h"

#include <gtest/gtest.h>

using namespace Match3;

namespace {

// Each call makes a new backdrop, so its start-up meets the world as it is then.
RawImage& Show() {
    SceneObject* backdrop = Instantiate(Assets::RequireTemplate("Match3/Backdrop"));
    World::Step();
    return *backdrop->GetComponentInChildren<RawImage>();
}

}

TEST(BackgroundRenderTexture, ShowsTheAreaWhereThereIsOne) {
    EXPECT_FALSE(Show().IsEnabled());
    const auto* area = SceneObject::Create()->AddComponent<GeneratedRenderTexture>();
    EXPECT_TRUE(Show().IsEnabled());
    EXPECT_EQ(Show().GetTexture(), area->RTexture());
}
