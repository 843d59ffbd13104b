#pragma once

#include "runtime/system/Extension.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <map>
#include <string>
#include <utility>

// A native extension for tests. Records its calls as "name(a,b) " and returns prepared answers.
struct ScriptedExtension final : rt::Extension {
    // Registers an extension under this id on the current device.
    static std::shared_ptr<ScriptedExtension> install(const char* id) {
        auto extension = std::make_shared<ScriptedExtension>();
        rt::extensions().offer(id, [extension] { return extension; });
        return extension;
    }

    std::string calls;
    std::map<std::string, rt::ExtensionValue> answers;  // by call, or by "call(argument)"
    std::map<std::string, nlohmann::json> reports;      // sent after a call: type and data
    std::string failing;                                // the call that throws

    std::string take() { return std::exchange(calls, ""); }
    void sendReport(const std::string& type, const nlohmann::json& data) {
        Extension::report("", nlohmann::json{{"type", type}, {"data", data}}.dump());
    }
    using Extension::report;

private:
    rt::ExtensionValue answer(std::string_view name, std::span<const rt::ExtensionValue> arguments) override {
        std::string call(name), list;
        for (const auto& a : arguments)
            list +=
                (list.empty() ? "" : ",") + (a.text() ? *a.text() : fmt::format("{}", a.number() ? *a.number() : 0));
        const std::string signature = call + '(' + list + ')';
        calls += signature + ' ';
        if (call == failing) throw std::runtime_error("out of order");
        if (const auto next = reports.find(call); next != reports.end()) Extension::report("", next->second.dump());
        const auto found = answers.contains(signature) ? answers.find(signature) : answers.find(call);
        return found == answers.end() ? rt::ExtensionValue() : found->second;
    }
};
