#pragma once
#include "common/Namespaces.h"
#include "engine/Scene/Component.h"

namespace Common {

struct AnalyticTypeNameInfo {
    RECORD(AnalyticTypeNameInfo)
    std::string Type, Name;
};

// For a game whose analysis knows things and scenes by other names than its code does.
class AnalyticsContextResolverBase : public Component {
    DESCRIBED(AnalyticsContextResolverBase, Component)
public:
    virtual bool ExcludesType(std::string_view type) const;
    virtual std::string GetAnalyticNameFromType(std::string_view type) const;
    virtual std::string GetSceneAnalyticName() const = 0;

protected:
    std::vector<std::string> _excludedTypes;
    std::vector<AnalyticTypeNameInfo> _analyticTypeNameCodex;
};

}
