#pragma once

#include "common/foundation/basics/Json.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/net/test/StandInServer.h"

namespace Tovu {

// What the pictures show.
inline std::string TitleOf(const std::string& picture) {
    const std::map<std::string, std::string> titles{{"comet", "Halley"},
                                                    {"corona", "The Sun’s corona"},
                                                    {"crescent", "A young Moon"},
                                                    {"earth", "Lights of towns"},
                                                    {"eclipse", "In the shadow"},
                                                    {"jupiter", "A small shadow"},
                                                    {"orion", "Orion"},
                                                    {"saturn", "Ring and shadow"},
                                                    {"sun", "Arcs over the edge"},
                                                    {"trails", "An hour of stars"}};
    const auto title = titles.find(picture);
    // A picture without a title here goes by its own name.
    return title == titles.end() ? picture : title->second;
}

// Lets a stand-in server answer for the news that a folder holds: "news.json" has their texts and the names of their
// pictures, which are in "files/news", 960 and 320 pixels wide. The gallery has these pictures, too.
inline void ServeNews(Engine::StandInServer& server, const std::string& folder) {
    namespace Files = Engine::Files;
    // A missing file counts as an empty list, so the feed is then empty and no pictures are
    // registered.
    const auto articles = [folder] { return ParseJson(Files::Read(folder + "/news.json").value_or("[]")); };
    // The address is taken once, here, because the functions that answer later do not hold the
    // server.
    const auto picture = [address = server.Address("/news/")](const std::string& name) {
        Json files = Json::array();
        // Heights follow from 16 to 9: 180 for 320 and 540 for 960. They have to fit the sizes
        // under which the files are registered below.
        for (const int width : {320, 960}) {
            files.push_back({{"fileName", name + "-" + std::to_string(width) + ".jpg"},
                             {"width", width},
                             {"height", width * 9 / 16}});
        }
        return Json{{"id", name},
                    {"content",
                     {{"langCode", "en"},
                      {"name", name},
                      {"sourceUrl", "/news/"},
                      {"downloadUrl", address + name + "-960.jpg"},
                      {"copyrights", {{{"author", "Picture: Mara Lind"}, {"url", "https://example.org/lind"}}}},
                      {"thumbnails", files}}}};
    };
    // Without a text in the language, the English one; all others count as translated by a program.
    const auto node = [picture](const Json& article, const std::string& language) {
        // Each article needs an "en" entry, as that is what a missing language falls back to. The
        // fallback is not marked as "auto", since it is the original text.
        const bool isThere = article.contains(language);
        Json content = article[isThere ? language : "en"];
        content["auto"] = isThere && language != "en";
        // A copy keeps all other fields of the article; those below are added or replaced.
        Json node = article;
        if (node.contains("actions")) {
            // The titles come as one text per language and leave as a single text. The choice made
            // for the article holds for them too, so they need the same languages.
            for (Json& action : node["actions"]) action["title"] = action["title"][isThere ? language : "en"];
        }
        node["copyright"] = {{"author", article["author"]}, {"url", "https://example.org/observatory"}};
        node["content"] = content;
        node["image"] = picture(article["picture"]);
        node["shareUrl"] = "https://example.org/" + article["id"].get<std::string>();
        return node;
    };
    // The end of the id is enough, so "7" finds "news-7"; the first match in the file wins. An
    // empty id fits every article and so gives the first one.
    const auto find = [articles, node](const Json& variables) {
        const std::string id = variables.value("id", "");
        for (const Json& article : articles()) {
            if (article["id"].get<std::string>().ends_with(id)) {
                return Json{{"news", node(article, variables.value("langCode", "en"))}};
            }
        }
        // An unknown id is answered with null, not with an error.
        return Json{{"news", nullptr}};
    };

    for (const Json& article : articles()) {
        const std::string name = article["picture"];
        Json attachments;
        // The first part names the file on disk, the second the attachment in the address; both go
        // into the same round so that they stay together.
        for (const auto& [width, size] : {std::pair("320", "320x180"), std::pair("960", "960x540")}) {
            attachments[size]["content_type"] = "image/jpeg";
            // A picture missing from the folder is still registered, with empty contents.
            server.SetFile("/tovu-gallery-v2/" + name + "/" + size,
                           Files::Read(folder + "/files/news/" + name + "-" + width + ".jpg").value_or(""),
                           "image/jpeg");
        }
        // The document lists its attachments by the same size names that were used in the
        // addresses above.
        const Json document{{"_id", name}, {"data", {{"name", TitleOf(name)}}}, {"_attachments", attachments}};
        server.SetFile("/-/" + name, JsonText(document));
    }
    server.SetAnswer("getSkyObjectMediaItems", [picture](const Json& variables) {
        // Type and id are joined into one key, such as "Planet 5", to compare with the table
        // below.
        const std::string object = variables.value("typename", "") + " " + variables.value("id", "");
        Json pictures = Json::array();
        // An object may stand here more than once: "Planet 31" gets both "eclipse" and "crescent".
        // One that is not listed gets an empty list.
        for (const auto& [shown, name] :
             {std::pair("Planet 0", "corona"), std::pair("Planet 31", "eclipse"), std::pair("Planet 31", "crescent"),
              std::pair("Planet 5", "jupiter"), std::pair("Planet 6", "saturn"), std::pair("Constellation 46", "orion"),
              std::pair("Comet 1000036", "comet")}) {
            if (object != shown) continue;
            pictures.push_back(picture(name));
        }
        return Json{{"skyObject", {{"id", variables["id"]}, {"galleryMediaItems", pictures}}}};
    });
    server.SetPageSize(10);
    // Without a language the code is empty, which no article is expected to have, so the feed
    // comes in English.
    server.SetAnswer("newsFeed", [articles, node](const Json& variables) {
        Json edges = Json::array();
        for (const Json& article : articles())
            edges.push_back({{"node", node(article, variables.value("langCode", ""))}});
        return Json{{"newsFeed", {{"edges", edges}}}};
    });
    // Two queries ask for one article under different names and get the same answer.
    server.SetAnswer("singleNews", find);
    server.SetAnswer("news", find);
    // Where a network may advertise, what signs the links of films, and the maker's applications as Quenvar ships them.
    const Json config = RequireJson(R"({"ads_config_json": {"variants": [{"variant_value": [
        {"adID": "gallery", "adUnits": [{"type": "search", "value": "poster", "unitID": "Poster", "usePanel": true}]}
    ]}]}, "galleryAuthKey": {"variants": [{"variant_value": "stand-in"}]}})");
    // Read once, unlike the articles. Without the shipped file the list of applications is empty.
    const auto apps = Files::Read(Files::Join(Engine::Folders::Shipped(), "reserve_apps.json"));
    server.SetAnswer(
        "app", Json{{"app", {{"id", "quenvar"}, {"config", config}}}, {"apps", RequireJson(apps.value_or("[]"))}});
}

}  // namespace Tovu
