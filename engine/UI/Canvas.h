#pragma once
#include "engine/Scene/Component.h"

namespace Engine {

class Camera;
class Graphic;

enum class CanvasKind {
    Overlay, // world places are places on the screen; drawn above everything
    Camera,  // fills a camera's view; local units are units of the screen, counted from its middle
};

// The sheet on which pictures, texts and widgets lie. Its own rectangle follows the screen. Switched off it is neither
// drawn nor touched, but the components on it go on: that is how a dialog is closed. A canvas inside another one may
// have a place of its own in the order.
class Canvas : public Component {
    DESCRIBED(Canvas, Component)
public:
    CanvasKind Kind() const { return _kind; }
    Engine::Camera* WorldCamera() const; // none for an overlay
    Canvas& RootCanvas();
    int SortingOrder() const { return _order; }
    void SetSortingOrder(int order) { _order = order; }
    bool OverridesSorting() const { return _overridesSorting; }
    void SetOverridesSorting(bool overrides) { _overridesSorting = overrides; }
    const std::string& SortingLayer() const { return _sortingLayer; }
    void SetSortingLayer(std::string layer) { _sortingLayer = std::move(layer); }
    // Whether touches find what lies on it.
    bool IsTouchable() const { return _isTouchable; }
    void SetTouchable(bool touchable) { _isTouchable = touchable; }
    float ScaleFactor() const; // units of the screen in one local unit
    float ReferencePixelsPerUnit() const { return 100; }

    // Lays out everything that has changed, on all canvases. Who needs sizes on the next line calls it.
    static void UpdateAll();
    // All active canvases that are drawn, the lowest first.
    static std::vector<Canvas*> InDrawOrder();
    // The visible graphics of this canvas without those of nested ones that sort for themselves, the lowest first.
    std::vector<Graphic*> Graphics() const;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    CanvasKind _kind = CanvasKind::Overlay;
    Ref<Engine::Camera> _camera;
    bool _overridesSorting = false, _isTouchable = true;
    int _order = 0;
    std::string _sortingLayer = "UI";
};

}
