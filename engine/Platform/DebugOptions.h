#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Whether the testers' tools are there. Whatever asks does so when it is created.
class Cheats {
public:
    static bool AreOn();
    static void TurnOn(); // until the app ends

    // The app ends after this step and begins anew with its first scene, cheats on.
    static void RequestRestart();
    static bool IsRestartRequested();
};

// One line of the debug panel: an action, a value, or a value that can be written.
struct DebugOption {
    std::string category, label;
    std::function<void()> run;
    std::function<std::string()> read;
    std::function<void(const std::string&)> write;
};

// Options that come and go together. A subclass declares them in its constructor.
class OptionContainer {
public:
    explicit OptionContainer(std::string category) : _category(std::move(category)) {}
    OptionContainer(const OptionContainer&) = delete;
    virtual ~OptionContainer() = default;

    const std::vector<DebugOption>& Options() const { return _options; }

protected:
    void Category(std::string category) { _category = std::move(category); } // of those that follow
    void Action(std::string label, std::function<void()> run);
    void Value(std::string label, std::function<std::string()> read,
               std::function<void(const std::string&)> write = {});
    void Number(std::string label, std::function<int()> read);
    void Flag(std::string label, std::function<bool()> read);

private:
    std::string _category;
    std::vector<DebugOption> _options;
};

// What the debug panel offers now, in the order in which it was added.
class DebugOptions {
public:
    static void Add(std::shared_ptr<OptionContainer> container);
    static void Remove(const std::shared_ptr<OptionContainer>& container);

    static std::vector<DebugOption> All();
    static const DebugOption* Find(std::string_view label);
    static int Version(); // grows with every change of the list
};

}
