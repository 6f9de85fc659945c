/*
 * Holds the testers' switches and a shared list of option containers, which the debug panel and
 * scripted journeys both draw on. A container's options all come from Action or Value, and which
 * functions are set tells their kind. Readers that keep a copy of the list compare Version to
 * learn when it is out of date.
 */
#include "engine/Platform/DebugOptions.h"

#include "engine/Core/AppStatic.h"
#include "engine/Journeys/Driver.h"
#include "engine/Journeys/Journey.h"

namespace Engine {

namespace {

AppStatic<bool> isOn, isRestartRequested;
AppStatic<std::vector<std::shared_ptr<OptionContainer>>> containers;
AppStatic<int> version;

}

bool Cheats::AreOn() {
    return *isOn;
}

void Cheats::TurnOn() {
    *isOn = true;
}

void Cheats::RequestRestart() {
    *isRestartRequested = true;
}

bool Cheats::IsRestartRequested() {
    return *isRestartRequested;
}

void OptionContainer::Action(std::string label, std::function<void()> run) {
    // The category is copied into the option, so a later call of Category leaves this one where it
    // is.
    _options.push_back({_category, std::move(label), std::move(run), {}, {}});
}

void OptionContainer::Value(std::string label, std::function<std::string()> read,
                            std::function<void(const std::string&)> write) {
    // An empty write function marks the value as one that can only be read.
    _options.push_back({_category, std::move(label), {}, std::move(read), std::move(write)});
}

void OptionContainer::Number(std::string label, std::function<int()> read) {
    Value(std::move(label), [read = std::move(read)] { return std::to_string(read()); });
}

void OptionContainer::Flag(std::string label, std::function<bool()> read) {
    Value(std::move(label), [read = std::move(read)] { return read() ? "True" : "False"; });
}

void DebugOptions::Add(std::shared_ptr<OptionContainer> container) {
    // Keeps a container from standing in the list twice, moves one added again to the end, and
    // raises the version for Add as well.
    Remove(container);
    containers->push_back(std::move(container));
}

void DebugOptions::Remove(const std::shared_ptr<OptionContainer>& container) {
    std::erase(*containers, container);
    ++*version;
}

std::vector<DebugOption> DebugOptions::All() {
    std::vector<DebugOption> all;
    for (const auto& container : *containers)
        all.insert(all.end(), container->Options().begin(), container->Options().end());
    return all;
}

// Categories don't count: of equal labels, the one added first is found. The pointer leads into
// the container and holds only as long as its options do.
const DebugOption* DebugOptions::Find(std::string_view label) {
    for (const auto& container : *containers) {
        for (const DebugOption& option : container->Options()) {
            if (option.label == label) return &option;
        }
    }
    return nullptr;
}

int DebugOptions::Version() {
    return *version;
}

// Before the first step of a start, and for it alone: as if it had --cheats.
JOURNEY_ORDER(cheats) {
    Cheats::TurnOn();
}

// cheat LABEL runs an action. cheat LABEL VALUE writes a value, or waits for one that can only be read.
JOURNEY_ORDER(cheat) {
    const std::string label = words.Next();
    if (!Cheats::AreOn())
        driver.Fail("There are no cheats: the order \"cheats\" stands first, and after each restart.");
    driver.Until("there is the cheat " + label, [&] { return DebugOptions::Find(label) != nullptr; });
    // A copy, so that the functions outlive the container should the action remove it.
    const DebugOption option = *DebugOptions::Find(label);
    if (option.run) {
        option.run();
    } else if (const std::string value = words.Rest(); option.write) {
        option.write(value);
    } else {
        // The text must match exactly: a Flag is awaited as True or False, a Number of 50 as 50.
        driver.Until(label + " is " + value, [&] { return option.read() == value; });
    }
    driver.Steps(1);
}

}
