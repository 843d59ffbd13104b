#include "protocol/MessageJson.h"

#include <google/protobuf/descriptor.h>

#include <nlohmann/json.hpp>

namespace korvale {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using Json = nlohmann::ordered_json;

namespace {

Json object(const Message& message);

// The value of a field, or of its element `n` where it is repeated.
Json value(const Message& message, const FieldDescriptor& field, int n) {
    const auto& access = *message.GetReflection();
    const bool many = field.is_repeated();
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return many ? access.GetRepeatedInt32(message, &field, n) : access.GetInt32(message, &field);
        case FieldDescriptor::CPPTYPE_INT64:
            return many ? access.GetRepeatedInt64(message, &field, n) : access.GetInt64(message, &field);
        case FieldDescriptor::CPPTYPE_BOOL:
            return many ? access.GetRepeatedBool(message, &field, n) : access.GetBool(message, &field);
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return many ? access.GetRepeatedDouble(message, &field, n) : access.GetDouble(message, &field);
        case FieldDescriptor::CPPTYPE_STRING:
            return many ? access.GetRepeatedString(message, &field, n) : access.GetString(message, &field);
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return object(many ? access.GetRepeatedMessage(message, &field, n) : access.GetMessage(message, &field));
        default:
            return nullptr;
    }
}

Json object(const Message& message) {
    Json out = Json::object();
    const auto& type = *message.GetDescriptor();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& field = *type.field(i);
        if (field.is_required()) out[field.json_name()] = value(message, field, 0);
        if (!field.is_repeated()) continue;
        Json& list = out[field.json_name()] = Json::array();
        for (int n = 0; n < message.GetReflection()->FieldSize(message, &field); ++n)
            list.push_back(value(message, field, n));
    }
    return out;
}

}  // namespace

std::string plainFieldsJson(const Message& message) {
    return object(message).dump(-1, ' ', false, Json::error_handler_t::replace);
}

}  // namespace korvale
