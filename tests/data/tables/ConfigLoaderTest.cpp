/*
 * Drives ConfigLoader with a source that queues its requests, so that a test decides when the
 * answers arrive and can spoil one of them. The tests create the tables, start loadAll(), answer
 * the queue and then look at the results. Some loaders also get a second source in their
 * constructor, which steps in for tables that the first one can't deliver.
 */
#include "data/tables/ConfigLoader.h"
#include "data/tables/GameTables.h"
#include "runtime/base/SourceFolder.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace korvale {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::Not;
using testing::StartsWith;

// Holds back all requests until the test calls answerAll(), which replies with the real tables.
struct SlowSource {
    struct Request {
        std::string file;
        std::function<void(TableAnswer)> answered;
    };
    std::vector<Request> requests;
    TableSource folder = tablesInFolder(rt::sourceFolder() + "/configs");

    TableSource source() {
        // The name is copied because the request outlives the call. The lambda refers to this
        // object, which must therefore outlive its use.
        return [this](std::string_view file, auto answered) { requests.push_back({std::string(file), answered}); };
    }
    void answerAll(const std::string& broken = "", const std::string& with = "<root><broken") {
        // The queue is emptied before the first answer, so a request made from within a callback
        // goes to the new queue and can't disturb this loop.
        for (auto& request : std::exchange(requests, {}))
            if (request.file == broken)
                request.answered({with});
            else
                folder(request.file, request.answered);
    }
};

TEST(ConfigLoader, ReportsTheFirstErrorAndRetriesMissingTables) {
    GameTables tables;
    SlowSource source;
    ConfigLoader loader;
    std::vector<std::string> ends;
    const auto end = [&](const std::string& error) { ends.push_back(error); };

    loader.loadAll(source.source(), end);
    EXPECT_EQ(source.requests.size(), tableFiles().size());
    // The outcome mustn't depend on the order in which the answers arrive.
    std::ranges::reverse(source.requests);
    source.answerAll("vip.xml");
    EXPECT_THAT(ends, ElementsAre(StartsWith("vip.xml, line 1: ")));
    // One bad table doesn't discard the others: only it stays on the list, and the next loadAll()
    // requests just this one.
    EXPECT_THAT(loader.fileList(), ElementsAre("vip.xml"));

    loader.loadAll(source.source(), end);
    EXPECT_EQ(source.requests.size(), 1u);
    source.answerAll();
    EXPECT_THAT(ends, ElementsAre(testing::_, ""));
    EXPECT_GT(tables.vips.maxVipLevel(), 0);
}

TEST(ConfigLoader, RejectsDocumentsThatAreNotTables) {
    // The page is well-formed XML, as a network's login page can be, so a parser alone would
    // accept it. Each table has to refuse it by its structure.
    const char* page = "<html><head><meta charset='utf-8'/><title>Wi-Fi</title></head><body/></html>";
    for (const char* document :
         {page, "<html><body/></html>", "<error code='3'/>", "<error><text>busy</text></error>"}) {
        for (const TableFile& table : tableFiles()) {
            GameTables tables;
            const std::string file(table.name);
            EXPECT_THROW(readTable(file, document, table.read), TableError) << file << ": " << document;
        }
        GameTables tables;
        SlowSource source;
        ConfigLoader loader(source.folder);
        loader.loadAll(source.source(), [](const std::string& error) { EXPECT_EQ(error, ""); });
        source.answerAll("player.xml", document);
        // The bad answer is replaced from the constructor's source, so no error is reported and
        // nothing is left to retry.
        EXPECT_THAT(loader.fileList(), testing::IsEmpty());
        EXPECT_GT(tables.players.players().size(), 100u) << "the built-in table counts";
    }
}

TEST(ConfigLoader, AcceptsListsWithoutRows) {
    GameTables tables;
    SlowSource source;
    ConfigLoader loader(source.folder);
    loader.loadAll(source.source(), [](const std::string& error) { EXPECT_EQ(error, ""); });
    // An empty list is a valid table, unlike the documents above, and mustn't be replaced by the
    // built-in one.
    source.answerAll("levelgift.xml", "<root><items/></root>");
    EXPECT_THAT(tables.gifts.levelGifts(), testing::IsEmpty()) << "the operator has removed the gifts";
}

TEST(ConfigLoader, LoadsTheLadderAwardsFromThePackage) {
    GameTables tables;
    SlowSource source;
    ConfigLoader loader(source.folder);
    loader.loadAll(source.source(), [](const std::string& error) { EXPECT_EQ(error, ""); });
    // This table isn't requested from the source given to loadAll(), so the award found below
    // comes from the constructor's source.
    EXPECT_THAT(source.requests, Not(Contains(Field(&SlowSource::Request::file, "rankdayaward.xml"))));
    source.answerAll();
    EXPECT_TRUE(tables.rankAwards.bandOf(1));
}

TEST(ConfigLoader, MakesNoCallbacksAfterItsDestruction) {
    GameTables tables;
    SlowSource source;
    {
        // The loader dies while its requests are pending. The queued callbacks outlive it and
        // mustn't reach it or report an end.
        ConfigLoader loader;
        loader.loadAll(source.source(), [](auto&) { FAIL(); });
    }
    source.answerAll();
}

}  // namespace
}  // namespace korvale
