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

// The client: puts up the engine and all that lives as long as the program, and takes the road to the login screen.
class ZaruvUruv : public rt::Current<ZaruvUruv> {
public:
    explicit ZaruvUruv(const std::string& serverList);
    ~ZaruvUruv();
    static ZaruvUruv& instance() { return current(); }

    // One of GameConst's names; screens use it as a folder of their pictures.
    static std::string_view system();
    static std::string_view systemOf(std::string_view deviceText);

    // Counts the SDK's answer and each showing of the login screen; the host that started the game hears of
    // everyone after the first.
    void markInitStep();
    rt::Signal<> initComplete;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;

public:
    std::optional<Session> session;  // of the account that plays; begun by the log-in

private:
    int initStepCount_ = 0;
};

}  // namespace korvale
