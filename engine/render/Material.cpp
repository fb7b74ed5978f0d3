/*
 * Looks up a property in the material's own values, then in the original's, then in the shader's
 * defaults, an order that the inline getters share because each goes through Holder.
 */
#include "engine/render/Material.h"

#include <algorithm>

namespace Engine {

bool Material::HasProperty(PropertyName name) const {
    return values_.IsSet(name) || (shader_ && shader_->HasProperty(name));
}

const Properties& Material::Holder(PropertyName name) const {
    if (values_.IsSet(name)) return values_;
    if (original_ && original_->values_.IsSet(name)) return original_->values_;
    // Without a shader its own values answer, though they do not hold the name.
    return shader_ ? shader_->Defaults() : values_;
}

int Material::Queue() const {
    return queue_.value_or(shader_ && shader_->IsTransparent() ? 3000 : 2000);
}

bool Material::IsKeywordEnabled(std::string_view keyword) const {
    return std::ranges::find(keywords_, keyword) != keywords_.end();
}

void Material::EnableKeyword(std::string_view keyword) {
    if (!IsKeywordEnabled(keyword)) keywords_.emplace_back(keyword);
}

void Material::DisableKeyword(std::string_view keyword) {
    std::erase(keywords_, keyword);
}

}  // namespace Engine
