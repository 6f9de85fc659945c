#pragma once
#include <string>
#include <vector>

namespace Engine {

// Keeps the errors and exceptions that any thread logs during its life. They are printed all the same.
class ErrorWatch {
public:
    ErrorWatch();
    ~ErrorWatch();
    ErrorWatch(const ErrorWatch&) = delete;

    // Those since the last call.
    std::vector<std::string> Take();

private:
    friend class Log;
    std::vector<std::string> _errors;
};

}
