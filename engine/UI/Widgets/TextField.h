#pragma once
#include "engine/Core/Event.h"
#include "engine/UI/Widgets/Selectable.h"

namespace Engine {

class Text;

// One line that the player can write in while it is the selected object. Enter and a tap elsewhere end the
// edit; the back key ends it and brings the old text back.
class TextField : public Selectable, public ClickHandler {
    DESCRIBED(TextField, Selectable)
public:
    Event<std::string> changed, endEdit;
    Event<> selected, deselected;
    Event<> submitted; // by Enter, after the edit has ended

    const std::string& GetText() const { return _text; }
    // Longer texts are cut. Listeners hear of it as if it had been typed.
    void SetText(std::string text);

    // Begins and ends the edit.
    void Activate();
    void Deactivate();

    void OnPointerClick(PointerEvent& event) override;
    void OnSelected() override;
    void OnDeselected() override;
    void OnKeys() override;

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    void Type(const std::string& letters);
    void Erase(size_t from, size_t to);
    size_t Before(size_t place) const; // the letter's begin, with its accents
    size_t After(size_t place) const;
    void Change(std::string text, size_t caret);
    void Show();
    void PlaceCaret();

    std::string _text;
    int _limit = 0; // of letters; 0 is none
    bool _isPassword = false;
    Ref<Engine::Text> _label;
    Ref<SceneObject> _placeholder, _caret; // the caret stands on the label

    std::string _textBefore;
    size_t _place = 0; // of the caret, in bytes
    int _blink = 0;
    bool _isEditing = false, _isCancelled = false;
    float _labelStart = 0;
};

}
