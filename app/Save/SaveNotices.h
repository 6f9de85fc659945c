#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"
#include "engine/Store/DeviceStore.h"

namespace Engine {
class Text;
}
namespace Common {
class MessageDialogController;
}

namespace Snorb {

// Tells the player what has happened to his saved game: once in a dialog when it had to be put right, and on a
// strip over every screen for as long as it can't be written. It lives as long as the game.
class SaveNotices : public Engine::Component {
    DESCRIBED(SaveNotices, Engine::Component)
public:
    void Tell(Engine::DeviceStore::Mishap mishap);

protected:
    void OnCreated() override;
    void OnStarted() override;
    void OnFrame() override;

private:
    Engine::Ref<Common::MessageDialogController> _restoredTemplate, _lostTemplate;
    Engine::Ref<Engine::SceneObject> _strip;
    Engine::Ref<Engine::Text> _reason;
};

}
