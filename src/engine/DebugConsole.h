#pragma once

#include "runtime/text/TextInput.h"

#include <deque>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace korvale {

// Display objects by class, for finding leaks.
struct ObjectRegistry {
    std::map<std::string, std::vector<std::weak_ptr<rt::DisplayObject>>> objects;
    std::size_t objectMemory = 0;  // total size in bytes
};

// The testers' console: shows the engine's log over the game and runs commands. "help" lists them; one line can hold
// several.
//     DebugConsole console;
//     console.show(layer::top);
class DebugConsole {
public:
    DebugConsole();

    void show(std::string_view layerName);
    void hide() { panel_->removeFromParent(); }

    void enter(std::string_view commands);
    std::string shownText() const { return log_->text(); }

    ObjectRegistry* objectMangerInstance = nullptr;

private:
    struct Command;
    static std::span<const Command> commands();

    void help(std::string_view);
    void clear(std::string_view);
    void lock(std::string_view);
    void lineTo(std::string_view line);
    void logPrint(std::string_view levels);
    void printMemory(std::string_view);
    void printObjectLen(std::string_view);
    void printObjectMemory(std::string_view);
    void printObject(std::string_view);
    void addObject(std::string_view);
    void removeObject(std::string_view);
    void disposeObject(std::string_view);

    void add(const std::string& line);
    void refresh();
    template <class F>
    void eachOffStage(F act);

    std::shared_ptr<rt::Container> panel_ = rt::make<rt::Container>(), objects_ = rt::make<rt::Container>();
    std::shared_ptr<rt::TextField> log_;
    std::shared_ptr<rt::TextInput> command_;
    std::deque<std::string> lines_;
    std::size_t first_ = 0;
    bool locking_ = false;  // new lines don't scroll the text
    rt::Scope scope_;
};

}  // namespace korvale
