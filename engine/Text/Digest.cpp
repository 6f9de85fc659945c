/*
 * Writes bytes as digests, signatures, Base64 and ids, with OpenSSL doing the cryptography. Hmac
 * returns raw bytes, and its two callers choose how to write them, as Base64 or as hexadecimal
 * digits. If the library refuses a digest, a signature or random bytes, an exception is thrown;
 * malformed Base64 gives an empty optional instead.
 */
#include "engine/Text/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace Engine {

static const unsigned char* Bytes(std::string_view data) {
    return reinterpret_cast<const unsigned char*>(data.data());
}

static std::string Hex(std::string_view data, const char* digits) {
    std::string text;
    // The byte must be unsigned, since a negative char would give an index before the start of the
    // digits. 0xAF picks digits 10 and 15.
    for (unsigned char byte : data) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string Md5(std::string_view data) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (EVP_Digest(data.data(), data.size(), digest, &size, EVP_md5(), nullptr) != 1) {
        throw std::runtime_error("This machine's cryptography library refuses MD5.");
    }
    return Hex({reinterpret_cast<char*>(digest), size}, "0123456789ABCDEF");
}

static std::string Hmac(const EVP_MD* method, std::string_view key, std::string_view data) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    // An empty key still needs an address.
    const void* const keyData = key.empty() ? "" : key.data();
    if (!HMAC(method, keyData, static_cast<int>(key.size()), Bytes(data), data.size(), digest, &size)) {
        throw std::runtime_error("This machine's cryptography library refuses to sign.");
    }
    return {reinterpret_cast<char*>(digest), size};
}

std::string HmacSha1Base64(std::string_view key, std::string_view data) {
    return ToBase64(Hmac(EVP_sha1(), key, data));
}

std::string HmacSha256(std::string_view key, std::string_view data) {
    return Hex(Hmac(EVP_sha256(), key, data), "0123456789abcdef");
}

std::string ToBase64(std::string_view data) {
    // Four letters for each begun group of three bytes, and one more for the null that
    // EVP_EncodeBlock appends: 4 bytes need 9, of which the resize below keeps 8.
    std::string text((data.size() + 2) / 3 * 4 + 1, '\0');
    const int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), Bytes(data),
                                     static_cast<int>(data.size()));
    text.resize(size);
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.empty()) return "";
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    if (text.size() % 4 != 0 || text.substr(0, text.size() - padding).find_first_not_of(letters) != text.npos)
        return {};
    std::string data(text.size() / 4 * 3, '\0');
    EVP_DecodeBlock(reinterpret_cast<unsigned char*>(data.data()), Bytes(text),
                    static_cast<int>(text.size()));
    // EVP_DecodeBlock counts each "=" as a zero byte, so these are cut off: "QQ==" decodes to 3
    // bytes, of which 1 stays.
    data.resize(data.size() - padding);
    return data;
}

std::string NewGuid() {
    unsigned char bytes[16];
    if (RAND_bytes(bytes, sizeof bytes) != 1)
        throw std::runtime_error("This machine has no random numbers to give.");
    // These bits mark a random id, version 4: in the text, the third group starts with 4 and the
    // fourth with 8, 9, a or b.
    bytes[6] = (bytes[6] & 0x0f) | 0x40;
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text = Hex({reinterpret_cast<char*>(bytes), sizeof bytes}, "0123456789abcdef");
    // The positions are those in the finished text, so the dashes must go in from left to right.
    for (int dash : {8, 13, 18, 23}) text.insert(dash, "-");
    return text;
}

// Takes digits of either case and does not look at the version, so ids that NewGuid would not make
// pass too.
bool IsGuid(std::string_view text) {
    if (text.size() != 36) return false;
    for (std::size_t i = 0; i < text.size(); i++) {
        const bool dash = i == 8 || i == 13 || i == 18 || i == 23;
        if (dash ? text[i] != '-' : !std::isxdigit(static_cast<unsigned char>(text[i]))) return false;
    }
    return true;
}

}
