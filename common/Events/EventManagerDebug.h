#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/Time/DateTime.h"

namespace Common {

// What testers note on the event manager's template. It is read there: a running game's copy removes itself.
class EventManagerDebug : public Component {
    DESCRIBED(EventManagerDebug, Component)

public:
    // None unless the text is a time as definitions write them.
    std::optional<DateTime> SeasonPassEndTimeOverride() const;

protected:
    void OnCreated() override { Destroy(); }

private:
    std::string _seasonPassEndTimeOverride;
};

}
