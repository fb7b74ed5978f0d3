#pragma once

#include "astronomy/mechanics/time/AstroDate.h"
#include "sky/Sky.h"
#include "sky/catalog/records/Records.h"

// Writes to the log all that is said about an object, or about a sample of each kind.
namespace Tovu::Sky {

class ISkyObjectsInfoProvider;

namespace DebugISkyObjectsInfoProvider {

void PrintDebugLogs(ISkyObjectsInfoProvider* provider, const Astronomy::AstroDate& date, const INavigator* navigator);
void PrintObject(const SkyObjectKey& skyObject, ISkyObjectsInfoProvider& provider, const Astronomy::AstroDate& date,
                 const INavigator& navigator);

}  // namespace DebugISkyObjectsInfoProvider
}  // namespace Tovu::Sky
