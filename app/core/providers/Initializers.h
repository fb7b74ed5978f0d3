#pragma once

#include "common/foundation/startup/ServiceInitializer.h"

namespace Tovu::Quenvar {

// Makes what this library has for the start known by name.
void RegisterServiceTypes();

// Both do their work when they are made.
namespace Initializer {

// The pixel scales that the interface is drawn for. Comes before anybody asks for one.
class ScaleInitializer : public Tovu::Initializer::Service {
public:
    ScaleInitializer();
};

// Tells the crash reporter the language of the device.
class AnalyticsInitializer : public Tovu::Initializer::Service {
public:
    AnalyticsInitializer();
};

}  // namespace Initializer
}  // namespace Tovu::Quenvar
