#include "engine/net/HttpClient.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/net/Address.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr long kConnectionsToAHost = 6;
constexpr long kMostRedirects = 20;
constexpr long kSecondsToConnect = 30;
constexpr long kLeastBytesASecond = 100;
constexpr int kPollMilliseconds = 1000;

// A file that grows beside its target and replaces it in the end. Several may grow for the same target.
class FileInTheMaking {
public:
    FileInTheMaking() = default;
    explicit FileInTheMaking(const std::string& target) : FileInTheMaking() {
        target_ = target;
        beside_ = target + ".part";
        for (int number = 2; !Open(); ++number) beside_ = target + ".part" + std::to_string(number);
    }
    FileInTheMaking(FileInTheMaking&& other) noexcept { *this = std::move(other); }
    FileInTheMaking& operator=(FileInTheMaking&& other) noexcept {
        std::swap(file_, other.file_);
        std::swap(target_, other.target_);
        std::swap(beside_, other.beside_);
        return *this;
    }
    ~FileInTheMaking() {
        if (file_ >= 0) close(file_);
    }

    explicit operator bool() const { return file_ >= 0; }
    bool Write(std::string_view piece) const {
        while (!piece.empty()) {
            const ssize_t written = write(file_, piece.data(), piece.size());
            if (written < 0 && errno != EINTR) return false;
            if (written > 0) piece.remove_prefix(static_cast<std::size_t>(written));
        }
        return true;
    }
    bool Complete() const {
        return IsStillThere() && Files::SetLastWriteTime(beside_, Global<Clock>().Utc()) &&
               std::rename(beside_.c_str(), target_.c_str()) == 0;
    }
    void Discard() const {
        if (IsStillThere()) Files::Delete(beside_);
    }

private:
    // Not when somebody is at work on it. What was left there long ago is overwritten.
    bool Open() {
        file_ = open(beside_.c_str(), O_WRONLY | O_CREAT | O_NOFOLLOW | O_CLOEXEC, 0666);
        if (file_ < 0) throw std::runtime_error(target_ + ": " + std::strerror(errno));
        if (flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
            close(std::exchange(file_, -1));
            return false;
        }
        if (ftruncate(file_, 0) != 0) throw std::runtime_error(target_ + ": " + std::strerror(errno));
        return true;
    }
    bool IsStillThere() const {
        struct stat opened {};
        struct stat named {};
        return file_ >= 0 && fstat(file_, &opened) == 0 && stat(beside_.c_str(), &named) == 0 &&
               opened.st_ino == named.st_ino && opened.st_dev == named.st_dev;
    }

    int file_ = -1;
    std::string target_;
    std::string beside_;
};

}  // namespace

struct HttpTransfer::State {
    HttpRequest request;
    std::function<void(const HttpAnswer&)> done;
    HttpAnswer answer;
    std::weak_ptr<HttpClient::Worker> worker;
    std::atomic<std::int64_t> received = 0;
    std::atomic<bool> isAborted = false;
    bool isDelivered = false;  // for the main thread
    std::mutex receiving;      // held while a piece is taken, so that an abort can wait for it

    // For the worker
    CURL* handle = nullptr;
    FileInTheMaking file;
    curl_slist* lines = nullptr;
    char error[CURL_ERROR_SIZE] = "";

    ~State() {
        curl_easy_cleanup(handle);
        curl_slist_free_all(lines);
    }

    void AddLine(const std::string& line) { lines = curl_slist_append(lines, line.c_str()); }

    void TakeStatus() {
        long status = 0;
        curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
        // Files have no status, but whoever asks for one is glad about the usual one.
        const bool isFile = request.address.starts_with("file:") && answer.networkError.empty();
        answer.status = isFile ? 200 : static_cast<int>(status);
    }

    static std::size_t ReceiveHeader(const char* data, std::size_t, std::size_t size, State* transfer) {
        const std::string_view line(data, size);
        if (line.starts_with("HTTP/")) transfer->answer.headers = {};  // another answer begins after a redirect
        transfer->answer.headers.Receive(line);
        return size;
    }

    static std::size_t ReceiveBody(const char* data, std::size_t, std::size_t size, State* transfer) {
        return transfer->Take({data, size}) ? size : 0;
    }

    bool Take(std::string_view piece) {
        const std::lock_guard lock(receiving);
        if (isAborted) return false;
        if (received == 0) TakeStatus();
        received += static_cast<std::int64_t>(piece.size());
        if (request.receive) {
            bool goesOn = false;
            return Log::Guard("HttpRequest.receive", [&] { goesOn = request.receive(answer, piece); }) && goesOn;
        }
        if (received > request.mostBytes) {
            std::snprintf(error, sizeof error, "The answer is longer than %lld bytes",
                          static_cast<long long>(request.mostBytes));
            return false;
        }
        if (file) return !(answer.cannotWrite = !file.Write(piece));
        answer.body += piece;
        return true;
    }

    // Whether the server told where the answer ends, and did not just hang up.
    bool HasToldEnd() const {
        long version = 0;
        curl_easy_getinfo(handle, CURLINFO_HTTP_VERSION, &version);
        return version > CURL_HTTP_VERSION_1_1 || answer.headers.Find("Content-Length") ||
               answer.headers.Find("Transfer-Encoding");
    }

    void CompleteFile() {
        const bool isNew = !answer.HasFailed() && answer.status >= 200 && answer.status < 300 &&
                           (!request.acceptsFile || request.acceptsFile(answer));
        if (!isNew) {
            file.Discard();
        } else if (!file.Complete()) {
            answer.networkError = "Cannot write " + request.file;
            answer.cannotWrite = true;
            file.Discard();
        }
        file = {};
    }
};

class HttpClient::Worker {
public:
    using Transfer = std::shared_ptr<HttpTransfer::State>;

    Worker() : thread_([this] { Run(); }) {}
    ~Worker() {
        stops_ = true;
        Wake();
        thread_.join();
        curl_multi_cleanup(multi_);
    }

    void Add(Transfer transfer) {
        {
            const std::lock_guard lock(mutex_);
            incoming_.push_back(std::move(transfer));
        }
        Wake();
    }
    // Without a handle the thread only begins, and will look at everything anyway.
    void Wake() {
        if (CURLM* multi = multi_) curl_multi_wakeup(multi);
    }
    std::vector<Transfer> TakeFinished() {
        const std::lock_guard lock(mutex_);
        return std::exchange(finished_, {});
    }

private:
    void Run() {
        curl_global_init(CURL_GLOBAL_DEFAULT);  // takes milliseconds
        multi_ = curl_multi_init();
        curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, kConnectionsToAHost);
        while (!stops_) {
            Begin();
            EndAborted();
            int count = 0;
            curl_multi_perform(multi_, &count);
            while (const CURLMsg* message = curl_multi_info_read(multi_, &count)) {
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            }
            curl_multi_poll(multi_, nullptr, 0, kPollMilliseconds, nullptr);
        }
        for (const auto& [handle, transfer] : running_) curl_multi_remove_handle(multi_, handle);
    }

    void Begin() {
        std::vector<Transfer> incoming;
        {
            const std::lock_guard lock(mutex_);
            incoming.swap(incoming_);
        }
        for (Transfer& transfer : incoming) {
            Prepare(*transfer);
            curl_multi_add_handle(multi_, transfer->handle);
            running_.emplace(transfer->handle, std::move(transfer));
        }
    }

    void EndAborted() {
        std::erase_if(running_, [this](const auto& entry) {
            const bool isAborted = entry.second->isAborted;
            if (isAborted) curl_multi_remove_handle(multi_, entry.first);
            return isAborted;
        });
    }

    void Finish(CURL* handle, CURLcode result) {
        Transfer transfer = std::move(running_.extract(handle).mapped());
        curl_multi_remove_handle(multi_, handle);
        transfer->answer.isWhole = result == CURLE_OK && transfer->HasToldEnd();
        if (result != CURLE_OK) {
            transfer->answer.networkError = *transfer->error ? transfer->error : curl_easy_strerror(result);
        }
        transfer->TakeStatus();
        const std::lock_guard lock(mutex_);
        finished_.push_back(std::move(transfer));  // what the caller put into it dies on the main thread
    }

    static void Prepare(HttpTransfer::State& transfer) {
        transfer.handle = curl_easy_init();
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(transfer.handle, option, value); };
        HttpRequest& request = transfer.request;
        // A pipe or a device could keep all other transfers waiting.
        const std::string address = Address::EscapeUnsafe(request.address);
        std::error_code isMissing;
        const bool isDevice = std::filesystem::is_other(Address::FilePath(address), isMissing);
        set(CURLOPT_URL, address.c_str());
        set(CURLOPT_PROTOCOLS_STR, isDevice ? "http,https" : "http,https,file");
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, kMostRedirects);
        set(CURLOPT_SSL_VERIFYPEER, 1L);
        set(CURLOPT_SSL_VERIFYHOST, 2L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_CONNECTTIMEOUT, kSecondsToConnect);
        set(CURLOPT_QUICK_EXIT, 1L);  // nobody waits for a name that is not wanted any more
        set(CURLOPT_LOW_SPEED_LIMIT, kLeastBytesASecond);
        set(CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.patience.count()));
        set(CURLOPT_ERRORBUFFER, transfer.error);
        set(CURLOPT_HEADERDATA, &transfer);
        set(CURLOPT_HEADERFUNCTION, &HttpTransfer::State::ReceiveHeader);
        set(CURLOPT_WRITEDATA, &transfer);
        set(CURLOPT_WRITEFUNCTION, &HttpTransfer::State::ReceiveBody);

        if (request.method == "HEAD") {
            set(CURLOPT_NOBODY, 1L);
        } else if (request.method != "GET" || !request.body.empty()) {
            set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            set(CURLOPT_POSTFIELDS, request.body.data());
            if (request.method != "POST") set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
            if (!request.headers.Find("Content-Type")) request.headers.Set("Content-Type", "application/octet-stream");
        }

        // Who asks for a length or a part means the file itself and not its compressed form.
        const std::string* encodings = request.headers.Find("Accept-Encoding");
        const bool meansTheFile = request.method == "HEAD" || request.headers.Find("Range");
        if (encodings || !meansTheFile) set(CURLOPT_ACCEPT_ENCODING, encodings ? encodings->c_str() : "");
        request.headers.Remove("Accept-Encoding");
        request.headers.Remove("Content-Length");  // told by the body itself
        for (const auto& [name, value] : request.headers) {
            transfer.AddLine(value.empty() ? name + ";" : name + ": " + value);
        }
        transfer.AddLine("Expect:");  // sends a large body without asking first
        set(CURLOPT_HTTPHEADER, transfer.lines);
    }

    std::atomic<CURLM*> multi_ = nullptr;
    std::map<CURL*, Transfer> running_;
    std::atomic<bool> stops_ = false;
    std::mutex mutex_;
    std::vector<Transfer> incoming_;
    std::vector<Transfer> finished_;
    std::thread thread_;
};

HttpClient::HttpClient()
    : worker_(std::make_shared<Worker>()),
      frameBegins_(Global<Scene>().FrameBegins.Subscribe([this] { DeliverAnswers(); })) {}

HttpClient::~HttpClient() = default;

HttpTransfer HttpClient::Send(HttpRequest request, std::function<void(const HttpAnswer&)> done) {
    const auto state = std::make_shared<HttpTransfer::State>();
    if (!request.file.empty()) state->file = FileInTheMaking(request.file);
    state->request = std::move(request);
    state->done = std::move(done);
    state->worker = worker_;
    worker_->Add(state);
    return HttpTransfer(state);
}

void HttpClient::DeliverAnswers() {
    for (const Worker::Transfer& transfer : worker_->TakeFinished()) {
        if (transfer->isAborted) continue;
        if (!transfer->request.file.empty()) transfer->CompleteFile();
        transfer->isDelivered = true;
        if (transfer->done) Log::Guard("HttpClient", [&] { transfer->done(transfer->answer); });
    }
}

// --- The person's end of a transfer

HttpTransfer& HttpTransfer::operator=(HttpTransfer&& other) noexcept {
    if (this != &other) {
        Abort();
        state_ = std::move(other.state_);
    }
    return *this;
}

bool HttpTransfer::IsDone() const {
    return state_ && state_->isDelivered;
}

const HttpAnswer& HttpTransfer::Answer() const {
    return state_->answer;
}

std::int64_t HttpTransfer::ReceivedBytes() const {
    return state_ ? state_->received.load() : 0;
}

void HttpTransfer::Abort() {
    const std::shared_ptr<State> state = std::exchange(state_, nullptr);
    if (!state || state->isDelivered) return;
    {
        const std::lock_guard lock(state->receiving);
        state->isAborted = true;
        state->file.Discard();
    }
    // Here, and not when the worker lets go of the transfer.
    state->done = nullptr;
    state->request.receive = nullptr;
    if (const auto worker = state->worker.lock()) worker->Wake();
}

}  // namespace Engine
