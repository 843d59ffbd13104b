/*
 * Makes the identifiers that accounts store: ids for things they own, and keys for message types,
 * which newMessage() can turn back into empty messages.
 */
#include "server/world/Account.h"

#include <fmt/format.h>
#include <google/protobuf/descriptor.h>

#include <stdexcept>

namespace korvale::server {

std::string Account::newId() {
    // Account 1001 with lastId 4 gives "1001-5". lastId has to be saved with the account, or ids
    // would repeat.
    return fmt::format("{}-{}", id, ++lastId);
}

Account::PartKey Account::keyOf(const google::protobuf::Message& kind, int number) {
    const auto& type = *kind.GetDescriptor();
    // Types of the package wire lose their prefix and others keep it, so a dot tells newMessage()
    // which is which.
    return {type.file()->package() == "wire" ? type.name() : type.full_name(), number};
}

std::unique_ptr<google::protobuf::Message> newMessage(const std::string& name) {
    const std::string whole = name.find('.') == std::string::npos ? "wire." + name : name;
    const auto* type = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(whole);
    if (!type) throw std::invalid_argument("no message " + name);
    return std::unique_ptr<google::protobuf::Message>(
        google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
}

}  // namespace korvale::server
