#pragma once

namespace Tovu::Interface {

// How often this thread has taken memory so far.
long AllocationCount();

}  // namespace Tovu::Interface
