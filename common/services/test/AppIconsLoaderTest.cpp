/*
 * Checks how an icon's address is chosen from the sizes on offer, and that a loaded icon is kept
 * on the disk. GenerateURL() needs no server; Load() gets a small PNG from a local one and answers
 * through a callback.
 */
#include "common/services/links/AppIconsLoader.h"

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "engine/files/Files.h"
#include "engine/net/test/LocalServer.h"
#include "engine/render/Image.h"

namespace Tovu::Service::Apps {
namespace {

using AppIconsLoaderTest = ServicesTest;

TEST_F(AppIconsLoaderTest, TakesTheSizeThatFits) {
    AppInfo app;
    app.icon.sizes = {"x64", "x256", "x128", "x32"};
    EXPECT_EQ(AppIconsLoader::GenerateURL(app, 100), "");
    app.icon.sourceUrl = "a/";
    // The smallest size that is not below the wanted one: 100 takes x128, not the nearer x64.
    // Above them all, the largest has to do: 300 takes x256.
    const std::pair<float, const char*> cases[] = {
        {50.0f, "a/x64"}, {100.0f, "a/x128"}, {128.0f, "a/x128"}, {300.0f, "a/x256"}};
    for (const auto& [size, url] : cases) EXPECT_EQ(AppIconsLoader::GenerateURL(app, size), url) << size;
    // A size without a number spoils the comparison, so 100 finds nothing, while 128 still matches
    // by name.
    app.icon.sizes.push_back("large");
    EXPECT_EQ(AppIconsLoader::GenerateURL(app, 100), "");
    EXPECT_EQ(AppIconsLoader::GenerateURL(app, 128), "a/x128");  // is there, whatever else is
}

TEST_F(AppIconsLoaderTest, AnIconIsFetchedOnceAndStaysInItsFolder) {
    Dispatcher::Instance();
    const Engine::LocalServer server([](const Engine::LocalServer::Request&) {
        return Engine::LocalServer::Answer("200 OK", "", Engine::EncodePng({2, 1, 3, {1, 2, 3, 4, 5, 6}}));
    });
    AppInfo app;
    // Neither the ".." nor the "#" may lead the file out of the icon folder.
    app.identifier = "../../outside#1";
    app.icon.sourceUrl = server.Address("/icon");
    app.icon.sizes = {"x64"};
    for (int i = 0; i < 2; ++i) {
        // 0 means no answer yet and -1 an answer without an icon, so the wait ends either way.
        int width = 0;
        AppIconsLoader::Load(app, 64, [&](const AppInfo&, const std::shared_ptr<Engine::Texture>& icon) {
            width = icon ? icon->Width() : -1;
        });
        WaitFor([&] { return width != 0; });
        EXPECT_EQ(width, 2);
    }
    // The second round was served from the folder.
    EXPECT_EQ(server.Requests().size(), 1u);
    EXPECT_EQ(Engine::Files::List(data_ / "cache/Icons").size(), 1u);
}

}  // namespace
}  // namespace Tovu::Service::Apps
