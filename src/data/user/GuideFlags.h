#pragma once

#include "data/user/SyncedValue.h"
#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace korvale {

// Settings of an account, and that it has used its free rename.
namespace flags {
inline constexpr std::string_view highDefinition = "ST00100";
inline constexpr std::string_view sound = "ST00101";
inline constexpr std::string_view renamed = "ST00200";
}  // namespace flags

// Marks of what an account has done once: guides, settings, the free rename. The server keeps them in a word of flags
// and a string of "0" and "1". Beside them runs the short guide that follows the opening of a function.
class GuideFlags : public rt::Current<GuideFlags> {
public:
    // Steps of the function guides.
    enum : std::int32_t { AFC_1, AFC_2, AFC_3, AFC_4 };                                // the Asian champions copy
    enum : std::int32_t { DY, DY_1, DY_2, DY_3, DY_4, DY_5, DY_6, DY_7, DY_8, DY_9 };  // endorsements
    enum : std::int32_t { DAILY_1 = 1, DAILY_2 };
    enum : std::int32_t { TASK_PLAYER, TASK_PLAYER_1, TASK_PLAYER_2, TASK_PLAYER_3 };
    enum : std::int32_t { STAR_1 = 1, TIANTI_1 = 1, COPY_1 = 1, CHIP_1 = 1, FORMATION_1 = 1 };

    GuideFlags();
    static GuideFlags& instance() { return current(); }

    void request();  // once, after the game was entered

    // The flags as the server keeps them: the word in which these are set, and the string with all of its guides done,
    // or none.
    static std::uint32_t wordOf(std::initializer_list<std::string_view> ids);
    static std::string stringOf(bool done);

    bool isLoaded() const { return word_.get() && string_.get(); }
    rt::Signal<> loaded;  // screens that are up already show them
    // False until the server has answered; true for ids that nobody keeps.
    bool isFlagSet(std::string_view id) const;
    void setFlag(std::string_view id, bool value = true);

    const std::string& currentGuideId() const { return guideId_; }  // empty: no guide runs
    std::int32_t currentGuideStep = 0;                              // moved on by the screen that the guide is in
    void startFunctionGuide(std::string_view functionId, std::int32_t step = 0);
    void endGuideStep();  // the player has done what the step asked

    rt::Signal<> stepEnded;  // highlight and tip label go

private:
    void askWord();
    void askString();
    void tellArrival();
    void tellSound() const;
    void writeWord(std::uint32_t word);
    void writeString(const std::string& text);

    SyncedValue<std::uint32_t> word_;
    SyncedValue<std::string> string_;
    std::string guideId_;
    rt::Scope scope_;
};

}  // namespace korvale
