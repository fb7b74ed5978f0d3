#include "common/services/server/QueryCache.h"

#include <algorithm>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <nlohmann/json.hpp>
#include <utility>
#include <vector>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Service::Core::GraphQL {

namespace Files = Engine::Files;

namespace {

constexpr std::uintmax_t kMostBytes = std::uintmax_t{64} << 20;

std::string EtagPath(const std::string& responsePath) {
    return responsePath + ".etag";
}

void MakeRoom(const std::string& folder) {
    std::vector<std::pair<std::optional<Engine::Clock::TimePoint>, std::string>> files;
    for (std::string& file : Files::List(folder)) files.emplace_back(Files::LastWriteTime(file), std::move(file));
    std::ranges::sort(files, std::greater());
    std::uintmax_t size = 0;
    for (const auto& [time, file] : files) {
        std::error_code isGone;
        size += std::filesystem::file_size(file, isGone);
        if (size > kMostBytes) Files::Delete(file);
    }
}

}  // namespace

Json QueryCache::Extensions(const QueryRequest& request) {
    return {{"persistedQuery", {{"version", 1}, {"sha256Hash", Sha256Hash(request.scheme)}}}};
}

std::string QueryCache::ResponsePath(const QueryRequest& request, const Json& variables) {
    std::string name = Sha256Hash(request.scheme);
    if (!variables.is_null()) {
        name += "." + Sha256Hash(JsonText(variables));
    }
    return Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "RequestsCache/" + name);
}

std::string QueryCache::ResponseEtagPath(const QueryRequest& request, const Json& variables) {
    return EtagPath(ResponsePath(request, variables));
}

std::optional<std::string> QueryCache::LoadEtag(const std::string& responsePath) {
    return Files::Exists(responsePath) ? Files::Read(EtagPath(responsePath)) : std::nullopt;
}

std::optional<std::string> QueryCache::LoadResponse(const std::string& responsePath) {
    auto response = Files::Read(responsePath);
    return response && ParseJson(*response).contains("data") ? response : std::nullopt;
}

void QueryCache::SaveResponse(const std::string& responsePath, const std::string& data, const std::string& etag) {
    const std::string folder = std::filesystem::path(responsePath).parent_path();
    if (!Files::MakeFolder(folder)) return;
    if (Files::Delete(EtagPath(responsePath)) && Files::Write(responsePath, data)) {
        Files::Write(EtagPath(responsePath), etag);
    }
    MakeRoom(folder);
}

}  // namespace Tovu::Service::Core::GraphQL
