/*
 * Converts between protobuf messages and their bytes, with stricter rules than the library's.
 * decodeBody() lets Checker walk the raw bytes along the message's descriptor first, so a message
 * that breaks a rule throws WireError before anything is stored. Only then does the library parse,
 * and 64-bit numbers are clamped if the walk met a large one. In the other direction, fill()
 * completes unset fields, from the schema's options in requests, before the message is serialized.
 */
#include "protocol/Codec.h"

#include "options.pb.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace korvale {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;
using google::protobuf::io::CodedInputStream;

namespace {

// The values are those of the encoding, so the low three bits of a tag can be cast directly. Types
// 3 and 4, used by groups, have no name here and make skip() fail.
enum class WireType { Varint, EightBytes, LengthDelimited, FourBytes = 5 };

// Limit for 64-bit integers, positive or negative. Only timestamps that mean "never" exceed it; clamped, they can be
// added without overflow.
constexpr std::int64_t maxTimestamp = std::int64_t{1} << 53;

// Compared as double, because the absolute value of the smallest 64-bit integer doesn't fit its
// type. A negative int32 is encoded with its sign extended to 64 bits, so -1 counts as small.
bool isTooLarge(std::uint64_t number) {
    return std::abs(double(std::int64_t(number))) > double(maxTimestamp);
}

void clampTimestamps(Message& message) {
    const Reflection& access = *message.GetReflection();
    std::vector<const FieldDescriptor*> set;
    // Lists only fields that are set, so clamping never creates a submessage or gives a value to
    // an unset field.
    access.ListFields(message, &set);
    for (const FieldDescriptor* field : set) {
        // Zero for a single field, which makes the loops below do nothing for it.
        const int count = field->is_repeated() ? access.FieldSize(message, field) : 0;
        const auto clamped = [](std::int64_t time) { return std::clamp(time, -maxTimestamp, maxTimestamp); };
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT64) {
            if (!field->is_repeated()) access.SetInt64(&message, field, clamped(access.GetInt64(message, field)));
            for (int i = 0; i < count; ++i)
                access.SetRepeatedInt64(&message, field, i, clamped(access.GetRepeatedInt64(message, field, i)));
        } else if (field->message_type()) {
            if (!field->is_repeated()) clampTimestamps(*access.MutableMessage(&message, field));
            for (int i = 0; i < count; ++i) clampTimestamps(*access.MutableRepeatedMessage(&message, field, i));
        }
    }
}

std::string nameOf(const FieldDescriptor& field) {
    return field.containing_type()->name() + "." + field.json_name();
}

WireType wireTypeOf(const FieldDescriptor& field) {
    switch (field.cpp_type()) {
        // Includes bytes fields, which share the C++ type of strings.
        case FieldDescriptor::CPPTYPE_STRING:
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return WireType::LengthDelimited;
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return WireType::EightBytes;
        default:
            return WireType::Varint;
    }
}

// Validates the encoded bytes before the protobuf library parses them.
class Checker {
public:
    explicit Checker(std::span<const std::uint8_t> body) : in_(body.data(), int(body.size())) {
        // With a limit over the whole body, BytesUntilLimit() counts down here just as it does
        // inside a nested message.
        in_.PushLimit(int(body.size()));
    }

    bool hasLargeNumbers = false;

    // Reads fields up to the current limit, which the caller has set to the end of this message.
    // Nested messages come back here through value(), each with its own list of fields seen.
    void message(const Descriptor& type) {
        std::vector<bool> seen(std::size_t(type.field_count()));
        while (in_.BytesUntilLimit() > 0) {
            const std::uint32_t tag = in_.ReadTagNoLastTag();
            // A tag of 18, for example, is field 2 (18 >> 3) with wire type 2 (18 & 7),
            // length-delimited.
            const int number = int(tag >> 3);
            const auto wireType = WireType(tag & 7);
            // A tag that can't be read is returned as 0, so it fails here too.
            require(number > 0, type);
            const FieldDescriptor* field = type.FindFieldByNumber(number);
            if (!field) {
                // Types marked as closed refuse unknown fields; in all others the value is
                // skipped.
                if (type.options().GetExtension(wire::closed))
                    throw WireError("Bad data format: " + type.name() + " has no field " + std::to_string(number) +
                                    ".");
                require(skip(wireType), type);
                continue;
            }
            if (!field->is_repeated()) {
                const auto index = std::size_t(field->index());
                if (seen[index]) throw WireError("Bad data format: " + nameOf(*field) + " cannot be set twice.");
                seen[index] = true;
            }
            value(*field, wireType);
        }
    }

private:
    // A repeated number may come packed or one by one. Packed, it has wire type 2 and the second
    // branch reads elements up to its length; single elements have the declared type and pass
    // through the last branch, as do strings.
    void value(const FieldDescriptor& field, WireType wireType) {
        const Descriptor& type = *field.containing_type();
        const WireType declared = wireTypeOf(field);
        if (field.message_type() && wireType == declared) {
            const auto end = enter(type);
            message(*field.message_type());
            in_.PopLimit(end);
        } else if (field.is_packable() && wireType == WireType::LengthDelimited) {
            const auto end = enter(type);
            while (in_.BytesUntilLimit() > 0) require(skip(declared), type);
            in_.PopLimit(end);
        } else if (wireType != declared || !skip(wireType)) {
            throw WireError("Bad data format: " + nameOf(field) + " cannot be read.");
        }
    }

    // Reads a length and narrows the limit to it. Checking it against the bytes left keeps a
    // nested value inside its parent and makes the cast to int fit. The caller must restore the
    // returned limit with PopLimit().
    CodedInputStream::Limit enter(const Descriptor& type) {
        std::uint32_t length = 0;
        require(in_.ReadVarint32(&length) && length <= std::uint32_t(in_.BytesUntilLimit()), type);
        return in_.PushLimit(int(length));
    }

    bool skip(WireType wireType) {
        std::uint64_t number = 0;
        std::uint32_t length = 0;
        switch (wireType) {
            case WireType::Varint:
                if (!in_.ReadVarint64(&number)) return false;
                // Unknown fields count too, which costs at most a needless pass of
                // clampTimestamps().
                hasLargeNumbers |= isTooLarge(number);
                return true;
            case WireType::EightBytes:
                return in_.Skip(8);
            // Reached for unknown fields only, since wireTypeOf() never returns this type.
            case WireType::FourBytes:
                return in_.Skip(4);
            case WireType::LengthDelimited:
                return in_.ReadVarint32(&length) && length <= std::uint32_t(in_.BytesUntilLimit()) &&
                       in_.Skip(int(length));
        }
        return false;
    }

    static void require(bool holds, const Descriptor& type) {
        if (!holds) throw WireError("Bad data format: " + type.name() + " is broken.");
    }

    CodedInputStream in_;
};

void setNumber(Message& message, const FieldDescriptor& field, int value) {
    const Reflection& access = *message.GetReflection();
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return access.SetInt32(&message, &field, value);
        case FieldDescriptor::CPPTYPE_INT64:
            return access.SetInt64(&message, &field, value);
        case FieldDescriptor::CPPTYPE_BOOL:
            return access.SetBool(&message, &field, value != 0);
        default:
            throw WireError(nameOf(field) + " isn't a number");
    }
}

// A value already set is kept. Otherwise a request takes the number from the field's `sent`
// option, if it has one, and a required field without it gets 0, false or its default double. An
// unset field with `sent` 7 thus becomes 7 in encodeRequest(), but stays unset in encodeBody()
// unless it is required.
void fill(Message& message, bool request) {
    const Descriptor& type = *message.GetDescriptor();
    const Reflection& access = *message.GetReflection();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor& field = *type.field(i);
        if (field.is_repeated()) {
            // Lists of plain values have no fields to complete, and an empty list stays empty.
            if (!field.message_type()) continue;
            for (int n = 0; n < access.FieldSize(message, &field); ++n)
                fill(*access.MutableRepeatedMessage(&message, &field, n), request);
        } else if (access.HasField(message, &field)) {
            if (field.message_type()) fill(*access.MutableMessage(&message, &field), request);
        } else if (request && field.options().HasExtension(wire::sent)) {
            setNumber(message, field, field.options().GetExtension(wire::sent));
        } else if (field.is_required()) {
            switch (field.cpp_type()) {
                case FieldDescriptor::CPPTYPE_INT32:
                case FieldDescriptor::CPPTYPE_BOOL:
                    setNumber(message, field, 0);
                    break;
                case FieldDescriptor::CPPTYPE_DOUBLE:
                    access.SetDouble(&message, &field, field.default_value_double());
                    break;
                default:
                    if (request) throw WireError(nameOf(field) + " must be set");
            }
        }
    }
}

std::string encode(Message& message, bool request) {
    fill(message, request);
    // The partial form doesn't insist on required fields, which fill() may have left unset.
    return message.SerializePartialAsString();
}

}  // namespace

// Merges into what the message already holds, so pass an empty one to get just the body's content.
// Missing required fields aren't reported.
void decodeBody(std::span<const std::uint8_t> body, Message& message) {
    Checker checker(body);
    checker.message(*message.GetDescriptor());
    CodedInputStream in(body.data(), int(body.size()));
    if (!message.MergePartialFromCodedStream(&in))
        throw WireError("Bad data format: " + message.GetDescriptor()->name() + " is broken.");
    if (checker.hasLargeNumbers) clampTimestamps(message);
}

// Like encodeRequest(), changes the caller's message: the values filled in remain there.
std::string encodeBody(Message& message) {
    return encode(message, false);
}
std::string encodeRequest(Message& message) {
    return encode(message, true);
}

}  // namespace korvale
