#pragma once

#include "data/user/SyncedValue.h"
#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>

namespace korvale {

// Account settings, and whether the free rename has been used.
namespace flags {
inline constexpr std::string_view highDefinition = "ST00100";
inline constexpr std::string_view sound = "ST00101";
inline constexpr std::string_view renamed = "ST00200";
}  // namespace flags

// Flags of an account: completed guides, settings, the free rename. The server stores them in a bit mask and in a
// string of "0" and "1". This class also tracks the function guide that is running.
class GuideFlags : public rt::Current<GuideFlags> {
public:
    enum : std::int32_t { AFC_1, AFC_2, AFC_3, AFC_4 };                                // the journey through Asia
    enum : std::int32_t { DY, DY_1, DY_2, DY_3, DY_4, DY_5, DY_6, DY_7, DY_8, DY_9 };  // endorsements
    enum : std::int32_t { DAILY_1 = 1, DAILY_2 };
    enum : std::int32_t { TASK_PLAYER, TASK_PLAYER_1, TASK_PLAYER_2, TASK_PLAYER_3 };
    enum : std::int32_t { STAR_1 = 1, TIANTI_1 = 1, COPY_1 = 1, CHIP_1 = 1, FORMATION_1 = 1 };

    GuideFlags();
    static GuideFlags& instance() { return current(); }

    void request();  // call this once, after entering the game

    // Initial values for a new account: the bit mask with these flags set, and the string with all or none.
    static std::uint32_t wordOf(std::initializer_list<std::string_view> ids);
    static std::string stringOf(bool done);

    bool isLoaded() const { return word_.get() && string_.get(); }
    rt::Signal<> loaded;  // screens that are already open refresh
    // False until the flags are loaded. True for unknown ids.
    bool isFlagSet(std::string_view id) const;
    void setFlag(std::string_view id, bool value = true);

    const std::string& currentGuideId() const { return guideId_; }  // empty: no guide is running
    std::int32_t currentGuideStep = 0;                              // advanced by the screen that the guide is in
    void startFunctionGuide(std::string_view functionId, std::int32_t step = 0);
    void endGuideStep();  // the player has completed the current step

    rt::Signal<> stepEnded;  // the highlight and the tip are hidden

private:
    void requestWord();
    void requestString();
    void notifyIfLoaded();
    void applySoundSetting() const;
    void writeWord(std::uint32_t word);
    void writeString(const std::string& text);

    SyncedValue<std::uint32_t> word_;
    SyncedValue<std::string> string_;
    std::string guideId_;
    rt::Scope scope_;
};

}  // namespace korvale
