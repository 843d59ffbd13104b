#pragma once

#include "runtime/system/Extension.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <map>
#include <string>
#include <utility>

// A native extension that writes down what it is called with, "name(a,b) ", and answers as the test says.
struct ScriptedExtension final : rt::Extension {
    // Under this id on the device that stands.
    static std::shared_ptr<ScriptedExtension> install(const char* id) {
        auto extension = std::make_shared<ScriptedExtension>();
        rt::extensions().offer(id, [extension] { return extension; });
        return extension;
    }

    std::string heard;
    std::map<std::string, rt::ExtensionValue> answers;  // by the call, or by "call(argument)"
    std::map<std::string, nlohmann::json> reports;      // what follows a call: its type and data
    std::string failing;                                // the call that throws

    std::string take() { return std::exchange(heard, ""); }
    void tell(const std::string& type, const nlohmann::json& data) {
        Extension::report("", nlohmann::json{{"type", type}, {"data", data}}.dump());
    }
    using Extension::report;

private:
    rt::ExtensionValue answer(std::string_view name, std::span<const rt::ExtensionValue> arguments) override {
        std::string call(name), list;
        for (const auto& a : arguments)
            list +=
                (list.empty() ? "" : ",") + (a.text() ? *a.text() : fmt::format("{}", a.number() ? *a.number() : 0));
        const std::string whole = call + '(' + list + ')';
        heard += whole + ' ';
        if (call == failing) throw std::runtime_error("out of order");
        if (const auto next = reports.find(call); next != reports.end()) Extension::report("", next->second.dump());
        const auto found = answers.contains(whole) ? answers.find(whole) : answers.find(call);
        return found == answers.end() ? rt::ExtensionValue() : found->second;
    }
};
