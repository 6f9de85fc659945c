#pragma once
#include "engine/Core/Object.h"

#include <string>

namespace Engine {

// Something that content brings and many share: a table, a picture, an animator's states. Assets owns it; it is found by
// its path and never changed by those who use it.
class Asset : public Object {
    DESCRIBED(Asset, Object)
public:
    const std::string& Path() const { return _path; }

private:
    friend class Assets;
    std::string _path;
};

// A table or settings record of the game, read from content/tables. Subclasses describe their fields. A file whose name
// is not that of its class says which it is:  { "asset": "AreaDataContainer", ... }
class DataAsset : public Asset {
    DESCRIBED(DataAsset, Asset)
protected:
    friend class ObjectLoader;
    virtual void OnMade() {}   // before the file's values are read
    virtual void OnLoaded() {} // after them
};

}
