#pragma once

#include <string>
#include <vector>

// The texts of the help pages. They ship in some languages, English stands for the others; the questions can be renewed
// from the server.
namespace Tovu::Help {

struct Entry {
    std::string title;
    std::string text;
};

// Fetches the questions anew, once in a run, from this folder of the server: "Quenvar/v1/". They show from the next
// run on at the latest. Without a server, what is there stays.
void PrepareFAQ(const std::string& subPath);

// Questions and their answers.
std::vector<Entry> LoadFAQ();
// Instructions, by the name of their list: "HOWTO_SKY".
std::vector<Entry> LoadHowTo(const std::string& listName);
// Words and what they mean.
std::vector<Entry> LoadGlossary();

}  // namespace Tovu::Help
