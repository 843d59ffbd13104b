/*
 * Walks a message through protobuf reflection and stops at the first string that is not valid
 * UTF-8.
 */
#include "server/net/Texts.h"

#include "runtime/base/Utf8.h"

#include <google/protobuf/descriptor.h>

#include <vector>

namespace korvale::server {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

bool hasValidUtf8(const Message& message) {
    const auto& reflection = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // ListFields gives only the fields that are set, so an unset message field ends the recursion.
    reflection.ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        const bool text = field->type() == FieldDescriptor::TYPE_STRING, many = field->is_repeated();
        // Bytes fields are not TYPE_STRING and are skipped, as they may contain any data. Map
        // fields are reflected as repeated entry messages, so their keys and values are checked,
        // too.
        if (!text && field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
        for (int i = 0; i < (many ? reflection.FieldSize(message, field) : 1); ++i) {
            const bool sound = text ? rt::utf8::valid(many ? reflection.GetRepeatedString(message, field, i)
                                                           : reflection.GetString(message, field))
                                    : hasValidUtf8(many ? reflection.GetRepeatedMessage(message, field, i)
                                                        : reflection.GetMessage(message, field));
            if (!sound) return false;
        }
    }
    return true;
}

}  // namespace korvale::server
