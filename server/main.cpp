/*
 * Starts the server from command-line options, runs the given orders and then sleeps until a
 * signal asks it to end. Options are all read before the server is created, so a wrong one stops
 * the program before anything has started. Errors on the way arrive as exceptions in main(), which
 * prints them and returns a failure code.
 */
#include "runtime/base/Numbers.h"
#include "server/Orders.h"
#include "server/Server.h"

#include <fmt/format.h>

#include <csignal>
#include <cstdlib>
#include <cstring>
#include <iostream>
#include <stdexcept>
#include <vector>

namespace {

void help() {
    std::cout << "korvale-server: a game server for development and tests, on 127.0.0.1 only\n\n"
                 "  --port N        game port; 0, the default: any free one\n"
                 "  --http N        HTTP port: server list, notice, account check, pictures, orders\n"
                 "  --state FILE    stores the accounts in this file\n"
                 "  --newbie STEP   tutorial step of new accounts: 10, the default, founds a club, 120 skips\n"
                 "                  the tutorial, 0 only asks for a name\n"
                 "  --root DIR      folder that contains configs/ and art/\n"
                 "  --order LINE    runs an order after the start; can be repeated\n\n"
                 "Orders, also accepted by POST to /orders, one per line:\n"
              << korvale::server::orderHelp;
}

// Text that is no number, a negative one and one above `max` all give the same error. The
// conversion to int loses nothing, since the value is between 0 and `max` by then.
int number(const std::string& text, int max) {
    const auto value = rt::parseInt(text);
    if (!value || *value < 0 || *value > max) throw std::invalid_argument("number out of range: " + text);
    return int(*value);
}

}  // namespace

int main(int argc, char** argv) {
    // The signals that end the server: blocked in all threads, and received by sigwait() below.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    // Must come before the server is created: new threads inherit this mask. In a thread without
    // it, SIGINT would end the process at once and skip the destructors.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    try {
        korvale::server::Server::Options options{.newbieStep = korvale::NewbieStepEnum::Plot};
        std::vector<std::string> orders;
        for (int i = 1; i < argc; ++i) {
            const std::string name = argv[i];
            // The only option without a value, so it is tested before the next argument is taken.
            if (name == "--help") return help(), EXIT_SUCCESS;
            // Moves on to the value: for "--port 8080", i goes from 1 to 2, and the loop then
            // continues at 3. A name at the very end has no value and is refused.
            if (++i == argc) throw std::invalid_argument(name + " needs a value");
            const std::string value = argv[i];
            if (name == "--port")
                options.port = std::uint16_t(number(value, 65535));
            else if (name == "--http")
                options.httpPort = std::uint16_t(number(value, 65535));
            else if (name == "--state")
                options.state = value;
            else if (name == "--newbie")
                options.newbieStep = number(value, korvale::NewbieStepEnum::Done);
            else if (name == "--root")
                options.root = value;
            else if (name == "--order")
                orders.push_back(value);
            else
                throw std::invalid_argument("unknown option " + name);
        }
        korvale::server::Server server(options);
        // Runs in the order of the command line and before the ports are printed, so whoever waits
        // for that line finds the orders done.
        for (const std::string& order : orders) server.order(order);
        // Prints the ports in use, as port 0 lets the system choose. The flush by std::endl
        // matters: the program blocks next, and a pipe would otherwise not get the line.
        std::cout << fmt::format("korvale-server port={} http={}", server.port(), server.httpPort()) << std::endl;
        int signal = 0;
        // A signal that came during the start has stayed pending and is received here at once.
        // Returning then destroys the server.
        sigwait(&ends, &signal);
        return EXIT_SUCCESS;
    } catch (const std::exception& e) {
        std::cerr << "korvale-server: " << e.what() << '\n';
        return EXIT_FAILURE;
    }
}
