/*
 * Writes a config as text by its runtime type, so a subclass's described fields are included.
 */
#include "common/Json/ConfigFile.h"

#include "engine/Core/Describe.h"
#include "engine/Store/UserFiles.h"

namespace Common {

bool ConfigFile::SaveToFile(const std::string& destination) const {
    return UserFiles::WriteText(destination, WriteRecord(GetType(), this).ToText(true));
}

DESCRIBE(ConfigFile) {}

}
