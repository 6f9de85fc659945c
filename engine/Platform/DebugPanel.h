#pragma once
#include "engine/Platform/DebugOptions.h"
#include "engine/Scene/Component.h"
#include "engine/UI/TemplateList.h"

namespace Engine {

class Button;
class Text;
class TextField;

// A line of the debug panel. It shows the parts that its option needs.
class DebugPanelRow : public Component {
    DESCRIBED(DebugPanelRow, Component)
public:
    void Show(const DebugOption& option);
    void Refresh();

protected:
    void OnCreated() override;

private:
    Ref<Button> _button;
    Ref<Text> _buttonLabel, _label, _value;
    Ref<TextField> _field;
    DebugOption _option;
    std::string _shown;
};

// The testers' panel: the categories of DebugOptions on the left, the options of the chosen one on the right.
class DebugPanel : public Component {
    DESCRIBED(DebugPanel, Component)
public:
    static DebugPanel* Instance();

    void Show();
    void Hide();

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static constexpr int RefreshSteps = 15;

    void Fill();

    Ref<SceneObject> _window, _categoryParent, _optionParent;
    Ref<DebugPanelRow> _rowTemplate;
    TemplateList<DebugPanelRow> _categories, _rows;
    std::string _category;
    int _filledVersion = -1;
};

}
