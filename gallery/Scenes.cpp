/*
 * Puts the scenes for developers into the engine's global templates, each as a name with the
 * function that builds it. The functions come from several namespaces but share one signature, so
 * a plain table can hold them and one loop registers them. Nothing is built here: only the
 * function is handed over. The gallery of the interface registers itself afterwards.
 */
#include "gallery/Scenes.h"

#include <string>

#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "gallery/TextsScene.h"
#include "gallery/app/AlbumScene.h"
#include "gallery/app/AlertsScene.h"
#include "gallery/app/CompassTestScene.h"
#include "gallery/app/GlobeScene.h"
#include "gallery/app/LegendScene.h"
#include "gallery/app/MenuScene.h"
#include "gallery/app/MonthScene.h"
#include "gallery/app/NotificationsTest.h"
#include "gallery/app/PlacesScene.h"
#include "gallery/app/RemindersScene.h"
#include "gallery/app/SearchScene.h"
#include "gallery/app/SkyControlsScene.h"
#include "gallery/app/SkyScene.h"
#include "gallery/app/TablesScene.h"
#include "gallery/app/TimeScene.h"
#include "gallery/app/TimingsScene.h"
#include "gallery/content/NewsScene.h"
#include "gallery/content/PromotionScene.h"
#include "gallery/engine/BenchScene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/screens/SearchViewScene.h"
#include "gallery/sky/CatalogueScene.h"
#include "gallery/sky/InformationScene.h"
#include "gallery/sky/LinesScene.h"
#include "gallery/sky/SatellitesScene.h"
#include "gallery/sky/TheoriesScene.h"
#include "gallery/sky/TonightScene.h"
#include "gallery/space/SpaceScene.h"
#include "gallery/stars/FigureScene.h"
#include "gallery/stars/StarsScene.h"

namespace Tovu {

namespace {

// A plain function pointer rather than std::function lets the table be constexpr. A builder
// therefore has to take the root object by reference and return nothing.
struct Entry {
    const char* name;
    void (*build)(Engine::SceneObject&);
};

// A new scene needs a row here and the header of its builder above. A slash is simply part of the
// name, and the names have to differ, since they are the keys.
constexpr Entry kScenes[] = {
    {"bench", Engine::BuildBenchScene},
    {"texts", Quenvar::BuildTextsScene},
    {"sky", Quenvar::BuildSkyScene},
    {"sky/controls", Quenvar::BuildSkyControlsScene},
    {"sky/test", Quenvar::BuildCompassTestScene},
    {"tables", Quenvar::BuildTablesScene},
    {"time", Quenvar::BuildTimeScene},
    {"time/figures", Quenvar::BuildTimeFiguresScene},
    {"legend", Quenvar::BuildLegendScene},
    {"search", Quenvar::BuildSearchScene},
    {"month", Quenvar::BuildMonthScene},
    {"timings", Quenvar::BuildTimingsScene},
    {"alerts", Quenvar::BuildAlertsScene},
    {"terms", Quenvar::BuildTermsScene},
    {"globe", Quenvar::BuildGlobeScene},
    {"places", Quenvar::BuildPlacesScene},
    {"intro", Quenvar::BuildIntroScene},
    {"menu", Quenvar::BuildMenuScene},
    {"reminders", Quenvar::BuildRemindersScene},
    {"reminders/test", Quenvar::BuildNotificationsTestScene},
    {"gallery/news", Quenvar::BuildNewsScene},
    {"gallery/frames", Quenvar::BuildPicturesScene},
    {"gallery/album", Quenvar::BuildAlbumScene},
    {"gallery/promotion", Quenvar::BuildPromotionScene},
    {"gallery/lines", Sky::BuildLinesScene},
    {"gallery/catalogue", Quenvar::BuildCatalogueScene},
    {"gallery/information", Quenvar::BuildInformationScene},
    {"gallery/satellites", Quenvar::BuildSatellitesScene},
    {"gallery/theories", Quenvar::BuildTheoriesScene},
    {"gallery/tonight", Quenvar::BuildTonightScene},
    {"gallery/space", Sky::BuildSpaceScene},
    {"gallery/figure", Sky::BuildFigureScene},
    {"gallery/stars", Sky::BuildStarsScene},
    {"gallery/search", Interface::BuildSearchViewScene},
};

}  // namespace

void RegisterDeveloperScenes() {
    for (const Entry& scene : kScenes) {
        // The prefix keeps the scenes apart from other templates: "sky/test" becomes
        // "Scenes/sky/test". It has to be a std::string, as two character pointers can't be added.
        Engine::Global<Engine::Templates>().Register(std::string("Scenes/") + scene.name, scene.build);
    }
    Interface::RegisterGallery();
}

}  // namespace Tovu
