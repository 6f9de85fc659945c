#pragma once
#include "engine/Scene/Component.h"
#include "server_client/Wire/NakamaKey.h"

namespace QuorNakama {

// Says which server the game speaks to. It is asked on every use.
class NakamaKeyReference : public Component {
    DESCRIBED(NakamaKeyReference, Component)
public:
    virtual std::optional<NakamaKey> GetNakamaKey() = 0;
};

}
