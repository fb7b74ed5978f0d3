#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Tovu {

struct Culture;
class ILocalizationModifier;
class StringList;

// The texts of the application in the person's language. Every text is shown through its tag:
//
//   Localization::Localize("OBJECT_SATELLITE_PLURAL", "astroterms")
//
// Tables lie in "Localization" as "<language>_<table>.strings"; those of traditional Chinese begin with "zh_". What a
// language lacks is shown in English. Languages are "en", "pt", "zh_CN" and the others of "cultures.json".
namespace Localization {

inline constexpr const char* DefaultLanguage = "en";

// The tag itself when there is no text. Without a table it is "main", without a language the active one.
std::string Localize(const std::string& tag, const std::string& table = {}, const std::string& language = {});
// Words that every screen needs: "OK", "Cancel", units.
std::string Common(const std::string& tag);
// All texts of a table; null if there is none.
std::shared_ptr<const StringList> GetTranslations(const std::string& table, const std::string& language = {});

// What the person chose, or else the device's language, or English.
std::string ActiveLanguage();
void SetActiveLanguage(const std::string& language);
// English, and forgets what the person chose.
void SetDefaultLanguage();
// Language and country of the device, "de_AT".
std::string SystemLanguage();
std::vector<std::string> SupportedLanguages();

// One code for all countries that write Chinese alike.
std::string FixLanguage(const std::string& language);
// As the names of files begin.
std::string LanguagePath(const std::string& language = {});
// With a hyphen, as servers want it.
std::string FormatLanguage(std::string language);

// Writes dates and numbers. It keeps the language that was active at the first question.
const Culture& RegionCultureInfo();
// With digits by a pattern of Engine::FormatNumber: "384.400,5", "15,2 %".
std::string Number(double value, std::string_view pattern);
std::string Percent(double value, std::string_view pattern);

// Shows the tags themselves, for whoever looks for them.
bool UseTags();
void SetUseTags(bool on);

void SetLocalizationModifier(std::shared_ptr<ILocalizationModifier> modifier);

}  // namespace Localization
}  // namespace Tovu
