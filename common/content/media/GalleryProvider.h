#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "common/content/media/GalleryItem.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Service::Gallery {

struct GalleryFolderData {
    std::vector<std::string> pathComponents;
    std::string id;
    std::string sortOrderValue;
    std::string name;
};

// The maker's gallery: Global<GalleryProvider>(). Pictures lie in folders, and tags (of objects of the sky, for
// example) lead to folders. What has been asked for once stays on this device.
//
//   gallery.RequestMediaData(id, nullptr, [](const auto& picture) { if (picture) Show(picture->Name); });
//
// Answers may come before the call returns. A question that the server does not answer waits until somebody asks again.
class GalleryProvider : public Engine::Referable {
public:
    using ItemPtr = std::shared_ptr<const MediaItem>;
    using Tags = std::map<std::string, std::string>;  // the folder of each tag
    using Folders = std::vector<GalleryFolderData>;
    using Ids = std::vector<std::string>;
    template <class T>
    using Callback = std::function<void(const T&)>;

    void RequestGalleryTags(Callback<Tags> callback);
    void RequestGalleryFolders(Callback<Folders> callback);
    void RequestGalleryFolderMedia(const std::string& folderId, Callback<Ids> callback);
    // Null for a picture that the server does not know rightly. Whoever has the record of a picture with a source of
    // its own gives it along.
    void RequestMediaData(const std::string& mediaId, ItemPtr mediaItem, Callback<ItemPtr> callback,
                          std::function<void()> errorLoading = {});
    // The path of a file on this device.
    void RequestMediaAttachment(const std::string& imageId, const std::string& attachmentId,
                                Callback<std::string> callback);
    void RequestMediaAttachment(const MediaItem& item, const std::string& attachmentId, Callback<std::string> callback);

    // --- What is in memory; null for nothing

    bool HasTags() const { return !tags_.value.empty(); }
    const std::string* GetFolderId(const std::string& tag) const;
    const Ids* GetFolderMedia(const std::string& folderId) const;
    ItemPtr GetMedia(const std::string& mediaId) const;

    // --- Addresses and files

    // Empty while the picture's record is not in memory.
    std::string ImagePath(const std::string& imageId, const std::string& attachmentId) const;
    // Of the picture's document.
    std::string ImagePath(const std::string& imageId) const;
    std::string FolderPath(const std::string& id) const;
    std::string ImageUrl(const std::string& imageId, const std::string& attachmentId);
    std::string CDNUrl();

private:
    // What a question is answered with, and who waits for it.
    template <class T>
    struct Answer {
        T value;
        std::vector<Callback<T>> waiting;
        bool isRunning = false;

        void Give();
    };
    // A list of the server, and the file with its last copy.
    template <class T>
    struct View {
        std::string address;
        std::string path;
        const char* name;  // in the log
        void (*read)(const Json& row, T& value);
    };
    // From memory, or else from the server, or from the last copy.
    template <class T>
    void RequestView(Answer<T>& answer, const View<T>& view, Callback<T> callback);
    void ReadMediaData(const std::string& mediaId);
    void RequestAttachment(const MediaItem& item, const std::string& attachmentId, const std::string& address,
                           Callback<std::string> callback);

    Answer<Tags> tags_;
    Answer<Folders> folders_;
    std::map<std::string, Answer<Ids>> folderMedia_;
    std::map<std::string, Answer<ItemPtr>> media_;
    std::set<std::string> knownMedia_;                        // read, whether they could be or not
    std::map<std::string, Answer<std::string>> attachments_;  // by path
    std::string cdnUrl_;
    Engine::Subscription options_;
};

}  // namespace Tovu::Service::Gallery
