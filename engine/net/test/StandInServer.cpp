/*
 * Answers GraphQL operations and file requests from prepared data, and spoils the answers when a
 * test asks for trouble. Connection threads of the LocalServer enter at Serve, which chooses
 * between ServeOperation and ServeFile; both look up their content, ask NextTrouble what should go
 * wrong and normally end in Deliver, which adds caching, ranges and the trouble itself. Answers
 * and files set by the test come before those in the folder. The test's thread and the connection
 * threads share this state under mutex_, and Stop has to release hanging answers before it stops
 * the LocalServer.
 */
#include "engine/net/test/StandInServer.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

#include "engine/base/Json.h"

namespace Engine {
namespace {

constexpr const char* kJson = "application/json";

// Turns each "%2F" into the byte it stands for, here "/". A "%" without two characters after it
// stays, and so does "+".
std::string Unescape(std::string_view text) {
    std::string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            plain += static_cast<char>(std::stoi(std::string(text.substr(i + 1, 2)), nullptr, 16));
            i += 2;
        } else {
            plain += text[i];
        }
    }
    return plain;
}

// {"operationName": ..., "extensions": {...}, "variables": {...}}, as a POST has them.
Json QuestionOf(std::string_view query) {
    Json question;
    while (!query.empty()) {
        const std::string_view pair = query.substr(0, query.find('&'));
        // The extra 1 takes the "&" along; the last pair has none, hence the min.
        query.remove_prefix(std::min(query.size(), pair.size() + 1));
        const std::size_t sign = std::min(pair.find('='), pair.size() - 1);
        const std::string name(pair.substr(0, sign));
        const std::string value = Unescape(pair.substr(sign + 1));
        // The operation name comes as bare text and the other values as JSON:
        // "operationName=Menu&variables=%7B%7D" gives {"operationName": "Menu", "variables": {}}.
        question[name] = name == "operationName" ? Json(value) : ParseJson(value);
    }
    return question;
}

// The text after "name: " up to the end of its line, or an empty string if there is none. The name
// has to be spelled in the same case as the client sends it.
std::string HeaderOf(const LocalServer::Request& request, const std::string& name) {
    const std::size_t start = request.head.find(name + ": ");
    if (start == std::string::npos) return {};
    const std::size_t value = start + name.size() + 2;
    return request.head.substr(value, request.head.find("\r\n", value) - value);
}

std::string TypeOf(const std::filesystem::path& path) {
    static const std::map<std::string, std::string> kTypes{{"", kJson},
                                                           {".json", kJson},
                                                           {".png", "image/png"},
                                                           {".jpg", "image/jpeg"},
                                                           {".jpeg", "image/jpeg"},
                                                           {".html", "text/html"},
                                                           {".txt", "text/plain"},
                                                           {".mp4", "video/mp4"}};
    const auto type = kTypes.find(path.extension());
    return type == kTypes.end() ? "application/octet-stream" : type->second;
}

std::optional<std::string> ReadFile(const std::filesystem::path& path) {
    // A folder counts as missing too, which lets FindFile go on from "/menu" to
    // "/menu/index.json".
    if (!std::filesystem::is_regular_file(path)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

// The variable of this name or with this ending ("after", "satelliteInCategoryAfter"); null for none.
Json Variable(const Json& variables, const std::string& name) {
    std::string ending = name;
    // With the capital, "after" is found at the end of "satelliteInCategoryAfter" but not of
    // "hereafter". The name must not be empty.
    ending[0] = static_cast<char>(std::toupper(ending[0]));
    for (const auto& [key, value] : variables.items()) {
        if (key == name || key.ends_with(ending)) return value;
    }
    return nullptr;
}

std::string Lower(std::string text) {
    for (char& c : text) c = static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
    return text;
}

// One page of the entries after a position, and where each entry stands in the whole list.
struct Page {
    std::size_t from = 0;
    // One past the last entry, so from == to is an empty page.
    std::size_t to = 0;
};
// The position is either a cursor found in the entries, with the page starting behind it, or a
// number of entries to skip. Of 25 entries, after "20" with first 10 gives from 20 and to 25. Text
// that is neither a known cursor nor a number reads as 0, the first page.
Page PageAfter(const Json& entries, const Json& after, const Json& variables, std::size_t usualSize) {
    Page page;
    if (after.is_string() && after != "") {
        const auto place = std::ranges::find_if(
            entries, [&](const Json& entry) { return entry.is_object() && entry.value("cursor", Json()) == after; });
        page.from = place != entries.end() ? static_cast<std::size_t>(place - entries.begin()) + 1
                                           : std::strtoul(after.get<std::string>().c_str(), nullptr, 10);
    }
    const Json first = variables.value("first", Json());
    // A missing, negative or non-numeric "first" falls back to the usual size.
    const std::size_t size = first.is_number_unsigned() ? first.get<std::size_t>() : usualSize;
    page.from = std::min(page.from, entries.size());
    page.to = std::min(page.from + size, entries.size());
    return page;
}

Json Slice(const Json& list, Page page) {
    Json part = Json::array();
    for (std::size_t i = page.from; i < page.to; ++i) part.push_back(list[i]);
    return part;
}

// Cuts every list it recognises, at any depth, with the same variables. Nodes with "edges" keep
// their other fields and are searched further, so lists inside the remaining edges are cut as
// well. In nodes with a "bookmark" the first array is filtered and cut, and the search ends there.
void CutIntoPages(Json& node, const Json& variables, std::size_t usualSize) {
    if (!node.is_structured()) return;
    if (node.is_object() && node.contains("edges")) {
        Json& edges = node["edges"];
        const Page page = PageAfter(edges, Variable(variables, "after"), variables, usualSize);
        // Has to be taken before the cut, since totalCount tells the length of the whole list.
        const std::size_t total = edges.size();
        edges = Slice(edges, page);
        std::size_t position = page.from;
        for (Json& edge : edges) {
            ++position;
            // Positions count from 1, so that a cursor is also the number of entries to skip: the
            // third entry gets "3", and PageAfter then starts at index 3, the fourth.
            if (!edge.contains("cursor")) edge["cursor"] = std::to_string(position);
        }
        // A count or offset in the prepared data wins over the computed one.
        if (!node.contains("totalCount")) node["totalCount"] = total;
        if (!node.contains("offset")) node["offset"] = page.from;
    }
    if (node.is_object() && node.contains("bookmark")) {
        const Json key = Variable(variables, "key");
        Json after = Variable(variables, "bookmark");
        if (after.is_null()) after = Variable(variables, "after");
        for (Json& list : node) {
            if (!list.is_array()) continue;
            Json found = Json::array();
            for (const Json& entry : list) {
                const std::string name = Lower(entry.value("name", ""));
                // Ignores case and matches anywhere in the name: the key "tea" keeps "Green Tea".
                // Without a key all entries stay.
                if (!key.is_string() || name.find(Lower(key)) != name.npos) found.push_back(entry);
            }
            const Page page = PageAfter(found, after, variables, usualSize);
            list = Slice(found, page);
            // Counts within the filtered list, so the client has to send the same key again with
            // this bookmark.
            node["bookmark"] = std::to_string(page.to);
            return;
        }
    }
    for (Json& child : node) CutIntoPages(child, variables, usualSize);
}

// Arrays vanish with all they hold while numbers beside them stay: {"totalCount": 12, "edges":
// [...]} becomes {"totalCount": 12, "edges": []}.
void EmptyLists(Json& node) {
    if (node.is_array()) node.clear();
    if (node.is_object()) std::ranges::for_each(node, EmptyLists);
}

using Lie = std::string (*)(const std::string& truth);
// Each entry makes a false body from the true one, and Deliver takes them in turn. Some aren't
// JSON at all, some are JSON of the wrong shape. The last is as long as the truth but consists of
// "[" alone, which drives a recursive parser as deep as the body is long.
constexpr Lie kLies[] = {
    [](const std::string& truth) { return truth.substr(0, truth.size() / 2); },
    [](const std::string&) { return std::string("<html><body>Please sign in to this network.</body></html>"); },
    [](const std::string&) { return std::string("null"); },
    [](const std::string&) { return std::string(R"({"data": {}})"); },
    [](const std::string& truth) {  // counts that promise much, and nothing there
        Json json = ParseJson(truth);
        EmptyLists(json);
        return JsonText(json);
    },
    [](const std::string& truth) {  // fields of other kinds
        Json json = ParseJson(truth);
        if (json.is_object()) {
            // Takes the fields below "data" if there are any, otherwise those at the top, as in
            // plain JSON files.
            for (Json& field : json.contains("data") ? json["data"] : json) field = "yes";
        }
        return JsonText(json);
    },
    [](const std::string& truth) { return std::string(truth.size(), '['); },
};

}  // namespace

// The handler keeps this pointer, so the object has to stay where it is while server_ runs.
StandInServer::StandInServer(std::string folder, int port)
    : folder_(std::move(folder)),
      server_([this](const LocalServer::Request& request) { return Serve(request); }, port) {}

void StandInServer::Stop() {
    {
        const std::lock_guard lock(mutex_);
        // Connection threads may be waiting in Deliver for a hanging trouble to end.
        // server_.Stop() joins them, so it would never return if they weren't woken first, and
        // they need mutex_ free to wake.
        isOver_ = true;
        troubleEnds_.notify_all();
    }
    server_.Stop();
}

void StandInServer::SetAnswer(const std::string& operation, Json data) {
    // Each question gets its own copy, which ServeOperation then cuts and changes.
    SetAnswer(operation, [data = std::move(data)](const Json&) { return data; });
}
void StandInServer::SetAnswer(const std::string& operation, Answer answer) {
    const std::lock_guard lock(mutex_);
    answers_[operation] = std::move(answer);
}
// The path is compared as Serve passes it on: with the leading "/", unescaped and without the
// query.
void StandInServer::SetFile(const std::string& path, std::string content, std::string type) {
    const std::lock_guard lock(mutex_);
    files_[path] = {std::move(content), std::move(type)};
}
// where is an operation name, a file path, or empty for everything. The first goodAnswers answers
// there stay right before the trouble starts. Waiting answers are woken because the new entry may
// have replaced the trouble that holds them.
void StandInServer::SetTrouble(Trouble trouble, const std::string& where, int goodAnswers) {
    const std::lock_guard lock(mutex_);
    troubles_[where] = {trouble, goodAnswers};
    troubleEnds_.notify_all();
}

// In the order of arrival. A question refused for its unknown hash isn't in the list, so a
// client's second try with the full query counts once.
std::vector<Json> StandInServer::Asked(const std::string& operation) const {
    const std::lock_guard lock(mutex_);
    std::vector<Json> variables;
    for (const auto& [name, asked] : asked_) {
        if (name == operation) variables.push_back(asked);
    }
    return variables;
}

// Equal content gives an equal tag within one run of the program. The quotes belong to the tag, as
// HTTP writes it, so headers can be compared with it directly.
std::string StandInServer::Tag(std::string_view content) {
    std::ostringstream tag;
    tag << '"' << std::hex << std::hash<std::string_view>()(content) << '"';
    return tag.str();
}

// This many lying answers in a row show each kind of lie once.
std::size_t StandInServer::Lies() {
    return std::size(kLies);
}

// For "GET /menu.json?x=1 HTTP/1.1" target is "/menu.json?x=1" and mark is 10. Without a "?" mark
// is the length of target. The path is unescaped only after this split, so an escaped "?" stays
// part of it.
std::string StandInServer::Serve(const LocalServer::Request& request) {
    const std::size_t start = request.line.find(' ') + 1;
    const std::string target = request.line.substr(start, request.line.rfind(' ') - start);
    const std::size_t mark = std::min(target.find('?'), target.size());
    if (request.line.starts_with("POST")) return ServeOperation(request, ParseJson(request.body));
    if (target.find("operationName=", mark) != target.npos) {
        return ServeOperation(request, QuestionOf(std::string_view(target).substr(mark + 1)));
    }
    return ServeFile(request, Unescape(target.substr(0, mark)));
}

// Follows the persisted query exchange: a client may send only the hash of a query, and when that
// is unknown it gets PersistedQueryNotFound and repeats the question with the full text, from
// which the hash is learnt. GraphQL errors travel with status 200.
std::string StandInServer::ServeOperation(const LocalServer::Request& request, const Json& question) {
    const auto error = [](const Json& error) {
        return LocalServer::Answer("200 OK", "Content-Type: application/json\r\n", JsonText(Json{{"errors", {error}}}));
    };
    if (!question.is_object()) return LocalServer::Answer("400 Bad Request", "", "");
    const std::string operation = question.value("operationName", "");
    const Json variables = question.value("variables", Json());
    const std::string hash = question.value("/extensions/persistedQuery/sha256Hash"_json_pointer, "");
    {
        // Find and NextTrouble lock mutex_ themselves, so this lock ends before they run.
        const std::lock_guard lock(mutex_);
        if (question.contains("query")) {
            known_.insert(hash);
        } else if (!known_.contains(hash)) {
            return error({{"message", "PersistedQueryNotFound"}});
        }
        asked_.emplace_back(operation, variables);
    }
    Json data = Find(operation, variables);
    if (!data.is_object()) return error({{"message", "no answer to " + operation}});
    // Cutting comes first, so that files are read and hashed only for entries that go out.
    CutIntoPages(data, variables, pageSize_);
    DescribeFiles(data);
    // Asked only once there is an answer, so questions without one don't use up goodAnswers.
    const Trouble trouble = NextTrouble(operation);
    if (trouble == Trouble::Errors) {
        return error({{"message", "out of order"}, {"path", {data.empty() ? "" : data.begin().key()}}});
    }
    return Deliver(request, trouble, {JsonText(Json{{"data", data}}), kJson});
}

Json StandInServer::Find(const std::string& operation, const Json& variables) {
    // The function is copied under the lock and called outside it, so it may take its time or call
    // back into this server.
    Answer answer;
    {
        const std::lock_guard lock(mutex_);
        if (const auto found = answers_.find(operation); found != answers_.end()) answer = found->second;
    }
    if (answer) return answer(variables);
    // A name with "/" could point outside the graphql folder. The null makes ServeOperation report
    // that there is no answer.
    if (folder_.empty() || operation.find('/') != operation.npos) return nullptr;
    return ParseJson(ReadFile(folder_ + "/graphql/" + operation + ".json").value_or(""));
}

std::optional<StandInServer::File> StandInServer::FindFile(const std::string& path) const {
    {
        const std::lock_guard lock(mutex_);
        if (const auto found = files_.find(path); found != files_.end()) return found->second;
    }
    if (folder_.empty() || path.find("..") != path.npos) return std::nullopt;
    // For "/menu" this tries "/menu", "/menu.json" and "/menu/index.json", and the type follows
    // from the name that was found.
    for (const char* ending : {"", ".json", "/index.json"}) {
        const std::string name = folder_ + "/files" + path + ending;
        if (const auto content = ReadFile(name)) return File{*content, TypeOf(name)};
    }
    return std::nullopt;
}

void StandInServer::DescribeFiles(Json& node) const {
    if (!node.is_structured()) return;
    // A copy, because the node's own value is replaced below while the short path is still needed
    // to find the thumbnails.
    const Json source = node.is_object() ? node.value("sourceUrl", Json()) : Json();
    if (source.is_string() && source.get<std::string>().starts_with('/')) {
        node["sourceUrl"] = Address(source);
        for (Json& thumbnail : node["thumbnails"]) {
            const auto file = FindFile(source.get<std::string>() + thumbnail.value("fileName", ""));
            if (!file) continue;
            // Tag and length are computed as Deliver does for the same file, so a client can
            // compare them with what it downloads.
            thumbnail["etag"] = Tag(file->content);
            thumbnail["length"] = file->content.size();
            thumbnail["contentType"] = file->type;
        }
    }
    for (Json& child : node) DescribeFiles(child);
}

std::string StandInServer::ServeFile(const LocalServer::Request& request, const std::string& path) {
    const auto file = FindFile(path);
    if (!file) return LocalServer::Answer("404 Not Found", "", "");
    // As with operations, a missing file leaves goodAnswers untouched.
    const Trouble trouble = NextTrouble(path);
    if (trouble == Trouble::Errors) return LocalServer::Answer("500 Out Of Order", "", "");
    return Deliver(request, trouble, *file);
}

std::string StandInServer::Deliver(const LocalServer::Request& request, Trouble trouble, const File& file) {
    std::string content = file.content;
    if (trouble == Trouble::Lying) {
        const std::lock_guard lock(mutex_);
        // The index wraps around: when lies_ is 7, 7 % 7 takes the first lie again.
        content = kLies[lies_++ % std::size(kLies)](content);
    }
    // Taken after the lie, so a false body has its own tag and a client that holds the truth isn't
    // told that nothing changed.
    const std::string tag = Tag(content);
    const std::string headers =
        "Content-Type: " + file.type + "\r\nETag: " + tag + "\r\nCache-Control: max-age=60\r\nAccept-Ranges: bytes\r\n";
    // A 304 has no body to break off, so a cut-off answer is sent in full form instead.
    if (HeaderOf(request, "If-None-Match") == tag && trouble != Trouble::CutOff)
        return "HTTP/1.1 304 Not Modified\r\n" + headers + "\r\n";

    std::string answer = LocalServer::Answer("200 OK", headers, content);
    const std::string range = HeaderOf(request, "Range");
    const std::string condition = HeaderOf(request, "If-Range");
    // With If-Range the part is sent only if the client's tag still fits; otherwise it gets the
    // whole content. The end of the range isn't read: "bytes=100-" of 250 bytes gives "bytes
    // 100-249/250" and the last 150 bytes.
    if (range.starts_with("bytes=") && (condition.empty() || condition == tag)) {
        const std::size_t from = std::min(std::strtoul(range.c_str() + 6, nullptr, 10), content.size());
        answer =
            LocalServer::Answer("206 Partial Content",
                                headers + "Content-Range: bytes " + std::to_string(from) + "-" +
                                    std::to_string(content.size() - 1) + "/" + std::to_string(content.size()) + "\r\n",
                                content.substr(from));
    }
    // Keeps the headers with the blank line, so Content-Length still tells the size of the body
    // left out.
    if (request.line.starts_with("HEAD")) answer.resize(answer.find("\r\n\r\n") + 4);

    if (trouble == Trouble::Hanging) {
        std::unique_lock lock(mutex_);
        // Waiting frees mutex_, so SetTrouble and Stop can get in. It lasts until no place has a
        // hanging trouble, not just this one; then the answer goes out as usual.
        troubleEnds_.wait(lock, [&] {
            return isOver_ || std::ranges::none_of(troubles_, [](const auto& entry) {
                       return entry.second.trouble == Trouble::Hanging;
                   });
        });
    }
    if (trouble == Trouble::CutOff) {
        // All headers and half of the body: with 200 bytes of headers and 1200 in all, 700 are
        // sent. The client was promised more by Content-Length and can notice the loss.
        const std::size_t half = (answer.find("\r\n\r\n") + 4 + answer.size()) / 2;
        request.Send(std::string_view(answer).substr(0, half));
        // Only shut down, as LocalServer still owns the descriptor and closes it when its Serve
        // returns.
        shutdown(request.connection, SHUT_RDWR);
        return {};
    }
    if (trouble == Trouble::Slow) {
        constexpr std::size_t kPieces = 50;
        // The 1 keeps pieces from being empty for answers under 50 bytes, which would loop
        // forever. An answer of 1000 bytes goes in pieces of 21: 47 are sent here, about 188 ms in
        // all, and LocalServer sends the remaining 13 bytes.
        const std::size_t size = answer.size() / kPieces + 1;
        for (; answer.size() > size; answer.erase(0, size)) {
            if (!request.Send(std::string_view(answer).substr(0, size))) return {};
            std::this_thread::sleep_for(std::chrono::milliseconds(4));
        }
    }
    return answer;
}

// The trouble set for this place comes before the one for everywhere. While its good answers last
// it also shields the place from the general one, whose count then stays as it is.
StandInServer::Trouble StandInServer::NextTrouble(const std::string& where) {
    const std::lock_guard lock(mutex_);
    for (const std::string& name : {where, std::string()}) {
        const auto found = troubles_.find(name);
        if (found == troubles_.end() || found->second.trouble == Trouble::None) continue;
        if (found->second.goodAnswers-- > 0) return Trouble::None;
        // The check above has just taken it to -1; back at 0, the count doesn't sink further with
        // every answer.
        found->second.goodAnswers = 0;
        return found->second.trouble;
    }
    return Trouble::None;
}

}  // namespace Engine
