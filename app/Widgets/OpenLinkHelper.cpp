#include "common/Namespaces.h"
#include "engine/App/Links.h"
#include "engine/Core/Describe.h"
#include "engine/Scene/Component.h"

namespace Snorb {

// For buttons that content binds to a page on the web.
class OpenLinkHelper : public Component {
    DESCRIBED(OpenLinkHelper, Component)
public:
    void OpenLink(const std::string& url) { Links::Open(url); }
};

DESCRIBE(OpenLinkHelper) {
    Operation<&Self::OpenLink>();
}

}
