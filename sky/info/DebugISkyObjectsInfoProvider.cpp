/*
 * Dumps the answers of an ISkyObjectsInfoProvider into the log. PrintDebugLogs walks a fixed list
 * of keys and hands each to PrintObject, which puts one question after another and writes each
 * answer as a line of its own between a BEGIN and an END line. Print and the Shown overloads turn
 * strings, lists and flags into text. The figures come last, since they also need the object
 * itself and the Sun, which IObjects supplies.
 */
#include "sky/info/DebugISkyObjectsInfoProvider.h"

#include <fmt/ranges.h>

#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Log.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/info/FiguresKeys.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IObjects.h"
#include "sky/model/registry/ISkyObjectsInfoProvider.h"

namespace Tovu::Sky::DebugISkyObjectsInfoProvider {
namespace {

using enum SkyObjectType;
using Texts = ISkyObjectsInfoProvider::Texts;

// Ids count only within their type, so both halves of a key matter: Planet 0 and MeteorShower 0
// are two different samples.
constexpr SkyObjectKey kSamples[] = {
    {Star, 32262},       {Star, 32192},     {Planet, 0},        {Planet, 31},
    {Planet, 5},         {Planet, 67},      {Constellation, 4}, {Constellation, 121},
    {DeepSpace, 1},      {MeteorShower, 0}, {Satellite, 25544}, {Satellite, 20580},
    {Asteroid, 2000004}, {Dwarf, 2000001},  {Comet, 1000036},   {Comet, 1000012},
};

std::string Shown(const std::string& text) {
    return text.empty() ? "NULL" : text;
}
// An empty list joins to an empty string, which the overload above turns into NULL; "a" and "b"
// give "a, b".
std::string Shown(const Texts& texts) {
    return Shown(fmt::format("{}", fmt::join(texts, ", ")));
}
// A plain char pointer would land here and not at the string overload, since its conversion to
// bool is a built-in one. Pass text as std::string.
std::string Shown(bool flag) {
    return flag ? "True" : "False";
}

template <class Answer>
void Print(const std::string& name, const Answer& answer) {
    // The line names the question but not the object, which stands only in the BEGIN and END lines
    // around it.
    Engine::Log::Info("SkyObjectsInfoProvider.PrintObject: " + name + ": " + Shown(answer));
}

}  // namespace

void PrintDebugLogs(ISkyObjectsInfoProvider* provider, const Astronomy::AstroDate& date, const INavigator* navigator) {
    if (!provider || !navigator) return;
    Engine::Log::Info("SkyObjectsInfoProvider.PrintDebugLogs: BEGIN");
    for (const SkyObjectKey& sample : kSamples) PrintObject(sample, *provider, date, *navigator);
    Engine::Log::Info("SkyObjectsInfoProvider.PrintDebugLogs: END");
}

void PrintObject(const SkyObjectKey& key, ISkyObjectsInfoProvider& provider, const Astronomy::AstroDate& date,
                 const INavigator& navigator) {
    const auto& [type, id] = key;
    // The type is used as an unchecked index, so it must be an enumerator that has an entry in
    // EnumNames.
    const std::string name = fmt::format("SkyObjectsInfoProvider.PrintObject: {}-{}",
                                         EnumNames<SkyObjectType>[static_cast<std::size_t>(type)], id);
    Engine::Log::Info(name + " BEGIN");
    Print("tags", provider.GetTags(key));
    Print("mainTag", provider.GetMainTag(key));
    Print("galleryTag", provider.GetGalleryTag(key));
    Print("analyticsTag", provider.GetAnalyticsTag(key));
    Print("name", provider.GetName(key));
    Print("title", provider.GetTitle(key));
    Print("shortTitle", provider.GetShortTitle(key));
    Print("comment", provider.GetComment(key));
    Print("englishTitle", provider.GetEnglishTitle(key));
    Print("figuresKind", provider.GetFiguresKind(key));
    Print("infographicsKind", provider.GetInfographicsKind(key));
    Print("factIdentifiers", provider.GetFactsIdentifiers(key));
    Print("atlasAvailability", provider.GetAtlasAvailability(key));
    Print("catalogName", provider.GetCatalogName(key));
    Print("catalogNames", provider.GetCatalogNames(key));
    Print("otherCatalog", provider.GetOtherCatalog(key));
    // This question takes a bare id and is put for every type, so its answer counts only if the
    // type is DeepSpace as well.
    if (const auto global = provider.GetGlobalDeepSpaceObjectType(id); type == DeepSpace && global) {
        Print("globalDeepSpaceObjectType",
              std::string(EnumNames<DeepSpaceObject::GlobalType>[static_cast<std::size_t>(*global)]));
    }
    Print("isMoon", provider.GetIsMoon(key));
    Print("fullName", provider.GetFullName(key));

    const auto* objects = Initializer::ServiceInitializer::Instance<IObjects>();
    // Without the service, the object or the Sun the figures are left out; the answers above are
    // written by then.
    const auto object = objects ? objects->SkyObject(type, id) : nullptr;
    if (object && objects->Sun()) {
        // The span points into the static table behind FiguresKeys and not into the temporary kind
        // string, so it stays valid throughout the loop.
        for (const std::string_view value : FiguresKeys(provider.GetFiguresKind(key))) {
            Print("GetValueForKey: " + std::string(value),
                  provider.GetValueForKey(key, std::string(value), date, *object, *objects->Sun(), navigator));
        }
    }
    Engine::Log::Info(name + " END");
}

}  // namespace Tovu::Sky::DebugISkyObjectsInfoProvider
