#include <array>
#include <iostream>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "engine/host/Options.h"
#include "gallery/server/Catalogue.h"
#include "gallery/server/Forecast.h"
#include "gallery/server/News.h"

// Stands in for the maker's servers, so that Quenvar can be tried with them:
//
//   stand_in_server [port] [folder] [clock]
//
// The folder holds the answers, as StandInServer.h says; they may change meanwhile. Weather and satellites are
// those of now, or of a moment as Quenvar's --clock has it. Each line that is typed makes trouble: "slow", "hanging",
// "cut", "lying" or "errors", and "none" for its end; behind it an operation or a path, or nothing for everything.
int main(int argumentCount, char** arguments) {
    using Engine::StandInServer;
    constexpr std::array kTroubles{"none", "slow", "hanging", "cut", "lying", "errors"};

    const int port = argumentCount > 1 ? std::atoi(arguments[1]) : 8137;
    const std::string folder = argumentCount > 2 ? arguments[2] : ANSWERS;
    if (const auto now = Engine::ParseUtc(argumentCount > 3 ? arguments[3] : ""))
        Engine::Global<Engine::Clock>().SetUtc(*now);
    std::optional<StandInServer> started;
    try {
        started.emplace(folder, port);
    } catch (const std::runtime_error&) {
        std::cerr << "The port " << port << " is taken: is a stand-in server running already?" << std::endl;
        return 1;
    }
    StandInServer& server = *started;
    Tovu::ServeNews(server, folder);
    Tovu::Sky::ServeCatalogue(server);
    Tovu::ServeForecast(server);
    const std::string address = server.Address("");
    std::cout << "Write this into resources/settings.private.json, and start Quenvar:\n{";
    for (const char* name :
         {"apiUrl", "serverUrl", "couchServerUrl", "satellitesCouchServerUrl", "mediaGalleryUrl", "galleryUrl"}) {
        std::cout << "\n  \"" << name << "\": \"" << address << "\"" << (name[0] == 'g' ? "\n}" : ",");
    }
    std::cout << std::endl;

    for (std::string line; std::getline(std::cin, line);) {
        std::string trouble;
        std::string where;
        std::istringstream(line) >> trouble >> where;
        const auto place = std::ranges::find(kTroubles, trouble);
        if (place == kTroubles.end()) {
            std::cout << "none, slow, hanging, cut, lying or errors?" << std::endl;
        } else {
            server.SetTrouble(static_cast<StandInServer::Trouble>(place - kTroubles.begin()), where);
        }
    }
    pause();  // started without a terminal
}
