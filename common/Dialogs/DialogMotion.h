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
    void Follow();
    bool IsClosing() const { return _afterimage != nullptr; }

protected:
    void OnAnimate() override { Follow(); }
    void OnLateFrame() override { Follow(); }

private:
    Ref<Canvas> _canvas;
    Ref<Animator> _animator;
    std::string _openSound = "popup_open", _closeSound = "popup_close";

    bool _isOpen = false;
    Ref<SceneObject> _afterimage;
};

// Draws a canvas that is switched off, and stops the touches that would have met it. Where the dialog is destroyed
// there is nothing left to draw, but the second tap of a quick finger still ends here. While the screen dissolves, the
// dialog stands in that picture, and nowhere else.
class Afterimage : public Canvas {
    DESCRIBED(Afterimage, Canvas)
public:
    void Show(Canvas& closed);
    SceneObject* TouchedAt(Vector3 world) const override;
    void Draw(Painter& painter, const Engine::Camera* camera) override;

protected:
    void OnFrame() override;

private:
    static constexpr float Longest = 0.25f; // after it was left alone

    Ref<Canvas> _closed;
    bool _isInPicture = false;
    float _aloneSeconds = 0;
};

}
