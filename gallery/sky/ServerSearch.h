#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/screens/search/ExternalSearch.h"
#include "common/screens/search/SearchEngine.h"
#include "engine/base/Global.h"

namespace Tovu::Quenvar {

// Lets a search ask a server for more: `ask` gets the text, and answers with a page of what was found. The answer tells
// whether somebody still waited for it.
class ServerSearch : public Interface::Search::IExternalSearchSource {
public:
    using Items = std::vector<Interface::Search::SearchItemPtr>;
    using Answer = std::function<bool(const Items& found, bool isLast)>;
    using Ask = std::function<void(const std::string& text, const Answer& answer)>;

    explicit ServerSearch(Ask ask) : ask_(std::move(ask)) {}

    bool IsSearchEnded() const override { return isEnded_; }
    bool IsSearching() const override { return question_ != nullptr; }
    std::vector<std::string> SearchWords() const override { return words_; }
    void StartSearching(const std::string& text) override {
        words_ = Engine::Global<Interface::Search::SearchEngine>().PrepareSearchWordArray(text);
        question_ = std::make_shared<int>();
        ask_(text, [this, asked = std::weak_ptr(question_)](const Items& found, bool isLast) {
            if (asked.expired()) return false;
            question_.reset();
            isEnded_ = isLast;
            Found(*this, found);
            return true;
        });
    }
    void StopSearching() override { question_.reset(); }

private:
    Ask ask_;
    std::vector<std::string> words_;
    std::shared_ptr<int> question_;
    bool isEnded_ = false;
};

}  // namespace Tovu::Quenvar
