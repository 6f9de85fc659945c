#pragma once

namespace Engine {

// Lives for as long as somebody waits for the network or the disk, so that a run that nobody sees does not outrun the answer.
class NetworkActivity {
public:
    NetworkActivity() { _count++; }
    ~NetworkActivity() { _count--; }
    NetworkActivity(const NetworkActivity&) = delete;

    static bool IsAny() { return _count > 0; }

private:
    static inline int _count = 0;
};

}
