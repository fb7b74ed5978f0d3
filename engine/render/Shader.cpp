#include "engine/render/Shader.h"

#include <algorithm>
#include <map>
#include <optional>
#include <sstream>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"

namespace Engine {
namespace {

struct KnownShaders {
    std::map<std::string, std::shared_ptr<const Shader>, std::less<>> byName;
};

// With the files that it includes in place of the lines `#include "Other"`.
std::optional<std::string> ReadShaderText(std::string_view name, int depth = 0) {
    constexpr int kDeepest = 8;
    const auto text = Global<Resources>().ReadText("shaders/" + std::string(name), "glsl");
    // The limit on depth ends the recursion when files include each other in a circle; the whole
    // text then fails, not just the innermost part.
    if (!text || depth > kDeepest) return std::nullopt;
    std::string whole;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        constexpr std::string_view kInclude = "#include \"";
        if (line.starts_with(kInclude)) {
            // For `#include "Other"` the prefix has 10 characters and the last quote is at 15, so
            // 5 characters are taken.
            const std::string other = line.substr(kInclude.size(), line.rfind('"') - kInclude.size());
            const auto included = ReadShaderText(other, depth + 1);
            if (!included) {
                Log::Error("Shader.Find: \"" + std::string(name) + "\" includes \"" + other + "\", which is missing");
                return std::nullopt;
            }
            whole += *included;
        } else {
            whole += line + "\n";
        }
    }
    return whole;
}

}  // namespace

std::shared_ptr<const Shader> Shader::Find(std::string_view name) {
    auto& known = Global<KnownShaders>().byName;
    const auto found = known.find(name);
    if (found != known.end()) return found->second;
    const auto text = ReadShaderText(name);
    if (!text) {
        Log::Error("Failed to find shader: " + std::string(name));
        return nullptr;
    }
    // Only successes are stored, so a name that failed is read and logged again at the next
    // request.
    return known.emplace(name, std::make_shared<const Shader>(std::string(name), *text)).first->second;
}

Shader::Shader(std::string name, std::string_view text) : name_(std::move(name)), source_(text) {
    // The includes are already in the text, so their settings and uniforms count as well. Both are
    // recognised only at the very start of a line, and a later setting replaces an earlier one of
    // the same kind.
    std::istringstream lines(source_);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("#pragma ")) ReadSetting(line);
        if (line.starts_with("uniform ")) ReadUniform(line);
    }
}

void Shader::ReadSetting(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string word;
    std::string setting;
    words >> word >> setting >> word;
    if (setting == "blend") {
        blend_ = word == "alpha"           ? Blend::Alpha
                 : word == "premultiplied" ? Blend::Premultiplied
                 : word == "add"           ? Blend::Add
                                           : Blend::None;
    } else if (setting == "cull") {
        cull_ = word == "back" ? Cull::Back : word == "front" ? Cull::Front : Cull::None;
    } else if (setting == "depth_write") {
        writesDepth_ = word == "on";
    } else if (setting == "batches") {
        allowsBatches_ = word == "on";
    } else if (setting == "tinted") {
        isTinted_ = word == "on";
    } else if (setting == "solid") {
        isSolid_ = word == "on";
    } else if (setting == "render_type") {
        renderType_ = word;
    } else if (setting == "replaces") {
        // The first word was already taken above, so it is stored before more are read.
        do replaced_.push_back(word);
        while (words >> word);
    } else if (setting == "passes") {
        // atoi gives 0 for a word that is no number, which becomes one pass.
        passCount_ = std::max(std::atoi(word.c_str()), 1);
    } else if (setting == "default") {
        Vector4 value;
        // Keeps the point as decimal sign, whatever the global locale is.
        words.imbue(std::locale::classic());
        if (!(words >> value.x)) return;
        // The count of numbers decides the type: "_Size 2" becomes a float, "_Color 1 1 1 1" a
        // vector.
        if (words >> value.y) {
            words >> value.z >> value.w;
            defaults_.SetVector(std::string_view(word), value);
        } else {
            defaults_.SetFloat(std::string_view(word), value.x);
        }
    }
}

void Shader::ReadUniform(std::string_view line) {
    // "uniform highp vec4 _Color;": the name is the last word.
    line = line.substr(0, line.find_first_of(";[="));
    // In "uniform float _Size = 1.0;" the cut at "=" leaves a space at the end, which would
    // otherwise make the last word empty. "_Points[4]" is cut to "_Points".
    line = line.substr(0, line.find_last_not_of(' ') + 1);
    properties_.emplace_back(line.substr(line.rfind(' ') + 1));
}

bool Shader::Replaces(std::string_view renderType) const {
    return std::ranges::find(replaced_, renderType) != replaced_.end();
}

bool Shader::HasProperty(PropertyName name) const {
    return std::ranges::find(properties_, name) != properties_.end();
}

}  // namespace Engine
