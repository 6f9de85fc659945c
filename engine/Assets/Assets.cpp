/*
 * Looks content up by path in one shared state and loads it on the first request. An asset goes
 * from the map of loaded ones to the loader of its kind, which may ask for other assets in turn;
 * templates have a map of their own and are read by ObjectLoader. Texts come from the added files,
 * then from the source or the pack. Mistakes travel as ContentError until Load or Template logs
 * them and answers null.
 */
#include "engine/Assets/Assets.h"

#include "engine/Assets/ContentError.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Content/Pack.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/Copier.h"

namespace Engine {

namespace {

constinit Assets::Kind* kinds = nullptr;

struct State {
    // The templates are held by plain pointers. This body runs before the members are destroyed,
    // so the assets still exist while the templates go.
    ~State() {
        for (auto& [path, object] : templates) delete object;
    }
    // The class asked for is part of the key: one path asked for as two classes is loaded twice
    // and gives two objects.
    std::map<std::pair<const Type*, std::string>, std::unique_ptr<Asset>, std::less<>> assets;
    std::map<std::string, SceneObject*, std::less<>> templates;
    std::set<std::string> loading; // what is being read, to find what contains itself
    std::map<std::string, std::string, std::less<>> files;
    Assets::Source source;
};

AppStatic<std::unique_ptr<State>> state{[] { return std::make_unique<State>(); }};

Asset* LoadTable(const Type& type, const std::string& path) {
    const std::string file = "tables/" + path + ".json";
    const std::optional<std::string> text = Assets::Text(file);
    if (!text) return nullptr;
    return ObjectLoader::LoadAsset(type, *text, file).release();
}

const Assets::Kind tables(DataAsset::StaticType, LoadTable);

// While it lives the file counts as being read.
class Reading {
public:
    // If the name is already in the set, the constructor throws and the destructor doesn't run, so
    // the entry of the outer reading stays until that one ends.
    Reading(State& state, const std::string& file, const char* circle) : _state(state), _file(file) {
        if (!state.loading.insert(file).second) throw ContentError(file, 0, circle);
    }
    ~Reading() { _state.loading.erase(_file); }

private:
    State& _state;
    // A copy, because callers pass a temporary string that is gone before the destructor needs it.
    const std::string _file;
};

}

Assets::Kind::Kind(const Type& type, Loader loader) : type(type), loader(loader), next(kinds) {
    kinds = this;
}

void Assets::SetSource(Source source) {
    (*state)->source = std::move(source);
}
void Assets::AddFile(std::string name, std::string text) {
    (*state)->files[std::move(name)] = std::move(text);
}

std::optional<std::string> Assets::Text(std::string_view name) {
    State& s = **state;
    const auto file = s.files.find(name);
    if (file != s.files.end()) return file->second;
    // A source with a read function has the last word: when it answers none, the pack isn't asked.
    if (s.source.read) return s.source.read(name);
    return Pack::Game().Exists(name) ? Pack::Game().Read(name) : std::nullopt;
}

std::vector<std::string> Assets::Names(std::string_view prefix) {
    State& s = **state;
    std::vector<std::string> names = s.source.names ? s.source.names(prefix) : Pack::Game().Names(prefix);
    for (const auto& [name, text] : s.files) {
        if (name.starts_with(prefix)) names.push_back(name);
    }
    // An added file may bear the name of one in the source, and unique drops equal names only when
    // they stand side by side.
    std::sort(names.begin(), names.end());
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

Asset* Assets::Find(const Type& type, std::string_view path) {
    State& s = **state;
    std::pair key(&type, std::string(path));
    const auto found = s.assets.find(key);
    if (found != s.assets.end()) return found->second.get();
    // Takes the most recently registered kind whose type is the wanted one or a base of it.
    const Kind* kind = kinds;
    while (kind != nullptr && !type.IsA(kind->type)) kind = kind->next;
    if (kind == nullptr) throw ContentError(key.second, 0, "nothing loads a " + type.Name());
    const Reading reading(s, type.Name() + " " + key.second, "what it refers to refers to it again");
    std::unique_ptr<Asset> asset(kind->loader(type, key.second));
    // A missing asset isn't remembered, so the next request runs the loader again and finds a file
    // added meanwhile.
    if (asset == nullptr) return nullptr;
    asset->_path = key.second;
    return s.assets.emplace(std::move(key), std::move(asset)).first->second.get();
}

Asset& Assets::Require(const Type& type, std::string_view path) {
    Asset* asset = Find(type, path);
    if (asset == nullptr) throw ContentError(std::string(path), 0, "there is no such " + type.Name());
    return *asset;
}

const DataAsset* Assets::LoadedTable(std::string_view path) {
    // The class half of the key is unknown here, so this walks the whole map instead of looking
    // the path up; nothing is loaded.
    for (const auto& [key, asset] : (*state)->assets) {
        if (key.second == path && IsA<DataAsset>(*asset)) return static_cast<const DataAsset*>(asset.get());
    }
    return nullptr;
}

Asset* Assets::Load(const Type& type, std::string_view path) {
    try {
        return Find(type, path); // missing is an answer: whoever needs the asset complains
    } catch (const ContentError& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

std::unique_ptr<Asset> Assets::CopyOf(const Asset& asset) {
    std::unique_ptr<Asset> copy(static_cast<Asset*>(Copier().CopyAlone(asset)));
    // The copy bears the original's path but doesn't enter the map: it belongs to the caller, and
    // Load still answers the original.
    if (copy != nullptr) copy->_path = asset._path;
    return copy;
}

SceneObject& Assets::RequireTemplate(std::string_view path) {
    State& s = **state;
    const auto found = s.templates.find(path);
    if (found != s.templates.end()) return *found->second;
    const std::string name(path);
    const Reading reading(s, "templates/" + name + ".json", "the template contains itself");
    SceneObject* object = ObjectLoader::LoadTemplate(name);
    // Entered only after it was read in full, so a template that failed is tried anew at the next
    // request.
    s.templates.emplace(name, object);
    return *object;
}

SceneObject* Assets::Template(std::string_view path) {
    try {
        return &RequireTemplate(path);
    } catch (const ContentError& error) {
        Log::Error(error.what());
        return nullptr;
    }
}

DESCRIBE(Asset) {}
DESCRIBE(DataAsset) {}

}
