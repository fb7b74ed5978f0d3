#include "sky/render/resources/LodResource.h"

#include "common/foundation/startup/Dispatcher.h"

namespace Tovu::Sky {

LodResourceBase::~LodResourceBase() {
    LodResourceBase::Dispose();
}

void LodResourceBase::Dispose() {
    if (release_) Dispatcher::Add(std::exchange(release_, nullptr));
}

}  // namespace Tovu::Sky
