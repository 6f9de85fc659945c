/*
 * Keeps a table of showcases by name, which the static objects made by SHOWCASE fill; Find looks
 * one up, and Open runs it and then gives it time to settle.
 */
#include "engine/Journeys/Showcase.h"

#include "engine/Journeys/Driver.h"

namespace Engine {

static std::map<std::string_view, const Showcase*>& All() {
    static std::map<std::string_view, const Showcase*> all;
    return all;
}

Showcase::Showcase(std::string_view name, void (*open)(Driver&)) : _open(open) {
    // The table keeps the pointer, so a showcase must live as long as the table is used.
    if (!All().emplace(name, this).second)
        throw std::logic_error("Two showcases are called " + std::string(name));
}

const Showcase* Showcase::Find(std::string_view name) {
    const auto found = All().find(name);
    return found != All().end() ? found->second : nullptr;
}

std::vector<std::string> Showcase::Names() {
    std::vector<std::string> names;
    for (const auto& [name, showcase] : All()) names.emplace_back(name);
    return names;
}

void Showcase::Open(Driver& driver) const {
    _open(driver);
    driver.Steps(StepsToSettle);
}

}
