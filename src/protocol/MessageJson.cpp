/*
 * Converts protobuf messages to JSON and back by reflection, without code for single message
 * types. toJson() and valueOf() call each other to descend into nested messages, and fromJson()
 * and put() do the same on the way back. Both directions name the fields by json_name().
 */
#include "protocol/MessageJson.h"

#include <google/protobuf/descriptor.h>
#include <nlohmann/json.hpp>

#include <stdexcept>

namespace korvale {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;
using nlohmann::json;

namespace {

// Returns one value of a field; `index` is -1 unless the field is repeated.
json valueOf(const Message& message, const FieldDescriptor& field, int index, JsonFields which) {
    const Reflection& r = *message.GetReflection();
    const bool one = index < 0;
    // The default case treats the field as a message. A .proto field of another kind, such as
    // uint32, float or an enum, needs its own case first, here and in put().
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return one ? r.GetInt32(message, &field) : r.GetRepeatedInt32(message, &field, index);
        case FieldDescriptor::CPPTYPE_INT64:
            return one ? r.GetInt64(message, &field) : r.GetRepeatedInt64(message, &field, index);
        case FieldDescriptor::CPPTYPE_BOOL:
            return one ? r.GetBool(message, &field) : r.GetRepeatedBool(message, &field, index);
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return one ? r.GetDouble(message, &field) : r.GetRepeatedDouble(message, &field, index);
        case FieldDescriptor::CPPTYPE_STRING:
            return one ? r.GetString(message, &field) : r.GetRepeatedString(message, &field, index);
        default:
            return toJson(one ? r.GetMessage(message, &field) : r.GetRepeatedMessage(message, &field, index), which);
    }
}

// Sets a single field or appends to a repeated one. The JSON value converts implicitly to the
// setter's type: a string for a number throws json::type_error, which fromJson() translates, while
// 2.7 for an int32 is cut to 2.
void put(Message& message, const FieldDescriptor& field, const json& value) {
    const Reflection& r = *message.GetReflection();
    const bool one = !field.is_repeated();
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return one ? r.SetInt32(&message, &field, value) : r.AddInt32(&message, &field, value);
        case FieldDescriptor::CPPTYPE_INT64:
            return one ? r.SetInt64(&message, &field, value) : r.AddInt64(&message, &field, value);
        case FieldDescriptor::CPPTYPE_BOOL:
            return one ? r.SetBool(&message, &field, value) : r.AddBool(&message, &field, value);
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return one ? r.SetDouble(&message, &field, value) : r.AddDouble(&message, &field, value);
        case FieldDescriptor::CPPTYPE_STRING:
            return one ? r.SetString(&message, &field, value) : r.AddString(&message, &field, value);
        default:
            return fromJson(value, one ? *r.MutableMessage(&message, &field) : *r.AddMessage(&message, &field));
    }
}

// The lookup takes the JSON name, so a field err_code is found as "errCode".
const FieldDescriptor& fieldOf(const Descriptor& type, const std::string& name) {
    for (int i = 0; i < type.field_count(); ++i)
        if (type.field(i)->json_name() == name) return *type.field(i);
    throw std::invalid_argument(type.name() + " has no " + name);
}

}  // namespace

json toJson(const Message& message, JsonFields which) {
    json object = json::object();
    const Descriptor& type = *message.GetDescriptor();
    const Reflection& r = *message.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& field = *type.field(i);
        const int count = field.is_repeated() ? r.FieldSize(message, &field) : 0;
        const bool isSet = field.is_repeated() ? count > 0 : r.HasField(message, &field);
        const bool isPlain = field.is_repeated() || field.is_required();
        // Set keeps what has a value. Plain goes by the declaration alone: an unset required
        // number appears as 0 and an empty repeated field as [], but an optional field is left out
        // even if it is set.
        if (which == JsonFields::Set ? !isSet : !isPlain) continue;
        json& value = object[field.json_name()];
        if (!field.is_repeated()) {
            value = valueOf(message, field, -1, which);
            continue;
        }
        value = json::array();
        for (int n = 0; n < count; ++n) value.push_back(valueOf(message, field, n, which));
    }
    return object;
}

void fromJson(const json& object, Message& message) {
    const Descriptor& type = *message.GetDescriptor();
    if (!object.is_object()) throw std::invalid_argument(type.name() + " must be an object");
    // Fields are merged one by one, so those before a faulty entry stay changed when this throws.
    // Repeated fields grow: [1] merged with [2, 3] gives [1, 2, 3].
    for (const auto& [name, value] : object.items()) {
        const FieldDescriptor& field = fieldOf(type, name);
        // A list must meet a repeated field and a single value a single one; neither is converted
        // to the other.
        if (field.is_repeated() != value.is_array())
            throw std::invalid_argument(type.name() + "." + name + (value.is_array() ? " is no list" : " is a list"));
        try {
            if (!value.is_array()) put(message, field, value);
            if (value.is_array())
                for (const json& entry : value) put(message, field, entry);
        } catch (const json::type_error& e) {
            // Errors from nested messages are already std::invalid_argument and pass through
            // unchanged, so the text names the innermost type.
            throw std::invalid_argument(type.name() + "." + name + ": " + e.what());
        }
    }
}

}  // namespace korvale
