#include "engine/Sound/AudioClip.h"

#include "engine/Assets/Assets.h"
#include "engine/Content/Pack.h"
#include "engine/Core/AppStatic.h"
#include "engine/Core/Describe.h"
#include "engine/Core/Log.h"
#include "engine/Scene/World.h"
#include "engine/Sound/MappedFile.h"

#include <fstream>

namespace Engine {

namespace {

constexpr size_t FrameSize = 2 * sizeof(int16_t), HeadSize = 128;
constexpr double LongestKept = 0.6; // seconds

AppStatic<std::vector<std::weak_ptr<const MappedFile>>> tunes;
AppStatic<bool> isRegistered; // with the world's steps

uint32_t Number(std::string_view bytes, size_t at, size_t size) {
    uint32_t number = 0;
    std::memcpy(&number, bytes.data() + at, size);
    return number;
}

void ReleaseWhatWasHeard() {
    constexpr int Every = 300; // steps
    if (World::StepNumber() % Every != 0) return;
    std::erase_if(*tunes, [](const auto& tune) { return tune.expired(); });
    for (const auto& tune : *tunes) {
        if (const auto file = tune.lock()) file->Release();
    }
}

// Of a tune's twenty megabytes only the seconds that are being played stay in memory. None for a file that is
// not as long as its head says: the pack then reads it, and reports the damage.
std::shared_ptr<const MappedFile> MapTune(const std::string& name) {
    if (!name.starts_with("music/")) return nullptr;
    const auto file = std::make_shared<const MappedFile>(Pack::Game().Folder() + "/" + name);
    const std::string_view bytes = file->Bytes();
    if (bytes.size() < HeadSize || size_t(Number(bytes, 4, 4)) + 8 != bytes.size()) return nullptr;
    tunes->push_back(file);
    if (!std::exchange(*isRegistered, true)) World::AddWork(World::Phase::End, ReleaseWhatWasHeard);
    return file;
}

Asset* LoadClip(const Type&, const std::string& path) {
    return Assets::Names(path + ".wav").empty() ? nullptr : new AudioClip();
}

const Assets::Kind clips(AudioClip::StaticType, LoadClip);

}

// Where the samples begin, and the bytes that the file's head announces of them. The packer renders all sounds alike,
// so nothing is ever converted.
std::pair<size_t, size_t> AudioClip::FindSamples(std::string_view bytes) const {
    bool fits = false;
    for (size_t at = 12; bytes.starts_with("RIFF") && at + 8 <= bytes.size();) {
        const std::string_view name = bytes.substr(at, 4);
        const size_t size = Number(bytes, at + 4, 4);
        at += 8;
        if (name == "fmt " && at + 16 <= bytes.size()) {
            fits = Number(bytes, at, 2) == 1 && Number(bytes, at + 2, 2) == 2 &&
                   Number(bytes, at + 4, 4) == Rate && Number(bytes, at + 14, 2) == 16;
        }
        if (name == "data" && fits) return {at, size};
        at += size + size % 2;
    }
    Log::Error(Path() + ".wav: expected a sound of 16 bits, 2 channels and " + std::to_string(Rate) +
               " samples a second");
    return {};
}

double AudioClip::Length() const {
    if (_length >= 0) return _length;
    // A tune has twenty megabytes, of which the first few bytes tell the length.
    std::string head(HeadSize, 0);
    std::ifstream packed(Pack::Game().Folder() + "/" + Path() + ".wav", std::ios::binary);
    if (packed.read(head.data(), HeadSize)) {
        _length = double(FindSamples(head).second / FrameSize) / Rate;
    } else {
        GetSamples();
    }
    return _length;
}

AudioClip::Samples AudioClip::GetSamples() const {
    if (Samples known = _samples.lock()) return known;
    struct File {
        std::shared_ptr<const MappedFile> mapped;
        std::string read;
        std::span<const int16_t> samples;
    };
    const auto file = std::make_shared<File>(MapTune(Path() + ".wav"));
    if (file->mapped == nullptr) file->read = Assets::Text(Path() + ".wav").value_or("");
    const std::string_view bytes = file->mapped != nullptr ? file->mapped->Bytes() : file->read;
    const auto [at, size] = FindSamples(bytes);
    const size_t frames = std::min(size, bytes.size() - at) / FrameSize;
    file->samples = {reinterpret_cast<const int16_t*>(bytes.data() + at), 2 * frames};
    const Samples samples(file, &file->samples);
    _length = double(frames) / Rate;
    _samples = samples;
    if (_length <= LongestKept) _kept = samples;
    return samples;
}

DESCRIBE(AudioClip) {}

}
