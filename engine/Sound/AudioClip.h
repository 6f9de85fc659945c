#pragma once
#include "engine/Assets/Asset.h"

#include <memory>
#include <span>

namespace Engine {

// One sound effect or piece of music of the packed content, found as "sounds/coin_collect" or "music/menu".
// Assets owns it; its file is read when the length or the sound is first wanted.
class AudioClip : public Asset {
    DESCRIBED(AudioClip, Asset)
public:
    static constexpr int Rate = 44100; // samples a second, of left and right in turn

    // In seconds; known without any sound output, too.
    double Length() const;

    using Samples = std::shared_ptr<const std::span<const int16_t>>;
    // Kept from the first call on, since what was heard once is heard again; a long one only while it plays. Empty
    // for a damaged file.
    Samples GetSamples() const;

private:
    std::pair<size_t, size_t> FindSamples(std::string_view bytes) const;

    mutable double _length = -1;
    mutable Samples::weak_type _samples;
    mutable Samples _kept;
};

}
