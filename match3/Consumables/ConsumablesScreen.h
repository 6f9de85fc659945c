#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/UI/TouchArea.h"

namespace Engine {
class Button;
class Camera;
class Image;
class Text;
}

namespace Match3 {

class Consumable;

// What lies round the board while the player aims a consumable: it says what that does, and darkens everything
// but the board. The input shows it, the consumable hides it. A level may do without.
class ConsumablesScreen : public Component {
    DESCRIBED(ConsumablesScreen, Component)
public:
    static ConsumablesScreen* Instance() { return _instance.Get(); }

    void Show(Consumable& consumable);
    void Hide();
    void HideButKeepDepth(); // the cameras stay below the board

protected:
    void OnCreated() override;

private:
    void ShowForTutorial(const std::string& awaitedButton);

    static inline InstanceSlot<ConsumablesScreen> _instance;
    Ref<SceneObject> _parent, _topPanelObject, _tutorialTopPanel;
    Ref<Text> _nameText, _descriptionText;
    Ref<Image> _image;
    Ref<Button> _consumableButton; // for what needs no aim
    std::vector<Ref<Camera>> _camerasToPushBack;
    float _cameraDepthBelowTiles = -1;
    std::vector<float> _cameraDepths;
};

// Stops touches everywhere but on the board.
class AimingCover : public TouchArea {
    DESCRIBED(AimingCover, TouchArea)
public:
    bool Contains(Vector3 world) const override;
};

}
