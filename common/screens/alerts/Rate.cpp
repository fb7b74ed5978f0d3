/*
 * Lets the user choose a number of stars and turns it into a verdict and a count. A tap, the main
 * button and the way out end in Select, Submit and Report, and Report closes the alert before it
 * hands out the answer.
 */
#include "common/screens/alerts/Rate.h"

#include <algorithm>

namespace Tovu::Interface::Alerts {

void Rate::OnCreate() {
    Alert::OnCreate();
    if (buttonOk) buttonOk->OnButtonClick.Assign([this](Button&) { Submit(); });
    if (buttonCancel) {
        buttonCancel->OnButtonClick.Assign([this](Button&) { Report(Verdict::Ignore, 0); });
    }
}

void Rate::OnStart() {
    for (std::size_t i = 0; i < stars.size(); ++i) {
        if (stars[i]) stars[i]->OnButtonClick.Assign([this, i](Button&) { Select(i); });
    }
}

void Rate::WillOpen() {
    Alert::WillOpen();
    // An index past the last star lights them all.
    Select(stars.size());
}

void Rate::Select(std::size_t star) {
    for (std::size_t i = 0; i < stars.size(); ++i) {
        if (stars[i]) stars[i]->SetOn(i <= star);
    }
}

void Rate::Submit() {
    const auto count = std::ranges::count_if(stars, [](const auto& star) { return star && star->GetOn(); });
    // Two from the end: of five stars, the fourth must be lit for Like. The subtraction wraps for
    // an empty list, but the test for empty comes before its use.
    const std::size_t nearlyAll = stars.size() > 2 ? stars.size() - 2 : stars.size() - 1;
    Verdict verdict = Verdict::Feedback;
    if (stars.empty() || !IsOn(0)) {
        verdict = Verdict::Ignore;
    } else if (IsOn(nearlyAll)) {
        verdict = Verdict::Like;
    }
    Report(verdict, static_cast<int>(count));
}

void Rate::Report(Verdict verdict, int count) {
    if (!IsWaiting()) return;
    const auto submit = onSubmit;
    const auto submitValue = onSubmitWithValue;
    Close();
    if (submit) submit(verdict);
    if (submitValue) submitValue(count);
}

void Rate::OnBackButtonPressed() {
    if (buttonCancel) {
        buttonCancel->OnButtonClick(*buttonCancel);
    } else {
        Close();
    }
}

}  // namespace Tovu::Interface::Alerts
