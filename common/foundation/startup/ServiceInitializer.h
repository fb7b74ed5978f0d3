#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Initializer {

// Base of the services that are no components.
class Service {
public:
    virtual ~Service() = default;
};

// A service as the locator holds it: a component of the scene, or a plain object of its own.
class ServiceRef {
public:
    ServiceRef() = default;
    ServiceRef(Engine::Component* component) : component_(component) {}
    template <std::derived_from<Service> T>
    ServiceRef(std::shared_ptr<T> service) : service_(std::move(service)) {}

    template <class T>
    T* As() const {
        return service_ ? dynamic_cast<T*>(service_.get()) : dynamic_cast<T*>(component_.Get());
    }
    explicit operator bool() const { return service_ || component_; }
    friend bool operator==(const ServiceRef&, const ServiceRef&) = default;

private:
    Engine::Ref<Engine::Component> component_;
    std::shared_ptr<Service> service_;
};

// The classes that start-up data can name: Global<ServiceTypes>(). Each library adds its own.
class ServiceTypes {
public:
    struct Type {
        std::type_index type;
        std::function<ServiceRef(const std::string& name, Engine::SceneObject& parent)> create;
    };

    template <class T>
    void Add(std::string className) {
        types_.insert_or_assign(std::move(className), Type{typeid(T), &Create<T>});
    }
    const Type* Find(std::string_view className) const;

private:
    template <class T>
    static ServiceRef Create(const std::string& name, Engine::SceneObject& parent) {
        if constexpr (requires { T::Instance(); }) {
            return ServiceRef(T::Instance());
        } else if constexpr (std::is_base_of_v<Engine::Component, T>) {
            return ServiceRef(&parent.AddChild(name).template Add<T>());
        } else {
            return ServiceRef(std::make_shared<T>());
        }
    }

    std::map<std::string, Type, std::less<>> types_;
};

// What to start together: first the classes, then the templates by their paths.
struct InitializerGroup {
    std::vector<std::string> classes;
    std::vector<std::string> templates;
};

// From a JSON list of {"classes": [...], "templates": [...]}; throws for any other text.
std::vector<InitializerGroup> ParseInitializerGroups(std::string_view json);

// Which door leads to which shared object:
//
//   Engine::Global<T>()               a plain object of the process; made when first asked for, so always there
//   Singleton<T>::Instance()          a service that must be a component, for the whole process
//   ServiceInitializer::Instance<T>() a service that start-up was told to make, by class or interface; may be missing
//   ServiceProvider                   time, place and sky of the scene that is shown; they end with it

// Brings the services to life, group by group, and finds them again:
//
//   if (auto* audio = ServiceInitializer::Instance<IAudio>()) audio->PlayClick();
//
// One that cannot be started is logged, and the next ones still start. Nothing is made on demand. Main thread only.
class ServiceInitializer : public Engine::Component {
public:
    explicit ServiceInitializer(std::vector<InitializerGroup> groups) : groups_(std::move(groups)) {}

    void OnCreate() override;

    // The service of a class or with an interface, null when there is none; the one that came first if there are more.
    template <class T>
    static T* Instance() {
        Registry& registry = Engine::Global<Registry>();
        if (T* known = registry.Find<T>()) return known;
        for (const ServiceRef& service : registry.services) {
            if (T* found = service.As<T>()) {
                registry.byType.insert_or_assign(typeid(T), service);
                return found;
            }
        }
        return nullptr;
    }

    // For services made elsewhere; the first one of a class stays.
    template <class T>
    static void RegisterInstance(ServiceRef service) {
        Registry& registry = Engine::Global<Registry>();
        if (!registry.Find<T>()) registry.Add(typeid(T), std::move(service));
    }
    static void UnregisterInstance(const ServiceRef& service);

private:
    struct Registry {
        std::vector<ServiceRef> services;  // in the order of their registration
        std::unordered_map<std::type_index, ServiceRef> byType;
        std::set<std::string> usedTemplates;

        template <class T>
        T* Find() const {
            const auto found = byType.find(typeid(T));
            return found == byType.end() ? nullptr : found->second.As<T>();
        }
        bool Has(std::type_index type) const;
        void Add(std::type_index type, ServiceRef service);
    };

    void Initialize(const std::string& className);
    void InitializeTemplate(const std::string& path);

    std::vector<InitializerGroup> groups_;
};

}  // namespace Tovu::Initializer
