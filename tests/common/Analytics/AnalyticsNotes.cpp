/*
 * Sets up an analytics manager on a scene object of its own, with a platform that turns calls into
 * short texts. The manager calls the platform, which appends to one string for levels and another
 * for the rest, and keeps the last currency change in full. It writes through a plain pointer, so
 * no call may reach it once the notes are gone.
 */
#include "tests/common/Analytics/AnalyticsNotes.h"

#include "common/Analytics/AnalyticsContextResolverBase.h"
#include "common/Analytics/AnalyticsPlatform.h"
#include "engine/Core/Describe.h"

using namespace Common;

namespace {

// The brackets show in a note which names went through the resolver: "shop" becomes "<shop>".
class BracketResolver : public AnalyticsContextResolverBase {
    DESCRIBED(BracketResolver, AnalyticsContextResolverBase)
public:
    std::string GetAnalyticNameFromType(std::string_view type) const override {
        return Format("<{0}>", type);
    }
    std::string GetSceneAnalyticName() const override { return "scene"; }
};
DESCRIBE(BracketResolver) {}

// The using lines keep the base's other overloads visible, which the overrides below would hide.
class NotingPlatform : public AnalyticsPlatform {
    DESCRIBED(NotingPlatform, AnalyticsPlatform)
public:
    using AnalyticsPlatform::SendEarnVirtualCurrency;
    using AnalyticsPlatform::SendSpendVirtualCurrency;

    // Must be set before the first call, as it is used unchecked.
    AnalyticsNotes* to = nullptr;

    // Takes the sign and puts it back to '+', so a '-' set by the spending call holds for one
    // note.
    void SendEarnVirtualCurrency(Text name, Text source, Text subsource, int amount, int balance, Text type,
                                 Text subtype, Text item, int count, Text details, Text id) override {
        using S = std::string;
        to->last = {S(name),    S(source), S(subsource), amount,     balance, S(type),
                    S(subtype), S(item),   count,        S(details), S(id)};
        to->notes += Format("{0}{1} {2} ={3} {4}/{5} {6};", std::exchange(_sign, '+'), name, amount, balance,
                            source, subsource, type);
    }
    void SendSpendVirtualCurrency(Text name, Text source, Text subsource, int amount, int balance, Text type,
                                  Text subtype, Text item, int count, Text details, Text id) override {
        // Marks the next note as spending: 30 coins with 20 left start it as "-coins 30 =20".
        _sign = '-';
        SendEarnVirtualCurrency(name, source, subsource, amount, balance, type, subtype, item, count, details,
                                id);
    }
    void SendAbTestInfo(Text name, Text group) override { to->notes += Format("test {0} {1};", name, group); }
    void SendAbTestExecutionInfo(Text name, Text group) override {
        to->notes += Format("shown {0} {1};", name, group);
    }
    void SendEventSeasonMilestoneComplete(Text pass, Text milestone, Text track) override {
        to->notes += Format("season {0} {1} {2};", pass, milestone, track);
    }
    void SendEventEventComplete(Text event) override { to->notes += Format("event {0};", event); }
    void SendFirstIapStoreVisit(Text where) override { to->notes += Format("store {0};", where); }

    void SendLevelStart(Text mode, int level, int) override { Level("start", mode, level); }
    void SendLevelContinueDialogShown(Text mode, int level) override { Level("shown", mode, level); }
    void SendLevelContinue(Text mode, int level, Text offer) override { Level(offer, mode, level); }
    void SendLevelExit(Text mode, int level) override { Level("exit", mode, level); }

protected:
    void OnStarted() override {} // it is registered at once

private:
    // Mode and level run together: "Match3" and 13 give "Match313".
    void Level(Text what, Text mode, int level) { to->levels += Format("{0}:{1}{2} ", what, mode, level); }

    char _sign = '+';
};
DESCRIBE(NotingPlatform) {}

}

AnalyticsNotes::AnalyticsNotes() : _object(SceneObject::Create("AnalyticsNotes")) {
    NotingPlatform* platform = _object->AddComponent<NotingPlatform>();
    platform->to = this;
    AnalyticsManager* manager = _object->AddComponent<AnalyticsManager>();
    manager->SetContextResolver(_object->AddComponent<BracketResolver>());
    manager->RegisterPlatform(*platform);
}

void AnalyticsNotes::Leave() {
    // The destructor calls this again after a test has, so the Ref must read as null once its
    // object is destroyed.
    if (_object != nullptr) _object->Destroy();
}
