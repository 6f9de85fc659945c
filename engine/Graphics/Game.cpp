// What the running app draws with: its packed pictures and fonts.
#include "engine/Assets/Assets.h"
#include "engine/Content/Pack.h"
#include "engine/Content/Pictures.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Json.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Fonts.h"
#include "engine/Graphics/Sprites.h"
#include "engine/Scene/World.h"

namespace Engine {

namespace {

AppStatic<std::unique_ptr<Sprites>> sprites;
AppStatic<std::unique_ptr<Fonts>> fonts;

// A picture is shared with the texts that show it inline, so the asset is a copy that points at the same
// page.
Asset* LoadSprite(const Type&, const std::string& path) {
    const Sprite* sprite = Sprites::Game().Find(path);
    return sprite != nullptr ? new Sprite(*sprite) : nullptr;
}

const Assets::Kind kind(Sprite::StaticType, LoadSprite);

}

Sprites& Sprites::Game() {
    if (*sprites == nullptr) {
        *sprites = std::make_unique<Sprites>();
        World::AddWork(World::Phase::Quit, [] { sprites->reset(); }); // while its readers still have the pack
        (*sprites)->Add(Pictures(Pack::Game()), Pack::Game());
    }
    return **sprites;
}

Fonts& Fonts::Game() {
    if (*fonts == nullptr) {
        const Reader reader = [](const std::string& file) {
            return file.starts_with('/') ? Folder("")(file) : Assets::Text("fonts/" + file);
        };
        try {
            const std::optional<std::string> table = Assets::Text("fonts/FontStyles.json");
            if (!table) throw JsonError("it is missing", 0);
            *fonts = std::make_unique<Fonts>(Json::Parse(*table), reader);
        } catch (const JsonError& error) {
            // Without letters the game can still be played, and texts keep some size.
            Log::Error(std::string("fonts/FontStyles.json: ") + error.what());
            static constexpr const char* Plain =
                R"({"faces": {"Text": {"file": "none"}}, "styles": {"Body": {"face": "Text", "size": 40}}})";
            *fonts = std::make_unique<Fonts>(Json::Parse(Plain), reader);
        }
    }
    return **fonts;
}

DESCRIBE(Sprite) {}

}
