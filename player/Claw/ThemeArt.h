#pragma once
#include "common/Namespaces.h"
#include "common/Values/Lists.h"
#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Graphics/Sprite.h"
#include "engine/Text/Format.h"

// What the tables that dress areas and seasons share. Each lists descriptions by id, and each description its art:
// records with the Id of a part and a Sprite.
namespace Snorb::ThemeArt {

// Ids beyond the list look like its last.
template <class Description>
const Description* Find(const std::vector<Description>& descriptions, int id, std::string_view kind) {
    if (!descriptions.empty() && id >= int(descriptions.size())) return &descriptions.back();
    const Description* found = FindBy(descriptions, &Description::Id, id);
    if (found == nullptr) Log::Error(Format("Cannot find {0} description: {1}", kind, id));
    return found;
}

template <class Art>
auto ByPart(const std::vector<Art>& list) {
    std::map<decltype(Art::Id), Art> map;
    for (const Art& art : list) map.emplace(art.Id, art);
    return map;
}

// Gives each part that has no picture the one named for it: "Back" is the theme's own, "Claw/Cable" one that all share.
// A part that is not listed yet starts from the blank. Throws ContentError for a picture that is not there.
template <class Art>
void AddPictures(std::vector<Art>& list, const std::string& theme, const auto& pictures, Art blank = {}) {
    for (const auto& [part, name] : pictures) {
        blank.Id = part;
        Art* art = FindBy(list, &Art::Id, part);
        if (art == nullptr) art = &list.emplace_back(blank);
        const bool isShared = std::string_view(name).find('/') != std::string_view::npos;
        if (art->Sprite) continue;
        const std::string path = (isShared ? "" : "Themes/" + theme + "/") + name;
        art->Sprite = static_cast<Sprite*>(&Assets::Require(Sprite::StaticType, path));
    }
}

// The name of a part that stands in the list twice; empty if there is none.
template <class Art>
std::string Repeated(const std::vector<Art>& list) {
    std::set<decltype(Art::Id)> parts;
    for (const Art& art : list) {
        if (!parts.insert(art.Id).second) return ToText(art.Id);
    }
    return {};
}

}
