#include "common/content/media/MediaDataProvider.h"

#include <algorithm>
#include <utility>

#include "common/content/media/CachePath.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/services/server/DownloadFile.h"
#include "common/services/server/TextureLoader.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Tovu::Service::Media {
namespace {

namespace DownloadFile = Network::DownloadFile;
namespace Files = Engine::Files;

constexpr const char* kDataFolderName = "Media";

std::string LocalPath(const MediaFile& media) {
    return CachePath(kDataFolderName, media.Id + "_" + media.FileName);
}

Engine::Clock::TimePoint Now() {
    return Engine::Global<Engine::Clock>().Utc();
}

}  // namespace

std::string MediaDataProvider::DataFolderPath() const {
    return CacheFolder(kDataFolderName);
}

// The time of a file's last write tells when it was last used: not every disk notes who reads.
void MediaDataProvider::ClearOldData() {
    for (const std::string& path : Files::List(DataFolderPath())) {
        const auto time = Files::LastWriteTime(path);
        if (!time || Now() - *time < std::chrono::days(ExpiredDaysLimit())) continue;
        if (!Files::Delete(path)) Engine::Log::Error("MediaDataProvider.ClearOldData: can't delete file " + path);
    }
}

void MediaDataProvider::LoadTexture(const MediaFile& media, const std::string& sourceUrl, bool localOnly,
                                    LoadingArgsPtr args) {
    Request request{media, sourceUrl, localOnly, std::move(args)};
    if (!std::ranges::count(requests_, request)) requests_.push_back(std::move(request));
    Next();
}

void MediaDataProvider::Request::Complete(const MediaFile& file, const TexturePtr& texture) const {
    if (args && args->Completion) args->Completion(file, texture);
}

void MediaDataProvider::Next() {
    if (isLoading_ || requests_.empty()) return;
    isLoading_ = true;
    const Request request = requests_.front();  // whoever is asked may make new ones
    if (request.args && request.args->Assurance && !request.args->Assurance(request.media)) {
        requests_.pop_front();
        return NextFrame();
    }
    if (request.args && request.args->LoadingStarted) request.args->LoadingStarted(request.media);
    LoadLocalFile(request, [this](const TexturePtr& texture) { FinishLocal(texture); });
}

void MediaDataProvider::NextFrame() {
    isLoading_ = false;
    Dispatcher::Add([self = Engine::Ref(this)] {
        if (self) self->Next();
    });
}

// The answer is null unless the file is the very version that is wanted.
void MediaDataProvider::LoadLocalFile(const Request& request, std::function<void(const TexturePtr&)> answer) {
    const std::string path = LocalPath(request.media);
    if (!Files::Exists(path) || DownloadFile::LoadEtagFromFile(path) != request.media.Etag) return answer(nullptr);
    for (const std::string& file : {path, path + ".etag"}) Files::SetLastWriteTime(file, Now());
    const auto complete = [self = Engine::Ref(this), answer = std::move(answer)](const TexturePtr& texture) {
        if (self) answer(texture);
    };
    TextureLoader::LoadTexture(path, complete, std::max(request.media.Width, request.media.Height));
}

void MediaDataProvider::FinishLocal(const TexturePtr& texture) {
    const Request request = requests_.front();
    if (!texture && !request.localOnly && !request.media.FileName.empty()) return Download(request);
    requests_.pop_front();
    request.Complete(request.media, texture);
    NextFrame();
}

void MediaDataProvider::Download(const Request& request) {
    const auto complete = [self = Engine::Ref(this), request](DownloadFile::DownloadStatus status) {
        if (!self) return;
        if (status != DownloadFile::DownloadStatus::Complete) return self->FinishRemote(nullptr);
        self->LoadLocalFile(request, [self](const TexturePtr& texture) { self->FinishRemote(texture); });
    };
    DownloadFile::Load(request.sourceUrl + request.media.FileName, LocalPath(request.media),
                       {.contentType = request.media.ContentType}, complete);
}

void MediaDataProvider::FinishRemote(const TexturePtr& texture) {
    const MediaFile media = requests_.front().media;
    const auto others = std::stable_partition(requests_.begin(), requests_.end(),
                                              [&](const Request& request) { return request.media == media; });
    const std::vector<Request> answered(requests_.begin(), others);
    requests_.erase(requests_.begin(), others);
    for (const Request& request : answered) request.Complete(media, texture);
    NextFrame();
}

}  // namespace Tovu::Service::Media
