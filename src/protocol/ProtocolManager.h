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

// The one road between the game's code and the server: sends messages by command id and hands what arrives
// to the handlers of its id. Screens use the typed calls of Net.h, which stand on this.
class ProtocolManager : public rt::Current<ProtocolManager> {
public:
    using Handler = rt::Callback<const Message&>;

    ProtocolManager(SocketManager& sockets, NetHost& host);
    static ProtocolManager& instance() { return current(); }

    // A handler runs once a packet, however often it was added; with `once` it is gone after the next packet.
    // The returned link takes it off again, as removeHandler() does.
    std::weak_ptr<rt::Cancellable> addHandler(int code, const Handler& handler, bool once = false);
    void removeHandler(int code, const Handler& handler);

    // Throws for an id that the client can't send and for a message without its required texts and records.
    // False when there is no connection; the player has been told.
    bool sendMessage(int code, const Message& message);

    // Decodes a packet and calls the handlers of its id; false when the id or the body is unknown to us.
    bool handlePackage(int code, PackageIn& package);

    // Emitted for every decoded packet, before and after its handlers.
    rt::Signal<int> arrived;
    rt::Signal<int, const Message&> handled;

    SocketManager& sockets() const { return sockets_; }
    NetHost& host() const { return host_; }

    bool is_loginPanel = true;  // while it is up, no request shows the waiting panel
    bool isInBackground() const { return unasked_ > 0; }
    bool showsWaiting(int code) const { return !is_loginPanel && !isInBackground() && !noWaitCodes.contains(code); }
    // A mark that requests sent while it stands are nobody's wish: the player goes on playing meanwhile. What follows
    // from their answers, or from a push, is so by itself.
    class BackgroundRequests {
    public:
        explicit BackgroundRequests(bool holds = true) : counts_(holds) { instance().unasked_ += counts_; }
        ~BackgroundRequests() { instance().unasked_ -= counts_; }
        BackgroundRequests(const BackgroundRequests&) = delete;
        BackgroundRequests& operator=(const BackgroundRequests&) = delete;

    private:
        const int counts_;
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
    int unasked_ = 0;
    rt::Scope scope_;
};

}  // namespace korvale
