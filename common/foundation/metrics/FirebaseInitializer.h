#pragma once

#include "common/foundation/startup/Singleton.h"

namespace Tovu::Initializer {

// Knows when the kits of the outside services may be used: they check what they depend on first, once per process.
//
// A user goes ahead when the flag is set and waits for the event otherwise. After a failed check it never comes.
class FirebaseInitializer : public Singleton<FirebaseInitializer> {
public:
    bool IsDependenciesResolved() const { return isResolved_; }
    Engine::Event<> DependenciesResolved;

    void OnCreate() override;

private:
    void Resolve();

    bool isResolved_ = false;
};

}  // namespace Tovu::Initializer
