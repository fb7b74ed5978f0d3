#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"
#include "engine/base/Event.h"
#include "engine/math/Color.h"

namespace Tovu::Interface {

// Colours and font sizes by tag, read once from "styles.json": Global<Styles>().
//
// A colour mode is a set of entries and may inherit those of a parent. A tag that nobody defined shows as yellow or as
// size 100, with one line in the log.
class Styles {
public:
    static constexpr const char* StyleTablePath = "styles.json";

    // Loads the table and selects the mode "normal".
    Styles();

    // Reads a table from the shipped data; stops at the first section that fails. Only a whole one counts as loaded.
    void Load(const std::string& fileName);

    const std::string& CurrentModeTag() const { return currentMode_; }
    void SetCurrentModeTag(const std::string& name);
    Engine::Event<> OnModeChanged;

    Engine::Color ColorByKey(const std::string& key) const { return ColorByKey(key, key); }
    Engine::Color ColorByKey(const std::string& key, const std::string& defaultKey) const;
    std::optional<Engine::Color> FindColor(const std::string& key) const;

    int FontSizeByKey(const std::string& key) const;
    // Every size that is found goes through here when it is set.
    std::function<int(const std::string& tag, int size)> FontSizeModifier;

    // Logs the tags that one of two modes defines and the other cannot resolve.
    void CompareModes(const std::string& first, const std::string& second) const;

private:
    struct Mode {
        std::map<std::string, Engine::Color> colors;
        std::map<std::string, int> fontSizes;
        const Mode* parent = nullptr;

        const Engine::Color* FindColor(const std::string& key) const;
        const int* FindFontSize(const std::string& key) const;
    };

    bool LoadColors(const Json& table);
    bool LoadFontSizes(const Json& table);
    bool LoadModes(const Json& table);
    void ReadEntry(const std::string& key, const Json& value, Mode& mode) const;
    std::optional<Engine::Color> TaggedColor(const Json& list) const;
    void LinkParents(const Json& modes);
    const Mode* CurrentMode() const;

    std::map<std::string, Engine::Color> colorTags_;
    std::map<std::string, int> alphaTags_;
    std::map<std::string, int> fontSizeTags_;
    std::map<std::string, Mode> modes_;
    std::string currentMode_;
    bool isLoaded_ = false;
};

}  // namespace Tovu::Interface
