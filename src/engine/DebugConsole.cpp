#include "engine/DebugConsole.h"

#include "engine/Director.h"
#include "runtime/base/Numbers.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace korvale {
namespace {

constexpr std::size_t maxLines = 1000;
constexpr float commandHeight = 24;

std::size_t memoryInUse() {
    std::size_t pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return resident * 4096;
}

}  // namespace

struct DebugConsole::Command {
    std::string_view name, description;
    void (DebugConsole::*run)(std::string_view);
    bool hasArgument = false;
};

std::span<const DebugConsole::Command> DebugConsole::commands() {
    static constexpr Command all[] = {
        {"help", "帮助 所有的命令可以用空格分隔连用 类似于dos命令", &DebugConsole::help},
        {"objects", "当前所有的组件数", &DebugConsole::printObjectLen},
        {"memory", "当前的程序所用的内存", &DebugConsole::printMemory},
        {"objectmemory", "所有组件类所占内存", &DebugConsole::printObjectMemory},
        {"printobject", "打印当前所有组件所占的个数和内存", &DebugConsole::printObject},
        {"print", "打印当前内存中的对象", &DebugConsole::printObject},
        {"clear", "清理当前界面的内容", &DebugConsole::clear},
        {"lock", "锁定或解锁当前页面的滚动", &DebugConsole::lock},
        {"addobject", "添加未释放的显示对象到舞台", &DebugConsole::addObject},
        {"removeobject", "删除舞台上未释放的对象", &DebugConsole::removeObject},
        {"disposeobject", "强制释放未释放干净的对象", &DebugConsole::disposeObject},
        {"log", "设置打印日志  0 error 1 waring 2 socket 3 temp 4 info 5 event 6 loader 用法(log 0,1,2)",
         &DebugConsole::logPrint, true},
        {"lineto", "跳转到目标行 用法 (lineto 299)", &DebugConsole::lineTo, true},
    };
    return all;
}

DebugConsole::DebugConsole() {
    const rt::TextStyle style{.size = 14, .colour = {0xCCCCCC, 1}};
    const rt::Point size{design::width, design::height};
    auto back = rt::make<rt::Shape>();
    back->rect({0, 0, size.x, size.y}, rt::Colour{0, 0.5f});
    panel_->setName("DebugConsole");
    panel_->add(back);

    log_ = rt::make<rt::TextField>(style, rt::Point{size.x, size.y - 80});
    log_->setInteractive(false);
    log_->setWrap(true);
    panel_->add(log_);

    const rt::Rect place{0, size.y - 80 + 20, size.x, commandHeight};
    auto border = rt::make<rt::Shape>();
    border->box({place, {}, {}, {0xFF0000, 1}, 1});
    panel_->add(border);
    command_ = rt::make<rt::TextInput>(style, rt::Point{place.width, place.height});
    command_->setName("command");
    command_->setPosition(place.x, place.y);
    command_->submitted.connect(scope_, [this] {
        enter(command_->text());
        command_->setText("");
    });
    panel_->add(command_);
    panel_->add(objects_);
    add("\nWelcome to use Torvik Debuger 0.0.\nEnjoy it. Thanks.");
    LogManager::instance().consoleLine.connect(scope_, [this](const std::string& line) { add(line); });
}

void DebugConsole::show(std::string_view layerName) {
    LayerManager::instance().addToLayer(layerName, panel_);
}

void DebugConsole::enter(std::string_view text) {
    std::istringstream words{std::string(text)};
    for (std::string word; words >> word;) {
        if (word.find('=') != word.npos) {
            GMParaments::instance().addParamentToDic(word);
            continue;
        }
        const auto command = std::ranges::find(commands(), word, &Command::name);
        if (command == commands().end()) {
            add("[ERROR] " + word);
            continue;
        }
        std::string argument;
        if (command->hasArgument) words >> argument;
        (this->*command->run)(argument);
    }
}

void DebugConsole::help(std::string_view) {
    for (const Command& command : commands()) add(fmt::format("{} {}", command.name, command.description));
    add("*=* 动态设置属性值 例如 debug=4 (0 全部关闭 1 控制台日志 2 网页日志 4 面板日志 8 面板 后设置的覆盖先设置的)");
}

void DebugConsole::clear(std::string_view) {
    lines_.clear();
    first_ = 0;
    refresh();
}

void DebugConsole::lock(std::string_view) {
    locking_ = !locking_;
}

void DebugConsole::lineTo(std::string_view line) {
    const auto last = std::int64_t(lines_.empty() ? 0 : lines_.size() - 1);
    first_ = std::size_t(std::clamp<std::int64_t>(rt::parseIntPrefix(line).value_or(0), 0, last));
    refresh();
}

void DebugConsole::logPrint(std::string_view levels) {
    auto& shown = LogManager::instance().printState;
    shown.clear();
    std::istringstream numbers{std::string(levels)};
    for (std::string number; std::getline(numbers, number, ',');)
        if (const auto level = rt::parseInt(number); level && *level >= 0 && *level <= int(LogManager::Level::Loader))
            shown.insert(LogManager::Level(*level));
}

void DebugConsole::printMemory(std::string_view) {
    add(fmt::format("[SYSTEM] 当前系统所用内存为{}", memoryInUse()));
}

void DebugConsole::printObjectLen(std::string_view) {
    std::size_t count = 0;
    if (objectMangerInstance)
        for (const auto& [name, objects] : objectMangerInstance->objects) count += objects.size();
    add(fmt::format("[SYSTEM] 当前组件的共个数为{}", count));
}

void DebugConsole::printObjectMemory(std::string_view) {
    add(fmt::format("[SYSTEM] 当前系统组件所用内存为{}(new 出每个类所占用的内存.不是具体对象所占用的内存)",
                    objectMangerInstance ? objectMangerInstance->objectMemory : 0));
}

void DebugConsole::printObject(std::string_view) {
    add("[SYSTEM] 当前具体对象 具体类内存(不是具体对象所占的内存 而是new 一个类所需的内存)");
    if (!objectMangerInstance) return;
    for (const auto& [name, objects] : objectMangerInstance->objects) add(fmt::format("{} {}", name, objects.size()));
}

template <class F>
void DebugConsole::eachOffStage(F act) {
    if (!objectMangerInstance) return;
    for (auto& [name, objects] : objectMangerInstance->objects)
        std::erase_if(objects, [&](const auto& weak) {
            const auto object = weak.lock();
            return !object || (!object->onStage() && act(object));
        });
}

void DebugConsole::addObject(std::string_view) {
    eachOffStage([this](const auto& object) { return objects_->add(object), false; });
}

void DebugConsole::removeObject(std::string_view) {
    objects_->removeAll();
}

void DebugConsole::disposeObject(std::string_view) {
    eachOffStage([](const auto& object) {
        object->removeFromParent();
        if (auto* container = dynamic_cast<rt::Container*>(object.get())) container->removeAll();
        return true;
    });
}

void DebugConsole::add(const std::string& line) {
    lines_.push_back(line);
    if (lines_.size() > maxLines) lines_.pop_front();
    if (locking_) return;
    const auto fits = std::size_t(log_->height() / (log_->style().size * 1.4f));
    first_ = lines_.size() > fits ? lines_.size() - fits : 0;
    refresh();
}

void DebugConsole::refresh() {
    std::string text;
    for (std::size_t i = first_; i < lines_.size(); ++i) text += lines_[i] + '\n';
    log_->setText(text);
}

}  // namespace korvale
