/*
 * Turns start-up data into running services and keeps the registry that Instance searches.
 * OnCreate walks the groups: a class name is looked up in ServiceTypes and created, a template is
 * instantiated and its components are registered by class. Registry lists services in order of
 * arrival and maps types to them; Instance adds interfaces to that map as they are asked for.
 */
#include "common/foundation/startup/ServiceInitializer.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

#include "common/foundation/basics/ClassName.h"
#include "common/foundation/basics/Json.h"
#include "engine/base/Log.h"

namespace Tovu::Initializer {

using Engine::Global;

// The pointer leads into a std::map, so adding further classes leaves it valid.
const ServiceTypes::Type* ServiceTypes::Find(std::string_view className) const {
    const auto found = types_.find(className);
    return found == types_.end() ? nullptr : &found->second;
}

std::vector<InitializerGroup> ParseInitializerGroups(std::string_view json) {
    std::vector<InitializerGroup> groups;
    for (const auto& group : RequireJson(json)) {
        // A missing key gives an empty list, so a group may name just classes or just templates.
        groups.push_back(
            {group.value("classes", std::vector<std::string>()), group.value("templates", std::vector<std::string>())});
    }
    return groups;
}

// An entry whose component has since died counts as absent, so the class can be registered again.
bool ServiceInitializer::Registry::Has(std::type_index type) const {
    const auto found = byType.find(type);
    return found != byType.end() && found->second;
}

// The list serves searches by interface, the map those by exact class. An older entry for the
// class is replaced in the map.
void ServiceInitializer::Registry::Add(std::type_index type, ServiceRef service) {
    services.push_back(service);
    byType.insert_or_assign(type, std::move(service));
}

void ServiceInitializer::UnregisterInstance(const ServiceRef& service) {
    Registry& registry = Global<Registry>();
    std::erase(registry.services, service);
    // Erased by value, because one service may stand under several keys: its class and the
    // interfaces it was found by.
    std::erase_if(registry.byType, [&](const auto& entry) { return entry.second == service; });
}

void ServiceInitializer::OnCreate() {
    for (const InitializerGroup& group : groups_) {
        for (const std::string& className : group.classes) Initialize(className);
        for (const std::string& path : group.templates) InitializeTemplate(path);
    }
}

void ServiceInitializer::Initialize(const std::string& className) {
    const ServiceTypes::Type* type = Global<ServiceTypes>().Find(className);
    if (!type) {
        Engine::Log::Error("Class " + className + " not found");
        return;
    }
    Registry& registry = Global<Registry>();
    // Checked before create, so a class named twice is made once.
    if (registry.Has(type->type)) return;
    try {
        // An empty reference, as from a T::Instance() that gives null, is not registered, and
        // nothing is logged.
        if (const ServiceRef service = type->create(className, Object())) registry.Add(type->type, service);
    } catch (const std::exception& error) {
        Engine::Log::Error("Class " + className + " can't be initialized: " + error.what());
    }
}

void ServiceInitializer::InitializeTemplate(const std::string& path) {
    Registry& registry = Global<Registry>();
    if (registry.usedTemplates.contains(path)) return;
    const Engine::SceneObject* object = nullptr;
    std::string reason;
    try {
        object = Global<Engine::Templates>().Instantiate(path, Object());
    } catch (const std::exception& error) {
        reason = std::string(": ") + error.what();
    }
    if (!object) {
        Engine::Log::Error("SceneObject " + path + " couldn't be instantiated" + reason);
        return;
    }
    // Noted after success, so a path that failed can be tried again when a later group names it.
    registry.usedTemplates.insert(path);
    for (const auto& component : object->Components()) {
        // The dereferenced component gives its actual class, not the base Engine::Component.
        const std::type_info& type = typeid(*component);
        const std::string name = ClassName(type);
        if (name.starts_with("Engine.")) continue;
        if (registry.Has(type)) {
            // The second component is merely left out of the registry; it stays in the scene with
            // its template.
            Engine::Log::Error(
                fmt::format("Component with the same type {} already exists. Template: {}", name, object->Name()));
            continue;
        }
        registry.Add(type, component.get());
    }
}

}  // namespace Tovu::Initializer
