#pragma once

#include "data/PrintOutcome.h"
#include "data/tables/Load.h"
#include "engine/TimerManager.h"
#include "protocol/TestServer.h"

#include <google/protobuf/text_format.h>

#include <string>
#include <vector>

namespace korvale {

// Creates a message from text: parseMessage<wire::ItemInfo>("id: 1 num: 5"). Omitted fields are unset.
template <class Message>
Message parseMessage(const std::string& text) {
    google::protobuf::TextFormat::Parser parser;
    parser.AllowPartialMessage(true);
    Message message;
    EXPECT_TRUE(parser.ParseFromString(text, &message)) << text;
    return message;
}

// Connects models to a server that the test controls.
struct ModelTest : ConnectedTest {
    GameTables tables;
    TimerManager timers{clock};
    std::vector<std::string> asked;  // requests like "BuddyListReqMsg placeholder: 0"
    int heard = 0;

    void SetUp() override {
        ConnectedTest::SetUp();
        protocol.handled.connect(scope, [this](int, const Message&) { ++heard; });
        peer.received = [this](PackageIn& package) {
            const auto request = CommandTable::instance().newRequest(package.code());
            package.readBody(*request);
            const std::string fields = request->ShortDebugString();
            asked.push_back(request->GetDescriptor()->name() + (fields.empty() ? "" : " " + fields));
        };
    }
    // Sends an answer or a push, and waits until the client has handled it.
    template <class Message>
    void serverSends(const std::string& text = "") {
        const int before = heard;
        peer.send(CommandTable::answerIds(*Message::descriptor()).front(), parseMessage<Message>(text));
        EXPECT_TRUE(until([&] { return heard > before; }));
    }
    // Waits for a new request, and returns the latest one.
    std::string request() {
        EXPECT_TRUE(until([&] { return asked.size() > seen_; }));
        seen_ = asked.size();
        return asked.empty() ? "" : asked.back();
    }

private:
    std::size_t seen_ = 0;
};

}  // namespace korvale
