#pragma once
#include "engine/Core/Event.h"
#include "engine/UI/Widgets/Selectable.h"

namespace Engine {

class Text;

// Shows one of its options and, when it is tapped, a list of all. The list is a copy of a sleeping child,
// above everything else on the screen; its first toggle is the sample of an option. A tap beside it and the
// back key close it.
class Dropdown : public Selectable, public ClickHandler {
    DESCRIBED(Dropdown, Selectable)
public:
    Event<int> changed;

    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);
    int Value() const { return _value; } // counts from 0; -1 where there are no options
    void SetValue(int value);

    bool IsOpen() const { return _sheet != nullptr; }
    void Open();
    void Close();

    void OnPointerClick(PointerEvent& event) override;
    void OnKeys() override;

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    void Fill(SceneObject& list);
    void PlaceList(SceneObject& list);
    void Show();

    std::vector<std::string> _options;
    int _value = 0;
    Ref<Text> _label;
    Ref<SceneObject> _list;  // the sleeping one
    Ref<SceneObject> _sheet; // the whole screen, with the open list on it
};

}
