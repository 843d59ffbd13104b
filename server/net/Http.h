#pragma once

#include "server/net/DownloadMode.h"
#include "server/pictures/Footballer.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace korvale::server {

// The server's pages, on this machine only. Clients and tests fetch the server list, the notice, the account check, the
// legal line, game tables, pictures and recorded matches; tests send orders.
class Http {
public:
    struct Callbacks {
        std::function<std::optional<std::string>(const std::string& name, const std::string& password)> admit;
        std::function<void(const std::string& line)> order;  // throws std::invalid_argument
        std::function<std::optional<std::string>(const std::string& battleId, int segment)> segment;
        std::function<DownloadMode()> pictures;
    };

    // Port 0 takes a free one. Root is the folder that holds configs/.
    Http(std::uint16_t port, std::uint16_t gamePort, const std::filesystem::path& root, Footballers known,
         Callbacks doors);
    ~Http();

    std::uint16_t port() const;

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace korvale::server
