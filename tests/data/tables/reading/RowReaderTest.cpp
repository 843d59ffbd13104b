/*
 * Describes two record types by their fields, fills them from XML text and checks how each kind of
 * value is read. Attributes follow one of two rules, Typed or Copied, which differ mainly for
 * empty and malformed text. Other tests check that errors name the table, line, row and field, and
 * that a keyed table keeps its order and addresses.
 */
#include "data/tables/reading/RowReader.h"

#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>

namespace korvale {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// An element of a JSON list. Its fields are listed the same way as those of a row, so one
// description serves both sources.
struct Entry {
    std::int32_t id = 0, count = 0;
    double ratio = 0;
    static void fields(auto field) {
        field("id", &Entry::id);
        field("count", &Entry::count);
        field("ratio", &Entry::ratio);
    }
};

// Has one field of each supported kind. The defaults differ from zero where a test has to tell an
// untouched field from one that was read as zero.
struct Sample {
    std::int32_t number = -1;
    std::uint32_t colour = 0;
    double real = 0.5;
    bool flag = false;
    std::string text = "kept";
    std::vector<std::int32_t> numbers;
    std::vector<bool> flags;
    std::vector<Entry> entries;
    std::vector<GoodsInfo> awards;
    AttrSet<double> attributes;

    static void fields(auto field) {
        field("number", &Sample::number);
        field("colour", &Sample::colour);
        field("real", &Sample::real);
        field("flag", &Sample::flag);
        field("text", &Sample::text);
        field("numbers", &Sample::numbers);
        field("flags", &Sample::flags);
        field("entries", &Sample::entries);
        field("awards", &Sample::awards);
        // The empty name marks a set that collects attributes by their own names, such as pass and
        // steal.
        field("", &Sample::attributes);
    }
};

// Reads a single row and returns it; the attributes are pasted into the tag as they are, so they
// must be valid XML.
Sample read(std::string attributes, Rule rule = Rule::Typed) {
    Sample sample;
    readTable("test.xml", "<root><items><item " + attributes + "/></items></root>",
              [&](const XmlElement& root) { sample = fillList<Sample>(root, "items", rule).at(0); });
    return sample;
}

TEST(RowReader, ReadsNumbersByTheRuleOfTheTable) {
    // Typed reads the leading number of 12abc as 12, while Copied rejects the whole text: 0 for an
    // integer and NaN for a real. For empty text Typed leaves the default and Copied stores 0.
    const struct {
        const char* text;
        std::int32_t typed, copied;
        double typedReal, copiedReal;
    } cases[] = {
        {"2500", 2500, 2500, 2500, 2500},
        {"12.9", 12, 12, 12.9, 12.9},
        {"-3", -3, -3, -3, -3},
        {"00202", 202, 202, 202, 202},
        {"12abc", 12, 0, 12, NAN},
        {"abc", 0, 0, NAN, NAN},
        {"", -1, 0, 0.5, 0},  // Typed keeps the default
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        const std::string row = fmt::format("number='{0}' real='{0}'", c.text);
        // NaN is not equal to itself, so a plain comparison would fail the cases that expect it.
        const auto same = [](double a, double b) { return a == b || (std::isnan(a) && std::isnan(b)); };
        EXPECT_EQ(read(row).number, c.typed);
        EXPECT_EQ(read(row, Rule::Copied).number, c.copied);
        EXPECT_PRED2(same, read(row).real, c.typedReal);
        EXPECT_PRED2(same, read(row, Rule::Copied).real, c.copiedReal);
    }
}

TEST(RowReader, ReadsFlagsByTheRuleOfTheTable) {
    // The two rules disagree on x alone; the comparison with true depends on case, so TRUE is
    // false under both.
    const struct {
        const char* text;
        bool typed, copied;
    } cases[] = {{"0", false, false},  {"1", true, true},      {"x", true, false},
                 {"true", true, true}, {"TRUE", false, false}, {"yes", false, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(read(fmt::format("flag='{}'", c.text)).flag, c.typed);
        EXPECT_EQ(read(fmt::format("flag='{}'", c.text), Rule::Copied).flag, c.copied);
    }
}

TEST(RowReader, ReadsListsWithAndWithoutBrackets) {
    EXPECT_THAT(read("numbers='1,2,3'").numbers, ElementsAre(1, 2, 3));
    EXPECT_THAT(read("flags='[0,0,1,1,1]'").flags, ElementsAre(false, false, true, true, true));
    // Empty brackets give one element of 0, whereas an empty attribute gives no elements.
    EXPECT_THAT(read("numbers='[]'").numbers, ElementsAre(0));
    EXPECT_THAT(read("numbers=''").numbers, ElementsAre());
}

TEST(RowReader, ReadsRecordsAndGoodsFromJson) {
    const Sample s = read(R"(entries='[{"id":"5","count":2}]' awards='[{"id":2000057,"count":3,"itemType":0}]')");
    ASSERT_EQ(s.entries.size(), 1u);
    // A number written as a JSON string is converted.
    EXPECT_EQ(s.entries[0].id, 5);
    EXPECT_EQ(s.entries[0].count, 2);
    // A real that is missing in JSON becomes NaN, not the default of 0 that the record declares.
    EXPECT_TRUE(std::isnan(s.entries[0].ratio));
    ASSERT_EQ(s.awards.size(), 1u);
    // The goods id is kept as text although the JSON holds a number.
    EXPECT_EQ(s.awards[0].id, "2000057");
    EXPECT_EQ(s.awards[0].num, 3u);
    EXPECT_EQ(s.awards[0].level, 1);
}

TEST(RowReader, ReadsColoursTextsAndAttributes) {
    // An attribute that no field names is ignored, not reported.
    const Sample s = read("colour='0xff8000' text='a&amp;b\nc' pass='0.5' steal='2' unknown='1'");
    EXPECT_EQ(s.colour, 0xff8000u);
    EXPECT_EQ(s.text, "a&b\nc");
    EXPECT_EQ(s.attributes[Attr::Pass], 0.5);
    EXPECT_EQ(s.attributes[Attr::Steal], 2);
    EXPECT_EQ(read("").text, "kept");
}

// Returns the message of a table error, or an empty text if reading succeeds. Other exceptions
// pass through and fail the test.
std::string errorOf(std::string_view text, const std::function<void(const XmlElement&)>& reader) {
    try {
        readTable("test.xml", text, reader);
    } catch (const TableError& e) {
        return e.what();
    }
    return "";
}

TEST(RowReader, ErrorsNameTheTableAndRow) {
    const auto list = [](const XmlElement& root) { fillList<Sample>(root); };
    // Filling by key uses the key as the position in the list, so a single row may not have key 1.
    const auto byKey = [](const XmlElement& root) { fillListBy(&Sample::number, root); };
    const struct {
        const char* text;
        std::function<void(const XmlElement&)> reader;
        const char* where;
    } cases[] = {
        {"<root>\n<items>\n<item number='1'/>\n<item entries='[{'/></items></root>", list,
         "test.xml, line 4, item, entries: "},
        {"<root>\n<items><item entries='{}'/></items></root>", list, "test.xml, line 2, item, entries: no JSON array"},
        {"<root><rows/></root>", list, "test.xml, line 1, root: no list \"items\""},
        {"<root>\n<items>\n</root>", list, "test.xml, line 3: "},
        {"", list, "test.xml, line 1: "},
        {"<root><items><item number='1'/></items></root>", byKey, "test.xml, line 1, item: key 1 outside the list"},
    };
    for (const auto& c : cases) EXPECT_THAT(errorOf(c.text, c.reader), HasSubstr(c.where));
}

TEST(Table, KeepsOrderAndAddressesWithDuplicateKeys) {
    Table<std::int32_t, std::string> table;
    const std::string* first = &table.put(7, "a");
    // Adding 200 more entries would move the first one if the values were stored in a plain
    // growing array.
    for (int i = 100; i < 300; ++i) table.put(i, "x");
    // Putting a known key again replaces the value in place: the address, the position and the
    // count stay as they are.
    table.put(7, "b");
    EXPECT_EQ(table.find(7), first);
    EXPECT_EQ(*first, "b");
    EXPECT_EQ(*table.begin(), "b");
    EXPECT_EQ(table.size(), 201u);
    EXPECT_EQ(table.find(8), nullptr);
}

}  // namespace
}  // namespace korvale
