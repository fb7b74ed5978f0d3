#pragma once

#include "common/content/media/IMediaDataProvider.h"
#include "common/content/promotion/StatesProvider.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/services/test/ServerFixture.h"
#include "common/services/updates/RemoteConfig.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/files/Files.h"
#include "engine/render/Image.h"

namespace Tovu {

// An application whose news, pictures and advertisements come from the stand-in server.
class ContentTest : public ServerTest {
protected:
    ContentTest() {
        const std::string address = server_.Address("");
        // The three addresses are the root of one server, so tests tell the services apart by path
        // alone.
        Engine::Files::Write(data_ / "settings.json",
                             JsonText(Json{{"apiUrl", address}, {"galleryUrl", address}, {"couchServerUrl", address}}));
        for (const std::string name : {"cultures.json", "styles.json"}) {
            Engine::Files::Copy(Engine::Folders::Shipped() + "/" + name, data_ / name);
        }
        Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    }
    // A new start with the files that are there.
    void Restart() {
        Reset();
        Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
        Dispatcher::Instance();
    }

    static std::string Png(int width, int height) {
        // Three bytes a pixel, each 90, give an even grey; 8 by 6 pixels take 144 bytes.
        const auto size = static_cast<std::size_t>(width * height) * 3;
        return Engine::EncodePng({width, height, 3, std::vector<std::uint8_t>(size, 90)});
    }
    // A picture on the server, "/pictures/<name>", as its record has it.
    Service::Media::MediaFile AddPicture(const std::string& name, int width, int height) {
        const std::string png = Png(width, height);
        server_.SetFile("/pictures/" + name, png, "image/png");
        // Tag and byte count come from the same bytes that the server hands out, so record and
        // file agree. The id is 7 for each picture; the name tells them apart.
        return {"7", name, Engine::StandInServer::Tag(png), width, height, static_cast<int>(png.size()), "image/png"};
    }
    std::string Pictures() const { return server_.Address("/pictures/"); }
    int Requests(const std::string& path) const {
        int count = 0;
        // Looks for the path anywhere in the request line, so "/-/m31-1" would count "/-/m31-10"
        // as well.
        for (const auto& request : server_.Requests()) count += request.line.find(path) != std::string::npos;
        return count;
    }
    // What the server says about this application.
    void SetOptions(const Json& values) {
        using Initializer::ServiceInitializer;
        // The services are added and registered once; later calls change the options alone.
        if (!ServiceInitializer::Instance<Service::UpdateManager>()) {
            Engine::SceneObject& services = Engine::Global<Engine::Scene>().Add("Services");
            ServiceInitializer::RegisterInstance<Metrics::AppAnalytics>(&services.Add<Metrics::AppAnalytics>());
            ServiceInitializer::RegisterInstance<Service::UpdateManager>(&services.Add<Service::UpdateManager>());
        }
        Json options = Json::object();
        // A value 10 under the key "n" becomes {"n": {"variants": [{"variant_value": 10}]}}.
        for (const auto& [key, value] : values.items()) {
            options[key]["variants"] = Json::array({Json{{"variant_value", value}}});
        }
        Engine::Files::Write(data_ / "remote_config.json", JsonText(options));
        Service::RemoteConfig::Instance()->Init(
            std::make_shared<Service::Configs::ConfigDataProvider>(noServer_, std::vector<std::string>()));
    }
    // Some frames in which nothing should happen any more.
    static void Settle() {
        for (int i = 0; i < 20; ++i) Frame();
    }

    Service::AdCore::StatesProvider content_;
    States noServer_;
};

}  // namespace Tovu
