#include "runtime/base/Log.h"
#include "runtime/base/SourceFolder.h"
#include "runtime/files/Package.h"
#include "runtime/skin/Library.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <regex>
#include <set>

namespace rt {
namespace {
namespace fs = std::filesystem;

struct Skins : testing::Test {
    Library library;
    std::vector<std::string> faults;

    Skins() {
        addLogSink([this](LogLevel, std::string_view line) { faults.emplace_back(line); });
        const fs::path folder = builtPackage() / "swfAssets";
        load(folder / "HUD.swf");  // first, because it contains the theme
        for (const auto& file : fs::directory_iterator(folder))
            if (file.path().filename() != "HUD.swf") load(file.path());
    }
    ~Skins() override { clearLogSinks(); }
    void load(const fs::path& file) { library.load(file.filename(), readFile(file).value()); }

    bool defined(const std::string& name) const {
        for (const auto& bundle : library.bundles())
            if (bundle->skin(name, library) || bundle->picture(name) || bundle->sound(name)) return true;
        return false;
    }
};

TEST_F(Skins, LoadWithoutErrorsAndHaveUniqueNames) {
    std::set<std::string> names;
    for (const auto& bundle : library.bundles())
        for (const std::string& name : bundle->skinNames()) {
            EXPECT_TRUE(names.insert(name).second) << name << " is defined twice";
            library.skin(name);
        }
    EXPECT_GT(names.size(), 10u);
    EXPECT_THAT(faults, testing::IsEmpty());
}

// Returns the lists that are covered by another object, which would intercept their touches.
std::vector<std::string> coveredLists(Container& group) {
    std::vector<std::string> covered;
    for (std::size_t i = 0; i < group.count(); ++i) {
        auto* list = dynamic_cast<Container*>(&group.at(i));
        if (!list || !list->isInteractive()) continue;
        std::ranges::copy(coveredLists(*list), std::back_inserter(covered));
        const std::string& name = list->name();
        if (!name.ends_with("List") && !name.ends_with("listHolder") && !name.ends_with("mcContent")) continue;
        for (std::size_t later = i + 1; later < group.count(); ++later)
            if (!dynamic_cast<Container*>(&group.at(later)) && group.at(later).hitTest(list->boundsIn(group).middle()))
                covered.push_back(name);
    }
    return covered;
}

TEST_F(Skins, ListsAreNotCovered) {
    for (const auto& bundle : library.bundles())
        for (const std::string& name : bundle->skinNames())
            EXPECT_THAT(coveredLists(*library.skin(name)), testing::IsEmpty()) << name;
}

const std::regex artName(R"re("((?:ass(?:ets|est|ests)|com\.\w+|sound)\.[\w.]+\w)")re");

// Returns the first group of all matches, e.g. the names of skins in a source file.
std::vector<std::string> allOf(const std::string& text, const std::regex& what) {
    std::vector<std::string> found;
    for (std::sregex_iterator at(text.begin(), text.end(), what), end; at != end; ++at) found.push_back((*at)[1]);
    return found;
}

// Returns the source code of all views without comments. A header and its .cpp file are one entry.
std::map<std::string, std::string> viewSources() {
    std::map<std::string, std::string> sources;
    for (const char* folder : {"ui", "modules"})
        for (const auto& file : fs::recursive_directory_iterator(fs::path(sourceFolder()) / "src" / folder))
            if (file.path().extension() == ".cpp" || file.path().extension() == ".h")
                sources[fs::path(file.path()).replace_extension()] +=
                    std::regex_replace(std::string(textOf(readFile(file.path()).value())), std::regex("//.*"), "");
    return sources;
}

// Every name of a skin, picture or sound in the source code must exist in a bundle.
TEST_F(Skins, EveryNameUsedByAViewIsDefined) {
    std::vector<std::string> missing;
    for (const auto& [file, text] : viewSources())
        for (const std::string& asked : allOf(text, artName))
            if (!defined(asked)) missing.push_back(fs::path(file).filename().string() + ": " + asked);
    EXPECT_THAT(missing, testing::IsEmpty());
}

// The names of all descendants of some skins, on all frames.
class Names {
public:
    explicit Names(const Library& library) : library_(library) {}

    void addSkin(const std::string& name) {
        if (!skins_.insert(name).second) return;
        for (const auto& bundle : library_.bundles())
            if (const SkinPart* skin = bundle->skin(name, library_)) return add(*skin);
    }
    bool empty() const { return names_.empty(); }
    bool hold(std::string_view path) const {
        const auto parts = splitText(path, "/");
        return std::ranges::all_of(parts, [this](std::string_view part) { return names_.contains(std::string(part)); });
    }

private:
    void add(const SkinPart& part) {
        names_.insert(part.name);
        if (const auto* other = std::get_if<SkinPart::Other>(&part.kind)) addSkin(other->name);
        if (const auto* group = std::get_if<SkinPart::Group>(&part.kind))
            for (const SkinPart& child : group->children) add(child);
    }

    const Library& library_;
    std::set<std::string> names_, skins_;
};

// At run time, a misspelt child is only reported when its screen is opened. Here, each name is searched in the skins
// that the view's source file mentions and in those of its modules; if the view gets its skin from outside, in all
// skins.
TEST_F(Skins, EveryChildUsedByAViewExists) {
    const std::regex givenSkin(R"re(\(Skin (skin)[,)])re");
    const std::regex child(R"re(\b(?:text|clip|part|picture|input|shape)\("([\w/]+)"\))re");
    const std::regex module(R"re(enter="(\w+)" skin="[\w.]+")re"), moduleSkin(R"re(enter="\w+" skin="([\w.]+)")re");
    std::string modules;
    for (const auto& file : fs::recursive_directory_iterator(fs::path(sourceFolder()) / "src"))
        if (file.path().filename() == "gameconfig.xml") modules = textOf(readFile(file.path()).value());
    const auto controls = allOf(modules, module), controlSkins = allOf(modules, moduleSkin);
    EXPECT_GT(controls.size(), 10u);

    Names any(library);
    for (const auto& bundle : library.bundles())
        for (const std::string& skin : bundle->skinNames()) any.addSkin(skin);

    std::vector<std::string> missing;
    std::size_t asked = 0;
    for (const auto& [file, text] : viewSources()) {
        Names own(library);
        for (const std::string& skin : allOf(text, artName)) own.addSkin(skin);
        for (std::size_t i = 0; i < controls.size(); ++i)
            if (text.find(controls[i]) != text.npos) own.addSkin(controlSkins[i]);
        const bool isGiven = !allOf(text, givenSkin).empty();
        for (const std::string& path : allOf(text, child)) {
            ++asked;
            if (!(own.empty() || isGiven ? any : own).hold(path))
                missing.push_back(fs::path(file).filename().string() + ": " + path);
        }
    }
    EXPECT_GT(asked, 100u);
    EXPECT_THAT(missing, testing::IsEmpty());
}

}  // namespace
}  // namespace rt
