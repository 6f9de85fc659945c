#pragma once
#include "common/TutorialKit/TutorialData.h"
#include "engine/UI/Graphic.h"

// What a stage puts over the game. Places are units of the screen, as on the runner's canvas.

namespace Engine {
class Camera;
class Image;
class Text;
}

namespace Common {

// Base of them all: finds its target by name, and is placed on it when its stage is shown or the window changes.
class TutorialUIElement : public Component {
    DESCRIBED(TutorialUIElement, Component)
public:
    enum class Status { NONE, SUCCESS, NO_TARGET, OUT_OF_VIEW, WARNING };

    bool WaitForGraphicAnimation = false;

    static Engine::Camera*
    FindCamera(const std::string& name); // the main one where there is none of that name

    virtual Status SetToTarget() = 0; // and shows it, if it has one
    void Show() { Owner().SetActive(true); }
    void Hide() { Owner().SetActive(false); }

protected:
    void Init(const TutorialElementData& data, const TutorialConfigData& config);
    SceneObject* FindTarget() const; // none, and a line in the log, where there is none
    // Of a rectangle, or of the picture of something in the world.
    Rect OnScreen(const SceneObject& object) const;
    void MoveTo(Vector2 screen);

private:
    std::string _targetName, _cameraName;
};

// A hole in the darkening.
class TutorialHighlight : public TutorialUIElement {
    DESCRIBED(TutorialHighlight, TutorialUIElement)
public:
    void Init(const TutorialHighlightData& data, const TutorialConfigData& config);
    Status SetToTarget() override;
    const TutorialHighlightData& Data() const { return _data; }
    const std::vector<Rect>& Holes() const { return _holes; } // its target's, and with all children theirs
    bool Contains(Vector2 screen) const;

private:
    void AddHoles(const SceneObject& part);

    TutorialHighlightData _data;
    std::vector<Rect> _holes;
};

class TutorialArrow : public TutorialUIElement {
    DESCRIBED(TutorialArrow, TutorialUIElement)
public:
    void Init(const TutorialArrowData& data, const TutorialConfigData& config);
    Status SetToTarget() override;

private:
    TutorialArrowData _data;
    Ref<Image> _image;
};

// Words beside the target or anywhere, with who speaks them. It keeps inside the screen's constraints.
class TutorialPopup : public TutorialUIElement {
    DESCRIBED(TutorialPopup, TutorialUIElement)
public:
    void Init(const TutorialPopupData& data, const TutorialConfigData& config);
    void SetText(const std::string& text);
    Status SetToTarget() override;
    const SceneObject& Panel() const { return *_panel; }

private:
    void SetTextures(const PopupPanelConfig& look);

    Ref<SceneObject> _panel;
    Ref<Image> _panelImage, _bubble, _nameplate, _tail;
    Ref<Text> _text, _nameText;
    TutorialPopupData _data;
    Rect _bounds;
};

// A hand that points, taps or swipes.
class TutorialGesture : public TutorialUIElement {
    DESCRIBED(TutorialGesture, TutorialUIElement)
public:
    void Init(const TutorialGestureData& data, const TutorialConfigData& config);
    Status SetToTarget() override;
    void Play();
    void Stop() { StopAllRoutines(); }

    // What a finger does that follows it: the same place twice for a tap.
    std::pair<Vector2, Vector2> Stroke() const { return _stroke; }

private:
    Routine Move();

    Ref<Image> _image;
    TutorialGestureData _data;
    Vector2 _origin, _destination;
    std::pair<Vector2, Vector2> _stroke;
};

// Darkens the screen but for the highlights, around which it draws a line.
class TutorialDarkBackground : public Graphic {
    DESCRIBED(TutorialDarkBackground, Graphic)
public:
    void Init(bool show, float alpha);
    // Each with how clear it is. Edges that nearly meet become one.
    void SetHoles(std::vector<std::pair<Rect, float>> holes);
    void ToggleActive(bool active) { Owner().SetActive(active); }
    bool GetActiveState() const { return Owner().ActiveSelf(); }
    void Draw(Painter& painter, Color visible) override;

private:
    // Of the screen and of all holes.
    struct Edges {
        std::set<float> x, y;
    };

    float ClearnessAt(Vector2 place) const;
    void Fill(Painter& painter, Rect rect, Color color) const;
    std::vector<Rect> DarkenCells(Painter& painter, Color visible, const Edges& edges) const;
    void RoundCorners(Painter& painter, Color visible, const Edges& edges, std::vector<Rect>& lines) const;

    Color _lineColor;
    float _lineWidth = 7;
    std::vector<std::pair<Rect, float>> _holes;
};

}
