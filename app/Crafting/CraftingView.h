#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Canvas;
}

namespace Snorb {

class CraftingCharacterCollection;
class CraftingService;

// Opens and closes the crafting screen, which lies over the main menu on a canvas of its own.
class CraftingView : public Component {
    DESCRIBED(CraftingView, Component)
public:
    // With a name it shows only that Snorbel's cards.
    void Open(std::string_view characterName = {});
    void Close(); // refused while the machine works
    bool IsOpen() const;
    bool HasCards() const;
    bool IsMachineEmpty() const;
    std::vector<std::pair<Vector2, Vector2>> WaysToMachine() const; // of its Snorbels, on the screen
    void SetCloseButtonVisible(bool visible) { _closeButton->SetActive(visible); }

protected:
    void OnCreated() override;

private:
    Ref<CraftingCharacterCollection> _craftingCharacterCollection;
    Ref<SceneObject> _closeButton;
    Ref<Canvas> _craftingPageCanvas;
    CraftingService* _craftingService = nullptr;
};

}
