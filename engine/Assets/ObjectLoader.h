#pragma once
#include "engine/Assets/ContentError.h"
#include "engine/Core/Json.h"
#include "engine/Scene/SceneObject.h"

#include <set>

namespace Engine {

class DataAsset;
class EventBase;
struct JsonOptions;

// Builds sleeping object trees from scene and template files. First all objects and components are made, then their
// fields are read, so that a field may name any object of its file. Every mistake ends in a ContentError.
//
//   { "name": "Next", "template": "Buttons/Primary", "set": { "Label.text": "@next" },
//     "rect": { "anchor": "bottom", "position": [0, 200], "size": [600, 140] },
//     "components": { "RewardUIEarnedText": { "_text": "Label" } },
//     "on": { "click": "BasePopupDialogController.CloseDialog" },
//     "children": [ ... ] }
//
// An object is named by its path, searched below the object that names it, then from ever further up. "." is the object
// itself; "template:Buttons/Primary" is a template. With "into": "Content" the children go into that part of a template.
//
// The user of a template removes a component with "components": { "BackKeyClick": null }. With
// "replace": { "RewardIcon": "ChestRewardIcon" } a subclass takes over a component's fields and all that refers to it;
// any other class only its place. "set" reaches the template's parts with these, too: "Close.components",
// "Close.replace", "Close.on", "Panel.children".
class ObjectLoader {
public:
    static std::vector<SceneObject*> LoadScene(const std::string& name);
    static SceneObject* LoadTemplate(const std::string& name);
    static SceneObject* ReadTemplate(const std::string& text, const std::string& file);
    // A new table of this type, or of the subclass that its file names.
    static std::unique_ptr<DataAsset> LoadAsset(const Type& type, const std::string& text,
                                                const std::string& file);
    static void ReadAsset(DataAsset& asset, const std::string& text, const std::string& file);

private:
    explicit ObjectLoader(std::string file) : _file(std::move(file)) {}
    ~ObjectLoader();

    struct Node {
        SceneObject* object;
        const Json* json;
    };

    static void FillAsset(DataAsset& asset, const Json& json, const std::string& file);
    SceneObject* Build(const Json& json, SceneObject* parent);
    void BuildParts(SceneObject& object, const Json& settings);
    void BuildComponents(SceneObject& object, const Json& json);
    void ReplaceComponents(SceneObject& object, const Json& json, SceneObject& tree);
    const Type& ComponentType(const SceneObject& object, const std::string& name, int line) const;
    Component*& ComponentOf(SceneObject& object, const std::string& name, int line) const;
    SceneObject& PartOf(SceneObject& object, const std::string& path, int line) const;
    void Fill(const Node& node);
    void FillComponents(SceneObject& object, const Json& json);
    void FillComponent(Component& component, const Json& json);
    void Set(SceneObject& object, const std::string& path, const Json& value);
    bool SetObjectField(SceneObject& object, const std::string& name, const Json& value);
    void SetRect(SceneObject& object, const Json& json);
    void BindEvents(SceneObject& object, const Json& json);
    void Bind(SceneObject& object, EventBase& event, const Json& json);
    void ReadReference(const SceneObject& from, const ValueType& type, void* reference, const Json& json);
    SceneObject* FindObject(const SceneObject& from, std::string_view path) const;
    Component* FindTarget(const SceneObject& from, std::string_view type) const;
    JsonOptions Options(const SceneObject& from);
    [[noreturn]] void Fail(const SceneObject& object, int line, const std::string& message) const;

    std::string _file;
    std::vector<SceneObject*> _roots;
    std::vector<Node> _nodes;
    std::set<const Component*> _made; // by this file, not by a template that it uses
};

}
