/*
 * Loads a settings table by type and name, and falls back to a new default one where the type
 * allows it. Nothing here remembers a default by name, so two requests for the same missing table
 * make two objects.
 */
#include "common/Singletons/DataAssetExtensions.h"

#include "engine/Assets/ObjectLoader.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Log.h"

namespace Common {

namespace {

AppStatic<std::vector<std::shared_ptr<DataAsset>>> defaults;

}

DataAsset* DataAssetExtensions::LoadResource(const Type& type, std::string_view name) {
    const std::string path(name.empty() ? std::string_view(type.Name()) : name);
    if (Asset* found = Assets::Load(type, path)) return static_cast<DataAsset*>(found);
    if (!type.MadeOnDemand()) return nullptr;
    Log::Warning("Using a default " + path + ", according to InstantiateDefault attribute");
    return &MakeDefault(type);
}

DataAsset& DataAssetExtensions::MakeDefault(const Type& type) {
    std::shared_ptr<DataAsset> asset(static_cast<DataAsset*>(type.Create()));
    ObjectLoader::ReadAsset(*asset, "{}", type.Name()); // runs its hooks
    // This list shares ownership of the asset, which keeps the returned reference valid after the
    // local pointer goes.
    defaults->push_back(asset);
    return *asset;
}

}
