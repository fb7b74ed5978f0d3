#pragma once

#include <memory>
#include <set>
#include <string>

#include "common/content/media/CacheMediaDataProvider.h"
#include "gallery/sky/GuidePage.h"
#include "sky/info/SkyMediaProvider.h"

namespace Tovu::Quenvar {

// The pictures that a server has of objects, at the end of their pages.
class GuidePictures : public Engine::Referable {
public:
    explicit GuidePictures(const Service::Core::IBaseServiceStates& states);

    // They come while the page is read.
    void AddTo(GuidePage& page, const Sky::SkyObjectKey& object);

private:
    void Load(const Sky::MediaDB::Image& image);

    std::shared_ptr<Sky::SkyMediaProvider> media_;
    Service::Media::CacheMediaDataProvider files_;
    Engine::Ref<GuidePage> page_;
    Sky::SkyObjectKey object_;
    std::set<std::string> asked_;  // for this page
};

}  // namespace Tovu::Quenvar
