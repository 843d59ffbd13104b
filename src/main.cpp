/*
 * Sorts the command line into options for the device and options for the client, then runs the
 * client until it ends. An argument without leading dashes goes on to the device as it is; one
 * with them takes the next argument as its value. A start that throws is reported on stderr and in
 * a dialog, and a retry builds everything again from the same options.
 */
#include "startup/StartClient.h"

#include <cstdlib>
#include <iostream>
#include <string>

namespace {

constexpr const char* help =
    "korvale: the client\n\n"
    "  --servers URL    URL or file with the list of game servers; by default that of a\n"
    "                   korvale-server --http 8650\n"
    "  --skin CLASS     shows a skin instead of the game\n"
    "  --system TEXT    pretends to run on this system: \"Windows\", \"Linux\"\n"
    "  --storage DIR    folder for the client's files\n";

// Runs until the client ends, or until the player declines to retry after a failed start.
int run(const rt::Application::Options& device, const korvale::ClientOptions& client) {
    // Clock, application and client belong to one pass of the loop. An exception destroys them
    // before the handler runs, so the dialog appears with the failed application already gone.
    for (;;) {
        try {
            rt::SystemClock clock;
            rt::Application application(device, clock);
            const auto running = korvale::startClient(client);
            return application.run();
        } catch (const std::exception& e) {
            std::cerr << "korvale: " << e.what() << '\n';
            const std::string text = std::string("游戏无法启动，请重试\n") + e.what();
            if (!rt::askRetry(device.title, text, "重 试", "退 出")) return EXIT_FAILURE;
        }
    }
}

}  // namespace

int main(int argc, char** argv) {
    rt::Application::Options device = korvale::clientApplication();
    korvale::ClientOptions client;
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        if (!name.starts_with("--")) {
            device.arguments.push_back(name);
            continue;
        }
        // Reading past the last argument is fine once, because argv[argc] is null. So a final
        // "--skin" matches no branch and prints the help with a failure code.
        const char* value = argv[++i];  // null if it is missing
        if (name == "--servers" && value)
            client.serverList = value;
        else if (name == "--skin" && value)
            client.skin = value;
        else if (name == "--system" && value)
            device.system = value;
        else if (name == "--storage" && value)
            device.storage = value;
        else
            return std::cout << help, name == "--help" ? EXIT_SUCCESS : EXIT_FAILURE;
    }

    return run(device, client);
}
