#pragma once
#include "common/Namespaces.h"
#include "engine/UI/Canvas.h"

namespace Engine {
class Animator;
}

namespace Common {

// How a dialog comes and goes for the eye and the ear. It follows the dialog's canvas, whoever switches that:
// opened, it plays the animator's state "Open"; closed, it plays "Close" and keeps the dialog in sight until
// that state calls OnClosed. To the game the dialog is gone at once; touches end at it until it has faded.
class DialogMotion : public Component {
    DESCRIBED(DialogMotion, Component)
public:
    void OnClosed();

protected:
    void OnAnimate() override { Follow(); }
    void OnLateFrame() override { Follow(); }
    void OnDisabled() override { OnClosed(); }

private:
    void Follow();

    Ref<Canvas> _canvas;
    Ref<Animator> _animator;
    std::string _openSound = "popup_open", _closeSound = "popup_close";

    bool _isOpen = false;
    Ref<SceneObject> _afterimage;
};

// Draws a canvas that is switched off, and stops the touches that would have met it.
class Afterimage : public Canvas {
    DESCRIBED(Afterimage, Canvas)
public:
    void Show(Canvas& closed);
    SceneObject* TouchedAt(Vector3 world) const override;
    void Draw(Painter& painter, const Engine::Camera* camera) override;

private:
    Ref<Canvas> _closed;
};

}
