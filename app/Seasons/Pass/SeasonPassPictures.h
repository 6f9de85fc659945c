#pragma once
#include "common/Namespaces.h"
#include "engine/Core/Object.h"

namespace Engine {
class Image;
struct Sprite;
}

namespace Snorb {

class BackgroundRegistryService;
class ResourceService;
class SeasonDescriptionService;
struct SeasonRewardDescription;
class StickerRegistryService;

// How the pass's screens show its rewards and its Snorbels.
class SeasonPassPictures {
public:
    SeasonPassPictures(ResourceService& resources, SeasonDescriptionService& descriptions,
                       StickerRegistryService& stickers, BackgroundRegistryService& backgrounds)
        : _resources(resources), _descriptions(descriptions), _stickers(stickers), _backgrounds(backgrounds) {
    }

    const Sprite* PictureOf(int seasonId, const SeasonRewardDescription& reward) const;
    // Its label; a time for what lasts, and nothing for a chest or something to keep.
    static std::string CaptionOf(const SeasonRewardDescription& reward);
    // The picture is of one, and what lasts wears a mark. Endless lives are drawn so themselves.
    static bool IsMarkedEndless(const SeasonRewardDescription& reward);
    // The first of the season's Snorbels, without that of the premium track.
    void ShowCharacters(int seasonId, const std::vector<Ref<Image>>& images) const;

private:
    ResourceService& _resources;
    SeasonDescriptionService& _descriptions;
    StickerRegistryService& _stickers;
    BackgroundRegistryService& _backgrounds;
};

}
