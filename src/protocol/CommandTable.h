#pragma once

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace korvale {

using google::protobuf::Message;

// Finds messages by command id, for each direction. The ids are options in the .proto files.
class CommandTable {
public:
    using Commands = std::map<int, const Message*>;  // id to the message's empty instance

    static const CommandTable& instance();

    const Commands& requests() const { return requests_; }  // client to server, "c_s"
    const Commands& answers() const { return answers_; }    // server to client, "s_c"

    // Returns a new message for the id, or null if the id isn't used in that direction.
    std::unique_ptr<Message> newRequest(int id) const { return create(requests_, id); }
    std::unique_ptr<Message> newAnswer(int id) const { return create(answers_, id); }

    // Returns the command id of the answer, or nothing if the request isn't answered.
    std::optional<int> answerTo(int requestId) const;

    // The command ids of a message. The two pairs of line-up messages have two ids each.
    static std::vector<int> requestIds(const google::protobuf::Descriptor& type);
    static std::vector<int> answerIds(const google::protobuf::Descriptor& type);

private:
    CommandTable();
    static std::unique_ptr<Message> create(const Commands& commands, int id);

    Commands requests_, answers_;
};

}  // namespace korvale
