#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Engine {
class Text;
}

namespace Snorb {

struct AdminRewardData {
    std::string Message;
    int Amount = 0; // coins
    std::string Key;
};

// A gift of coins as a row. It pays only when the server has taken the claim. Template: Examples/AdminRow.
class AdminRewardElement : public Component {
    DESCRIBED(AdminRewardElement, Component)
public:
    void Init(AdminRewardData data);
    void ClaimPressed();

private:
    Routine Claim();

    Ref<Text> _messageText, _amountText;
    Ref<SceneObject> _loadingIndicator;
    AdminRewardData _adminRewardData;
};

}
