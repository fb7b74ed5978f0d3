#pragma once

#include <deque>

#include "common/content/media/IMediaDataProvider.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Ref.h"

namespace Tovu::Service::Media {

// Keeps the files on this device for as long as somebody looks at them now and then. Serves one request after another;
// whoever waits for the same file gets it with the first.
class MediaDataProvider : public Initializer::Service, public IMediaDataProvider, public Engine::Referable {
public:
    MediaDataProvider() { ClearOldData(); }

    int ExpiredDaysLimit() const override { return 30; }
    std::string DataFolderPath() const override;
    void ClearOldData() override;

    using IMediaDataProvider::LoadTexture;
    void LoadTexture(const MediaFile& media, const std::string& sourceUrl, bool localOnly,
                     LoadingArgsPtr args) override;
    // A texture goes with the last one who holds it.
    void Unload(const TexturePtr&) override {}
    bool CanFastLoad(const MediaFile&, const std::string&) const override { return false; }

private:
    struct Request {
        MediaFile media;
        std::string sourceUrl;
        bool localOnly;
        LoadingArgsPtr args;

        void Complete(const MediaFile& file, const TexturePtr& texture) const;
        friend bool operator==(const Request&, const Request&) = default;
    };

    void Next();
    void NextFrame();
    void LoadLocalFile(const Request& request, std::function<void(const TexturePtr&)> answer);
    void Download(const Request& request);
    void FinishLocal(const TexturePtr& texture);
    void FinishRemote(const TexturePtr& texture);

    std::deque<Request> requests_;
    bool isLoading_ = false;  // the first of them
};

}  // namespace Tovu::Service::Media
