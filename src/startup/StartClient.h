#pragma once

#include "runtime/system/Application.h"

#include <memory>
#include <string>

namespace korvale {

// The application options, shared by the game and the pilot.
rt::Application::Options clientApplication();

struct ClientOptions {
    std::string skin{};  // class name of a skin to show instead of the game
    std::string serverList = "http://127.0.0.1:8650/resource/serverlist/servers.xml";  // URL or file
    std::string legalLine = "http://127.0.0.1:8650/legal";  // URL of the legal notice on the login screen
};

// Starts the client in the current application. It ends when the returned object is destroyed.
std::shared_ptr<void> startClient(const ClientOptions& options);

}  // namespace korvale
