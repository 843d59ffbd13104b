#include "runtime/base/Log.h"
#include "runtime/base/SourceFolder.h"
#include "runtime/files/Package.h"
#include "runtime/skin/Library.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <iterator>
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
        load(folder / "HUD.swf");  // as the client does: it holds the theme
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

TEST_F(Skins, AreAllSound) {
    std::set<std::string> names;
    for (const auto& bundle : library.bundles())
        for (const std::string& name : bundle->skinNames()) {
            EXPECT_TRUE(names.insert(name).second) << name << " stands in two bundles";
            library.skin(name);
        }
    EXPECT_GT(names.size(), 10u);
    EXPECT_THAT(faults, testing::IsEmpty());
}

// Views name their skins, pictures and sounds in their own code.
TEST_F(Skins, HoldAllThatViewsAskFor) {
    const std::regex name(R"re("((?:ass(?:ets|est|ests)|com\.\w+|sound)\.[\w.]+\w)")re");
    std::vector<std::string> missing;
    for (const std::string folder : {"ui", "modules"}) {
        const fs::path root = fs::path(sourceFolder()) / "src" / folder;
        if (!fs::exists(root)) continue;
        for (const auto& file : fs::recursive_directory_iterator(root)) {
            if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
            std::ifstream in(file.path());
            const std::string text(std::istreambuf_iterator<char>(in), {});
            for (std::sregex_iterator at(text.begin(), text.end(), name), end; at != end; ++at)
                if (!defined((*at)[1])) missing.push_back(file.path().filename().string() + ": " + (*at)[1].str());
        }
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

}  // namespace
}  // namespace rt
