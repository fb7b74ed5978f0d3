#include "common/foundation/test/Fixture.h"
#include "common/services/home/AlternateIcons.h"
#include "common/services/home/ApplicationBadge.h"
#include "common/services/home/Spotlight.h"
#include "common/services/server/CloudManager.h"

namespace Tovu {
namespace {

class HomeTest : public ServicesTest {};

TEST_F(HomeTest, AndroidHasNoSearchIndexAndNoBadge) {
    Texts answers;
    // The answers are compared without waiting, so each call has to answer before it returns.
    const auto note = [&](bool succeeded) { answers.push_back(succeeded ? "yes" : "no"); };
    EXPECT_FALSE(Spotlight::CheckAvailability());
    Spotlight::IndexItems({Spotlight::Item("moon")}, note);
    Spotlight::DeleteItems({"moon"}, note);
    Spotlight::DeleteAllItems(note);
    EXPECT_EQ(answers, (Texts{"no", "no", "no"}));
    EXPECT_EQ(Spotlight::Item("moon").domain, Phone().facts.packageName + ".searchobjects");

    ApplicationBadge::SetApplicationBadgeNumber(3);
    EXPECT_EQ(ApplicationBadge::GetApplicationBadgeNumber(), 0);
    EXPECT_EQ(log_.Errors(), (Texts{"ApplicationBadge.SetApplicationBadgeNumber: Not implemented",
                                    "ApplicationBadge.GetApplicationBadgeNumber: Not implemented"}));
}

TEST_F(HomeTest, AnIconIsChangedWhereTheSystemCan) {
    // Without an IconChanger the names are known, but nothing can be switched and the current icon
    // stays.
    AlternateIcons fixed({"day", "night"}, "day");
    EXPECT_TRUE(fixed.IsAvailable("night"));
    EXPECT_FALSE(fixed.IsSupportOnDevice() || fixed.SetIcon("night"));
    EXPECT_EQ(fixed.CurrentIcon(), "day");

    struct Changer : IconChanger {
        explicit Changer(Texts& list) : asked(list) {}
        bool IsSupportOnDevice() const override { return true; }
        bool ChangeIcon(const std::string& name) override {
            asked.push_back(name);
            return true;
        }
        // A reference, so the list must outlive the changer; that is why it is declared before the
        // icons.
        Texts& asked;
    };
    Texts asked;
    AlternateIcons icons({"day", "night", "gold"}, "day", std::make_unique<Changer>(asked));
    // A listener has a say in what is available: "gold" is in the list and is still refused.
    icons.AvailableIconEvent.Add([](const std::string& icon, bool& isAvailable) { isAvailable = icon != "gold"; });
    // Three reasons to refuse: "day" is already shown, "other" is not in the list and "gold" is
    // vetoed. As "asked" holds just "night" afterwards, none of them got as far as the system.
    EXPECT_FALSE(icons.SetIcon("day") || icons.SetIcon("other") || icons.SetIcon("gold"));
    EXPECT_TRUE(icons.SetIcon("night"));
    EXPECT_EQ(asked, Texts{"night"});
    EXPECT_EQ(icons.CurrentIcon(), "night");
}

TEST_F(HomeTest, CloudValuesStayOnThePhone) {
    auto& cloud = CloudManager::Instance();
    // Nothing is stored yet, so the default comes back.
    EXPECT_EQ(cloud.ReadCloudKeyDoubleValue("height", 0.3), 0.3);
    // The comparisons are exact, so 0.1 must come back without losing a digit.
    cloud.WriteDoubleValue("height", 0.1);
    EXPECT_EQ(cloud.ReadLocalKeyDoubleValue("height", 5), 0.1);
    EXPECT_EQ(cloud.ReadCloudKeyDoubleValue("height", 5), 0.1);

    // Texts and numbers share their keys. A text that is not wholly a number gives the default,
    // and "1,5 m" is not read as 1.
    cloud.WriteStringValue("height", "1,5 m");
    EXPECT_EQ(cloud.ReadLocalKeyDoubleValue("height", 5), 5);
    cloud.WriteStringValue("height", "");
    EXPECT_EQ(cloud.ReadLocalKeyDoubleValue("height", 5), 5);
    EXPECT_EQ(cloud.ReadCloudKeyDoubleValue("height", 5), 5);
    // Three reads gave the default, but two lines tell of it.
    EXPECT_EQ(log_.Lines(), (Texts{"CloudManager configured", "CloudManager: \"1,5 m\" under \"height\" is no number",
                                   "CloudManager: \"\" under \"height\" is no number"}));

    cloud.WriteIntegerValue("count", 7);
    EXPECT_EQ(cloud.ReadLocalKeyIntegerValue("count", 1), 7);
    // Unlike the double above, an integer is not found by the cloud read, which gives its default.
    EXPECT_EQ(cloud.ReadCloudKeyIntegerValue("count", 1), 1);

    std::string changed;
    cloud.OnValueChanged.Add([&](const std::string& key) { changed = key; });
    cloud.UpdateValueForKey("count");
    EXPECT_EQ(changed, "count");
}

}  // namespace
}  // namespace Tovu
