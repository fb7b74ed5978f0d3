#include "common/services/server/RemoteFileLoader.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <filesystem>
#include <fstream>

#include "common/foundation/metrics/Analytics.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::HttpAnswer;
using Engine::HttpClient;

constexpr std::chrono::seconds kPatience{6};

std::int64_t SizeOf(const std::string& path) {
    std::error_code error;
    const auto size = std::filesystem::file_size(path, error);
    return error ? 0 : static_cast<std::int64_t>(size);
}

// 0 for none.
std::int64_t LengthOf(const HttpAnswer& answer) {
    const std::string text = answer.headers.Get("Content-Length");
    std::int64_t length = 0;
    std::from_chars(text.data(), text.data() + text.size(), length);
    return std::max<std::int64_t>(length, 0);
}

std::string ValidatorOf(const HttpAnswer& answer) {
    const std::string etag = answer.headers.Get("ETag");
    return etag.starts_with('"') ? etag : answer.headers.Get("Last-Modified");
}

// Beside a file that is not whole: which one it is a part of.
std::string MarkOf(const std::string& path) {
    return path + ".source";
}

}  // namespace

bool RemoteFile::IsSameFile(const std::string& validator) const {
    return Files::Read(MarkOf(path_)).value_or("") == validator;
}

// Whoever is told may give the file up at once, or ask for it again.
void RemoteFile::Finish(LoadStatus status) {
    routine_ = {};
    transfer_.Abort();  // nothing more is written
    Completed(status);
}

Engine::Routine RemoteFile::Download() {
    const Engine::HttpTransfer probe = Global<HttpClient>().Send({.address = address_, .method = "HEAD"});
    co_await Engine::Until([&] { return probe.IsDone(); });
    const std::int64_t size = LengthOf(probe.Answer());
    Metrics::Analytics::LogEvent("RemoteFileHeader", address_, std::to_string(probe.Answer().status));
    if (probe.Answer().status != 200 || size == 0) {
        Finish(LoadStatus::Interrupted);
        co_return;
    }
    const std::string validator = ValidatorOf(probe.Answer());
    std::int64_t here = SizeOf(path_);
    if (here > size || (here > 0 && here < size && !IsSameFile(validator))) {
        Files::Delete(path_);
        here = 0;
    }
    if (here == size) {
        Finish(LoadStatus::Complete);
        co_return;
    }

    Engine::HttpRequest request{.address = address_};
    request.headers.Set("Range", "bytes=" + std::to_string(here) + "-" + std::to_string(size - 1));
    if (!validator.empty()) request.headers.Set("If-Range", validator);
    request.patience = kPatience;
    // On the client's thread; the file grows with each piece.
    const auto file = std::make_shared<std::ofstream>();
    const auto arrived = std::make_shared<std::atomic<std::int64_t>>(here);
    request.receive = [file, arrived, size, path = path_](const HttpAnswer& head, std::string_view piece) {
        constexpr int kPartialContent = 206;
        if (head.status != kPartialContent) return false;
        if (!file->is_open()) file->open(path, std::ios::binary | std::ios::app);
        if (*arrived + static_cast<std::int64_t>(piece.size()) > size) return false;
        *file << piece << std::flush;
        if (!*file) return false;
        *arrived += static_cast<std::int64_t>(piece.size());
        return true;
    };
    Files::MakeFolder(std::filesystem::path(path_).parent_path());
    Files::Write(MarkOf(path_), validator, Files::Flush::Start);
    transfer_ = Global<HttpClient>().Send(std::move(request));
    while (!transfer_.IsDone()) {
        Progress(*arrived);
        co_await Engine::NextFrame{};
    }
    Metrics::Analytics::LogEvent("RemoteFile", address_, std::to_string(transfer_.Answer().status));
    Progress(*arrived);
    const bool isWhole = *arrived == size;
    if (isWhole) Files::Delete(MarkOf(path_));
    Finish(isWhole ? LoadStatus::Complete : LoadStatus::Interrupted);
}

RemoteFile& RemoteFileLoader::CreateRemoteFile(const std::string& address, const std::string& path) {
    std::unique_ptr<RemoteFile>& file = files_[path];
    if (!file) file = std::make_unique<RemoteFile>(address, path);
    return *file;
}

void RemoteFileLoader::StartFileProcessing(const std::string& path, const std::string& requester) {
    const auto found = files_.find(path);
    if (found == files_.end()) return Engine::Log::Error("RemoteFileLoader.StartFileProcessing: unknown " + path);
    RemoteFile& file = *found->second;
    file.requesters_.insert(requester);
    if (!file.routine_.IsRunning()) file.routine_ = StartRoutine(file.Download());
}

void RemoteFileLoader::StopFileProcessing(const std::string& path, const std::string& requester) {
    const auto found = files_.find(path);
    if (found == files_.end()) return;
    RemoteFile& file = *found->second;
    if (file.requesters_.erase(requester) == 0 || !file.requesters_.empty() || !file.routine_.IsRunning()) return;
    file.routine_.Stop();
    file.Finish(RemoteFile::LoadStatus::Interrupted);
}

bool RemoteFileLoader::IsLoadingAnyFile(const std::string& requester) const {
    return std::ranges::any_of(files_, [&](const auto& file) {
        return file.second->routine_.IsRunning() && file.second->requesters_.contains(requester);
    });
}

}  // namespace Tovu
