#pragma once

namespace Engine {

enum class Reachability { None, Carrier, LocalNetwork };

// The device's way to the Internet. Whether a server answers, only a request to it tells.
class Network {
public:
    virtual Reachability GetReachability() const = 0;

protected:
    ~Network() = default;
};

}  // namespace Engine
