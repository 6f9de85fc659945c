#include "engine/Sound/AudioClip.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"

namespace Engine {

namespace {

constexpr size_t FrameSize = 2 * sizeof(int16_t);
constexpr double LongestKept = 60; // seconds

Asset* LoadClip(const Type&, const std::string& path) {
    return Assets::Names(path + ".wav").empty() ? nullptr : new AudioClip();
}

const Assets::Kind clips(AudioClip::StaticType, LoadClip);

uint32_t Number(std::string_view bytes, size_t at, size_t size) {
    uint32_t number = 0;
    std::memcpy(&number, bytes.data() + at, size);
    return number;
}

}

// The file's part that holds the samples. The packer renders all sounds alike, so nothing is ever converted.
std::string_view AudioClip::FindSamples(const std::string& file) const {
    const std::string_view bytes = file;
    bool fits = false;
    for (size_t at = 12; bytes.starts_with("RIFF") && at + 8 <= bytes.size();) {
        const std::string_view name = bytes.substr(at, 4);
        const size_t size = Number(bytes, at + 4, 4);
        at += 8;
        if (name == "fmt " && at + 16 <= bytes.size()) {
            fits = Number(bytes, at, 2) == 1 && Number(bytes, at + 2, 2) == 2 &&
                   Number(bytes, at + 4, 4) == Rate && Number(bytes, at + 14, 2) == 16;
        }
        if (name == "data" && fits) return bytes.substr(at, size / FrameSize * FrameSize);
        at += size + size % 2;
    }
    Log::Error(Path() + ".wav: expected a sound of 16 bits, 2 channels and " + std::to_string(Rate) +
               " samples a second");
    return {};
}

double AudioClip::Length() const {
    if (_length < 0) {
        const std::optional<std::string> file = Assets::Text(Path() + ".wav");
        _length = file ? double(FindSamples(*file).size() / FrameSize) / Rate : 0;
    }
    return _length;
}

AudioClip::Samples AudioClip::GetSamples() const {
    if (Samples known = _samples.lock()) return known;
    const std::string file = Assets::Text(Path() + ".wav").value_or("");
    const std::string_view bytes = FindSamples(file);
    const auto samples = std::make_shared<std::vector<int16_t>>(bytes.size() / sizeof(int16_t));
    if (!samples->empty()) std::memcpy(samples->data(), bytes.data(), samples->size() * sizeof(int16_t));
    _length = double(samples->size() / 2) / Rate;
    _samples = samples;
    if (_length <= LongestKept) _kept = samples;
    return samples;
}

DESCRIBE(AudioClip) {}

}
