#pragma once
#include <exception>
#include <stdexcept>
#include <string>

namespace Common {

// What the main menu's driver reports to the developers when its sequence is stuck. It is logged, never
// thrown.
class MainMenuMetaControllerException : public std::runtime_error {
public:
    explicit MainMenuMetaControllerException(const std::string& message = {}, std::exception_ptr inner = {})
        : std::runtime_error(message), _inner(std::move(inner)) {}

    const std::exception_ptr& Inner() const { return _inner; }

private:
    std::exception_ptr _inner;
};

}
