#pragma once

#include "data/session/Session.h"
#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace korvale {

struct GameConst {
    static constexpr std::string_view WINDOWS = "windows", ANDROID = "android", IOS = "ios";
};

// The client: creates the engine and everything else that lives as long as the program, and runs the startup.
class ZaruvUruv : public rt::Current<ZaruvUruv> {
public:
    explicit ZaruvUruv(const std::string& serverList);
    ~ZaruvUruv();
    static ZaruvUruv& instance() { return current(); }

    // One of GameConst's names, which some screens use as the name of an image folder.
    static std::string_view system();
    static std::string_view systemOf(std::string_view deviceText);

    // Counts the SDK's initialisation and each opening of the login screen. Every call but the first emits
    // `initComplete`, for the host that started the game.
    void markInitStep();
    rt::Signal<> initComplete;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;

public:
    std::optional<Session> session;  // of the current account, created at login

private:
    int initStepCount_ = 0;
};

}  // namespace korvale
