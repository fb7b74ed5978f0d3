#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/texts/ILocalizationModifier.h"
#include "common/foundation/texts/StringList.h"
#include "common/services/server/DownloadFile.h"

namespace Tovu {

// Texts that the maker changes on the server without a new release. An archive brings tables, "de_common.strings", that
// win over the application's own, and "experiments.json", which shows other tags in place of some. Of the variants of
// an experiment each installation draws one and keeps it.
class LocalizationModifier : public ILocalizationModifier, public std::enable_shared_from_this<LocalizationModifier> {
public:
    explicit LocalizationModifier(std::string url);

    // Uses what an earlier run has left, and then asks the server for a newer archive.
    void Start();

    std::optional<std::string> MapTag(const std::string& tag, const std::string& table) override;
    std::optional<std::string> Localize(const std::string& tag, const std::string& table,
                                        const std::string& language) override;

    Engine::Event<> OnMappingUpdated;

private:
    using Mapping = std::map<std::string, std::map<std::string, std::string>>;

    void LoadExperiments();
    void TakeArchive(Network::DownloadFile::DownloadStatus status);
    void Swap();
    const StringList& Table(const std::string& table, const std::string& language);

    std::string url_;
    std::string folder_;
    std::mutex mutex_;  // of the rest: work in the background may ask for texts too
    Mapping tagReplaceMapping_;
    std::map<std::string, StringList> translations_;
};

namespace Initializer {

// Gives the application's texts this modifier; a service of the locator.
class LocalizationModifierInitializer : public Service {
public:
    LocalizationModifierInitializer();
};

}  // namespace Initializer
}  // namespace Tovu
