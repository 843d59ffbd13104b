/*
 * Loads small XML skins into a Library and checks the objects built from them, their layout on
 * stages of different sizes and the errors reported. The fixture first loads a theme, since the
 * skins refer to its colours and components; load() then packs further skins into a zip and adds
 * them as a bundle. For an unknown class create() throws, while skin() reports the error and
 * returns a placeholder. Log lines are collected, so that a test can also demand that there are
 * none.
 */
#include "runtime/base/Guard.h"
#include "runtime/base/Log.h"
#include "runtime/display/Stage.h"
#include "runtime/files/Zip.h"
#include "runtime/skin/Children.h"
#include "runtime/skin/Library.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <unistd.h>

namespace rt {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The text of "button" is a default that a use may override, and {text} inserts it into the label.
// "button.small" takes over the frames and the label but has its own size, to which W and H in the
// label then refer.
constexpr const char* theme = R"(<theme>
  <colour name="chalk" value="#FFFFFF"/>
  <letters name="body" size="20" colour="chalk"/>
  <component name="button" size="200x60" text="">
    <frame><box fill="chalk"/></frame>
    <frame label="off"><box fill="chalk .5"/></frame>
    <text name="labelTxt" size="WxH-4" align="center" text="{text}"/>
  </component>
  <component name="button.small" is="button" size="120x40"/>
  <component name="plate" r="8"><shade at="-9,-9" size="W+18xH+18" fill="#000000 .2"/><box r="{r}" fill="chalk"/></component>
</theme>)";

struct LibraryTest : testing::Test {
    Library library;
    std::vector<std::string> log;
    // The process id keeps tests that run in parallel from overwriting each other's file.
    std::filesystem::path zip = std::filesystem::path(testing::TempDir()) / fmt::format("skins-{}.zip", getpid());

    LibraryTest() {
        // Added before the theme is loaded, so that tests that expect an empty log also cover the
        // theme.
        addLogSink([this](LogLevel, std::string_view line) { log.emplace_back(line); });
        library.load("Theme", zipOf(zip, {{"theme.xml", theme}}));
    }
    ~LibraryTest() override {
        // The sink writes to this fixture's log and must not outlive it.
        clearLogSinks();
        std::filesystem::remove(zip);
    }

    std::shared_ptr<const Bundle> load(const std::string& skins) {
        return library.load("Test", zipOf(zip, {{"skins.xml", "<skins>\n" + skins + "</skins>"}}));
    }
};

TEST_F(LibraryTest, CreatesNamedChildrenAtTheirPositions) {
    load(R"(<skin class="assets.Box" size="640x360">
      <use style="plate" size="640x360"/>
      <use name="okBtn" style="button.small" at="W-140,H/2" text="确 定"/>
      <group name="list" at="8,8" size="240x90"/>
      <text name="title" at="16,0" size="200x40" text="提示"/>
    </skin>)");
    const auto box = library.create("assets.Box");
    // The name is the part of the class after the dot.
    EXPECT_EQ(box->name(), "Box");
    EXPECT_EQ(box->localBounds(), (Rect{0, 0, 640, 360})) << "shades don't count for the bounds";

    Children children(*box);
    Clip& button = children.clip("okBtn");
    // W and H are those of the surrounding skin: 640 - 140 = 500 and 360 / 2 = 180.
    EXPECT_EQ(button.position(), (Point{500, 180}));
    EXPECT_EQ(button.width(), 120);
    EXPECT_EQ(children.text("okBtn/labelTxt").text(), "确 定");
    // The label's H-4 with the 40 of "button.small", not the 60 of "button".
    EXPECT_EQ(children.text("okBtn/labelTxt").height(), 36);
    EXPECT_EQ(children.clip("list").height(), 90) << "an empty group has its size as bounds";
    EXPECT_EQ(children.text("title").text(), "提示");

    EXPECT_FALSE(button.playing());
    // Frames count from 1, and the unlabelled frame comes first.
    EXPECT_EQ(button.frameOf("off"), 2);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(LibraryTest, ShapesAreResizedWithoutScaling) {
    load(R"(<skin class="bar">
      <box name="fill" at="4,4" size="300x16" r="4" fill="chalk"/>
      <use name="progress" style="plate" size="300x16"/>
      <use name="button" style="button" rest="off"/>
    </skin>)");
    const auto skin = library.create("bar");
    // The attribute rest="off" chose the frame at creation.
    EXPECT_EQ(Children(*skin).clip("button").currentFrame(), 2);
    for (const char* name : {"fill", "progress"}) {
        DisplayObject& bar = Children(*skin).part(name);
        // The width must be able to return from 0, which a mere scale factor makes difficult. Here
        // the new width goes into the shape itself and the scale stays 1.
        bar.setWidth(0);
        bar.setWidth(150);
        EXPECT_EQ(bar.width(), 150) << name;
        EXPECT_EQ(bar.scaleX(), 1) << name;
        bar.setScaleX(0);
        // At scale 0 no width of the shape can appear as 150, so its own width becomes 0. That
        // shows as soon as the scale is 1 again.
        bar.setWidth(150);
        bar.setScaleX(1);
        EXPECT_EQ(bar.width(), 0) << name << " has no size at scale 0";
    }
    DisplayObject& button = Children(*skin).part("button");
    button.setWidth(100);
    // 100 of the original 200.
    EXPECT_EQ(button.scaleX(), 0.5f) << "groups with texts are scaled";
}

TEST_F(LibraryTest, ObjectsFollowTheEdgesOfTheScreen) {
    load(R"(<skin class="screen">
      <art follow="left top"><text name="title" at="100,20" size="80x40"/></art>
      <group name="menu" at="0,608" follow="bottom"><group name="button" at="24,0"/></group>
      <box name="plate" at="24,164" size="100xH-264" fill="#000000" follow="top bottom"/>
      <group name="list" at="32,172" size="80xH-280" follow="top bottom"/>
      <text name="third" at="8,300" size="80x40" follow="25%"/>
      <group name="card" at="100,200" size="50x80" scale=".5" tall="1.2"/>
    </skin>)");
    Stage stage(1600, 720);
    const auto layer = make<Container>(), screen = make<Container>();
    stage.add(layer);
    layer->add(screen);
    layer->setPosition(160, 0);
    // The offset of the screen must not count: the positions expected below result from the stage
    // and the layer alone.
    screen->setPosition(7, 7);  // as in an opening animation
    const auto skin = library.create("screen");
    Children children(*skin);
    float extraHeight = 0;
    children.clip("list").extraHeightChanged.connect([&](float by) { extraHeight = by; });
    // The second visit shows that shifts are computed from the original positions and don't add up
    // each time the skin is shown.
    for (int visit = 0; visit < 2; ++visit) {
        screen->add(skin);
        // The stage's left edge is 160 left of the layer's origin, so the title moves from 100 to
        // -60. The top edges coincide, so y remains 20.
        EXPECT_EQ(children.part("title").position(), (Point{-60, 20}));
        EXPECT_EQ(children.part("menu").position(), (Point{0, 608}));
        // H is 720 here, and 720 - 264 = 456.
        EXPECT_EQ(children.part("plate").height(), 456);
        skin->removeFromParent();
    }
    screen->add(skin);
    layer->setPosition(0, 60);
    layer->setScale(0.5f);
    stage.resize(640, 480);
    // In units of the layer, the stage now begins at -60 / 0.5 = -120 and ends at (480 - 60) / 0.5
    // = 840. That is 120 more than 720 at both ends, so the title moves up from 20 to -100.
    EXPECT_EQ(children.part("title").position(), (Point{100, -100}));
    // The bottom edge moved down by 120: 608 + 120 = 728.
    EXPECT_EQ(children.part("menu").position(), (Point{0, 728}));
    // Its parent has already moved, so a child within it keeps its own position.
    EXPECT_EQ(children.part("menu/button").position(), (Point{24, 0}));
    EXPECT_EQ(children.part("plate").position(), (Point{24, 44}));
    // Following both edges stretches the plate by twice 120: 456 + 240 = 696, while its top moves
    // from 164 to 44.
    EXPECT_EQ(children.part("plate").height(), 696);
    EXPECT_EQ(children.part("list").position(), (Point{32, 52}));
    // The list announces the added height by a signal, from which its owner can tell how much more
    // fits in.
    EXPECT_EQ(extraHeight, 240);
    // 25% of the way from the top edge's shift of -120 to the bottom edge's of 120 is -60, and 300
    // - 60 = 240.
    EXPECT_EQ(children.part("third").position(), (Point{8, 240}));
    // The scale of .5 grows by 1.2 to .6 around the centre. The width goes from 25 to 30 and the
    // height from 40 to 48, so the corner moves by -2.5 and -4.
    EXPECT_EQ(children.part("card").position(), (Point{97.5f, 196}));
    EXPECT_FLOAT_EQ(children.part("card").width(), 30);
    layer->setPosition(0, 0);
    stage.resize(640, 360);
    // 360 / 0.5 is 720 again, so there is no extra height and the card is back at its original
    // place and scale.
    EXPECT_EQ(children.part("card").position(), (Point{100, 200}));
    EXPECT_EQ(children.part("card").width(), 25);
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(LibraryTest, ChildrenExistOnlyOnTheirFrames) {
    load(R"(<skin class="assets.Places">
      <frame label="442"><group name="p0" at="1,2"/></frame>
      <frame label="352"><group name="p0" at="3,4"/><group name="p1"/></frame>
      <text name="always" text="x"/>
    </skin>
    <skin class="movie" frames="10">
      <box name="ball" size="8x8" fill="chalk"><key frame="1"/><key frame="5" at="40,0"/><key frame="6" at="80,0" glide="no"/></box>
      <box name="late" size="8x8" fill="chalk" frame="4-6"/>
      <label frame="4" name="goal"/>
    </skin>)");
    const auto places = library.create("assets.Places");
    EXPECT_EQ(places->find("p0")->position(), (Point{1, 2}));
    places->gotoAndStop("352");
    // Both frames define a "p0" of their own, and find() returns the one of the current frame.
    EXPECT_EQ(places->find("p0")->position(), (Point{3, 4}));
    EXPECT_TRUE(places->find("p1"));
    EXPECT_TRUE(places->find("always"));

    const auto movie = library.create("movie");
    EXPECT_EQ(movie->totalFrames(), 10);
    EXPECT_TRUE(movie->playing());
    // The movie starts on frame 1, and this box exists from frame 4 to 6.
    EXPECT_FALSE(movie->find("late"));
    movie->gotoAndStop("goal");
    EXPECT_TRUE(movie->find("late"));
    // The label "goal" is on frame 4, three of the four steps from the key on frame 1 to the one
    // on frame 5: 40 * 3 / 4 = 30.
    EXPECT_EQ(movie->find("ball")->x(), 30);
    movie->gotoAndStop(9);
    // After the last key, on frame 6, the position stays as it is.
    EXPECT_EQ(movie->find("ball")->x(), 80);
}

TEST_F(LibraryTest, ErrorsAreLoggedWithLineAndTheRestIsUsed) {
    load(R"(<skin class="faulty" size="100x100">
      <box fill="nowhere"/>
      <use style="missing"/>
      <box size="10"/>
      <picture src="icon.none"/>
      <text>a <font color="chalk">b</font> <font color="gras">c</font></text>
      <text text="{open"/>
      <text name="rest" text="here"/>
    </skin>)");
    const auto skin = library.skin("faulty");
    EXPECT_THAT(log, ElementsAre(HasSubstr("Test/skins.xml:3: unknown colour 'nowhere'"),
                                 HasSubstr("Test/skins.xml:4: unknown component 'missing'"),
                                 HasSubstr("Test/skins.xml:5: '10' lacks a 'x'"),
                                 HasSubstr("Test/skins.xml:6: unknown picture 'icon.none'"),
                                 HasSubstr("Test/skins.xml:7: unknown colour 'gras'"),
                                 HasSubstr("Test/skins.xml:8: '{open' lacks a '}'")));
    log.clear();

    Children children(*skin);
    EXPECT_EQ(children.text("rest").text(), "here");
    EXPECT_EQ(skin->hitTest({50, 90}), nullptr) << "error marks don't block the pointer";
    // A missing child, or one of another type, is logged and replaced by an object that can be
    // used without effect, so callers needn't check.
    children.text("nameTxt").setText("harmless");
    children.clip("rest").gotoAndStop(3);
    EXPECT_THAT(log, ElementsAre(HasSubstr("skin faulty: no child 'nameTxt'"),
                                 HasSubstr("skin faulty: 'rest' has the wrong type")));
}

TEST_F(LibraryTest, EndlessSkinsAreRejected) {
    // Nested deeply enough that a parser which recurses for every parenthesis could exhaust the
    // stack.
    const std::string deep(100'000, '(');
    // These inputs are short but would need endless recursion or huge amounts of memory. The
    // nested groups each keep to the limit of 10000, yet would make 9999 * 9999, about 100
    // million, boxes; so the total is limited too.
    const std::pair<std::string, const char*> cases[] = {
        {"<use skin='endless'/>", "endless contains itself"},
        {"<use skin='other'/>", "endless contains itself"},
        {"<box at='" + deep + "1,0'/>", "isn't a length"},
        {"<box count='2000000000' size='1x1'/>", "2000000000 is more than 100000"},
        {"<box count='20000' size='1x1'/>", "count is 20000, and must be from 0 to 10000"},
        {"<group count='9999'><group count='9999'><box size='1x1'/></group></group>", "more than 50000 elements"},
        {"<use style='twice'/>", "components use each other recursively"},
        {"<group frames='3000000000'/>", "3000000000 is more than 100000"},
        {"<label frame='1e30' name='x'/>", "isn't a range of frames"},
    };
    // Some of these errors are logged and others reach the exception handler. Both end up in one
    // list, so that the check needn't tell them apart.
    setExceptionHandler([this](const std::string& what, auto&) { log.push_back(what); });
    for (const auto& [inside, error] : cases) {
        log.clear();
        const auto bundle = load(
            "<component name='twice'><use style='twice'/><use style='twice'/></component>"
            "<skin class='other'><use skin='endless'/></skin><skin class='endless'>" +
            inside + "</skin>");
        // Even a rejected skin yields an object.
        EXPECT_TRUE(library.skin("endless")) << inside.substr(0, 60);
        EXPECT_THAT(log, testing::Contains(HasSubstr(error))) << inside.substr(0, 60);
        // The next case defines the same classes again.
        library.unload(bundle);
    }
    // The handler refers to this fixture, so it must be removed before the fixture is destroyed.
    setExceptionHandler({});
}

TEST_F(LibraryTest, InvalidFilesOfABundleAreSkipped) {
    library.load("Bad", zipOf(zip, {{"a.xml", "<skin class='a'>\n<box"},
                                    {"b.xml", "<skin class='b'/>"},
                                    {"sound.Click.ogg", "noise"},
                                    {"p.webp", "no picture"}}));
    // The messages are expected by file name, with p.webp before the sound, unlike in the list
    // above.
    EXPECT_THAT(log,
                ElementsAre(HasSubstr("Bad/a.xml: line 2"), HasSubstr("Bad/p.webp"), HasSubstr("Bad/sound.Click.ogg")));
    // The result of load() was dropped, so the library itself keeps the bundle alive.
    EXPECT_TRUE(library.create("b"));
    EXPECT_TRUE(library.picture("p")) << "a marked square as placeholder";
    // Data that isn't a zip at all makes load() throw, whereas a bad file within a zip is only
    // logged.
    EXPECT_THROW(library.load("None", Data{1, 2, 3}), std::runtime_error);
}

TEST_F(LibraryTest, UnloadingABundleRemovesItsClasses) {
    const auto bundle = load(R"(<skin class="assets.One"/>)");
    EXPECT_TRUE(library.create("assets.One"));
    library.unload(bundle);
    try {
        library.create("assets.One");
        FAIL();
    } catch (const std::runtime_error& e) {
        EXPECT_STREQ(e.what(), "assets.One definition not found");
    }
    std::string reported;
    // Unlike create(), skin() doesn't throw but passes the same message to this handler.
    setExceptionHandler([&](const std::string& what, auto&) { reported = what; });
    EXPECT_GT(library.skin("assets.One")->width(), 0) << "a visible placeholder";
    setExceptionHandler({});
    EXPECT_EQ(reported, "assets.One definition not found");
}

}  // namespace
}  // namespace rt
