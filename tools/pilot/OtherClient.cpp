/*
 * Runs a second pilot in a child process and talks to it through two pipes, one line at a time.
 * run() sends a time and a command, then reads lines until one says that the command is done or
 * has failed. In between, the child may report its time; it then blocks until run() has called
 * `advance` and confirmed. serve() is the child's side of this exchange, so a change to the format
 * must be made in both.
 */
#include "tools/pilot/OtherClient.h"

#include "tools/pilot/Pilot.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <iostream>
#include <stdexcept>
#include <string_view>

namespace korvale::pilot {
namespace {
// Prefixes of the lines that answer a command; all other lines are printed.
constexpr std::string_view done = "\x06", failed = "\x15";
constexpr std::string_view timeIs = "\x16";  // followed by a time in ns, which an empty line confirms
}  // namespace

OtherClient::OtherClient(int httpPort, const std::filesystem::path& shots) {
    std::signal(SIGPIPE, SIG_IGN);  // run() reports a process that has ended
    std::array<int, 2> orders{}, answers{};
    // O_CLOEXEC keeps the parent's ends out of the child; the copies that dup2 makes as its input
    // and output don't carry the flag.
    if (pipe2(orders.data(), O_CLOEXEC) != 0 || pipe2(answers.data(), O_CLOEXEC) != 0)
        throw std::runtime_error("no pipe for another client");
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, orders[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&files, answers[1], STDOUT_FILENO);
    // An inherited socket would keep the server's port in use after "server down".
    posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);
    std::string program = std::filesystem::read_symlink("/proc/self/exe").string();
    std::string beside = "--beside", port = std::to_string(httpPort), to = "--shots", folder = shots.string();
    std::array<char*, 6> arguments{program.data(), beside.data(), port.data(), to.data(), folder.data(), nullptr};
    // Ends the argument list after the port, so that --shots isn't passed without a folder.
    if (shots.empty()) arguments[3] = nullptr;
    const int fault = posix_spawn(&process_, program.c_str(), &files, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&files);
    // The child has its own copies. If the parent kept answers[1] open, run() would never read EOF
    // after the child has ended.
    close(orders[0]);
    close(answers[1]);
    orders_ = fdopen(orders[1], "w");
    answers_ = fdopen(answers[0], "r");
    if (fault != 0) throw std::runtime_error("can't start another client");
}

OtherClient::~OtherClient() {
    // Must come before waitpid: the closed pipe ends the input of serve() and thereby the process.
    // Waiting first would block both sides.
    std::fclose(orders_);
    std::fclose(answers_);
    if (process_ > 0) waitpid(process_, nullptr, 0);
}

void OtherClient::run(const std::string& line, rt::Nanos now, const std::function<void(rt::Nanos)>& advance) {
    fmt::print(orders_, "{}\n{}\n", now.count(), line);
    std::fflush(orders_);
    std::string answer;
    for (int c; (c = std::fgetc(answers_)) != EOF;) {
        if (c != '\n') {
            answer += char(c);
            continue;
        }
        if (answer == done) return;
        if (answer.starts_with(failed)) throw std::runtime_error(answer.substr(failed.size()));
        if (answer.starts_with(timeIs)) {
            // The child is blocked in getline until the empty line arrives, so the server has
            // caught up before the child goes on.
            advance(rt::Nanos(std::stoll(answer.substr(timeIs.size()))));
            fmt::print(orders_, "\n");
            std::fflush(orders_);
        } else {
            std::cout << answer << std::endl;
        }
        answer.clear();
    }
    throw std::runtime_error("the other client has ended");
}

int OtherClient::serve(int httpPort, const std::filesystem::path& storage, const std::filesystem::path& shots) {
    const auto tellTime = [](rt::Nanos now) {
        // std::endl also flushes; without that the line could stay in the buffer while both
        // processes wait for each other.
        std::cout << timeIs << now.count() << std::endl;
        std::string confirmed;
        std::getline(std::cin, confirmed);
    };
    Pilot pilot({.storage = storage, .shots = shots, .serverPort = httpPort, .tellTime = tellTime});
    for (std::string now, order; std::getline(std::cin, now) && std::getline(std::cin, order);) {
        try {
            pilot.advanceTo(rt::Nanos(std::stoll(now)));
            pilot.run(order);
            pilot.run("frames 10");  // until a click has sent its request
            std::cout << done << std::endl;
        } catch (const std::exception& e) {
            // An error ends only this command; the loop goes on with the same pilot and its
            // client.
            std::cout << failed << e.what() << std::endl;
        }
    }
    return EXIT_SUCCESS;
}

}  // namespace korvale::pilot
