#pragma once

#include <google/protobuf/message.h>

#include <map>
#include <memory>
#include <optional>
#include <vector>

namespace korvale {

using google::protobuf::Message;

// The messages by their command ids, for each direction. The ids are options of the messages.
class CommandTable {
public:
    using Commands = std::map<int, const Message*>;  // id to the message's empty instance

    static const CommandTable& instance();

    const Commands& requests() const { return requests_; }  // client to server, "c_s"
    const Commands& answers() const { return answers_; }    // server to client, "s_c"

    // A new message of the id, or null where nothing travels under it in that direction.
    std::unique_ptr<Message> newRequest(int id) const { return create(requests_, id); }
    std::unique_ptr<Message> newAnswer(int id) const { return create(answers_, id); }

    // The id under which a request is answered; nothing for one that gets no answer.
    std::optional<int> answerTo(int requestId) const;

    // The ids under which a message travels; two line-up pairs have two each.
    static std::vector<int> requestIds(const google::protobuf::Descriptor& type);
    static std::vector<int> answerIds(const google::protobuf::Descriptor& type);

private:
    CommandTable();
    static std::unique_ptr<Message> create(const Commands& commands, int id);

    Commands requests_, answers_;
};

}  // namespace korvale
