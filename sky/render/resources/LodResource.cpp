#include "sky/render/resources/LodResource.h"

#include "common/foundation/startup/Dispatcher.h"

namespace Tovu::Sky {

LodResourceBase::~LodResourceBase() {
    LodResourceBase::Dispose();
}

void LodResourceBase::Dispose() {
    Release release = std::exchange(release_, nullptr);
    // At the end of the application there is nobody to give it back to.
    if (release && Dispatcher::HasInstance()) Dispatcher::Add(std::move(release));
}

}  // namespace Tovu::Sky
