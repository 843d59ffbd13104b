/*
 * Command line of the pilot: runs a script line by line against a client with fresh storage, or
 * serves another pilot on a port. main() sets the time zone, reads the arguments and picks one of
 * the two; failures end in a message on standard error and a failing exit code.
 */
#include "tools/pilot/FreshStorage.h"
#include "tools/pilot/Pilot.h"

#include <fmt/format.h>
#include <fmt/ostream.h>
#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <iostream>

namespace fs = std::filesystem;
using namespace korvale::pilot;

namespace {

void help() {
    std::cout << "korvale-pilot SCRIPT [--shots FOLDER]: drives the client by a script (\"-\" reads it from standard "
                 "input)\n\n";
    // Taken from the command table itself, so new commands appear here without a change.
    for (const auto& command : Pilot::commands())
        fmt::print(std::cout, "  {:28}{}\n", fmt::format("{} {}", command.name, command.takes), command.does);
    std::cout << "\nPATH lists names from parent to child and may begin at any depth: LoginModule/btnStart. \"*\" "
                 "skips levels,\n"
                 "\"#2\" is the third child, \"=TEXT\" a child that shows this text. In TEXT, \"*\" matches any "
                 "characters.\n\nThe environment variable PILOT_TZ sets the time zone (default: Asia/Shanghai).\n";
}

int runScript(const std::string& script, const fs::path& shots) {
    std::ifstream file;
    // For "-" the file stays unopened, which is not an error state, so the check below passes; a
    // failed open() does set one.
    if (script != "-") file.open(script);
    if (!file) throw std::runtime_error("can't read " + script);
    // The whole script is read before the client starts.
    const std::vector<ScriptLine> lines = readScript(script == "-" ? std::cin : file);
    // Declared before pilot, so it is destroyed after it.
    const FreshStorage storage;
    Pilot pilot({storage.path, shots});
    for (const ScriptLine& line : lines) {
        try {
            pilot.run(line);
        } catch (const std::exception& e) {
            // The first failing line ends the run, with its place given as in "login.txt:12: ...".
            fmt::print(std::cerr, "{}:{}: {}: {}\n", script, line.number, line.text, e.what());
            return EXIT_FAILURE;
        }
    }
    return EXIT_SUCCESS;
}

}  // namespace

int main(int argc, char** argv) {
    const char* zone = getenv("PILOT_TZ");
    setenv("TZ", zone ? zone : "Asia/Shanghai", 1);  // not the machine's, so that scripts see the same day everywhere
    std::string script;
    fs::path shots;
    int beside = 0;  // the port of the server, if another pilot sends the commands
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument == "--help") return help(), EXIT_SUCCESS;
        // An option needs a word after it. Whatever matches no branch is taken as the script, and
        // a later one replaces an earlier one.
        if (argument == "--shots" && i + 1 < argc)
            shots = argv[++i];
        else if (argument == "--beside" && i + 1 < argc)
            beside = std::atoi(argv[++i]);
        else
            script = argument;
    }
    // Port 0 means no server, which is also what atoi() gives for a word that isn't a number.
    if (script.empty() && !beside) return help(), EXIT_FAILURE;
    try {
        // The temporary storage lives until serve() returns.
        return beside ? OtherClient::serve(beside, FreshStorage().path, shots) : runScript(script, shots);
    } catch (const std::exception& e) {
        std::cerr << "korvale-pilot: " << e.what() << '\n';
        return EXIT_FAILURE;
    }
}
