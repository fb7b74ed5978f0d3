#pragma once

#include <map>
#include <memory>

#include "sky/Sky.h"
#include "sky/catalog/records/CalendarEvent.h"

namespace Tovu::Sky {

class SkyObjectsDataProvider;

namespace SkyCalculator {

// The objects that take part in events, each made from the catalogue when it is first asked for. They are nobody
// else's: a cache goes to one thread with all that it hands out.
class SkyObjectCache {
public:
    // Without a catalogue there are the Sun, the Earth and the Moon.
    explicit SkyObjectCache(std::shared_ptr<SkyObjectsDataProvider> records, double satelliteValidPeriod = 10);
    ~SkyObjectCache();

    // None for what the catalogue doesn't know; it is asked once.
    std::shared_ptr<SkyObject> Get(const CalendarEventObject& object);
    template <class T>
    std::shared_ptr<T> Get(const CalendarEventObject& object) {
        return std::dynamic_pointer_cast<T>(Get(object));
    }
    void Clear();

private:
    std::shared_ptr<SkyObject> Create(const CalendarEventObject& object);
    std::shared_ptr<SkyObject> CreateFromCatalogue(const CalendarEventObject& object);

    std::shared_ptr<SkyObjectsDataProvider> records_;
    double satelliteValidPeriod_;
    std::map<CalendarEventObject, std::shared_ptr<SkyObject>> objects_;
};

}  // namespace SkyCalculator
}  // namespace Tovu::Sky
