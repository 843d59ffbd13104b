#pragma once

#include "protocol/NetHost.h"
#include "protocol/SocketManager.h"
#include "runtime/base/Callback.h"
#include "runtime/base/ReentrantList.h"

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <set>

namespace korvale {

using google::protobuf::Message;

// Sends messages by command id and passes received ones to the handlers of their id. Screens use the typed calls of
// Net.h, which are based on this class.
class ProtocolManager : public rt::Current<ProtocolManager> {
public:
    using Handler = rt::Callback<const Message&>;

    ProtocolManager(SocketManager& sockets, NetHost& host);
    static ProtocolManager& instance() { return current(); }

    // A handler runs once per message, however often it was added; with `once` only for the next message. Returns a
    // handle that removes the handler, as removeHandler() does.
    std::weak_ptr<rt::Cancellable> addHandler(int code, const Handler& handler, bool once = false);
    void removeHandler(int code, const Handler& handler);

    // Throws if the client can't send this id, or if a required text or message is unset. Returns false without a
    // connection, after notifying the player.
    bool sendMessage(int code, const Message& message);

    // Decodes a message and calls the handlers of its id. Returns false if the id is unknown or the body invalid.
    bool handlePackage(int code, PackageIn& package);

    rt::Signal<int> sent;  // a request
    // Emitted for every decoded message, before and after its handlers.
    rt::Signal<int> arrived;
    rt::Signal<int, const Message&> handled;

    SocketManager& sockets() const { return sockets_; }
    NetHost& host() const { return host_; }

    bool is_loginPanel = true;  // while the login panel is shown, there is no waiting panel
    bool isInBackground() const { return backgroundCount_ > 0; }
    bool showsWaiting(int code) const { return !is_loginPanel && !isInBackground() && !noWaitCodes.contains(code); }
    // While one exists, requests count as background requests and show no waiting panel. Handlers of their answers
    // and of unsolicited pushes run in the background, too.
    class BackgroundRequests {
    public:
        explicit BackgroundRequests(bool isActive = true) : count_(isActive) { instance().backgroundCount_ += count_; }
        ~BackgroundRequests() { instance().backgroundCount_ -= count_; }
        BackgroundRequests(const BackgroundRequests&) = delete;
        BackgroundRequests& operator=(const BackgroundRequests&) = delete;

    private:
        const int count_;
    };
    static const std::set<int> noWaitCodes;

private:
    struct Entry {
        Handler handler;
        bool once;
    };
    bool isKnown(bool known, int code) const;

    SocketManager& sockets_;
    NetHost& host_;
    std::map<int, rt::ReentrantList<Entry>> handlers_;
    int backgroundCount_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
