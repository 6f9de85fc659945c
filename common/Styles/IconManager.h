#pragma once
#include "common/Singletons/SceneSingleton.h"
#include "engine/Assets/Asset.h"

namespace Engine {
class Image;
struct Sprite;
}

namespace Common {

struct IconInfo {
    RECORD(IconInfo)
    Ref<Sprite> Icon;
    std::string Key;
};

// Pictures by the keys that rewards and collections call them by. A feature with many has a library of its
// own below the first.
class IconLibrary : public DataAsset {
    DESCRIBED(IconLibrary, DataAsset)
public:
    std::vector<IconInfo> Icons;
    std::vector<Ref<IconLibrary>> ChildLibraries;

    // Its own before those of its children. None, and an error in the log, for an unknown key.
    const Sprite* GetIcon(std::string_view key) const;

private:
    const Sprite* Search(std::string_view key) const;
};

// Holds the game's icon library. It stands in the first scene.
class IconManager : public SceneSingleton<IconManager> {
    DESCRIBED(IconManager, SceneSingleton<IconManager>)
public:
    const Sprite* GetIcon(std::string_view key) const { return _iconLibrary->GetIcon(key); }
    // The image stays as it is where there is no manager or no such icon.
    static void TrySetIcon(Image* image, std::string_view key);

private:
    Ref<IconLibrary> _iconLibrary;
};

}
