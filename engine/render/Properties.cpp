/*
 * Keeps values sorted by the hash of their names, so that reading and writing both use a binary
 * search. The getters go through Find and then pick the type they want, while the setters of the
 * header end in Set. Because the order does not depend on which value was set first, equal sets
 * compare equal entry by entry.
 */
#include "engine/render/Properties.h"

#include <algorithm>

#include "engine/math/Rounding.h"

namespace Engine {
namespace {

// A value of another type than T reads like one that is not set: GetVector on a stored float gives
// the default vector.
template <class T>
T Read(const Properties::Value* value, T otherwise = {}) {
    const T* found = value ? std::get_if<T>(value) : nullptr;
    return found ? *found : otherwise;
}

}  // namespace

const Properties::Value* Properties::Find(PropertyName name) const {
    const auto found = std::ranges::lower_bound(entries_, name, {}, &Entry::name);
    return found != entries_.end() && found->name == name ? &found->value : nullptr;
}

void Properties::Set(PropertyName name, Value value) {
    const auto place = std::ranges::lower_bound(entries_, name, {}, &Entry::name);
    if (place != entries_.end() && place->name == name) {
        place->value = std::move(value);
    } else {
        // The place is the first entry not below the name, so inserting there keeps the order that
        // Find relies on.
        entries_.insert(place, {name, std::move(value)});
    }
}

float Properties::GetFloat(PropertyName name) const {
    const Value* value = Find(name);
    if (value && std::holds_alternative<int>(*value)) return static_cast<float>(std::get<int>(*value));
    return Read<float>(value);
}

int Properties::GetInt(PropertyName name) const {
    const Value* value = Find(name);
    if (value && std::holds_alternative<float>(*value)) return Truncate<int>(std::get<float>(*value));
    return Read<int>(value);
}

Vector4 Properties::GetVector(PropertyName name) const {
    return Read<Vector4>(Find(name));
}

Color Properties::GetColor(PropertyName name) const {
    const Vector4 v = GetVector(name);
    return {v.x, v.y, v.z, v.w};
}

Matrix4x4 Properties::GetMatrix(PropertyName name) const {
    return Read<Matrix4x4>(Find(name));
}

std::shared_ptr<Texture> Properties::GetTexture(PropertyName name) const {
    return Read<std::shared_ptr<Texture>>(Find(name));
}

}  // namespace Engine
