#pragma once

#include <functional>
#include <memory>
#include <string>

#include "common/services/links/AppIds.h"
#include "engine/render/Texture.h"

// The icons of the maker's applications, fetched once and kept in the temporary folder.
namespace Tovu::Service::Apps::AppIconsLoader {

using Completion = std::function<void(const AppInfo& info, std::shared_ptr<Engine::Texture> texture)>;

// About so many pixels wide. Without an icon there is no answer; a file that is no picture answers null.
void Load(const AppInfo& info, float size, Completion completion);

// The smallest of its sizes that is large enough, or the largest one; empty for none.
std::string GenerateURL(const AppInfo& info, float size);

}  // namespace Tovu::Service::Apps::AppIconsLoader
