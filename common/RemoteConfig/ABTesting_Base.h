#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Which test a remote record belongs to and which group of it the player is in.
struct ABTestCommonInfo {
    RECORD(ABTestCommonInfo)
    std::string test_name;
    std::string test_group = "A";

    bool SameAs(const ABTestCommonInfo& other) const {
        return test_name == other.test_name && test_group == other.test_group;
    }
};

// Base of everything that a remote configuration may set differently for each group of players. It reports
// the player's group to analytics; nothing is sent for a record that belongs to no test.
class ABTesting_Base : public Component {
    DESCRIBED(ABTesting_Base, Component)
public:
    static void SendAB_Analytic(const ABTestCommonInfo* info);
    static void SendABAnalyticsIfChanged(const ABTestCommonInfo* previousABInfo,
                                         const ABTestCommonInfo* currentInfo);

protected:
    // Once a frame.
    virtual void UpdateTest() = 0;
    void OnFrame() override { UpdateTest(); }

    // The player really sees what is tested.
    static void SendAB_AnalyticExecution(const ABTestCommonInfo* info);
};

}
