// Gives damaged input to every reader of what comes from outside. Build it with the sanitizers; it ends with the first
// fault, and otherwise says how long each reader took for the slowest input:
//
//   cmake --preset sanitize && cmake --build --preset sanitize --target damage_inputs
//   build/sanitize/tools/damage_inputs 100000
//   build/sanitize/tools/damage_inputs 100000 textures    # only readers with this in their names

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <iterator>
#include <sstream>
#include <string>
#include <vector>

#include "astronomy/satellites/elements/Orbit.h"
#include "common/content/markdown/MarkdownParser.h"
#include "common/content/media/GalleryItem.h"
#include "common/content/media/MediaCategoryProvider.h"
#include "common/content/news/NewsFeedItem.h"
#include "common/content/promotion/Ads.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/StringList.h"
#include "common/services/links/AppIds.h"
#include "common/services/links/OpenURLManager.h"
#include "common/services/media/MediaItem.h"
#include "common/services/reminders/LocalNotification.h"
#include "common/services/server/QueryRequest.h"
#include "common/services/server/Zip.h"
#include "engine/assets/MeshFile.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/Film.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/ResourceArchive.h"
#include "engine/math/Random.h"
#include "engine/net/Address.h"
#include "engine/net/HttpClient.h"
#include "engine/render/CompressedPixels.h"
#include "engine/render/Image.h"
#include "engine/scene/Scene.h"
#include "engine/text/RichText.h"
#include "sky/catalog/feeds/CalendarDataDownloader.h"
#include "sky/catalog/feeds/JsonBytes.h"
#include "sky/catalog/feeds/ServerObjectReader.h"
#include "sky/catalog/records/CalendarEvent.h"
#include "sky/model/registry/EllipticalObjectsLoader.h"
#include "sky/render/atlas/LocationConverter.h"
#include "sky/render/atlas/PlanetAtlas.h"
#include "sky/render/resources/ArchivedParts.h"
#include "sky/render/resources/Unpack.h"
#include "sky/render/test/TextureFiles.h"
#include "sky/render/textures/DDSImage.h"
#include "sky/render/textures/PVRImage.h"
#include "sky/render/tiles/TilePack.h"

namespace {

using namespace Tovu;
namespace Files = Engine::Files;

// One row of the table that main walks through: main picks a sample, damages it and hands it to
// read.
struct Reader {
    // Printed in the report and searched for the second argument. It needn't be unique: two rows
    // are called "films", and a filter picks both.
    const char* name;
    // Must hold at least one text, since main takes the index modulo the size.
    std::vector<std::string> samples;
    // Main catches nothing, so an exception that leaves this function ends the whole run.
    std::function<void(const std::string&)> read;
};

// Some bytes change, go, or come twice.
std::string Damage(std::string text, Engine::Random& random) {
    constexpr std::string_view kTelling = "{}[]\",:\\/<>=&?%\0\xFF\x80";
    // The changes build on one another: a later one may hit bytes that an earlier one put in, and
    // the length is looked up anew for each place.
    for (int i = random.Next(1, 8); i > 0; --i) {
        // The 1 makes the end of the text a possible place too, so that something can be appended,
        // and an empty text still has the one place 0.
        const auto place = [&] { return static_cast<std::size_t>(random.Next(static_cast<int>(text.size()) + 1)); };
        const std::size_t at = place();
        switch (random.Next(5)) {
            case 0:
                // The place may be the end, where there is no byte to change; this also covers an
                // empty text.
                if (at < text.size()) text[at] = static_cast<char>(random.Next(256));
                break;
            case 1:
                text.insert(at, 1, kTelling[static_cast<std::size_t>(random.Next(static_cast<int>(kTelling.size())))]);
                break;
            case 2:
                // The count may reach beyond the end, in which case erase stops there. A count of
                // 0 changes nothing.
                text.erase(at, static_cast<std::size_t>(random.Next(20)));
                break;
            case 3:
                // A piece of up to 199 bytes is copied from one place to another drawn separately,
                // so whole fields can come twice or turn up inside others.
                text.insert(place(), text.substr(at, static_cast<std::size_t>(random.Next(200))));
                break;
            default:
                // A cut loses all that follows, so it is rare: one in five changes gets here and
                // one in twenty of those cuts, which makes one in a hundred. Otherwise the text
                // stays as it is.
                if (random.Next(20) == 0) text.resize(at);
        }
    }
    return text;
}

// A file that can't be read counts as an empty text. The reader then still runs, but only on what
// Damage puts into nothing.
std::string Shipped(const char* path) {
    return Files::Read(Engine::Folders::Shipped() + "/" + path).value_or("");
}

// Fills the optional lists as well, so that damage can fall on normals, colours and parts and not
// just on places. The two parts are triangles which share the edge from 1 to 2.
std::string MeshWithAllLists() {
    Engine::Mesh mesh;
    mesh.SetRectangle({1, 1});
    mesh.ComputeNormals();
    mesh.SetColor({1, 1, 1, 1});
    mesh.SetParts(std::vector<std::vector<std::uint32_t>>{{0, 1, 2}, {2, 1, 3}});
    return Engine::EncodeMesh(mesh);
}

// Image is the class of one file format; both are driven by the same calls, first Parse for the
// head and then ReadDataLevel for the pixels.
template <class Image>
void ReadTexture(const std::string& content) {
    // Both sizes start with a new stream and a new image, because reading moves the stream on and
    // a failed read would leave it unusable for the second size.
    for (const int size : {4, 16}) {
        std::istringstream file(content);
        Image image;
        image.Parse(file);
        const auto level = image.ReadDataLevel(file, size);
        // The decoded pixels are dropped. Decoding is here because only then do a damaged width
        // and height meet the number of bytes that really came.
        Engine::Decode(level.format, level.width, level.height, level.pixels);
    }
}

// Both files of a pack in one text, which is cut where the index ends.
void ReadTiles(const std::string& pack, const std::string& files, std::size_t index) {
    // The cut stays where the undamaged index ended. If 5 bytes are inserted into the index, its
    // last 5 bytes become the start of the data, so damage in one file shifts the other as well.
    Files::Write(pack + ".index", std::string_view(files).substr(0, index), Files::Flush::Start);
    // Damage may leave less text than the index had, and substr throws for a start beyond the end.
    // With the smaller of the two, the data file is then simply empty.
    Files::Write(pack + ".data", std::string_view(files).substr(std::min(index, files.size())), Files::Flush::Start);
    for (const int level : {0, 1}) {
        const auto bytes = Sky::HiRes::TilePack::Read({pack, "xp", "_MainTex", level, level, 0});
        // A tile that isn't found gives nothing to decode; one that is found may hold any bytes of
        // the damaged data.
        if (bytes) Engine::DecodeImage(*bytes);
    }
}

// An object described by a text, with a mesh and a picture beside it.
void ReadModel(const std::string& record, const std::string& mesh, const std::string& picture) {
    // Only the record is damaged. The archive is packed anew around it, with a whole mesh and
    // picture, so that the damage reaches the code which builds the model instead of being stopped
    // at the archive.
    const auto archive = Engine::ResourceArchive::Open(
        Engine::ResourceArchive::Pack({{"Model.json", record}, {"Body.mesh", mesh}, {"Skin.png", picture}}));
    const auto model = Sky::Unpack<Engine::Template>(*archive, "Model");
    if (!model) return;
    Sky::RegisterArchivedModel();
    auto& scene = Engine::Global<Engine::Scene>();
    // The scene is global and outlives this call. The object is destroyed as soon as it is made,
    // so that thousands of inputs don't pile up under the root.
    scene.Root().Instantiate(*model, "model").Destroy();
    scene.Update();
}

// What gets the record of a damaged text.
template <class Read>
std::function<void(const std::string&)> Record(Read read) {
    // The reader is captured by copy, because the returned function lives on in the table after
    // this call. The parsed value is passed on unchecked, so the reader also meets values that are
    // no objects and texts which didn't parse.
    return [read](const std::string& text) { Engine::Log::Guard("record", [&] { read(ParseJson(text)); }); };
}

// Builds the table in the order in which main runs it. The functions outlive this call, so they
// hold copies of the folder, the picture and the sizes that they need, not references to the
// locals below. The folder must exist by the time they run, since two of them write files there.
std::vector<Reader> Readers(const std::string& folder) {
    using Service::Core::GraphQL::QueryRequest;
    // Written over by each input of the reader of archives.
    const std::string archive = folder + "/archive.zip";
    // A plain grey picture: 8 by 8 pixels with 3 channels need 192 bytes, here all 90. It serves
    // as a sample itself, as the content of the tiles and as the skin of the model.
    const std::string picture = Engine::EncodePng({8, 8, 3, std::vector<std::uint8_t>(192, 90)});
    // Each tile gets the same picture. The index and the data are joined into one sample below,
    // and ReadTiles parts them again by the size of the index.
    const Sky::HiRes::TilePack::Files tiles =
        Sky::HiRes::TilePack::Make(1, {"zm", "xp"}, {"_MainTex"}, [&](const auto&) { return picture; });
    // One stored file, "a/b" with the content "text".
    const std::string zip(
        "PK\3\4\24\0\0\0\0\0\0\0!\0\177\271:;\4\0\0\0\4\0\0\0\3\0\0\0a/btextPK\1\2\24\3\24\0\0\0\0\0\0\0!\0\177\271:;"
        "\4\0\0\0\4\0\0\0\3\0\0\0\0\0\0\0\0\0\0\0\244\1\0\0\0\0a/bPK\5\6\0\0\0\0\1\0\1\0001\0\0\0%\0\0\0\0\0",
        37 + 49 + 22);
    return {
        {"answers of the server",
         {R"({"data":{"a":{"b":[1,2.5,null,"x\u00e9"]},"c":true}})",
          R"({"errors":[{"message":"m","path":["a",1],"extensions":{"code":"C"}}],"data":null})"},
         [](const std::string& text) {
             const auto json = ParseJson(text);
             QueryRequest request("a", "query a { a }",
                                  [](const auto&, auto, const auto& node) { (void)JsonText(node); });
             // What parsed, even a bare number or a list, goes in as an error; only an object goes
             // in as a complete answer. The same request takes both, one after the other.
             if (!json.is_discarded()) request.Parse(QueryRequest::Status::DataError, json);
             if (json.is_object()) request.Parse(QueryRequest::Status::Complete, json);
         }},
        {"objects of the sky",
         {R"({"totalCount":3,"offset":0,"edges":[{"cursor":"c","node":{"__typename":"Star","id":"7","ra":1.5,"constellations":[{"id":3}]}},)"
          R"({"removed":true,"node":{"__typename":"Comet","id":12}},{"node":{"__typename":"Constellation","id":5,"constellationType":"Regular","starPairs":[{"fromStar":{"id":1},"toStar":{"id":2}}]}}]})",
          R"({"satellites":[{"id":25544,"elements":{"tle1":"1","tle2":"2"}}],"comets":[{"id":1,"quenvarElements":{"JD":2461400.5,"EC":0.9}}]})"},
         [](const std::string& text) {
             // Both samples go to both parsers, so each parser also meets a text that is shaped
             // for the other.
             const auto json = ParseJson(text);
             if (const auto page = Sky::ServerObjectReader::ParseChangesFeed(json)) (void)page->HasMoreBehind();
             Sky::ServerObjectReader::ParseOrbits(json);
         }},
        {"orbits of satellites",
         {"1 25544U 98067A   26127.64083450  .00002558  00000+0  29756-3 0  9998\n"
          "2 25544  51.6366 226.1232 0006598 239.9672 114.5618 15.49375546139969"},
         [](const std::string& lines) {
             Engine::Log::Guard("orbit", [&] {
                 using namespace Astronomy::Satellites;
                 // Without a line break find gives npos, and the last byte is taken for the break
                 // instead: "abc" gives 2, and so the lines "ab" and "". For an empty text the
                 // size less 1 wraps round to npos, and npos + 1 is 0 again, so both calls of
                 // substr stay in range.
                 const std::size_t end = std::min(lines.find('\n'), lines.size() - 1);
                 const Orbit orbit(Tle("", lines.substr(0, end), lines.substr(end + 1)));
                 // Times far from the start strain the orbit most: 1e5 minutes are about 69 days
                 // ahead and -1e7 about 19 years back.
                 for (const double minutes : {0.0, 1.5, 1e5, -1e7}) orbit.PositionEci(minutes);
             });
         }},
        {"events",
         {R"({"type":27,"startDate":2461400.5,"endDate":"2461401","id":"a","nameTag":"t","objects":[{"type":2,"number":31}],"associatedInfo":{"visibility":{}}})"},
         [](const std::string& text) {
             const auto event = Sky::SkyCalculator::CalendarEvent::FromDictionary(ParseJson(text));
             // An event that was accepted is also written back, so that the way out runs with the
             // damaged fields too.
             if (event) JsonText(event->ToDictionary());
         }},
        {"events of a server",
         {R"({"id":"a","eventType":"FullMoon","startDate":"2027-08-17T07:29:00.5+02:00","endDate":null,"skyObjects":[{"__typename":"Planet","id":31}],"contentL10nTags":{"name":"n"}})"},
         [](const std::string& text) { Sky::CalendarDataDownloader::ParseEvent(ParseJson(text)); }},
        {"views of small bodies",
         {R"({"rows":[{"value":{"_id":"a","elements":{"JD":1,"EC":0,"QR":1,"IN":1,"OM":1,"W":1,"Tp":1,"N":1,"MA":1,"TA":1,"A":1,"AD":1,"PR":1},"spk_id":7,"subtype":"comet","name":"n","info":"i","info_url":"u"}}]})"},
         [](const std::string& text) {
             // The one damaged text serves as both arguments.
             Engine::Log::Guard("view", [&] { Sky::EllipticalObjectsLoader::Parse(text, text); });
         }},
        {"cached answers",
         {Sky::JsonBytes::Write({{"a", {1.5, nullptr, true}}, {"b", std::string(200, 'x')}})},
         [](const std::string& bytes) { Sky::JsonBytes::Read(bytes); }},
        {"pictures of a server",
         {R"({"id":"1","contentLangs":["en"],"content":{"sourceUrl":"s","httpStreamPlaylist":"p","copyrights":[{"author":"a"}],"thumbnails":[{"fileName":"f","etag":"e","width":1,"height":2,"length":3,"contentType":"c"}]}})"},
         [](const std::string& text) {
             using namespace Service::Media;
             Engine::Log::Guard("item", [&] { MediaItem<VideoContent>::Parse(ParseJson(text)); });
         }},
        {"list of applications",
         {Shipped("reserve_apps.json")},
         [](const std::string& text) {
             const auto json = ParseJson(text);
             // Iterating over an object would walk through its values, and a text that didn't
             // parse has no records at all.
             if (!json.is_array()) return;
             for (const auto& record : json) {
                 // The guard is around one record and not around the loop.
                 Engine::Log::Guard("record", [&] { Service::Apps::AppInfo::FromJson(record); });
             }
         }},
        {"news",
         {R"({"cursor":"5","node":{"id":"a_b_c","date":"2026-12-20T18:30:00Z","tags":["a"],"skyObjects":[{"id":"1"}],
              "events":[{"id":"2","skyObjects":[]}],"actions":[{"url":"self://x"}],"content":{"title":"t","auto":true,
              "readingTime":3},"image":{"id":"7","content":{"sourceUrl":"s","copyrights":[{"author":"a"}],"thumbnails":
              [{"fileName":"f","etag":"e","width":4,"height":3,"length":9,"contentType":"image/png"}]}}}})"},
         Record([](const auto& json) { Service::NewsFeed::NewsFeedItem::Parse(json).ShortID(); })},
        {"articles",
         {"# Head #\n\nSee [the **Moon**](<http://m/(a)> \"t\") and __more__\n- one\n12. two\n\n**[x](y)**\ttab\r\n"},
         [](const std::string& text) { Markdown::MarkdownParser::Parse(text); }},
        {"films",
         {R"({"id":"1","mediaItems":{"totalCount":2,"edges":[{"cursor":"1","node":{"id":"7","content":{"sourceUrl":"s",
              "httpStreamPlaylist":"p","videos":[]}}}]}})"},
         Record([](const auto& json) { Service::Media::MediaCategory::Parse(json).Combine(json); })},
        {"pictures of the gallery",
         {R"({"_id":"m","data":{"name":"Moon","localization":[{"language":"de","name":"Mond"}],"links":[{"href":"h",
              "rel":"Canonical"}]},"_attachments":{"640x480":{"content_type":"image/png"}}})"},
         Record([](const auto& json) { Service::Gallery::MediaItem::FromDocument(json).Extension("640x480"); })},
        {"advertisements",
         {R"([{"id":"u","ad":{"id":"1","campaignId":"c","adId":"a","__typename":"TextAd","title":"t","text":"t",
              "expiresAt":"2026-12-20","adUnitTriggerCountDelay":1,"sessionStartSecDelay":2,"initialSessionsCountDelay":3,
              "actions":[{"id":"b","title":"t","targetUrl":"u"}]}}])"},
         Record([](const auto& json) { Service::AdCore::ParseAdUnits(json); })},
        {"links",
         {"quenvar://start/app/settings/units?from=mail&b=1#x", "https://example.org/news/a-12?token=1"},
         [](const std::string& link) {
             // These functions don't build on one another; each gets the same raw link.
             OpenURLManager::ParseURL(link);
             OpenURLManager::ExtractFromParameter(link);
             ParseQueryString(link);
             Engine::Address::Authority(link);
             Engine::Address::EscapeUnsafe(link);
         }},
        {"headers",
         {"Content-Type: text/plain; charset=\"utf-8\"\r\n"},
         [](const std::string& line) {
             Engine::HttpHeaders headers;
             headers.Receive(line);
             Engine::HttpAnswer answer;
             answer.headers = headers;
             // The damaged line is the body as well, so Text has to deal with a damaged head and a
             // damaged body at once.
             answer.body = line;
             answer.Text();
         }},
        {"archives",
         {zip},
         [archive, folder](const std::string& bytes) {
             Engine::ResourceArchive::Open(bytes);
             // Open takes the bytes from memory, but ExtractFiles takes a path, so the file must
             // be written first. What it unpacks goes to a folder inside the one that main
             // deletes.
             Files::Write(archive, bytes, Files::Flush::Start);
             Engine::Log::Guard("archive", [&] { Zip::ExtractFiles(archive, folder + "/out"); });
         }},
        {"string tables",
         {"/* Shown */ \"COMMON_OK\" = \"O\\u004B\\n\";\n// more\n\"A\" = \"%{RT_APP_NAME}\";\n"},
         [](const std::string& text) { Engine::Log::Guard("table", [&] { StringList::Read(text); }); }},
        {"reminders",
         {R"([{"id":7,"fireDateTicks":639360000000000000,"alertBody":"b","title":"t","userInfoJson":"{\"a\":{\"x\":1}}"}])"},
         [](const std::string& text) { ReadLocalNotifications(text); }},
        {"pictures", {picture}, [](const std::string& bytes) { Engine::DecodeImage(bytes); }},
        {"films", {Shipped("Video/Test_Color.mp4")}, [](const std::string& bytes) { Engine::Film::Read(bytes); }},
        {"sounds",
         {Shipped("Sounds/Buttons/Click1.wav")},
         [](const std::string& bytes) { Engine::AudioClip::FromWav(bytes); }},
        {"meshes", {MeshWithAllLists()}, [](const std::string& bytes) { Engine::DecodeMesh(bytes); }},
        {"textures, .dds",
         {Sky::Dds("DXT1", 16, 8, 3), Sky::Dds("DXT5", 16, 16, 3)},
         [](const std::string& bytes) { ReadTexture<ManagedLoader::DDSImage>(bytes); }},
        {"textures, .pvr",
         {Sky::Pvr(13, 1, 16, 4), Sky::Pvr(24, 0, 16, 2), Sky::Pvr(54, 0, 16, 4), Sky::Pvr(18, 0, 16, 32)},
         [](const std::string& bytes) { ReadTexture<ManagedLoader::PVRImage>(bytes); }},
        {"tiles",
         {tiles.index + tiles.data},
         [folder, size = tiles.index.size()](const std::string& files) { ReadTiles(folder + "/tiles", files, size); }},
        {"names of places",
         {Shipped("Atlas/mars_features.bin"), Shipped("Atlas/mars_categories.bin")},
         [](const std::string& bytes) {
             using namespace Sky::Atlas;
             // Each of the two samples is read both as categories and as features, under a guard
             // of its own, so that neither reading depends on the other.
             Engine::Log::Guard("categories", [&] { LocationConverter::ReadCategories(bytes); });
             Engine::Log::Guard("atlas", [&] {
                 // The categories are 20 blank ones, so here the damage comes from the features
                 // alone.
                 PlanetAtlas().SetData({LocationConverter::ReadFeatures(bytes), std::vector<Category>(20)}, 1);
             });
         }},
        {"models",
         {R"({"builder":"Model","meshes":["Body"],"textures":["Skin"],"parts":[{"mesh":"Body","texture":"Skin",)"
          R"("shader":"Sprite","color":[1,0.5,0],"position":[0,3]}]})"},
         [picture](const std::string& record) { ReadModel(record, MeshWithAllLists(), picture); }},
        {"texts with tags",
         {"<b>a</b><size=20>b</size><color=#ff8000>c<quad a /></color>"},
         [](const std::string& text) { Engine::ReadRichText(text, true, {}); }},
    };
}

}  // namespace

// Takes the number of inputs for each reader and then a part of the readers' names, so a filter
// can't be given without a number.
int main(int count, char** arguments) {
    // A word that is no number counts as 0: the readers are then listed but get no input.
    const int inputs = count > 1 ? std::atoi(arguments[1]) : 1000;
    const std::string folder = std::filesystem::temp_directory_path() / "quenvar_damage";
    Files::MakeFolder(folder);
    Engine::Log::SetEcho(false);
    // The seed is fixed, so the same arguments give the same inputs again. One sequence runs on
    // through all readers and skipped ones draw nothing from it, so a reader may get other inputs
    // under a filter than in a full run. To repeat a fault, repeat both arguments.
    Engine::Random random(1);
    for (const Reader& reader : Readers(folder)) {
        // An empty text is found in every name, so without a filter all readers run. With
        // "textures" both the .dds and the .pvr row remain.
        if (std::string_view(reader.name).find(count > 2 ? arguments[2] : "") == std::string_view::npos) continue;
        double slowest = 0;
        for (int i = 0; i < inputs; ++i) {
            // The samples take turns: with 1000 inputs, each of the four .pvr samples is damaged
            // 250 times.
            const std::string& sample = reader.samples[static_cast<std::size_t>(i) % reader.samples.size()];
            // Done before the clock starts, so that the time is that of the reader alone.
            const std::string input = Damage(sample, random);
            const auto start = std::chrono::steady_clock::now();
            reader.read(input);
            const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
            slowest = std::max(slowest, time.count());
        }
        std::printf("%-22s %d inputs, the slowest took %.1f ms\n", reader.name, inputs, slowest);
        // A fault in a later reader ends the program at once, and lines still in the buffer would
        // be lost with it. The last line printed tells which reader was the last to finish.
        std::fflush(stdout);
    }
    // Only reached when no fault ended the run. Otherwise the folder stays, and its archive and
    // tiles are the last ones that were written.
    Files::DeleteFolder(folder);
}
