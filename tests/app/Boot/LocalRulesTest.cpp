/*
 * Checks small rules by calling them directly, without starting a game: age gates by country,
 * feature toggles, drags, overlapping rectangles and the flat text form of a season.
 */
#include "app/Widgets/InputGestures.h"
#include "app/Widgets/UIRectExtensions.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "player/Consent/LocaleUtility.h"
#include "player/Features/RemoteFeatureToggles.h"
#include "player/Seasons/Season.h"

#include <gtest/gtest.h>

using namespace Snorb;

TEST(LocalRulesTest, AgeGates) {
    // Upper and lower case are told apart: "DE" gives 16, but "de" is unknown and falls back to
    // 13.
    for (const auto& [country, age] :
         {std::pair{"BR", 18}, {"DE", 16}, {"de", 13}, {"JP", 13}, {"Unknown", 13}})
        EXPECT_EQ(LocaleUtility::GetAgeGateForLocale(country), age) << country;
}

TEST(LocalRulesTest, TheFirstTogglesHoldForTheRun) {
    LogCapture log;
    // The order matters. The empty text yields no configuration, the second file is read and kept,
    // and the "{}" after it must not replace it, which is why AdBreak is still true at the end.
    for (const auto& [json, isThere] :
         {std::pair{"", false}, {R"({ "AdBreak": true })", true}, {"{}", true}}) {
        Assets::AddFile("remote/FeatureToggles.json", json);
        EXPECT_EQ(RemoteFeatureToggles::GetRemoteConfig() != nullptr, isThere) << json;
    }
    EXPECT_TRUE(RemoteFeatureToggles::GetRemoteConfig()->AdBreak);
    EXPECT_FALSE(RemoteFeatureToggles::GetRemoteConfig()->EndlessDeals);
}

TEST(LocalRulesTest, DragsAndOverlaps) {
    EXPECT_TRUE(InputGestures::VerticalDrag(0, 0.005f) && InputGestures::VerticalDrag(1, 0));
    EXPECT_FALSE(InputGestures::VerticalDrag(0, 1) || InputGestures::VerticalDrag(0.5f, -1));
    SceneObject &a = *SceneObject::Create(), &b = *SceneObject::Create();
    a.MakeRect();
    // Moved by 99 the rectangles still share a strip 1 wide; at 100 only their edges meet, which
    // is no overlap.
    for (const auto& [x, overlaps] : {std::pair{99.0f, true}, {100.0f, false}}) {
        b.MakeRect().SetAnchoredPosition({x, 0});
        EXPECT_EQ(UIRectExtensions::Overlaps(a, b), overlaps);
    }
}

TEST(LocalRulesTest, AFlatSeasonKeepsWhatCanBeRead) {
    LogCapture log;
    // Only the unreadable field falls to 0; the fields around it survive.
    EXPECT_EQ(SeasonConfig::DeSerialize("3_SeasonToken_x_14_100").Serialize(), "3_SeasonToken_0_14_100");
    EXPECT_TRUE(log.Has("Failed to parse season length hours from 'x'"));
}
