/*
 * Supplies questions with answers, instructions and a glossary as lists of titles and texts.
 * PrepareFAQ downloads an archive and has it extracted in the background into a folder of its own.
 * LoadFAQ reads that folder and falls back to the files shipped with the app, so it can be called
 * at any time, whether or not the download has finished. The other two lists come from the shipped
 * tables alone, where numbered keys define the entries.
 */
#include "common/screens/help/HelpTexts.h"

#include <fmt/format.h>

#include <algorithm>
#include <nlohmann/json.hpp>
#include <optional>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"
#include "common/foundation/texts/StringList.h"
#include "common/services/server/DownloadFile.h"
#include "common/services/server/ThreadedExtractor.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Help {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::Log::Info;
using ExtractResult = ThreadedExtractor::ExtractResult;
using Network::DownloadFile::DownloadStatus;

constexpr const char* kDescription = "faq.json";

// Held through Global, so that all calls of PrepareFAQ share the one flag.
struct Download {
    bool isStarted = false;
};

std::string FaqFolder() {
    return Files::Join(Global<Engine::Folders>().Persistent(), "faq");
}
std::string ShippedFolder() {
    return Files::Join(Global<Engine::Folders>().ReadOnlyData(), "Help");
}

std::string TableName(const std::string& language, const std::string& table) {
    return Localization::LanguagePath(language) + "_" + table + ".strings";
}

// A file that is missing and one that is malformed both give nothing, so callers need only one
// fallback; the malformed one is also logged.
std::optional<StringList> ReadTable(const std::string& path) {
    const auto text = Files::ReadText(path);
    if (!text) return {};
    try {
        return StringList::Read(*text);
    } catch (const StringList::FormatError& error) {
        Engine::Log::Error(path + ": " + error.what());
        return {};
    }
}

// In the active language, or else in English.
StringList ShippedTable(const std::string& table) {
    for (const std::string& language : {Localization::ActiveLanguage(), std::string("en")}) {
        if (auto texts = ReadTable(Files::Join(ShippedFolder(), TableName(language, table)))) return *texts;
    }
    return {};
}

// A text that is missing shows its key.
std::string Text(const StringList& table, const std::string& key) {
    const std::string* text = table.Find(key);
    return text ? *text : key;
}

std::vector<Entry> ReadQuestions(const std::string& folder, const StringList& table) {
    const auto text = Files::ReadText(Files::Join(folder, kDescription));
    // A missing description counts as empty text. Without an object that holds "FAQ" the list
    // stays empty, which LoadFAQ takes as the sign to use the shipped files.
    const auto root = ParseJson(text.value_or(""));
    std::vector<Entry> entries;
    if (!root.is_object() || !root.contains("FAQ")) return entries;
    for (const auto& element : root["FAQ"]) {
        if (!element.is_object()) continue;
        const auto question = element.find("question");
        const auto answer = element.find("answer");
        // An incomplete element is skipped by itself and the others still count. Both strings are
        // keys into the table, not the texts to show.
        if (question == element.end() || !question->is_string() || answer == element.end() || !answer->is_string()) {
            continue;
        }
        entries.push_back({Text(table, question->get<std::string>()), Text(table, answer->get<std::string>())});
    }
    return entries;
}

void Extract(const std::string& archive) {
    ThreadedExtractor::Extract(archive, FaqFolder(), ThreadedExtractor::ExtractMode::FolderMode,
                               [archive](ExtractResult result) {
                                   Info(fmt::format("FAQProvider.ExtractFAQ  result = {}", static_cast<int>(result)));
                                   // A broken archive is deleted so that it can't be extracted
                                   // again. Only a successful extraction reports the archive as
                                   // taken, which is why PrepareFAQ loads it with isTakenLater.
                                   if (result == ExtractResult::ErrorBadArchive) Files::Delete(archive);
                                   if (result == ExtractResult::Extracted) Network::DownloadFile::Taken(archive);
                               });
}

// Entries count from 1 on; as many as there are titles.
std::vector<Entry> Numbered(const StringList& table, std::string_view begin, std::string_view end,
                            const std::function<Entry(int)>& keys) {
    // Only the number of titles is taken from the table, so their numbers must run from 1 without
    // gaps. With titles 1 and 3 the count is 2: entry 2 would show its bare keys and entry 3 would
    // be left out.
    const auto count = std::ranges::count_if(
        table.GetKeys(), [&](const std::string& key) { return key.starts_with(begin) && key.ends_with(end); });
    std::vector<Entry> entries;
    for (int i = 1; i <= count; ++i) {
        const Entry entry = keys(i);
        entries.push_back({Text(table, entry.title), Text(table, entry.text)});
    }
    return entries;
}

}  // namespace

void PrepareFAQ(const std::string& subPath) {
    const std::string language = Localization::ActiveLanguage();
    Info("FAQProvider.PrepareFAQ Active Language: " + language);
    // One attempt for each run of the application. The exchange raises the flag before the
    // server's address is looked at, so a first call without an address uses up the attempt too.
    if (std::exchange(Global<Download>().isStarted, true) || Paths::ServerURL().empty()) return;
    const std::string archive = FaqFolder() + ".zip";
    Network::DownloadFile::Load(
        Files::Join(Paths::ServerURL(), "FAQ/" + subPath + "faq.zip"), archive,
        {.etagCheck = true, .isTakenLater = true}, [archive, language](DownloadStatus status) {
            // The description and the table of the language that was active at the call must both
            // be there. If either is missing, an archive that the server reports as unchanged is
            // extracted once more.
            const bool isThere = Files::Exists(Files::Join(FaqFolder(), kDescription)) &&
                                 Files::Exists(Files::Join(FaqFolder(), TableName(language, "faq")));
            if (status == DownloadStatus::Complete || (status == DownloadStatus::NotModified && !isThere)) {
                Extract(archive);
            }
        });
}

std::vector<Entry> LoadFAQ() {
    // No English fallback here: without a table in the active language the shipped files are used.
    // Questions and table come from the same folder in either case, so that the keys match.
    const auto renewed = ReadTable(Files::Join(FaqFolder(), TableName(Localization::ActiveLanguage(), "faq")));
    if (renewed) {
        std::vector<Entry> entries = ReadQuestions(FaqFolder(), *renewed);
        if (!entries.empty()) return entries;
    }
    return ReadQuestions(ShippedFolder(), ShippedTable("faq"));
}

std::vector<Entry> LoadHowTo(const std::string& listName) {
    return Numbered(ShippedTable("howto"), listName + "_", "_TITLE", [&](int i) {
        // For a list named "CHAT", entry 1 has the keys "CHAT_1_TITLE" and "CHAT_1_TEXT".
        return Entry{fmt::format("{}_{}_TITLE", listName, i), fmt::format("{}_{}_TEXT", listName, i)};
    });
}

std::vector<Entry> LoadGlossary() {
    return Numbered(ShippedTable("glossary"), "GLOSSARY_", "_TERM", [](int i) {
        // Here numbers have at least two digits: 7 gives "GLOSSARY_07_TERM" and 12 gives
        // "GLOSSARY_12_TERM".
        return Entry{fmt::format("GLOSSARY_{:02}_TERM", i), fmt::format("GLOSSARY_{:02}_DESC", i)};
    });
}

}  // namespace Tovu::Help
