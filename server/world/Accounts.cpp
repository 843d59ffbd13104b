#include "server/world/Accounts.h"

#include "protocol/MessageJson.h"
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "runtime/base/Utf8.h"
#include "runtime/files/Folder.h"
#include "server/world/Bots.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <ranges>
#include <stdexcept>

namespace korvale::server {

using nlohmann::json;

namespace {

// The state of bots isn't saved, because it follows from their ids and the date.
bool isKept(const Account& account, const Account::PartKey& key) {
    return account.id == 0 || !account.isBot() || key.first != "EnterGameRspMsg";
}

}  // namespace

Accounts::Accounts(std::filesystem::path file) : file_(std::move(file)), backup_(file_) {
    backup_ += ".last";
    if (!file_.empty()) load();
    for (std::int32_t id = 1; id <= botCount; ++id)
        if (!accounts_.contains(id)) accounts_.emplace(id, new Account{.id = id, .name = botName(id), .secret = {}});
}

std::optional<std::string> Accounts::authenticate(const std::string& name, const std::string& password) {
    if (name.empty() || password.empty() || !rt::utf8::valid(name)) return {};
    Account& account = findOrCreate(name);
    if (account.isBot()) return {};
    if (account.secret.empty()) account.secret = PasswordHash::of(password);
    if (!account.secret.matches(password)) return {};
    const std::string token = randomHex(24);
    tokens_[token] = account.id;
    return token;
}

Account& Accounts::findOrCreate(const std::string& name) {
    if (Account* account = byName(name)) return *account;
    const std::int32_t id = std::max(firstHumanId, accounts_.rbegin()->first + 1);
    return *accounts_.emplace(id, new Account{.id = id, .name = name, .secret = {}}).first->second;
}

Account* Accounts::redeem(const std::string& token) {
    const auto found = tokens_.extract(token);
    return found ? byId(found.mapped()) : nullptr;
}

Account* Accounts::byId(std::int32_t id) {
    const auto at = accounts_.find(id);
    return at == accounts_.end() ? nullptr : at->second.get();
}

Account* Accounts::byName(const std::string& name) {
    for (const auto& [id, account] : std::views::reverse(accounts_))  // players before bots
        if (account->name == name) return account.get();
    return nullptr;
}

// Loads the file, or its previous version if it is damaged; the damaged one is renamed to ".damaged". A file with an
// unreadable account counts as damaged, because clubs and the ladder refer to it. If only parts of accounts are
// unreadable, a copy of the file is saved as ".older".
void Accounts::load() {
    std::string problems;
    const auto beside = [this](const char* ending) { return std::filesystem::path(file_) += ending; };
    for (const std::filesystem::path& from : {file_, backup_}) {
        if (!std::filesystem::exists(from)) continue;
        const auto data = rt::readFile(from);
        if (!data) throw std::runtime_error(from.string() + " can't be read");
        bool whole = true;
        try {
            const json state = json::parse(rt::textOf(*data));
            for (const json& entry : state.at("accounts")) whole &= read(entry);
        } catch (const std::exception& e) {
            problems += fmt::format("{} is damaged: {}. ", from.string(), e.what());
            accounts_.clear();
            world = Account();
            continue;
        }
        if (!whole)
            std::filesystem::copy_file(from, beside(".older"), std::filesystem::copy_options::overwrite_existing);
        if (problems.empty()) return;
        rt::logWarning("{}The previous version is used.", problems);
        return std::filesystem::rename(file_, beside(".damaged"));
    }
    if (!problems.empty()) throw std::runtime_error(problems + "Move the file away to begin a new world.");
}

// Reads an account. Parts that this version can't read are reset; returns false if there was one. Fields that older
// files don't have need a default value, or the server refuses these files.
bool Accounts::read(const json& entry) {
    bool whole = true;
    auto account = std::make_unique<Account>();
    try {
        account->id = entry.at("id");
        account->name = entry.at("name");
        account->secret = {entry.at("salt"), entry.at("hash")};
        account->lastId = entry.at("lastId");
        account->lastDay = entry.at("lastDay");
        for (const json& part : entry.at("parts"))
            whole &= rt::guarded([&] {
                const Account::PartKey key{part.at("name"), part.at("number")};
                if (!isKept(*account, key)) return;
                auto message = newMessage(key.first);
                fromJson(part.at("says"), *message);
                account->parts[key] = std::move(message);
            });
    } catch (const json::exception& e) {
        const std::string name = entry.contains("name") ? entry["name"].dump() : "without a name";
        throw std::runtime_error(fmt::format("account {} can't be read: {}", name, e.what()));
    }
    if (account->id == world.id)
        world = std::move(*account);
    else
        accounts_[account->id] = std::move(account);
    return whole;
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
    std::error_code ignored;
    std::filesystem::rename(file_, backup_, ignored);
    // Invalid UTF-8 is replaced, so that a broken text can't prevent saving.
    const std::string text = json{{"accounts", std::move(list)}}.dump(1, ' ', false, json::error_handler_t::replace);
    if (!rt::Folder(file_.parent_path()).writePrivate(file_.filename().string(), rt::dataOf(text)))
        throw std::runtime_error("state not written to " + file_.string());
}

}  // namespace korvale::server
