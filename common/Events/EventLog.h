#pragma once
#include "common/Namespaces.h"

#include <string_view>

namespace Common {

// A line for the testers' log of events, where there is one.
void TraceEvents(std::string_view caller, std::string_view text);

// A plain line, led by the name of who speaks.
std::string EventLogLine(std::string_view speaker, std::string_view text);

}
