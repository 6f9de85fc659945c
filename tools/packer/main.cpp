/*
 * Runs the packer from the command line: two arguments pack a content directory into an output
 * directory, and --sheet with three more draws a contact sheet.
 */
#include "tools/packer/ContactSheet.h"
#include "tools/packer/Packer.h"

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    try {
        if (arguments.size() == 2) return Packing::Packer(arguments[0], arguments[1]).Run() ? 0 : 1;
        if (arguments.size() == 4 && arguments[0] == "--sheet") {
            return Packing::DrawContactSheet(arguments[1], arguments[2], arguments[3]) ? 0 : 1;
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "packer: %s\n", error.what());
        return 1;
    }
    // Arguments that fit neither form end with 2, while work that fails or throws ends with 1.
    std::fprintf(stderr,
                 "packer CONTENT_DIR OUT_DIR             packs what has changed\n"
                 "packer --sheet OUT_DIR PREFIX FILE.png  shows the packed pictures whose names begin so\n");
    return 2;
}
