#pragma once
#include "common/Singletons/InstanceSlot.h"
#include "engine/Assets/Asset.h"

namespace Engine {
class Text;
}

namespace Common {

// A look of text that data may ask for by its id.
struct FontDescription {
    RECORD(FontDescription)
    std::string id;
    std::string Font;                      // a style of FontStyles.json
    std::optional<Engine::Color> Material; // the colour of its outline; none leaves the label's
    Engine::Color Color;
};

class FontDescriptions : public DataAsset {
    DESCRIBED(FontDescriptions, DataAsset)
public:
    std::vector<FontDescription> Descriptions;

    // None for an empty key; none and an error for an unknown one.
    const FontDescription* GetFont(std::string_view key) const;
};

// Holds the game's font descriptions. It stands in the first scene.
class FontsManager : public Component {
    DESCRIBED(FontsManager, Component)
public:
    static FontsManager* Instance() { return _instance.Get(); }

    const FontDescription* GetFont(std::string_view key) const;

protected:
    void OnCreated() override;

private:
    static inline InstanceSlot<FontsManager> _instance;
    std::string _fontDescriptionsName = "FontDescriptions";
    Ref<FontDescriptions> _fontDescriptions;
};

// Gives the label on its object the look of a key.
class QuorText : public Component {
    DESCRIBED(QuorText, Component)
public:
    Engine::Text* GetText() const;
    void SetFont(std::string_view fontKey); // an unknown key changes nothing

protected:
    void OnStarted() override { SetFont(_fontKey); }

private:
    std::string _fontKey;
};

}
