/*
 * Stores which guides are done, along with some account settings, in two values on the server: a
 * word of bits and a string with one character per flag. isFlagSet and setFlag pick the right
 * value by the flag's id, so callers needn't know where it lies. A change goes into word_ or
 * string_, whose callbacks send it to the server, and the answer is handed back to them. While a
 * guide runs, endGuideStep compares its step with a table and sets the flag once the final one
 * ends.
 */
#include "data/user/GuideFlags.h"

#include "data/Functions.h"
#include "data/Notifiers.h"
#include "protocol/Net.h"

#include "account.pb.h"

#include <algorithm>
#include <array>

namespace korvale {
namespace {

// Positions in the string.
constexpr std::array<std::string_view, 7> stringIds{
    guides::formations,    guides::tactics,         guides::league, functions::sponsorTalks,
    functions::collection, functions::playerLevels, guides::journey};

// A flag stored in the word. Bits up to 30 keep the value positive when writeWord turns it into a
// signed number.
struct WordFlag {
    std::string_view id;
    int bit;
};
constexpr WordFlag wordFlags[] = {{functions::bench, 2},
                                  {functions::eliteCopies, 3},
                                  {functions::formations, 4},
                                  {flags::renamed, 5},
                                  {"ST00105", 25},
                                  {"ST00104", 26},
                                  {"ST00103", 27},
                                  {"ST00102", 28},
                                  {flags::sound, 29},
                                  {flags::highDefinition, 30}};
constexpr std::uint32_t alwaysSet = 1u << 1;  // a request with the value 0 reads the flags instead of writing them

// The step that completes a guide.
struct FinalStep {
    // The guide's id, by which endGuideStep searches. Guides can therefore share a step, as
    // kingFeast and peakDuel do with COPY_1.
    std::string_view id;
    std::int32_t step;
};
// Marks guides that are complete as soon as one of their steps ends.
constexpr std::int32_t anyStep = -1;
using Steps = GuideFlags;
constexpr FinalStep finalSteps[] = {{functions::sponsorTalks, Steps::DY_9},
                                    {functions::mainTasks, Steps::DAILY_2},
                                    {functions::playerStars, Steps::STAR_1},
                                    {functions::ladder, Steps::TIANTI_1},
                                    {functions::kingFeast, Steps::COPY_1},
                                    {functions::peakDuel, Steps::COPY_1},
                                    {functions::playerPieces, Steps::CHIP_1},
                                    {functions::tacticsTraining, Steps::FORMATION_1},
                                    {guides::journey, Steps::AFC_4},
                                    {functions::bench, anyStep},
                                    {guides::formations, anyStep},
                                    {guides::tactics, anyStep},
                                    {guides::league, anyStep},
                                    {functions::collection, anyStep},
                                    {functions::recycling, anyStep},
                                    {functions::playerLevels, anyStep},
                                    {functions::eliteCopies, anyStep},
                                    {functions::strengthening, anyStep}};

// Returns 0 for an id without a bit, which callers use as the sign that the word doesn't hold it.
// For bench, bit 2 gives the mask 4.
std::uint32_t maskOf(std::string_view id) {
    const auto flag = std::ranges::find(wordFlags, id, &WordFlag::id);
    return flag == std::end(wordFlags) ? 0 : 1u << flag->bit;
}

// Extends a shorter string with unset flags, so "101" becomes "1010000". A longer one is kept
// whole, so positions not listed here survive a write.
void pad(std::string& text) {
    text.resize(std::max(text.size(), stringIds.size()), '0');
}

}  // namespace

GuideFlags::GuideFlags()
    : word_([this](std::uint32_t word) { writeWord(word); }),
      string_([this](const std::string& text) { writeString(text); }) {}

// Ids without a bit add nothing. For flags::renamed the result is 2 | 32 = 34.
std::uint32_t GuideFlags::wordOf(std::initializer_list<std::string_view> ids) {
    std::uint32_t word = alwaysSet;
    for (const std::string_view id : ids) word |= maskOf(id);
    return word;
}

std::string GuideFlags::stringOf(bool done) {
    return std::string(stringIds.size(), done ? '1' : '0');
}

// Sends two independent requests whose answers may come in either order, so each handler calls
// notifyIfLoaded.
void GuideFlags::request() {
    requestWord();
    requestString();
}

bool GuideFlags::isFlagSet(std::string_view id) const {
    const std::string* text = string_.get();
    // Until the string has arrived, all flags read as unset, including those in the word.
    if (!text) return false;
    // An id that isn't in the list gives its size as the place, which sends the search on to the
    // word.
    const auto place = std::size_t(std::ranges::find(stringIds, id) - stringIds.begin());
    if (place < stringIds.size()) return place < text->size() && (*text)[place] == '1';
    const std::uint32_t mask = maskOf(id);
    // An id that is in neither value counts as set once the string is loaded. A flag in the word
    // also needs the word to be loaded.
    return mask == 0 || (word_.get() && (*word_.get() & mask) != 0);
}

void GuideFlags::setFlag(std::string_view id, bool value) {
    const auto place = std::size_t(std::ranges::find(stringIds, id) - stringIds.begin());
    if (place < stringIds.size()) {
        string_.change([place, value](std::string& text) {
            // Makes sure that the place exists before it is written, as the string may be shorter
            // than the list.
            pad(text);
            text[place] = value ? '1' : '0';
        });
    } else if (const std::uint32_t mask = maskOf(id)) {
        // With bench, the word 2 becomes 6 when set and 2 again when cleared. Adding alwaysSet
        // also after clearing keeps the word from becoming 0, which the server would take as a
        // read.
        word_.change([mask, value](std::uint32_t& word) { word = (value ? word | mask : word & ~mask) | alwaysSet; });
    }
}

void GuideFlags::startFunctionGuide(std::string_view functionId, std::int32_t step) {
    guideId_ = functionId;
    currentGuideStep = step;
}

void GuideFlags::endGuideStep() {
    const auto last = std::ranges::find(finalSteps, guideId_, &FinalStep::id);
    // A guide that isn't in the table gets no flag here, whatever its step.
    if (last != std::end(finalSteps) && (last->step == anyStep || last->step == currentGuideStep)) {
        // Must come before the reset below, which overwrites guideId_.
        setFlag(guideId_);
        startFunctionGuide("");
    }
    // Emitted after each step, whether or not it completed the guide, and after the flag was set.
    stepEnded.emit();
}

void GuideFlags::requestWord() {
    wire::OneTimeReqMsg request;
    // The same message type reads and writes the word; 0 asks for the current value.
    request.set_msg(0);
    net().call(scope_, request,
               [this](const wire::OneTimeRspMsg& answer) {
                   word_.received(std::uint32_t(answer.msg()));
                   notifyIfLoaded();
               },
               {.errorBox = false});
}

void GuideFlags::requestString() {
    wire::UserGuideReqMsg request;
    request.set_temp(1);
    net().call(scope_, request,
               [this](const wire::UserGuideRspMsg& answer) {
                   // Pads the received string too, so an account with a shorter one gets unset
                   // flags for the missing positions.
                   string_.received(answer.guide_str(), pad);
                   notifyIfLoaded();
               },
               {.errorBox = false});
}

void GuideFlags::notifyIfLoaded() {
    if (isLoaded()) loaded.emit();
}

// Sets the device's own sound setting to that of the account. Not called at the log-in, so that one device doesn't mute
// another.
void GuideFlags::applySoundSetting() const {
    // Does nothing while the word is missing or 0, so the device keeps its own setting until the
    // account has one.
    if (word_.get() && *word_.get() != 0) UserNotifier::e().onMusicSwitched.emit(isFlagSet(flags::sound));
}

void GuideFlags::writeWord(std::uint32_t word) {
    wire::OneTimeReqMsg request;
    request.set_msg(std::int32_t(word));
    // Both results are reported to word_: the value from the answer after a success, an empty one
    // after a failure. Without the second, word_ wouldn't learn that the write had ended.
    net().call(scope_, request,
               [this](const wire::OneTimeRspMsg& answer) { word_.written(std::uint32_t(answer.msg())); },
               {.failed = [this](auto&) { word_.written({}); }, .errorBox = false});
}

void GuideFlags::writeString(const std::string& text) {
    wire::UpdateUserGuideReqMsg request;
    request.set_guide_str(text);
    // Reports success and failure to string_ in the same way as writeWord does for the word.
    net().call(scope_, request,
               [this](const wire::UpdateUserGuideRspMsg& answer) {
                   string_.written(answer.guide_str());
                   applySoundSetting();
               },
               {.failed = [this](auto&) { string_.written({}); }, .errorBox = false});
}

}  // namespace korvale
