/*
 * Passes typed messages between the socket layer and the handlers registered by command id.
 * sendMessage() checks a message against the command table, encodes it into a frame and emits
 * `sent` once the socket layer has accepted it. A frame from packageReady is decoded into a new
 * message, announced with `arrived`, given to the handlers of its command and finally reported
 * with `handled`. Command ids missing in the table are logged; sending one throws as well.
 */
#include "protocol/ProtocolManager.h"

#include "protocol/Codec.h"
#include "protocol/CommandIds.h"
#include "protocol/CommandTable.h"
#include "protocol/MessageJson.h"

#include <nlohmann/json.hpp>

#include <stdexcept>

namespace korvale {
namespace {

constexpr std::string_view tag = "ProtocolManager";
// Without it dump() throws on text that isn't valid UTF-8, and a mere log entry would keep the
// request from being sent.
constexpr auto replaceBrokenText = nlohmann::json::error_handler_t::replace;

}  // namespace

const std::set<int> ProtocolManager::noWaitCodes{RequestCmd::FINISH_NEWBIE_STEP_REQ, RequestCmd::UPDATE_STATUS_REQ,
                                                 RequestCmd::LEAGUE_SYSTIME_REQ,     RequestCmd::ONE_TIME_REQ,
                                                 RequestCmd::GET_USER_GUIDE_REQ,     RequestCmd::UPDATE_USER_GUIDE_REQ};

ProtocolManager::ProtocolManager(SocketManager& sockets, NetHost& host) : sockets_(sockets), host_(host) {
    sockets_.packageReady.connect(scope_, [this](PackageIn& package) { handlePackage(package.code(), package); });
}

bool ProtocolManager::isKnown(bool known, int code) const {
    if (!known) host_.trace(NetHost::Level::Warning, tag, fmt::format("协议号:[0x{:x}] 不存在 ", code));
    return known;
}

std::weak_ptr<rt::Cancellable> ProtocolManager::addHandler(int code, const Handler& handler, bool once) {
    if (!isKnown(CommandTable::instance().answers().contains(code), code)) return {};
    auto& entries = handlers_[code];
    const auto same = [&](const Entry& e) { return e.handler == handler; };
    // A handler has one entry per command. Only a one-time entry that is to become permanent is
    // replaced; any other duplicate leaves the list as it is and returns an empty pointer.
    if (Entry* present = entries.findIf(same)) {
        if (present->once || !once) return {};
        entries.removeIf(same);
    }
    return entries.add({handler, once});
}

void ProtocolManager::removeHandler(int code, const Handler& handler) {
    if (!isKnown(CommandTable::instance().answers().contains(code), code)) return;
    handlers_[code].removeIf([&](const Entry& e) { return e.handler == handler; });
}

bool ProtocolManager::sendMessage(int code, const Message& message) {
    const std::unique_ptr<Message> request = CommandTable::instance().newRequest(code);
    if (!isKnown(request != nullptr, code)) throw std::runtime_error(fmt::format("协议ID {} 没有创建 cmd", code));
    // CopyFrom() requires equal types, so a mismatch has to be caught before it.
    if (request->GetDescriptor() != message.GetDescriptor())
        throw std::logic_error(fmt::format("command {} doesn't send {}", code, message.GetDescriptor()->name()));
    request->CopyFrom(message);
    PackageOut package(code);
    package.writeText(encodeRequest(*request));

    if (code == RequestCmd::PLAYER_EQUIP_REQ) {
        const std::string fields = toJson(message, JsonFields::Plain).dump(-1, ' ', false, replaceBrokenText);
        host_.gameLog("Data", fmt::format("sendMessage: id:{} data:{}", code, fields));
    }
    if (!sockets_.sendPackage(package)) return false;
    sent.emit(code);
    return true;
}

bool ProtocolManager::handlePackage(int code, PackageIn& package) {
    const std::unique_ptr<Message> message = CommandTable::instance().newAnswer(code);
    if (!isKnown(message != nullptr, code)) return false;
    try {
        package.readBody(*message);
    } catch (const WireError& e) {
        host_.trace(NetHost::Level::Warning, tag,
                    fmt::format("command {} of {} bytes is dropped: {}", code, package.size(), e.what()));
        return false;
    }
    // Comes after decoding, so a frame with an invalid body triggers neither the signals nor a
    // handler.
    arrived.emit(code);
    auto& entries = handlers_[code];
    entries.each([&](Entry& entry) {
        // The copy outlives a one-time entry, which is removed before the call. A handler that
        // registers itself again from within is thus not taken for a duplicate.
        const Handler handler = entry.handler;
        if (entry.once) entries.removeIf([&](const Entry& e) { return &e == &entry; });
        rt::guarded([&] { handler(*message); });
    });
    handled.emit(code, *message);
    return true;
}

}  // namespace korvale
