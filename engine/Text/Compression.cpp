/*
 * Packs texts in zlib's format and unpacks them again, without storing the original length beside
 * the data.
 */
#include "engine/Text/Compression.h"

#include <zlib.h>

namespace Engine {

std::string Compress(std::string_view data) {
    // Room for the worst case; compress then writes the real length back into size, and the text
    // is cut to it.
    uLongf size = compressBound(uLong(data.size()));
    std::string packed(size, '\0');
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(data.data()),
             uLong(data.size()));
    packed.resize(size);
    return packed;
}

std::string Uncompress(std::string_view data) {
    constexpr size_t Most = 16 << 20;
    // The unpacked length is unknown, so the room is guessed and doubled while it is too small:
    // 1000 packed bytes get 8064, then 16128, and so on up to 16 MiB.
    for (size_t room = data.size() * 8 + 64; room <= Most; room *= 2) {
        std::string text(room, '\0');
        uLongf size = uLongf(room);
        const int result = uncompress(reinterpret_cast<Bytef*>(text.data()), &size,
                                      reinterpret_cast<const Bytef*>(data.data()), uLong(data.size()));
        if (result == Z_OK) return text.substr(0, size);
        if (result != Z_BUF_ERROR) break;
    }
    return "";
}

}
