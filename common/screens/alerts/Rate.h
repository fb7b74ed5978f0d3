#pragma once

#include <functional>
#include <vector>

#include "common/interface/buttons/CheckBox.h"
#include "common/screens/alerts/Alert.h"

namespace Tovu::Interface::Alerts {

enum class RateVerdict { Ignore, Like, Feedback };

// Asks for a number of stars. All are lit at first; a tap on one puts out those behind it.
class Rate : public Alert {
public:
    using Verdict = RateVerdict;

    std::vector<Engine::Ref<CheckBox>> stars;
    // One of them gets the answer, after the alert has begun to close.
    std::function<void(Verdict)> onSubmit;
    std::function<void(int)> onSubmitWithValue;  // the number of stars, 0 for a refusal

    std::string ClassName() const override { return "Rate"; }
    void OnCreate() override;
    void OnStart() override;
    void OnBackButtonPressed() override;

protected:
    void WillOpen() override;

private:
    void Select(std::size_t star);
    void Submit();
    void Report(Verdict verdict, int count);
    bool IsOn(std::size_t star) const { return stars[star] && stars[star]->GetOn(); }
};

}  // namespace Tovu::Interface::Alerts
