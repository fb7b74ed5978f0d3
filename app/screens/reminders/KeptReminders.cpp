/*
 * Keeps the reminders as a list inside one JSON object and hands them back as dictionaries. The
 * check given to the file accepts only an object; an object without the list reads as no
 * reminders, which is not the same as nothing.
 */
#include "app/screens/reminders/KeptReminders.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/services/reminders/NotificationPayload.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Quenvar {
namespace {

constexpr const char* kReminders = "reminders";

}  // namespace

KeptReminders::KeptReminders()
    : file_(Engine::Files::Join(Engine::Global<Engine::Folders>().Persistent(), "reminders.json"),
            [](std::string_view text) { return ParseJson(text).is_object(); }) {}

std::optional<std::vector<UserInfo>> KeptReminders::Read() {
    const auto text = file_.Read();
    if (!text) return std::nullopt;
    std::vector<UserInfo> reminders;
    for (const Json& entry : ParseJson(*text).value(kReminders, Json::array())) {
        // An entry that gives no dictionary is left out, and the others are still read.
        if (auto payload = NotificationPayload::FromJson(JsonText(entry)); payload.dict) {
            reminders.push_back(*std::move(payload.dict));
        }
    }
    return reminders;
}

void KeptReminders::Write(const std::vector<UserInfo>& reminders, std::function<void()> failed) const {
    const Json json{{kReminders, reminders}};
    file_.Write(JsonText(json), std::move(failed));
}

}  // namespace Tovu::Quenvar
