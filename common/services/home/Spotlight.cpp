/*
 * Refuses to index anything: the requests to index or delete ignore their items and pass the
 * completion to CheckAvailability, which answers it with false before it returns. A completion
 * therefore runs inside the caller's own call.
 */
#include "common/services/home/Spotlight.h"

#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"

namespace Tovu::Spotlight {

Item::Item(std::string id)
    : Item(std::move(id), Engine::Global<Engine::DeviceServices>().facts.packageName + ".searchobjects") {}

Item::Item(std::string id, std::string domainName) : identifier(std::move(id)), domain(std::move(domainName)) {}

bool IsIndexingAvailable() {
    return false;
}

bool CheckAvailability(const OnIndexActionComplete& completion) {
    // An empty std::function throws when it is called, so a missing completion is skipped.
    if (completion) completion(IsIndexingAvailable());
    return IsIndexingAvailable();
}

void IndexItems(const std::vector<Item>&, const OnIndexActionComplete& completion) {
    CheckAvailability(completion);
}

void DeleteItems(const std::vector<std::string>&, const OnIndexActionComplete& completion) {
    CheckAvailability(completion);
}

void DeleteAllItems(const OnIndexActionComplete& completion) {
    CheckAvailability(completion);
}

}  // namespace Tovu::Spotlight
