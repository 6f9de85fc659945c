#pragma once
#include "engine/Assets/Asset.h"
#include "engine/Scene/Component.h"

#include <optional>
#include <string_view>

namespace Engine {

// Everything that content brings, found by path and loaded when it is first asked for. It is shared and lives to the end
// of the run.
class Assets {
public:
    // None where there is no such asset; a damaged one is logged and answered with none.
    template <class T>
    static T* Load(std::string_view path) {
        return static_cast<T*>(Load(T::StaticType, path));
    }
    static Asset* Load(const Type& type, std::string_view path);
    // For who wants to change one: assets are shared, so only a copy may be changed.
    template <class T>
    static std::unique_ptr<T> Copy(const T& asset) {
        return std::unique_ptr<T>(static_cast<T*>(CopyOf(asset).release()));
    }

    // A sleeping object tree from content/templates: to be copied with Instantiate, or read as it is.
    static SceneObject* Template(std::string_view path);
    template <class T>
    static T* Template(std::string_view path) {
        SceneObject* object = Template(path);
        return object != nullptr ? object->GetComponentInChildren<T>(true) : nullptr;
    }

    // A content file as it is: "Match3/Levels/Level1.qoconfig".
    static std::optional<std::string> Text(std::string_view name);
    static std::vector<std::string> Names(std::string_view prefix);

    // Each kind of asset says how it is loaded. The loader throws ContentError and answers none for a missing file.
    using Loader = Asset* (*)(const Type& type, const std::string& path);
    struct Kind {
        Kind(const Type& type, Loader loader);
        const Type& type;
        Loader loader;
        Kind* next;
    };

    // Where the files come from: the packed content unless a test or a tool says otherwise.
    struct Source {
        std::function<std::optional<std::string>(std::string_view name)> read;
        std::function<std::vector<std::string>(std::string_view prefix)> names;
    };
    static void SetSource(Source source);
    // For tests, tools and showcases: files by name that stand before those of the source.
    static void AddFile(std::string name, std::string text);

    // The table of that path, whatever its class; none where nobody has asked for it.
    static const DataAsset* LoadedTable(std::string_view path);
    // As Load and Template, but a missing or damaged file throws ContentError.
    static Asset& Require(const Type& type, std::string_view path);
    static SceneObject& RequireTemplate(std::string_view path);

private:
    static Asset* Find(const Type& type, std::string_view path);
    static std::unique_ptr<Asset> CopyOf(const Asset& asset);
};

}
