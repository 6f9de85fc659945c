#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Button;
class Text;
}

namespace Common {

// Base of labels that are written anew whenever they come to be seen.
class SetTextOnEnable : public Component {
    DESCRIBED(SetTextOnEnable, Component)
protected:
    virtual std::optional<std::string> GetTextValue() = 0; // none leaves the label as it is
    void OnEnabled() override;

private:
    Ref<Text> _text;
};

class SetStarCountOnEnable : public SetTextOnEnable {
    DESCRIBED(SetStarCountOnEnable, SetTextOnEnable)
protected:
    std::optional<std::string> GetTextValue() override;
};

// The same for one variable of a localised text.
class SetLocalizationVariableOnEnable : public Component {
    DESCRIBED(SetLocalizationVariableOnEnable, Component)
protected:
    virtual std::optional<std::string> GetTextValue() = 0;
    void OnEnabled() override;

private:
    Ref<Text> _locString;
    std::string _variableName, _pattern;
};

// Writes "1.4.0 (512)": the version and, from a content file where there is one, the number of the build.
class VersionNumberUI : public Component {
    DESCRIBED(VersionNumberUI, Component)
protected:
    void OnCreated() override;

private:
    Ref<Text> _versionText;
    std::string _buildNumberAsset;
};

class CopyTextButton : public Component {
    DESCRIBED(CopyTextButton, Component)
public:
    void OnPress_CopyTextToClipboard();

private:
    Ref<Text> _textToCopy;
};

// Gives a button's labels another style while it can't be pressed.
class GrayscaleButtonTextOnDisable : public Component {
    DESCRIBED(GrayscaleButtonTextOnDisable, Component)
protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    Ref<Button> _mainButton; // that of its own object unless another is named
    std::vector<Ref<Text>> _buttonTexts;
    std::string _grayFontMaterial;                 // a style of FontStyles.json
    std::vector<std::string> _cachedFontMaterials; // their own, while they are grey
};

}
