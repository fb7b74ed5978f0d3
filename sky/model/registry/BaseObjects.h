#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "sky/model/registry/SimpleObjects.h"

namespace Tovu::Sky {

class SkyObjectsDataProvider;

// The registry of the whole catalogue. Every hour it brings the orbits up to date, once a day everything.
//
// It must start after the records and the update manager; nothing is read before somebody initializes it.
class BaseObjects : public SimpleObjects {
public:
    BaseObjects();

    // Reads and builds everything at once. A running application should rather wait for the other one.
    void Initialize() override;
    // The same beside the frames. The registry is empty until it is ready; at once where it was before.
    void InitializeAsync(std::function<void()> ready = {});

    void RequestUpdate() override;
    std::shared_ptr<Sky::SkyObject> Merge(std::shared_ptr<Sky::SkyObject> object) override;

private:
    std::weak_ptr<BaseObjects> Self() { return std::static_pointer_cast<BaseObjects>(shared_from_this()); }
    static Kinds Build(SkyObjectsDataProvider& records);
    void Fill(Kinds kinds);
    std::vector<std::shared_ptr<Sky::SkyObject>> FillSatellites();

    void OnHourPassed();
    // Reads and builds anew what has an orbit.
    void Refresh();
    template <class Record>
    void Rebuild();

    std::shared_ptr<SkyObjectsDataProvider> records_;
    Engine::Subscription hour_;
    int hoursSinceAll_ = 0;
    std::vector<std::function<void()>> waiting_;
    // What came from elsewhere: it outlives what is built anew.
    std::vector<std::shared_ptr<Sky::SkyObject>> merged_;
};

}  // namespace Tovu::Sky
