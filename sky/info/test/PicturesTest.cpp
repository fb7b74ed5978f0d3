/*
 * Checks which pictures the media provider hands out and which icons the loader picks. For media,
 * a test first gives the test server its JSON answer, then runs a request that turns each callback
 * into one line of text, and compares these lines, the requests the server saw and the logged
 * errors. For icons, an object is looked up by key and the name of its icon is compared at two
 * pixel scales. The lookup leaves state behind that the later steps of the icon test build on.
 */
#include "common/foundation/basics/Json.h"
#include "common/foundation/device/PixelScale.h"
#include "common/services/test/ServerFixture.h"
#include "engine/render/Texture.h"
#include "sky/info/SkyMediaProvider.h"
#include "sky/info/SkyObjectIconLoader.h"
#include "sky/info/test/InfoFixture.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {
namespace {

using enum SkyObjectMediaType;

class SkyMedia : public ServerTest {
protected:
    // The expected lists follow this order: hints come before info cards, although the answers
    // below name the info cards first.
    SkyMedia() { provider_->SkyObjectMediaTypes = {Hint, InfoCard}; }

    // Only the id and the name differ between items; the tests recognise an image by its name.
    static Json Image(const char* id, const char* name) {
        return {{"id", id},
                {"content",
                 {{"langCode", "en"},
                  {"name", name},
                  {"sourceUrl", "https://media/"},
                  {"downloadUrl", "https://media/full"}}}};
    }
    // Has to come before Request, which sends the question at once.
    void Answer(Json answer) { server_.SetAnswer("getSkyObjectMediaItems", {{"skyObject", std::move(answer)}}); }
    // What the provider hands over until its question was answered: each kind with its names.
    std::vector<std::string> Request() {
        // The callback writes into this local by reference, so the function may not return while a
        // callback can still come.
        std::vector<std::string> calls;
        provider_->RequestMedia(mars_, [&](SkyObjectMediaType type, const SkyMediaProvider::Images& images) {
            // A kind becomes its number followed by the names: hints with Dust and Ice give "3
            // Dust Ice".
            std::string call = std::to_string(static_cast<int>(type));
            for (const auto& image : images) call += " " + image.Content->Name;
            calls.push_back(call);
        });
        // A count of 1 means that only the fixture's own pointer is left and no request is
        // pending.
        WaitFor([&] { return provider_.use_count() == 1; });  // the question holds it
        return calls;
    }

    const SkyObjectKey mars_{SkyObjectType::Planet, 4};
    std::shared_ptr<SkyMediaProvider> provider_ = std::make_shared<SkyMediaProvider>(states_);
};

TEST_F(SkyMedia, ComesFromTheServerOnceAndThenFromTheDatabase) {
    Answer({{"id", "4"},
            {"infoCardMediaItems", {Image("a", "Mars")}},
            {"hintMediaItems", {Image("b", "Dust"), Image("c", "Ice")}}});
    EXPECT_EQ(Request(), (Texts{"3 Dust Ice", "0 Mars"}));
    // A kind delivered twice would add a third entry and fail the comparison.
    EXPECT_EQ(Request(), (Texts{"3 Dust Ice", "0 Mars"}));  // nothing new came
    // The key {Planet, 4} travels as a type name and an id in text form.
    EXPECT_EQ(server_.Asked("getSkyObjectMediaItems").front()["typename"], "Planet");
    EXPECT_EQ(server_.Asked("getSkyObjectMediaItems").front()["id"], "4");
}

TEST_F(SkyMedia, LosesOnlyTheKindThatCannotBeRead) {
    // The hint has a name but neither id nor content. Its kind must then be missing from the
    // callbacks, not arrive empty, while the info card still comes through.
    Answer({{"id", "4"}, {"infoCardMediaItems", {Image("a", "Mars")}}, {"hintMediaItems", {{{"name", "nobody"}}}}});
    EXPECT_EQ(Request(), (Texts{"0 Mars"}));
    EXPECT_EQ(log_.Errors(), (Texts{"SkyMediaProvider.Parse: Id is null"}));
}

TEST_F(SkyMedia, OfEventsAsksAsTheServerKnowsIt) {
    provider_->CalendarEventMediaTypes = {CalendarEventMediaType::Duskmere, CalendarEventMediaType::VisibleTonight};
    server_.SetAnswer(
        "getCalendarEventMediaItems",
        {{"event",
          {{"id", "e"}, {"duskmereMediaItems", {Image("d", "Dusk")}}, {"vtMediaItems", {Image("v", "Arc")}}}}});
    for (const auto& [kind, name] :
         {std::pair(CalendarEventMediaType::Duskmere, "Dusk"), {CalendarEventMediaType::VisibleTonight, "Arc"}}) {
        // The base class has to be named, because the fixture's own Answer(Json) hides this one.
        const auto names = ServerTest::Answer<std::string>([&](auto done) {
            // The lambda is mutable because it gathers names in its own copy of the string;
            // front() needs at least one image in each callback.
            provider_->RequestMedia("e", kind, [done, all = std::string()](auto, const auto& images) mutable {
                done(all += images.front().Content->Name);
            });
        });
        EXPECT_EQ(names, name);
    }
    // The result is dropped: this call is here for the request it leaves with the server, next to
    // those for the event.
    Request();
    const auto knows = [&](const char* hash) {
        // Searches the request lines of everything sent so far, so the order of the questions
        // doesn't matter.
        return std::ranges::any_of(server_.Requests(),
                                   [&](const auto& request) { return request.line.find(hash) != std::string::npos; });
    };
    EXPECT_TRUE(knows("ac61d7344cf9188a596f77e9dad5fd93efbbac01f4b9eae7e0c29dec5d4db4bb"));
    EXPECT_TRUE(knows("d9899712129d5d41697b1eaa85f74d0253d0dbfaf3cf21ada27032b96786df0c"));
}

// --- Icons

class Icons : public InfoTest {
protected:
    // The registry has only stars with a name.
    const std::shared_ptr<SkyObject> unnamed_ = std::make_shared<Sky::Star>();

    // Value is called for what it prepares, not for its result. The provider is registered before
    // the loader is made. A key without an object falls back to the unnamed star, and a missing
    // icon becomes an empty string.
    std::string NameOf(const SkyObjectKey& key) {
        Value({SkyObjectType::Planet, 0}, "RA");
        Initializer::ServiceInitializer::RegisterInstance<SkyObjectsInfoProvider>(Initializer::ServiceRef(info));
        const auto object = objects->SkyObject(key.first, key.second);
        const auto icon = SkyObjectIconLoader().Icon(*(object ? object : unnamed_));
        return icon ? icon->Name() : "";
    }
};

TEST_F(Icons, AreTheMostFittingOnes) {
    using enum SkyObjectType;
    for (const bool isFine : {true, false}) {
        // The scale is set before the reset, so that the pixel scale is worked out anew from it.
        // 2.0 has to give names with "@2x", 1.5 names without.
        SetSupportedScales({isFine ? 2.0f : 1.5f});
        ResetPixelScale();
        const std::string scale = isFine ? "@2x" : "";
        // Three outcomes are covered: a picture of its own (Mars, Star_A, M42), the general one of
        // its type (Star, Asteroid), and none at all, as for the Moon (31) and the Sun (0).
        const std::pair<SkyObjectKey, std::string> icons[] = {{{Planet, 4}, "Mars" + scale},
                                                              {{SkyObjectType::Star, 32262}, "Star_A" + scale},
                                                              {{SkyObjectType::Star, 5}, "Star" + scale},
                                                              {{Asteroid, 2000004}, "Asteroid" + scale},
                                                              {{DeepSpace, 42}, "M42" + scale},
                                                              {{DeepSpace, 2}, ""},
                                                              {{Planet, 31}, ""},
                                                              {{Planet, 0}, ""}};
        for (const auto& [key, name] : icons) EXPECT_EQ(NameOf(key), name) << static_cast<int>(key.first) << key.second;
    }
    // Runs after the loop on purpose: the objects are ready by then, and the scale is still 1.5,
    // so the expected name has no "@2x".
    const auto& record = *records->GetAll<Data::Satellite>().front();
    const auto satellite = Data::Convert(record, objects->Earth(), 10);
    // With a model that has no icon, a satellite still gets one, unlike the planets above that end
    // up with none.
    satellite->ModelId = "unknown";
    const auto icon = SkyObjectIconLoader().Icon(*satellite);
    ASSERT_TRUE(icon);
    EXPECT_EQ(icon->Name(), "Default");
}

}  // namespace
}  // namespace Tovu::Sky
