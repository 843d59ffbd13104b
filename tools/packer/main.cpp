// korvale-pack fast|small BUNDLE.zip PARTS FILE…: packs skins, images and sounds into an asset bundle. PARTS is the
// folder with the drawings that the images use.
#include "tools/packer/Bundle.h"

#include <cstdio>
#include <exception>
#include <string_view>

int main(int count, char** arguments) try {
    if (count < 5) {
        std::fputs("korvale-pack fast|small BUNDLE PARTS FILE…\n", stderr);
        return 2;
    }
    korvale::packer::Bundle bundle(arguments[3]);
    for (int i = 4; i < count; ++i) bundle.add(arguments[i]);
    using enum korvale::pictures::Canvas::Packing;
    bundle.write(arguments[2], std::string_view(arguments[1]) == "small" ? Small : Fast);
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
