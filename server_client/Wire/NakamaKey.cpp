#include "server_client/Wire/NakamaKey.h"

#include "engine/Core/Describe.h"

namespace QuorNakama {

// The second names are those of the settings.
DESCRIBE(NakamaKey) {
    Field<&Self::Scheme>().alias = "scheme";
    Field<&Self::ServerIp>().alias = "host";
    Field<&Self::PortNumber>().alias = "port";
    Field<&Self::ServerKey>().alias = "serverKey";
    Field<&Self::HttpKey>().alias = "httpKey";
}

}
