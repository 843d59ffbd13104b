#include "server/world/Accounts.h"

#include "protocol/MessageJson.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Utf8.h"
#include "server/world/Inhabitants.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <fstream>
#include <ranges>
#include <stdexcept>

namespace korvale::server {

using nlohmann::json;

namespace {

// What the computer's managers own follows from their ids and the day.
bool isKept(const Account& account, const Account::PartKey& key) {
    return account.id == 0 || !account.computer() || key.first != "EnterGameRspMsg";
}

}  // namespace

Accounts::Accounts(std::filesystem::path file) : file_(std::move(file)) {
    if (!file_.empty() && std::filesystem::exists(file_)) load();
    for (std::int32_t id = 1; id <= computers; ++id)
        if (!accounts_.contains(id))
            accounts_.emplace(id, new Account{.id = id, .name = inhabitantName(id), .secret = {}});
}

std::optional<std::string> Accounts::admit(const std::string& name, const std::string& password) {
    if (name.empty() || password.empty() || !rt::utf8::valid(name)) return {};
    Account& account = found(name);
    if (account.computer()) return {};
    if (account.secret.empty()) account.secret = Secret::of(password);
    if (!account.secret.matches(password)) return {};
    const std::string token = randomHex(24);
    tokens_[token] = account.id;
    return token;
}

Account& Accounts::found(const std::string& name) {
    if (Account* account = byName(name)) return *account;
    const std::int32_t id = std::max(firstOfPlayers, accounts_.rbegin()->first + 1);
    return *accounts_.emplace(id, new Account{.id = id, .name = name, .secret = {}}).first->second;
}

Account* Accounts::byToken(const std::string& token) {
    const auto at = tokens_.find(token);
    return at == tokens_.end() ? nullptr : byId(at->second);
}

Account* Accounts::byId(std::int32_t id) {
    const auto at = accounts_.find(id);
    return at == accounts_.end() ? nullptr : at->second.get();
}

Account* Accounts::byName(const std::string& name) {
    for (const auto& [id, account] : std::views::reverse(accounts_))  // players before the computer's managers
        if (account->name == name) return account.get();
    return nullptr;
}

void Accounts::load() {
    std::ifstream in(file_, std::ios::binary);
    const json state = json::parse(in);
    for (const json& entry : state.at("accounts")) {
        auto account = std::make_unique<Account>();
        account->id = entry.at("id");
        account->name = entry.at("name");
        account->secret = {entry.at("salt"), entry.at("hash")};
        account->lastId = entry.at("lastId");
        account->lastDay = entry.at("lastDay");
        for (const json& part : entry.at("parts"))
            rt::guarded([&] {  // a part that has changed since begins anew
                const Account::PartKey key{part.at("name"), part.at("number")};
                if (!isKept(*account, key)) return;
                auto message = newMessage(key.first);
                fromJson(part.at("says"), *message);
                account->parts[key] = std::move(message);
            });
        if (account->id == world.id)
            world = std::move(*account);
        else
            accounts_[account->id] = std::move(account);
    }
}

void Accounts::save() const {
    if (file_.empty()) return;
    json list = json::array();
    const auto add = [&](const Account& account) {
        json parts = json::array();
        for (const auto& [key, part] : account.parts)
            if (isKept(account, key))
                parts.push_back({{"name", key.first}, {"number", key.second}, {"says", toJson(*part)}});
        list.push_back({{"id", account.id},
                        {"name", account.name},
                        {"salt", account.secret.salt},
                        {"hash", account.secret.hash},
                        {"lastId", account.lastId},
                        {"lastDay", account.lastDay},
                        {"parts", std::move(parts)}});
    };
    add(world);
    for (const auto& [id, account] : accounts_) add(*account);
    std::filesystem::path side = file_;
    side += ".new";
    std::ofstream out(side, std::ios::binary);
    std::filesystem::permissions(side, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    // A broken text is mended, so that it costs no other account anything.
    out << json{{"accounts", std::move(list)}}.dump(1, ' ', false, json::error_handler_t::replace) << '\n';
    out.close();
    if (!out) throw std::runtime_error("state not written to " + side.string());
    std::filesystem::rename(side, file_);
}

}  // namespace korvale::server
