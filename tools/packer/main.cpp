// korvale-pack BUNDLE.zip PARTS FILE…: makes an asset bundle from its skins, pictures and sounds. PARTS is the
// folder with the drawings that the pictures use.
#include "tools/packer/Bundle.h"

#include <cstdio>
#include <exception>

int main(int count, char** arguments) try {
    if (count < 4) {
        std::fputs("korvale-pack BUNDLE PARTS FILE…\n", stderr);
        return 2;
    }
    korvale::packer::Bundle bundle(arguments[2]);
    for (int i = 3; i < count; ++i) bundle.add(arguments[i]);
    bundle.write(arguments[1]);
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
