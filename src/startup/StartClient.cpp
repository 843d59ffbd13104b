#include "startup/StartClient.h"

namespace korvale {

rt::Application::Options clientApplication() {
    return {.id = "korvale", .version = KORVALE_VERSION, .title = "Korvale"};
}

std::shared_ptr<void> startClient(const ClientOptions&) {
    return nullptr;
}

}  // namespace korvale
