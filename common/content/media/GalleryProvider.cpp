/*
 * Fetches tags, folders, the pictures of folders, single items and their attachments, and keeps
 * the answers in memory and in files of the cache. Requests for the same thing share one Answer:
 * callbacks queue in `waiting`, isRunning keeps a second download from starting, and Give serves
 * the whole queue. Lists go through RequestView, items through RequestMediaData and ReadMediaData.
 * An attachment needs its item first, because the content type is part of the file name. Callbacks
 * of downloads check their reference to the provider before they touch its members.
 */
#include "common/content/media/GalleryProvider.h"

#include <stdexcept>

#include "common/content/media/CachePath.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/basics/JsonFields.h"
#include "common/foundation/startup/Identity.h"
#include "common/services/server/DownloadFile.h"
#include "common/services/updates/RemoteConfig.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/net/Address.h"

namespace Tovu::Service::Gallery {
namespace {

namespace DownloadFile = Network::DownloadFile;
namespace Files = Engine::Files;
using DownloadFile::DownloadStatus;
using Engine::Address::EscapeValue;
using JsonFields::Text;

constexpr const char* kFolder = "Gallery";

// The folder "folder_2_M31" is known as "M31".
std::string FolderName(const Json& row) {
    constexpr std::string_view kPrefix = "folder_2_";
    const std::string id = JsonFields::RequiredText(row, "id", "Id");
    return id.starts_with(kPrefix) ? id.substr(kPrefix.size()) : id;
}

void ReadTag(const Json& row, GalleryProvider::Tags& tags) {
    // Escaped already here, because the id later goes into the address of the folder as it is.
    tags[JsonFields::RequiredText(row, "key", "Key")] = EscapeValue(FolderName(row));
}

void ReadFolder(const Json& row, GalleryProvider::Folders& folders) {
    const std::string name = FolderName(row);
    // The path is cut from the plain name, so "Galaxies/M31" has two parts, while the id is the
    // escaped whole.
    folders.push_back({Split(name, '/'), EscapeValue(name), Text(row, "key"), Text(row, "value")});
}

void ReadPicture(const Json& row, GalleryProvider::Ids& ids) {
    if (std::string id = Text(row, "id"); !id.empty()) ids.push_back(std::move(id));
}

std::string ServerUrl(const std::string& path) {
    const std::string server = Paths::GalleryURL();
    // Without a server the address stays empty and does not become a bare "/-/tags/".
    return server.empty() ? "" : server + "/-/" + path;
}

std::string AttachmentPath(const MediaItem& item, const std::string& attachmentId) {
    // For an item "a1" with a PNG this is "a1_640x480.png" in the cache.
    return CachePath(kFolder, item.MediaID + "_" + attachmentId + item.Extension(attachmentId));
}

}  // namespace

// Takes the value and the queue out before the first call. A callback may then ask again, which
// fills a new queue, and nothing of the Answer is read after it.
template <class T>
void GalleryProvider::Answer<T>::Give() {
    const T answer = value;
    for (const auto& callback : std::exchange(waiting, {})) callback(answer);
}

// An empty value counts as not loaded, so a list without entries is asked for again by the next
// request. The download holds a reference to `answer`, so the Answer must stay at its place in
// memory while one is running.
template <class T>
void GalleryProvider::RequestView(Answer<T>& answer, const View<T>& view, Callback<T> callback) {
    if (!answer.value.empty()) return callback(answer.value);
    answer.waiting.push_back(std::move(callback));
    if (std::exchange(answer.isRunning, true)) return;
    DownloadFile::Load(view.address, view.path, {.etagCheck = true}, [self = Engine::Ref(this), &answer, view](auto) {
        if (!self) return;
        answer.isRunning = false;
        const auto text = Files::Read(view.path);
        // The status of the download is not looked at: a file that is there is read, even one from
        // before. Without a file the callbacks stay queued until a later request brings an answer.
        if (!text) return;
        T value;
        try {
            const Json rows = ParseJson(*text).at("rows");
            for (const Json& row : rows) view.read(row, value);
        } catch (const std::exception& error) {
            // Rows read before the error remain in `value` and are still given to the callbacks.
            Engine::Log::Info(std::string("Gallery provider: can't parse ") + view.name + ": " + error.what());
            Files::Delete(view.path);  // so that the next start asks again
        }
        answer.value = std::move(value);
        answer.Give();
    });
}

void GalleryProvider::RequestGalleryTags(Callback<Tags> callback) {
    RequestView(tags_, {ServerUrl("tags/"), FolderPath("tags"), "tags", &ReadTag}, std::move(callback));
}

void GalleryProvider::RequestGalleryFolders(Callback<Folders> callback) {
    RequestView(folders_, {ServerUrl("folders"), FolderPath("folders"), "folders", &ReadFolder}, std::move(callback));
}

void GalleryProvider::RequestGalleryFolderMedia(const std::string& folderId, Callback<Ids> callback) {
    // folderId must be escaped already, as the tags and folders above hold it; it serves as part
    // of the address and as the file name.
    RequestView(folderMedia_[folderId],
                {ServerUrl("folders/" + folderId), FolderPath(folderId), "folder json", &ReadPicture},
                std::move(callback));
}

void GalleryProvider::RequestMediaData(const std::string& mediaId, ItemPtr mediaItem, Callback<ItemPtr> callback,
                                       std::function<void()> errorLoading) {
    // knownMedia_ holds the ids whose answer is settled, including those that could not be read;
    // for these the callback gets null and nothing is asked again. An entry in media_ alone proves
    // nothing, since a running request has one too.
    if (knownMedia_.contains(mediaId)) return callback(media_[mediaId].value);
    auto& answer = media_[mediaId];
    answer.waiting.push_back(std::move(callback));
    if (answer.isRunning) return;
    // An item with a source address is complete as it is and needs neither file nor server.
    if (mediaItem && !mediaItem->SourceURL.empty()) {
        answer.value = std::move(mediaItem);
        knownMedia_.insert(mediaId);
        return answer.Give();
    }
    const std::string path = ImagePath(mediaId);
    // A file from before is used without asking the server whether it has changed.
    if (Files::Exists(path)) return ReadMediaData(mediaId);
    answer.isRunning = true;
    const auto complete = [self = Engine::Ref(this), mediaId, path, errorLoading](DownloadStatus status) {
        if (!self) return;
        self->media_[mediaId].isRunning = false;
        if (status == DownloadStatus::LoadingError && errorLoading) errorLoading();
        // After a loading error a file that is there still serves. Without one the callbacks stay
        // queued, and as isRunning is false again, the next request starts a new download.
        if (status != DownloadStatus::WriteError && Files::Exists(path)) self->ReadMediaData(mediaId);
    };
    DownloadFile::Load(ServerUrl(EscapeValue(mediaId)), path, {.etagCheck = true}, complete);
}

void GalleryProvider::ReadMediaData(const std::string& mediaId) {
    auto& answer = media_[mediaId];
    const std::string path = ImagePath(mediaId);
    try {
        // A file that cannot be read becomes an empty text, which fails to parse and so takes the
        // same way as a damaged one.
        answer.value = std::make_shared<MediaItem>(MediaItem::FromDocument(ParseJson(Files::Read(path).value_or(""))));
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("Gallery provider: can't parse folder json ") + error.what());
        Files::Delete(path);  // so that the next start asks again
    }
    // Also after an error: the callbacks then get a null item and must be ready for it.
    knownMedia_.insert(mediaId);
    answer.Give();
}

void GalleryProvider::RequestMediaAttachment(const std::string& imageId, const std::string& attachmentId,
                                             Callback<std::string> callback) {
    const auto request = [self = Engine::Ref(this), attachmentId, callback](const ItemPtr& item) {
        // For an item that could not be read, the callback is not called.
        if (self && item) {
            self->RequestAttachment(*item, attachmentId, self->ImageUrl(item->MediaID, attachmentId), callback);
        }
    };
    RequestMediaData(imageId, nullptr, request);
}

void GalleryProvider::RequestMediaAttachment(const MediaItem& item, const std::string& attachmentId,
                                             Callback<std::string> callback) {
    // The address comes from the item's own source here, while the version above builds it from
    // CDNUrl().
    RequestAttachment(item, attachmentId, Files::Join(item.SourceURL, attachmentId), std::move(callback));
}

void GalleryProvider::RequestAttachment(const MediaItem& item, const std::string& attachmentId,
                                        const std::string& address, Callback<std::string> callback) {
    const std::string path = AttachmentPath(item, attachmentId);
    // Earlier versions named files without an extension.
    const std::string legacyPath = CachePath(kFolder, item.MediaID + "_" + attachmentId);
    // Without an extension both paths are the same, and the branch below would delete the only
    // copy.
    if (legacyPath != path && Files::Exists(legacyPath)) {
        if (Files::Exists(path)) {
            Files::Delete(legacyPath);
        } else {
            Files::Move(legacyPath, path);
        }
    }
    if (Files::Exists(path)) return callback(path);
    auto& answer = attachments_[path];
    answer.value = path;
    answer.waiting.push_back(std::move(callback));
    // The path identifies the attachment, so requests for one file wait for one download.
    if (std::exchange(answer.isRunning, true)) return;
    DownloadFile::Load(address, path, {.contentType = "image/*"},
                       [self = Engine::Ref(this), &answer](DownloadStatus status) {
                           if (!self) return;
                           answer.isRunning = false;
                           // After any other status the callbacks stay queued for the next request
                           // of this path.
                           if (status == DownloadStatus::Complete) answer.Give();
                       });
}

const std::string* GalleryProvider::GetFolderId(const std::string& tag) const {
    const auto found = tags_.value.find(tag);
    return found == tags_.value.end() ? nullptr : &found->second;
}

const GalleryProvider::Ids* GalleryProvider::GetFolderMedia(const std::string& folderId) const {
    const auto found = folderMedia_.find(folderId);
    // An empty list gives null, just like a folder that was never loaded.
    return found == folderMedia_.end() || found->second.value.empty() ? nullptr : &found->second.value;
}

GalleryProvider::ItemPtr GalleryProvider::GetMedia(const std::string& mediaId) const {
    const auto found = media_.find(mediaId);
    return found == media_.end() ? nullptr : found->second.value;
}

std::string GalleryProvider::ImagePath(const std::string& imageId, const std::string& attachmentId) const {
    const ItemPtr item = GetMedia(imageId);
    // Until the item has been loaded its content type is unknown, and the path stays empty.
    return item ? AttachmentPath(*item, attachmentId) : "";
}

std::string GalleryProvider::ImagePath(const std::string& imageId) const {
    return CachePath(kFolder, imageId);
}

std::string GalleryProvider::FolderPath(const std::string& id) const {
    return CachePath(kFolder, id);
}

std::string GalleryProvider::ImageUrl(const std::string& imageId, const std::string& attachmentId) {
    return CDNUrl() + "/" + imageId + "/" + attachmentId;
}

std::string GalleryProvider::CDNUrl() {
    auto* options = RemoteConfig::Instance();
    // An empty setting falls back to the gallery on the Couch server, so the address is never left
    // without a value from one of the two.
    const auto update = [this, options] {
        cdnUrl_ = options ? options->GetValue<std::string>("gallery_cdn") : "";
        if (cdnUrl_.empty()) cdnUrl_ = Paths::CouchServerURL() + "/tovu-gallery-v2";
    };
    // Subscribes once, so that a later fetch replaces the address. The function holds `this`, so
    // the subscription must not outlive the provider.
    if (options && !options_) options_ = options->OnFetchComplete.Subscribe(update);
    if (cdnUrl_.empty()) update();
    return cdnUrl_;
}

}  // namespace Tovu::Service::Gallery
