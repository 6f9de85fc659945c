/*
 * Gives each attempt its own random id as it is constructed.
 */
#include "common/Analytics/LevelsAttemptAnalyticPayload.h"

#include "engine/Text/Digest.h"

namespace Common {

// 128 random bits, written with letters and digits only.
LevelsAttemptAnalyticPayload::LevelsAttemptAnalyticPayload() {
    std::string digits = NewGuid(), bytes;
    std::erase(digits, '-');
    for (size_t i = 0; i < digits.size(); i += 2) bytes += char(std::stoi(digits.substr(i, 2), nullptr, 16));
    // The 16 bytes give 24 characters ending in two '=', so at most 22 remain.
    AttemptId = ToBase64(bytes);
    std::erase_if(AttemptId, [](char c) { return c == '=' || c == '+' || c == '/'; });
}

}
