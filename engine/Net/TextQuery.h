#pragma once
#include "engine/Tasks/Task.h"

namespace Engine {

// Connects to a server and reads what it says until it hangs up, on another thread. The task fails when there
// is no connection, when it takes longer than this, or when the server says more than any sensible answer
// needs.
Task<std::string> QueryText(std::string host, int port, double seconds);

}
