#include "app/screens/reminders/KeptReminders.h"

#include <cerrno>
#include <cstring>

#include "common/foundation/basics/ParseJson.h"
#include "common/services/reminders/NotificationPayload.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Quenvar {
namespace {

using Json = nlohmann::ordered_json;

constexpr const char* kMinutes = "fireDateMinutes";
constexpr const char* kReminders = "reminders";

std::string FilePath() {
    return Engine::Files::Join(Engine::Global<Engine::Folders>().Persistent(), "reminders.json");
}

}  // namespace

std::optional<KeptReminders> KeptReminders::Read() {
    const Json json = ParseJson(Engine::Files::ReadText(FilePath()).value_or(""));
    if (!json.is_object()) return std::nullopt;
    KeptReminders kept;
    const Json minutes = json.value(kMinutes, Json());
    if (minutes.is_number_integer()) kept.fireDateMinutes = minutes.get<int>();
    for (const Json& entry : json.value(kReminders, Json::array())) {
        if (auto payload = NotificationPayload::FromJson(entry.dump()); payload.dict) {
            kept.reminders.push_back(*std::move(payload.dict));
        }
    }
    return kept;
}

void KeptReminders::Write() const {
    const Json json{{kMinutes, fireDateMinutes ? Json(*fireDateMinutes) : Json()}, {kReminders, reminders}};
    const std::string text = json.dump(-1, ' ', false, Json::error_handler_t::replace);
    if (!Engine::Files::Write(FilePath(), text, Engine::Files::Flush::Start)) {
        Engine::Log::Error(std::string("KeptReminders.Write: ") + std::strerror(errno));
    }
}

}  // namespace Tovu::Quenvar
