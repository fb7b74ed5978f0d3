/*
 * Checks that the questions of the help are renewed from a server and survive bad answers, lost
 * files and later runs. A LocalServer hands out a zip archive with an entity tag, answers 304 to a
 * request that carries this tag, or 503 while isDown_ is set. Start plays one run of the
 * application in a language, and what earlier runs stored stays for the next. FirstQuestion then
 * tells by its text which source won: the shipped files, the archive or a table changed by hand.
 */
#include <atomic>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/texts/Localization.h"
#include "common/screens/help/HelpTexts.h"
#include "common/services/test/Pack.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/net/test/LocalServer.h"

namespace Tovu::Help {
namespace {

using Engine::Global;
using Engine::LocalServer;
using Entries = std::vector<std::pair<std::string, std::string>>;

class HelpDownloadTest : public ServicesTest {
protected:
    // A run of the application in a language, until the server has been asked and had some time to answer.
    void Start(const std::string& language) {
        Reset();
        Global<Engine::Folders>().SetReadOnlyData(data_.Path());
        Localization::SetActiveLanguage(language);
        Dispatcher::Instance();
        // Counted before the call, as the request may arrive before it returns.
        const std::size_t before = server_.Requests().size();
        PrepareFAQ("Quenvar/v1/");
        // The second call must not lead to a second request, which QuestionsAreRenewedOnceAndStay
        // counts.
        PrepareFAQ("Quenvar/v1/");
        WaitFor([&] { return server_.Requests().size() > before; });
        WaitFor(Engine::Frames(500));
    }
    void Serve(const Entries& entries) {
        Pack(data_ / "archive.zip", entries);
        archive_ = Engine::Files::Read(data_ / "archive.zip").value();
    }
    // Unpacked to the end.
    static bool HasNews() {
        // Wants both the stored tag and the German text, so it suits runs in "de" with the archive
        // of the first test.
        const std::string& folder = Global<Engine::Folders>().Persistent();
        return Engine::Files::Exists(Engine::Files::Join(folder, "faq.zip.etag")) && FirstQuestion() == "Neu?";
    }
    static std::string FirstQuestion() {
        const std::vector<Entry> entries = LoadFAQ();
        return entries.empty() ? "" : entries.front().title;
    }

    void SetUp() override {
        ASSERT_TRUE(Engine::Files::Write(data_ / "settings.json", "{\"serverUrl\": \"" + server_.Address() + "\"}"));
        ASSERT_TRUE(Engine::Files::Copy(Engine::Folders::Shipped() + "/cultures.json", data_ / "cultures.json"));
        ASSERT_TRUE(Engine::Files::MakeFolder(data_ / "Help"));
        Engine::Files::Write(data_ / "Help/faq.json", kDescription);
        // Only an English table is shipped; a run in German falls back to it and shows "Shipped?".
        Engine::Files::Write(data_ / "Help/en_faq.strings", R"("Q" = "Shipped?"; "A" = "Yes.";)");
    }

    static constexpr const char* kDescription = R"({"FAQ": [{"question": "Q", "answer": "A"}]})";

    // Both this and isDown_ stand before server_, because its handler reads them: members are made
    // in this order and destroyed in the reverse one.
    std::string archive_;
    std::atomic<bool> isDown_ = false;
    LocalServer server_{[this](const LocalServer::Request& request) {
        if (isDown_) return LocalServer::Answer("503 Service Unavailable", "", "");
        // The tag is "1" for whatever archive is served, so a client that sends it gets no
        // content, even if archive_ has changed.
        if (request.Has("If-None-Match: \"1\"")) return LocalServer::Answer("304 Not Modified", "", "");
        return LocalServer::Answer("200 OK", "ETag: \"1\"\r\nContent-Type: application/zip\r\n", archive_);
    }};
};

TEST_F(HelpDownloadTest, QuestionsAreRenewedOnceAndStay) {
    Serve({{"faq.json", kDescription},
           {"en_faq.strings", R"("Q" = "New?"; "A" = "Yes.";)"},
           {"de_faq.strings", R"("Q" = "Neu?"; "A" = "Ja.";)"}});
    Start("de");
    WaitFor(HasNews);
    EXPECT_EQ(FirstQuestion(), "Neu?");
    ASSERT_EQ(server_.Requests().size(), 1u) << "once in a run";
    EXPECT_EQ(server_.Requests()[0].line, "GET /FAQ/Quenvar/v1/faq.zip HTTP/1.1");
    const std::string table = Engine::Files::Join(Global<Engine::Folders>().Persistent(), "faq/de_faq.strings");
    // The server gives the archive only to a request without the tag, so the missing table has to
    // lead to one.
    Engine::Files::Delete(table);
    Start("de");
    WaitFor(HasNews);
    EXPECT_EQ(FirstQuestion(), "Neu?") << "not modified, but something was lost";
    // A text that is not in the archive: had it been unpacked again, "Neu?" would be back.
    Engine::Files::Write(table, R"("Q" = "Still there?"; "A" = "Ja.";)");
    Start("de");
    EXPECT_EQ(FirstQuestion(), "Still there?") << "not modified";
    isDown_ = true;
    Start("de");
    EXPECT_EQ(FirstQuestion(), "Still there?") << "no server";
    Start("en");
    // The server is still down, so the English table must have been stored along with the German
    // one in the first run.
    EXPECT_EQ(FirstQuestion(), "New?");
}

TEST_F(HelpDownloadTest, WhatCannotBeUsedChangesNothing) {
    isDown_ = true;
    Start("de");
    EXPECT_EQ(FirstQuestion(), "Shipped?");
    isDown_ = false;
    archive_ = "no archive";
    Start("de");
    EXPECT_EQ(FirstQuestion(), "Shipped?");
    // The archive belongs in the folder "faq", so this entry would land one level higher, where
    // the last check looks for it.
    Serve({{"../escaped.txt", "x"}, {"faq.json", kDescription}});
    Start("de");
    EXPECT_EQ(FirstQuestion(), "Shipped?");
    EXPECT_FALSE(Engine::Files::Exists(Engine::Files::Join(Global<Engine::Folders>().Persistent(), "escaped.txt")));
}

}  // namespace
}  // namespace Tovu::Help
