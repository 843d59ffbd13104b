// korvale-bones FIGURE.json FILE: bakes a skeletal animation for the display tree of src/tarnBones.
#include "tools/bones/Baker.h"

#include <nlohmann/json.hpp>

#include <cstdlib>
#include <exception>
#include <fstream>
#include <iostream>

int main(int count, char** words) {
    if (count != 3) {
        std::cerr << "korvale-bones FIGURE.json FILE\n";
        return EXIT_FAILURE;
    }
    try {
        std::ifstream figure(words[1]);
        const auto baked = korvale::bones::bake(nlohmann::json::parse(figure)).write();
        // Opened after baking has succeeded, so a faulty figure throws first and leaves an
        // existing FILE untouched.
        std::ofstream file(words[2], std::ios::binary);
        file.write(reinterpret_cast<const char*>(baked.data()), std::streamsize(baked.size()));
        // A failed open or write sets the stream's state without throwing, so this one check, made
        // after the buffer is pushed out, catches failures of both.
        if (!file.flush()) throw std::runtime_error("can't write it");
        return EXIT_SUCCESS;
    } catch (const std::exception& e) {
        std::cerr << words[1] << ": " << e.what() << '\n';
        return EXIT_FAILURE;
    }
}
