/*
 * Lets the first installer among the roots fill and build the app's container, then injects every
 * root; without a built container the roots are left as they are.
 */
#include "engine/Container/Installer.h"

#include "engine/Container/Container.h"
#include "engine/Core/Describe.h"

namespace Engine {

DESCRIBE(Installer) {}

void Installer::Prepare(const std::vector<SceneObject*>& roots) {
    for (SceneObject* root : roots) {
        Installer* installer = root->GetComponent<Installer>();
        // Once a container stands, further installers are passed over, so bindings are installed
        // once.
        if (installer == nullptr || Container::Built() != nullptr) continue;
        installer->InstallBindings(Container::App());
        Container::App().Build();
    }
    Container* services = Container::Built();
    if (services == nullptr) return;
    for (SceneObject* root : roots) services->Inject(*root);
}

}
