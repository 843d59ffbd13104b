/*
 * Completes an answer by reflection, so that it works for any message type. fillMissingFields()
 * walks through the fields: it leaves set values alone, descends into nested messages, and passes
 * missing required fields to fill(). That function takes the value from the request or a default,
 * and calls fillMissingFields() again for a nested message. The request is used at the top level
 * only.
 */
#include "server/world/DefaultAnswer.h"

#include "data/user/ServerClock.h"

#include <google/protobuf/descriptor.h>

#include <string_view>

namespace korvale::server {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace {

// The request's field of the same name and type, if it is set.
const FieldDescriptor* requestFieldFor(const Message* request, const FieldDescriptor& field) {
    // Fields with these two names get the default even if the request has them.
    if (!request || field.name() == "placeholder" || field.name() == "temp") return nullptr;
    const FieldDescriptor* same = request->GetDescriptor()->FindFieldByName(field.name());
    // The types must be equal, because fill() reads the request with the getter for the answer's
    // type.
    return same && !same->is_repeated() && same->cpp_type() == field.cpp_type() &&
                   request->GetReflection()->HasField(*request, same)
               ? same
               : nullptr;
}

// Start and end times enclose the current time; others are equal to it.
std::int64_t defaultTime(std::string_view name, std::int64_t now) {
    // Only the end of the name counts, so a prefix is allowed. On day 10, a period runs from day 9
    // to day 16.
    return name.ends_with("start_time") ? now - ServerClock::day
           : name.ends_with("end_time") ? now + 6 * ServerClock::day
                                        : now;
}

void fill(Message& answer, const FieldDescriptor& field, const Message* request, std::int64_t now) {
    const Reflection& to = *answer.GetReflection();
    const FieldDescriptor* source = requestFieldFor(request, field);
    const Reflection* from = source ? request->GetReflection() : nullptr;
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return to.SetInt32(&answer, &field, source ? from->GetInt32(*request, source) : 0);
        case FieldDescriptor::CPPTYPE_INT64:
            return to.SetInt64(&answer, &field,
                               source ? from->GetInt64(*request, source) : defaultTime(field.name(), now));
        case FieldDescriptor::CPPTYPE_BOOL:
            return to.SetBool(&answer, &field, source && from->GetBool(*request, source));
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return to.SetDouble(&answer, &field, source ? from->GetDouble(*request, source) : 0);
        case FieldDescriptor::CPPTYPE_STRING:
            return to.SetString(&answer, &field, source ? from->GetString(*request, source) : "");
        case FieldDescriptor::CPPTYPE_MESSAGE:
            // MutableMessage() also marks the nested message as present, even if it has no fields
            // to fill.
            return fillMissingFields(*to.MutableMessage(&answer, &field), nullptr, now);
        default:
            return;
    }
}

}  // namespace

void fillMissingFields(Message& answer, const Message* request, std::int64_t now) {
    const auto& type = *answer.GetDescriptor();
    const Reflection& reflection = *answer.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& field = *type.field(i);
        // Existing elements are completed, but an empty list stays empty.
        if (field.is_repeated()) {
            if (field.cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE)
                for (int n = 0; n < reflection.FieldSize(answer, &field); ++n)
                    fillMissingFields(*reflection.MutableRepeatedMessage(&answer, &field, n), nullptr, now);
        } else if (reflection.HasField(answer, &field)) {
            if (field.cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE)
                fillMissingFields(*reflection.MutableMessage(&answer, &field), nullptr, now);
        } else if (field.is_required()) {
            // Comes before the test of the names, so a required start or end time can be taken
            // from the request.
            fill(answer, field, request, now);
        } else if (field.name() == "start_time" || field.name() == "end_time") {
            // Optional times with exactly these names are set too, without regard to the request.
            // They must be int64 fields.
            reflection.SetInt64(&answer, &field, defaultTime(field.name(), now));
        }
    }
}

}  // namespace korvale::server
