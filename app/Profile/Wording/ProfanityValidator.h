#pragma once
#include "common/Singletons/SceneSingleton.h"

namespace Snorb {

class BlockedWordsData;

// The plain filter for names, which answers at once and takes a text as it is written.
class ProfanityValidator : public SceneSingleton<ProfanityValidator> {
    DESCRIBED(ProfanityValidator, SceneSingleton<ProfanityValidator>)
public:
    bool HasProfanity(std::string_view stringToCheck) const;

private:
    Ref<BlockedWordsData> _blockedWordsData;
};

}
