/*
 * Converts the catalogue numbers of a deep-sky object to JSON and back. One list of names and
 * fields serves both directions: ToJson runs it with a Writer, Parse with a Reader, and the type
 * of each field picks the overload for numbers or for text. ParseJson puts the parsing of text in
 * front of Parse.
 */
#include "sky/catalog/records/DeepSpaceCatalogCollection.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Log.h"
#include "sky/catalog/records/JsonHelper.h"

namespace Tovu::Sky {
namespace {

// Calls visit(name, field) for each catalogue.
template <class Collection, class Visit>
void ForEachCatalog(Collection& c, Visit visit) {
    // A field missing from this list would be neither written nor read, without any error.
    visit("NGC", c.NGC), visit("IC", c.IC), visit("M", c.M), visit("C", c.C), visit("B", c.B);
    visit("Sh2", c.Sh2), visit("VdB", c.VdB), visit("RCW", c.RCW), visit("LDN", c.LDN), visit("LBN", c.LBN);
    visit("Cr", c.Cr), visit("Mel", c.Mel), visit("PGC", c.PGC), visit("UGC", c.UGC), visit("Ced", c.Ced);
    visit("Arp", c.Arp), visit("VV", c.VV), visit("PK", c.PK), visit("PN", c.PN), visit("SNR", c.SNR);
    visit("ACO", c.ACO), visit("HCG", c.HCG), visit("ESO", c.ESO), visit("VdBH", c.VdBH), visit("DWB", c.DWB);
    visit("Tr", c.Tr), visit("St", c.St), visit("Ru", c.Ru), visit("VdBHa", c.VdBHa);
}

struct Writer {
    Json& json;

    void operator()(const char* name, const DeepSpaceCatalogCollection::Number& number) const {
        // Tests presence and not value, so a number 0 is written.
        if (number) json[name] = *number;
    }
    void operator()(const char* name, const std::string& text) const {
        if (!text.empty()) json[name] = text;
    }
};

struct Reader {
    const Json& json;

    void operator()(const char* name, DeepSpaceCatalogCollection::Number& number) const {
        // ParseInt also takes text, so "1,234" gives 1234; what it cannot use leaves the field
        // empty.
        number = JsonHelper::ParseInt(JsonHelper::Member(json, name));
    }
    void operator()(const char* name, std::string& text) const {
        // A JSON number is not turned into text: 12 under a text catalogue reads as empty.
        text = JsonHelper::ParseString(JsonHelper::Member(json, name)).value_or("");
    }
};

}  // namespace

Json DeepSpaceCatalogCollection::ToJson() const {
    Json json = Json::object();
    ForEachCatalog(*this, Writer{json});
    return json;
}

std::optional<DeepSpaceCatalogCollection> DeepSpaceCatalogCollection::Parse(const Json& node) {
    // An empty object still gives a collection, with nothing in it.
    if (!node.is_object()) return std::nullopt;
    DeepSpaceCatalogCollection collection;
    ForEachCatalog(collection, Reader{node});
    return collection;
}

std::optional<DeepSpaceCatalogCollection> DeepSpaceCatalogCollection::ParseJson(std::string_view jsonString) {
    if (jsonString.empty()) return std::nullopt;
    try {
        return Parse(RequireJson(jsonString));
    } catch (const Json::exception& error) {
        Engine::Log::Error(std::string("DeepSpaceCatalogCollection.ParseJson: string parsing error: ") + error.what());
        return std::nullopt;
    }
}

}  // namespace Tovu::Sky
