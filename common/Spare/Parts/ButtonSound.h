#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

// Gives the button on the same object another sound than the usual click.
class ButtonSound : public Component {
    DESCRIBED(ButtonSound, Component)
public:
    enum class SFXType { NONE, CUSTOM, CLICK, BACK, TOGGLE };

    static constexpr const char* CLICK_SFX = "button_click";
    static constexpr const char* BACK_SFX = "button_click_back";
    static constexpr const char* TOGGLE_SFX = "button_toggle_select";

protected:
    void OnCreated() override;

private:
    std::string Id() const;

    std::string soundId; // the custom one
    SFXType _buttonSFX = SFXType::CUSTOM;
};

}
