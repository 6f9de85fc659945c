#pragma once
#include "common/Singletons/InstanceSlot.h"

namespace Match3 {

// The debug panel of a level. Only test builds have one.
class Match3InGameDebugController : public Component {
    DESCRIBED(Match3InGameDebugController, Component)
public:
    static Match3InGameDebugController* Instance() { return _instance.Get(); }
    virtual void LogMessage(const std::string& logCode, const std::string& message, int messageType) = 0;
    virtual void OpenLogView() = 0; // or closes it

protected:
    void OnCreated() override { _instance.Replace(*this); }

private:
    static inline InstanceSlot<Match3InGameDebugController> _instance;
};

}
