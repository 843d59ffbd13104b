#pragma once

#include "runtime/system/Application.h"

#include <memory>
#include <string>

namespace korvale {

// The options of the application that both the program and the pilot are.
rt::Application::Options clientApplication();

struct ClientOptions {
    std::string skin{};  // the class name of a skin to show in place of the game
    std::string serverList = "http://127.0.0.1:8650/resource/serverlist/servers.xml";  // an address or a file
    std::string legalLine = "http://127.0.0.1:8650/legal";  // the address of what the law wants on the login screen
};

// Puts the client on the stage of the application that stands. It ends with what is returned.
std::shared_ptr<void> startClient(const ClientOptions& options);

}  // namespace korvale
