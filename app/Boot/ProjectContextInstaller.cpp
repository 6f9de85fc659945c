#include "app/Boot/ProjectContextInstaller.h"

#include "engine/Container/Container.h"
#include "engine/Container/SignalBus.h"
#include "engine/Core/Describe.h"

namespace Snorb {

DESCRIBE(ProjectContextInstaller) {}

void ProjectContextInstaller::InstallBindings(Container& container) {
    BindSignals(container);
    BindRegistries(container);
    BindServices(container);
    BindCommands(container);
}

void ProjectContextInstaller::BindSignals(Container& container) {
    SignalBus signals;
    container.Single<SignalBus>(std::move(signals));
}

void ProjectContextInstaller::BindRegistries(Container& container) {}

void ProjectContextInstaller::BindServices(Container& container) {
    // ---- the outside world

    // ---- what the player owns

    // ---- seasons

    // ---- the feed and profiles

    // ---- shop, adverts and the daily loop

    // ---- the menu
}

void ProjectContextInstaller::BindCommands(Container& container) {}

}
