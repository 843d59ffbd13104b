#pragma once

#include "runtime/Frames.h"
#include "runtime/base/Bytes.h"

#include <concepts>
#include <functional>
#include <initializer_list>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace rt {

// An argument or result of a native extension. A byte buffer stays the caller's; the extension may write to it.
class ExtensionValue {
public:
    ExtensionValue() = default;  // no value
    ExtensionValue(bool flag) : value_(flag) {}
    template <class T>
    requires std::integral<T> || std::floating_point<T> ExtensionValue(T number) : value_(double(number)) {}
    ExtensionValue(std::string text) : value_(std::move(text)) {}
    ExtensionValue(std::string_view text) : value_(std::string(text)) {}
    ExtensionValue(const char* text) : value_(std::string(text)) {}
    ExtensionValue(Bytes& bytes) : value_(&bytes) {}

    // Null if the value is of another type.
    const std::string* text() const { return std::get_if<std::string>(&value_); }
    const double* number() const { return std::get_if<double>(&value_); }
    const bool* flag() const { return std::get_if<bool>(&value_); }
    Bytes* bytes() const {
        const auto* bytes = std::get_if<Bytes*>(&value_);
        return bytes ? *bytes : nullptr;
    }
    explicit operator bool() const { return value_.index() != 0; }
    friend bool operator==(const ExtensionValue&, const ExtensionValue&) = default;

private:
    std::variant<std::monostate, bool, double, std::string, Bytes*> value_;
};

// Native software of the device: a platform SDK, a phone service, a decoder.
class Extension : public std::enable_shared_from_this<Extension> {
public:
    virtual ~Extension() = default;

    // Blocks until the work is done. Throws if it fails.
    ExtensionValue call(std::string_view name, std::initializer_list<ExtensionValue> arguments = {}) {
        return answer(name, {arguments.begin(), arguments.size()});
    }

    Signal<const std::string&, const std::string&> status;  // code and level

protected:
    virtual ExtensionValue answer(std::string_view name, std::span<const ExtensionValue> arguments) = 0;
    // Emits `status` on the frame thread. Can be called from any thread.
    void report(std::string code, std::string level);

private:
    Frames& frames_ = frames();
};

// The extensions of this device, by id. Platforms and tests register theirs.
class Extensions : public Current<Extensions> {
public:
    using Maker = std::function<std::shared_ptr<Extension>()>;

    void offer(std::string id, Maker maker) { makers_[std::move(id)] = std::move(maker); }
    // Null if the device has no such extension or it fails to start.
    std::shared_ptr<Extension> open(std::string_view id) const;

private:
    std::map<std::string, Maker, std::less<>> makers_;
};

inline Extensions& extensions() {
    return Extensions::current();
}

}  // namespace rt
