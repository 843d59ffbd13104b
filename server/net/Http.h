#pragma once

#include "server/net/DownloadMode.h"
#include "server/pictures/PictureTables.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace korvale::server {

// The HTTP port on the loopback address: server list, notice, account check, legal notice, game tables, pictures and
// match records. Tests also send orders.
class Http {
public:
    struct Callbacks {
        std::function<std::optional<std::string>(const std::string& name, const std::string& password)> admit;
        std::function<void(const std::string& line)> order;  // throws std::invalid_argument
        std::function<std::optional<std::string>(const std::string& battleId, int segment)> segment;
        std::function<DownloadMode()> pictures, tables;
    };

    // Port 0: any free one. `root` contains configs/ and art/.
    Http(std::uint16_t port, std::uint16_t gamePort, const std::filesystem::path& root, PictureTables tables,
         Callbacks callbacks);
    ~Http();

    std::uint16_t port() const;

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}  // namespace korvale::server
