#include "server_client/Wire/NakamaKey.h"

#include "engine/Core/Describe.h"

namespace QuorNakama {

// The second names are those of the settings.
DESCRIBE(NakamaKey) {
    Field("Scheme", &Self::Scheme, "scheme");
    Field("ServerIp", &Self::ServerIp, "host");
    Field("PortNumber", &Self::PortNumber, "port");
    Field("ServerKey", &Self::ServerKey, "serverKey");
    Field("HttpKey", &Self::HttpKey, "httpKey");
}

}
