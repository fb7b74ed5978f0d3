/*
 * Fills a row of buttons with localized names of sort orders and passes the number of the chosen
 * one on to the listeners of OnItemSelected.
 */
#include "common/screens/search/SortView.h"

#include "common/foundation/texts/Localization.h"

namespace Tovu::Interface::Search {

void SortView::OnCreate() {
    // A button's name is its number; std::stoi throws for a name that does not begin with one.
    buttons->OnElementSelected.Add(
        [this](TabControl&, const CheckBox& button) { OnItemSelected(std::stoi(button.Name())); });
}

void SortView::Apply(const std::vector<std::string>& keys, int activeItem) {
    SetActive(!keys.empty());
    if (keys.empty()) return;
    std::vector<std::string> texts;
    for (const std::string& key : keys) texts.push_back(Localization::Localize(key));
    buttons->Init(texts);
    buttons->SelectElement(std::to_string(activeItem), false);
}

}  // namespace Tovu::Interface::Search
