/*
 * Builds two maps from command id to an empty protobuf message, one for each direction, by walking
 * the top-level messages of the generated .proto files and reading the ids from their options.
 * Lookups then create messages from these prototypes, and answerTo() leads from a request's id to
 * that of its answer. The maps don't change after the constructor, so they can be read without
 * further setup.
 */
#include "protocol/CommandTable.h"

#include "account.pb.h"
#include "activity.pb.h"
#include "club.pb.h"
#include "league.pb.h"
#include "match.pb.h"
#include "options.pb.h"
#include "shop.pb.h"
#include "social.pb.h"
#include "team.pb.h"

#include <google/protobuf/descriptor.h>

#include <stdexcept>

namespace korvale {

using google::protobuf::Descriptor;
using google::protobuf::FileDescriptor;

namespace {

// The prototypes belong to the generated factory and live as long as the program, so the map can
// hold plain pointers. An id may occur once in each direction; a second use in the same map
// throws.
void add(CommandTable::Commands& commands, const std::vector<int>& ids, const Descriptor& type) {
    const Message* empty = google::protobuf::MessageFactory::generated_factory()->GetPrototype(&type);
    for (const int id : ids)
        if (!commands.emplace(id, empty).second)
            throw std::logic_error("command " + std::to_string(id) + " names " + type.name() + " and " +
                                   commands[id]->GetDescriptor()->name());
}

}  // namespace

const CommandTable& CommandTable::instance() {
    static const CommandTable table;
    return table;
}

CommandTable::CommandTable() {
    // One message of each file, to get the file's descriptor.
    const FileDescriptor* files[] = {
        wire::LoginReqMsg::descriptor()->file(),         wire::ActivityIdListReqMsg::descriptor()->file(),
        wire::ClubInfoReqMsg::descriptor()->file(),      wire::CurrentLeagueInfoReqMsg::descriptor()->file(),
        wire::ChallengeClubReqMsg::descriptor()->file(), wire::BuyShopReqMsg::descriptor()->file(),
        wire::BuddyListReqMsg::descriptor()->file(),     wire::PlayerStarReqMsg::descriptor()->file(),
    };
    // A new .proto file takes part only after one of its messages is in the list above.
    for (const FileDescriptor* file : files)
        for (int i = 0; i < file->message_type_count(); ++i) {
            const Descriptor& type = *file->message_type(i);
            add(requests_, requestIds(type), type);
            add(answers_, answerIds(type), type);
        }
}

std::optional<int> CommandTable::answerTo(int requestId) const {
    const auto request = requests_.find(requestId);
    if (request == requests_.end()) return {};
    const auto& options = request->second->GetDescriptor()->options();
    // Without the option, the answer has the request's own id: request 7 is answered by 7,
    // provided that answers_ has a 7.
    const int id = options.HasExtension(wire::answer) ? options.GetExtension(wire::answer) : requestId;
    return answers_.contains(id) ? std::optional(id) : std::nullopt;
}

std::vector<int> CommandTable::requestIds(const Descriptor& type) {
    const auto& ids = type.options().GetRepeatedExtension(wire::c2s);
    return {ids.begin(), ids.end()};
}

std::vector<int> CommandTable::answerIds(const Descriptor& type) {
    const auto& ids = type.options().GetRepeatedExtension(wire::s2c);
    return {ids.begin(), ids.end()};
}

std::unique_ptr<Message> CommandTable::create(const Commands& commands, int id) {
    const auto at = commands.find(id);
    return at == commands.end() ? nullptr : std::unique_ptr<Message>(at->second->New());
}

}  // namespace korvale
