/*
 * Checks the small formats in which posts and cards travel: placement data as JSON in a post's
 * Value, timestamps as text, and card ids made of a name, a number and a size. What is written is
 * read back, and input that cannot be read must give a fixed answer or be left out.
 */
#include "common/Posts/CollectionCardId.h"
#include "common/Posts/FeedPost.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"

#include <gtest/gtest.h>

using namespace Common;

TEST(PlacementData, TravelsInItsWireForm) {
    PlacementData picture;
    EXPECT_TRUE(picture.DataVersionMismatch());
    picture.Add(PlacedCharacter("Pim", 3, {1, 2, 0}, {}, 1, PlacementType::CharacterExtraLarge, true));
    picture.Add(PlacedSticker("Star", 0, 2, {}, {}, 1.5f));
    FeedPost post;
    post.SetPlacementData(picture);
    const Json sent = Json::Parse(post.Value);
    // Extra large has no type of its own on the wire: it goes out as CharacterLarge with
    // extra_large set.
    EXPECT_EQ(sent["characters"],
              Json::Parse(R"([{"type": "CharacterLarge", "extra_large": true, "id": "Pim", "post_id": 3,
                                                  "x": 1, "y": 2, "order": 1, "angle_z": 0}])"));
    EXPECT_EQ(sent["stickers"].Items().at(0)["type"], Json("Sticker"));
    EXPECT_EQ(sent["data_version"], Json(1));
    EXPECT_EQ(post.GetPlacementData()->Stickers.at(0).Scale, 1.5f);
    // A turn of -30 is kept as the same angle counted upwards, 360 - 30 = 330.
    EXPECT_NEAR(PlacedSticker("", 0, 0, {}, Quaternion::FromEuler({0, 0, -30}), 1).AngleZ, 330, 0.01);
}

TEST(FeedPost, WhatCannotBeReadIsLeftOut) {
    LogCapture log;
    FeedData page;
    // The fifth is proper JSON, but its characters are no list. Only the last passes, and it keeps
    // its leading space.
    for (const char* value : {"", "  ", "[]", "{ torn", R"({"characters": 1})", " {}"})
        page.posts.push_back({.Value = value});
    page.ValidatePosts();
    ASSERT_EQ(page.posts.size(), 1u);
    EXPECT_EQ(page.posts[0].Value, " {}");
    for (const char* time : {"", "soon", "253402300800"}) EXPECT_EQ(FeedPost::ParseTimeStampNumber(time), -1);
    EXPECT_EQ(FeedPost::ParseTimeStamp("0"), "01/01/1970 00:00:00");
}

TEST(CollectionCardId, NamesACardAndReadsItBack) {
    LogCapture log;
    // The name is trimmed and put in small letters; a sticker gets no size at the end, so reading
    // such an id gives None.
    EXPECT_EQ(CollectionCardId::Make(" Ab ", 3, PlacementType::CharacterMedium), "snorb-ab-3-m");
    EXPECT_EQ(CollectionCardId::Make("Ab", 3, PlacementType::Sticker), "snorb-ab-3");
    EXPECT_EQ(CollectionCardId::GetName("snorb-ab-3-xl"), "ab");
    EXPECT_EQ(CollectionCardId::GetSize("snorb-ab-3-xl"), PlacementType::CharacterExtraLarge);
    EXPECT_EQ(CollectionCardId::GetSize("snorb-ab-3"), PlacementType::None);
    EXPECT_EQ(CollectionCardId::GetElementIndex("snorb-ab-3"), 3);
    EXPECT_EQ(CollectionCardId::GetElementIndex("snorb-ab-c"), -1);
    EXPECT_TRUE(log.Has("Failed to parse element index from invalid card id: 'snorb-ab-c'"));
}
