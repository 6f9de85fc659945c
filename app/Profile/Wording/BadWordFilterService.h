#pragma once
#include "common/Namespaces.h"
#include "engine/Container/Container.h"

namespace Snorb {

class BadWordManager;

class IProfanityFilterService {
public:
    using Callback = std::function<void(const std::string& text, bool containsBadWord)>;

    virtual ~IProfanityFilterService() = default;
    // The answer comes later, with the text that it is for.
    virtual void ContainsBadWord(std::string text, Callback callback) = 0;
};

// The filter that a new name must pass. It hands each of the manager's answers to those who asked for it.
class BadWordFilterService : public IProfanityFilterService, public Initializable, public Disposable {
public:
    static constexpr const char* BAD_WORD_MANAGER_RESOURCES_PATH = "Profile/SnorbBadWordManager";

    void Initialize() override;
    void Dispose() override;
    void ContainsBadWord(std::string text, Callback callback) override;

private:
    void OnContainsCompleted(const std::string& text, bool containsBadWord);

    Ref<BadWordManager> _badWordManager;
    std::vector<std::pair<std::string, Callback>> _callbacks;
};

}
