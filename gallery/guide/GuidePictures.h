#pragma once

#include <memory>
#include <set>
#include <string>

#include "common/content/media/CacheMediaDataProvider.h"
#include "gallery/guide/GuidePage.h"
#include "sky/info/SkyMediaProvider.h"

namespace Tovu::Quenvar {

// The pictures that a server has of objects, at the end of their pages.
class GuidePictures {
public:
    explicit GuidePictures(const Service::Core::IBaseServiceStates& states);

    // They come while the page is read.
    void AddTo(GuidePage& page, const Sky::SkyObjectKey& object);

private:
    using Asked = std::set<std::string>;

    void Load(const Sky::MediaDB::Image& image);

    std::shared_ptr<Sky::SkyMediaProvider> media_;
    Service::Media::CacheMediaDataProvider files_;
    Engine::Ref<GuidePage> page_;
    std::shared_ptr<Asked> asked_;  // for this page
};

}  // namespace Tovu::Quenvar
