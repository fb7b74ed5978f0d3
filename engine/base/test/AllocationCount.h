#pragma once

namespace Engine {

// How often this thread has taken memory so far.
long AllocationCount();

}  // namespace Engine
