/*
 * Finds the pictures for the help rows in the language of the application. PrepareDescription
 * downloads an archive once per run and unpacks it into a folder for that language. LoadTexture
 * takes the pictures from there if the set is complete, or else those shipped with the
 * application. The two meet only in the files on disk, so a picture asked for before the unpacking
 * ends comes from the shipped ones.
 */
#include "app/screens/menu/DescriptionProvider.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <utility>

#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/server/DownloadFile.h"
#include "common/services/server/TextureLoader.h"
#include "common/services/server/ThreadedExtractor.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"

namespace Tovu::Quenvar::UI::DescriptionProvider {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::Log::Info;
using ExtractResult = ThreadedExtractor::ExtractResult;
using Network::DownloadFile::DownloadStatus;

// Without the extension ".png"; in the order of the rows.
constexpr std::array<const char*, ItemCount> kImages = {"tutorial_top", "tutorial_legend", "tutorial_controls",
                                                        "tutorial_TM"};

// One for the whole process, through Global. Nothing resets it, so the download is started at most
// once per run.
struct Download {
    bool isStarted = false;
};

std::string Folder() {
    return Files::Join(Global<Engine::Folders>().Persistent(), "description");
}

// For "en" and "tutorial_top" this ends in description/en/tutorial_top.png.
std::string ImagePath(const std::string& language, const std::string& image) {
    return Files::Join(Files::Join(Folder(), language), image + ".png");
}

// Pictures with words in them ship in all languages.
std::string ShippedPath(const std::string& language, const std::string& image) {
    // The picture of the language goes before the common one. If neither is found, the path is
    // empty.
    for (const std::string& name : {language + "/" + image, image}) {
        if (const std::string* path = Global<Engine::Resources>().Find("Textures/Description/" + name, "png")) {
            return *path;
        }
    }
    return {};
}

void ExtractImages(const std::string& archive, const std::string& folder) {
    // The callback holds its own copy of the path, as it may run after this function has returned.
    ThreadedExtractor::Extract(archive, folder, ThreadedExtractor::ExtractMode::FolderMode,
                               [archive](ExtractResult result) {
                                   Info(fmt::format("DescriptionExtracted {}", static_cast<int>(result)));
                                   // The next run fetches it whole.
                                   if (result == ExtractResult::ErrorBadArchive) Files::Delete(archive);
                                   // Goes with isTakenLater in PrepareDescription: the archive is
                                   // reported as taken once its pictures are unpacked, and not
                                   // after an error.
                                   if (result == ExtractResult::Extracted) Network::DownloadFile::Taken(archive);
                               });
}

}  // namespace

// The url is put right before the language, with no separator: "v2/" and "en" ask for
// description/v2/en.zip, so it has to bring its own slash.
void PrepareDescription(const std::string& url) {
    const std::string language = Localization::LanguagePath();
    Info(fmt::format("Active Language: {}, system: {}, description: {}", Localization::ActiveLanguage(),
                     Localization::SystemLanguage(), language));
    // The flag is set even if there is no server address, so a later call does nothing either. A
    // language chosen later in the same run is not fetched.
    if (std::exchange(Global<Download>().isStarted, true) || Paths::ServerURL().empty()) return;
    Files::MakeFolder(Folder());
    const std::string folder = Files::Join(Folder(), language);
    const std::string archive = folder + ".zip";
    Network::DownloadFile::Load(Files::Join(Paths::ServerURL(), "description/" + url + language + ".zip"), archive,
                                {.etagCheck = true, .isTakenLater = true}, [=](DownloadStatus status) {
                                    Info(fmt::format("DescriptionLoaded {}", static_cast<int>(status)));
                                    // An unchanged archive is unpacked again if pictures are
                                    // missing, for example after an earlier unpacking broke off.
                                    if (status == DownloadStatus::Complete ||
                                        (status == DownloadStatus::NotModified && !LocalizedImagesExist(language))) {
                                        ExtractImages(archive, folder);
                                    }
                                });
}

// One missing picture makes the set incomplete, so LoadTexture doesn't mix downloaded and shipped
// ones.
bool LocalizedImagesExist(const std::string& language) {
    return std::ranges::all_of(kImages, [&](const char* image) { return Files::Exists(ImagePath(language, image)); });
}

void LoadTexture(int index, std::function<void(std::shared_ptr<Engine::Texture>)> complete) {
    // Answers at once, within the call, while a valid index goes through the loader.
    if (index < 0 || index >= ItemCount) return complete(nullptr);
    const std::string image = kImages[static_cast<std::size_t>(index)];
    const std::string language = Localization::LanguagePath();
    TextureLoader::LoadTexture(
        LocalizedImagesExist(language) ? ImagePath(language, image) : ShippedPath(language, image),
        [complete = std::move(complete)](std::shared_ptr<Engine::Texture> texture) {
            // Keeps the opposite edge from bleeding in at the border of the picture. A null
            // texture is passed on, so the receiver has to test for it.
            if (texture) texture->SetWrap(Engine::TextureWrap::Clamp);
            complete(std::move(texture));
        });
}

}  // namespace Tovu::Quenvar::UI::DescriptionProvider
