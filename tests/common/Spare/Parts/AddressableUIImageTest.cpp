/*
 * Checks the counting of shared assets and the moment at which loaded ones appear. Images add to
 * and release a sprite's count in AddressableReferenceManager, while ComponentReference counts the
 * copies it has made itself. A sprite requested asynchronously arrives only after the world has
 * stepped.
 */
#include "common/Spare/Parts/AddressableUIImage.h"

#include "common/Assets/AddressableReferenceManager.h"
#include "common/Spare/Parts/ComponentReference.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprites.h"
#include "engine/View/SpriteRenderer.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// The synchronous load means that the sprite is set and counted when this returns.
AddressableUIImage* Add(const char* sprite) {
    AddressableUIImage* image = SceneObject::Create("image")->AddComponent<AddressableUIImage>();
    image->LoadAddressableSpriteSync(sprite);
    return image;
}

}

TEST(AddressableUIImage, APictureStaysForAsLongAsSomebodyShowsIt) {
    // Created before the images, so that it is there when their sprites are loaded.
    const auto& manager = *SceneObject::Create("manager")->AddComponent<AddressableReferenceManager>();
    const Sprite* coin = Sprites::Game().Find("UI/Coin");
    AddressableUIImage* first = Add("UI/Coin");
    AddressableUIImage* second = Add("UI/Coin");
    EXPECT_EQ(manager.CountOf(coin), 2);
    // The old sprite is held until the new one arrives: its count stays at 2 and drops to 1 only
    // after the steps.
    second->LoadAddressableSpriteAsync("UI/Heart");
    EXPECT_EQ(manager.CountOf(coin), 2); // not yet
    World::Steps(2);
    EXPECT_EQ(manager.CountOf(coin), 1);
    EXPECT_EQ(second->GetSprite()->name, "UI/Heart");
    // Destroying the object gives up its reference. It was the only user of the heart, which is
    // therefore no longer valid.
    second->Owner().Destroy();
    EXPECT_FALSE(manager.IsAssetValid(Sprites::Game().Find("UI/Heart")));
    EXPECT_EQ(first->GetSprite()->name, "UI/Coin");
    first->ReleaseAssetReference(true);
    EXPECT_FALSE(manager.AssetHasReferences(coin));

    LogCapture log;
    first->LoadAddressableSpriteSync("UI/Nothing");
    EXPECT_TRUE(log.Has("[AddressableUIImage] Addressable Sprite load failed"));
}

TEST(AddressableSprite, IsSeenOnceItIsThere) {
    Assets::AddFile("templates/Large.json", R"({ "name": "Large", "components": {
        "SpriteRenderer": {}, "AddressableSprite": { "_sprite": "UI/Coin", "_spriteRenderer": "." } } })");
    const SceneObject& large = *Instantiate(Assets::RequireTemplate("Large"));
    const SpriteRenderer& renderer = *large.GetComponent<SpriteRenderer>();
    // The renderer stays off until its sprite has come, so it is not shown without a picture.
    EXPECT_FALSE(renderer.IsEnabled());
    World::Steps(2);
    EXPECT_TRUE(renderer.IsEnabled());
    EXPECT_EQ(renderer.GetSprite()->name, "UI/Coin");
}

TEST(ComponentReference, CountsItsCopies) {
    Assets::AddFile(
        "templates/Thing.json",
        R"({ "name": "Thing", "position": [3, 4], "components": { "AddressableReferenceManager": {} } })");
    ComponentReference<AddressableReferenceManager> reference("Thing");
    SceneObject* parent = SceneObject::Create("parent");
    // The copy placed locally adds its own 3 to the parent's 10 and lands at 13. The other keeps 3
    // as its world position.
    parent->SetPosition({10, 0, 0});
    const auto local = reference.InstantiateAsync(parent);
    const auto world = reference.InstantiateAsync(parent, true);
    EXPECT_EQ(local.Result()->Owner().Position().x, 13);
    EXPECT_EQ(world.Result()->Owner().Position().x, 3);
    EXPECT_EQ(reference.NumReferences(), 2);
    reference.Release(local);
    LogCapture log;
    // A handle can be released once. The repeat is logged and leaves the count at 1.
    reference.Release(local);
    EXPECT_TRUE(log.Has("[ComponentReference] Attempted to release a handle that was not valid"));
    EXPECT_EQ(reference.NumReferences(), 1);
}
