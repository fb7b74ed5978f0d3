#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "common/foundation/startup/Singleton.h"
#include "engine/net/HttpClient.h"

namespace Tovu {

// A large file of the web on its way to this device. What has come stays when it is interrupted, and the next attempt
// asks only for the rest, unless the file on the server is another one by then.
class RemoteFile {
public:
    enum class LoadStatus { Complete, Interrupted };

    RemoteFile(std::string address, std::string path) : address_(std::move(address)), path_(std::move(path)) {}

    // Once a frame: the bytes that are here.
    Engine::Event<std::int64_t> Progress;
    Engine::Event<LoadStatus> Completed;

private:
    friend class RemoteFileLoader;

    Engine::Routine Download();
    void Finish(LoadStatus status);
    // Of the file on the server; empty when it does not say.
    bool IsSameFile(const std::string& validator) const;

    std::string address_;
    std::string path_;
    std::set<std::string> requesters_;
    Engine::RoutineHandle routine_;
    Engine::HttpTransfer transfer_;  // of what is missing
};

// All of them, by their paths on this device. Any number of requesters may want the same one; it goes on until the last
// of them gives it up:
//
//   auto& loader = *RemoteFileLoader::Instance();
//   token_ = loader.CreateRemoteFile(address, path).Completed.Subscribe([](RemoteFile::LoadStatus status) { ... });
//   loader.StartFileProcessing(path, "atlas");
class RemoteFileLoader : public Singleton<RemoteFileLoader> {
public:
    // The one that is there already keeps its address.
    RemoteFile& CreateRemoteFile(const std::string& address, const std::string& path);
    void StartFileProcessing(const std::string& path, const std::string& requester);
    void StopFileProcessing(const std::string& path, const std::string& requester);
    bool IsLoadingAnyFile(const std::string& requester) const;

private:
    std::map<std::string, std::unique_ptr<RemoteFile>> files_;
};

}  // namespace Tovu
