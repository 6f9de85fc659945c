// Loads every scene, template, table and animator there is with the game's own classes, and names each mistake by file,
// line and place. The build runs it over the content folder:  content-check CONTENT_DIR
#include "engine/Animation/Animator.h"
#include "engine/Animation/AnimatorTable.h"
#include "engine/Assets/Assets.h"
#include "engine/Assets/ContentError.h"
#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Json.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

using namespace Engine;
namespace fs = std::filesystem;

namespace {

std::set<std::string> mistakes; // a broken template is met by all who use it, but named once

void Try(const std::function<void()>& load) {
    try {
        load();
    } catch (const ContentError& error) {
        mistakes.insert(error.what());
    }
}

// An animation event calls an operation on the animator's own object.
void CheckEvents(const std::string& file, const SceneObject& root) {
    for (const Animator* animator : root.GetComponentsInChildren<Animator>(true)) {
        if (animator->Table() == nullptr) {
            mistakes.insert(file + ": " + animator->Owner().Path() + ": the animator has no table");
            continue;
        }
        for (const AnimatorTable::State& state : animator->Table()->states) {
            for (const AnimatorTable::TimedEvent& event : state.events) {
                const std::vector<Component*>& components = animator->Owner().Components();
                const bool found = std::any_of(components.begin(), components.end(), [&](const Component* component) {
                    return component->GetType().FindOperation(event.call) != nullptr;
                });
                if (found) continue;
                mistakes.insert(file + ": " + animator->Owner().Path() + ": its animator calls " + event.call + " in the state " +
                                state.name + ", but no component there has that operation");
            }
        }
    }
}

// A track moves a part of the animator's object, or a field of a component there.
void CheckTracks(const std::string& file, const SceneObject& root) {
    for (const Animator* animator : root.GetComponentsInChildren<Animator>(true)) {
        if (animator->Table() == nullptr) continue;
        for (const AnimatorTable::Target& target : animator->Table()->targets) {
            const SceneObject* part = target.path.empty() ? &animator->Owner() : animator->Owner().FindChild(target.path);
            const std::string& name = target.property;
            bool found = part != nullptr && (name == "position" || name == "offset" || name == "rotation" || name == "scale" || name == "active");
            for (const Component* component : part != nullptr ? part->Components() : std::vector<Component*>()) {
                found |= component->GetType().FindField(name) != nullptr;
            }
            if (!found) mistakes.insert(file + ": " + animator->Owner().Path() + ": its animator moves " + target.path + "." + name + ", which is not there");
        }
    }
}

void CheckTable(const std::string& file, const std::string& path) {
    const Json json = Json::Parse(*Assets::Text(file));
    const Json* named = json.Find("asset");
    const std::string name = named != nullptr ? named->AsText() : path.substr(path.rfind('/') + 1);
    const Type* type = Type::Find(name);
    if (type == nullptr || !type->IsA(DataAsset::StaticType)) {
        if (Assets::IsLoaded(path)) return; // what refers to it knows its class
        throw ContentError(file, 1, "there is no table class called " + name + "; say which it is with \"asset\": \"...\"");
    }
    Assets::Require(*type, path);
}

}

int main(int argc, char** argv) {
    if (argc != 2 || !fs::is_directory(argv[1])) {
        std::cerr << "Usage: content-check CONTENT_DIR\n";
        return 2;
    }
    const fs::path folder = argv[1];
    const auto names = [folder](std::string_view prefix) {
        std::vector<std::string> all;
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
            std::string name = fs::relative(entry.path(), folder).generic_string();
            const bool isSound = name.starts_with("sounds/") || name.starts_with("music/");
            if (isSound && name.ends_with(".json")) name.replace(name.size() - 4, 4, "wav"); // what is made of it
            if (entry.is_regular_file() && name.starts_with(prefix)) all.push_back(std::move(name));
        }
        std::sort(all.begin(), all.end());
        return all;
    };
    const auto read = [folder](std::string_view name) -> std::optional<std::string> {
        std::ifstream file(folder / name, std::ios::binary);
        if (!file) return std::nullopt;
        std::stringstream text;
        text << file.rdbuf();
        return text.str();
    };
    Assets::SetSource({read, names});

    size_t count = 0;
    const auto each = [&](const std::string& prefix, const std::function<void(const std::string& file, const std::string& path)>& check) {
        for (const std::string& file : Assets::Names(prefix)) {
            if (!file.ends_with(".json")) continue;
            const std::string path = file.substr(prefix.size(), file.size() - prefix.size() - 5);
            count++;
            try {
                Try([&] { check(file, path); });
            } catch (const JsonError& error) {
                mistakes.insert(ContentError(file, error.line, error.what()).what());
            }
        }
    };
    each("animators/", [](const std::string& file, const std::string& path) {
        const auto& table = static_cast<const AnimatorTable&>(Assets::Require(AnimatorTable::StaticType, path));
        for (const std::string& mistake : table.Mistakes()) mistakes.insert(file + ": " + mistake);
    });
    each("templates/", [](const std::string& file, const std::string& path) {
        CheckEvents(file, Assets::RequireTemplate(path));
        CheckTracks(file, Assets::RequireTemplate(path));
    });
    each("scenes/", [](const std::string& file, const std::string& path) {
        std::vector<std::unique_ptr<SceneObject>> roots;
        for (SceneObject* root : ObjectLoader::LoadScene(path)) roots.emplace_back(root);
        for (const auto& root : roots) CheckEvents(file, *root);
    });
    each("tables/", CheckTable); // the last, see there

    for (const std::string& mistake : mistakes) std::cerr << "content/" << mistake << "\n";
    if (mistakes.empty()) std::cerr << "content: checked " << count << " files\n";
    AppStaticBase::ResetAll();
    return mistakes.empty() ? 0 : 1;
}
