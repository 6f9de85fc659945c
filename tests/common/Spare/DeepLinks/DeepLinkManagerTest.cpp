/*
 * Checks that a link is offered to listeners in the order they registered until one returns true,
 * and that a link refused by all is kept for listeners that register later. The listeners made by
 * Taking note every offer in a string owned by the test, which then shows who was asked and in
 * what order.
 */
#include "common/Spare/DeepLinks/DeepLinkManager.h"

#include "engine/App/LaunchLinks.h"

#include <gtest/gtest.h>

using namespace Common;

namespace {

// The string is captured by reference and must outlive the listener's use. Noting comes before
// matching, so refusals show up as well.
DeepLinkListener Taking(std::string what, std::string& heard, const char* name) {
    return [what, &heard, name](const std::string& url) {
        heard += std::string(name) + ":" + url + " ";
        return url.starts_with(what);
    };
}

}

TEST(DeepLinkManager, TheFirstWhoTakesALinkGetsIt) {
    std::string heard;
    DeepLinkManager& links = *DeepLinkManager::Instance();
    links.RegisterListener(Taking("a", heard, "first"));
    const ListenerId second = links.RegisterListener(Taking("", heard, "second"));
    links.RegisterListener(Taking("", heard, "third"));
    LaunchLinks::Opened()("apple");
    LaunchLinks::Opened()("pear");
    EXPECT_EQ(std::exchange(heard, {}), "first:apple first:pear second:pear ");
    links.UnregisterListener(second);
    LaunchLinks::Opened()("pear");
    EXPECT_EQ(heard, "first:pear third:pear ");
}

TEST(DeepLinkManager, ALinkThatNobodyTakesWaits) {
    std::string heard;
    LaunchLinks::SetFirst("friend/7");
    DeepLinkManager& links = *DeepLinkManager::Instance();
    LaunchLinks::Opened()("shop");
    // Both waiting links are offered in order of arrival. Only "shop" is taken, so "friend/7" is
    // left for the next listener.
    links.RegisterListener(Taking("shop", heard, "first"));
    EXPECT_EQ(std::exchange(heard, {}), "first:friend/7 first:shop ");
    links.RegisterListener(Taking("friend", heard, "second"));
    EXPECT_EQ(std::exchange(heard, {}), "second:friend/7 ");
    links.RegisterListener(Taking("", heard, "third"));
    EXPECT_EQ(heard, "");
}
