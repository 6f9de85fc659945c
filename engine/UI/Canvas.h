#pragma once
#include "engine/View/Layered.h"

namespace Engine {

class Graphic;

enum class CanvasKind {
    Overlay, // world places are places on the screen; drawn above everything
    Camera,  // fills a camera's view; local units are units of the screen, counted from its middle
};

// The sheet on which pictures, texts and widgets lie. Its own rectangle follows the screen. Switched off it
// is neither drawn nor touched, but the components on it go on: that is how a dialog is closed. A canvas
// inside another one may have a place of its own in the order.
class Canvas : public Layered {
    DESCRIBED(Canvas, Layered)
public:
    Canvas();
    ~Canvas() override;

    CanvasKind Kind() const; // that of the root canvas
    void SetKind(CanvasKind kind) { _kind = kind; }
    Engine::Camera* WorldCamera() const; // none for an overlay
    void SetWorldCamera(Engine::Camera* camera);
    Canvas& RootCanvas();
    // Only asked of a canvas inside another one: whether its own sorting order counts, or its place in the
    // tree.
    bool OverridesSorting() const { return _overridesSorting; }
    void SetOverridesSorting(bool overrides) { _overridesSorting = overrides; }
    // Whether touches find what lies on it. A canvas inside a locked one is locked.
    bool IsTouchable() const;
    void SetTouchable(bool touchable) { _isTouchable = touchable; }
    // Units of the screen in one local unit: a larger factor leaves less room on the canvas.
    float ScaleFactor() const;
    void SetScaleFactor(float factor) { _scaleFactor = factor; }
    // How large pictures are in local units: one of 100 pixels per unit has its own size.
    float ReferencePixelsPerUnit() const { return _referencePixelsPerUnit; }
    void SetReferencePixelsPerUnit(float pixels) { _referencePixelsPerUnit = pixels; }
    // The step in which it was last switched on.
    uint64_t OpenedAt() const { return _openedAt; }
    // The last step in which the player did not see it yet.
    uint64_t UnseenUntil() const { return _unseenUntil; }

    // Lays out everything that has changed, on all open canvases. Who needs sizes on the next line calls it.
    static void UpdateAll();
    // All active canvases that have a place of their own in the order, the lowest first.
    static std::vector<Canvas*> InDrawOrder() { return Among(InOrder()); }
    static std::vector<Canvas*> Among(const List& items);
    // The visible graphics of this canvas without those of nested ones that sort for themselves, the lowest
    // first.
    std::vector<Graphic*> Graphics() const;

    // Who takes a touch at this place of its world; none where it lets touches through. See UnderFinger.
    virtual SceneObject* TouchedAt(Vector3 world) const;

    void Draw(Painter& painter, const Engine::Camera* camera) override;
    // The camera may have moved since the layout.
    void Follow();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    struct Sheet;
    struct Masks;

    Canvas* Outer() const; // none for a root canvas
    bool SortsItself() const;
    const Sheet& Contents() const;
    void AddGraphics(std::vector<Graphic*>& graphics) const;

    CanvasKind _kind = CanvasKind::Overlay;
    Ref<Engine::Camera> _camera;
    bool _overridesSorting = false, _isTouchable = true;
    float _scaleFactor = 1, _referencePixelsPerUnit = 100;
    uint64_t _openedAt = 0, _unseenUntil = 0;
    mutable std::unique_ptr<Sheet> _sheet;
};

}
