/*
 * Checks that a download is resumed, finished or started over correctly, against a local server
 * that can break off its answers. The server tells size and ETag for HEAD and sends the content
 * from the requested offset for other requests. Load runs one download for two requesters and
 * returns its result, while the partial file stays on disk for the next Load in the same test.
 */
#include "common/services/server/RemoteFileLoader.h"

#include "common/foundation/test/Fixture.h"
#include "engine/files/Files.h"
#include "engine/net/test/LocalServer.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
using Engine::LocalServer;
using Status = RemoteFile::LoadStatus;

class RemoteFileLoaderTest : public ServicesTest {
protected:
    RemoteFileLoaderTest()
        : server_([this](const LocalServer::Request& request) {
              // The handler reads the fields when a request comes, so a test can change the
              // content, tag or cut between two loads. They are declared before server_ and so
              // outlive it.
              const std::string tag = "ETag: \"" + tag_ + "\"\r\n";
              if (request.line.starts_with("HEAD")) {
                  return "HTTP/1.1 200 OK\r\n" + tag + "Content-Length: " + std::to_string(content_.size()) +
                         "\r\n\r\n";
              }
              // From "bytes=4000-4999" this reads 4000, as stoul stops at the dash.
              const std::size_t from = std::stoul(request.head.substr(request.head.find("bytes=") + 6));
              std::string answer = LocalServer::Answer("206 Partial Content", tag, content_.substr(from));
              // Drops the last 1000 bytes after the answer is complete, so of 5000 bytes 4000
              // arrive.
              if (isCut_) answer.resize(answer.size() - 1000);
              return answer;
          }) {}

    static RemoteFileLoader& Loader() { return *RemoteFileLoader::Instance(); }
    // The answer, once there is one or so many bytes have come.
    std::optional<Status> Load(std::int64_t until = 1'000'000) {
        std::optional<Status> answer;
        std::int64_t here = 0;
        RemoteFile& file = Loader().CreateRemoteFile(server_.Address("/"), path_);
        const auto completed = file.Completed.Subscribe([&](Status status) { answer = status; });
        const auto progress = file.Progress.Subscribe([&](std::int64_t bytes) { here = bytes; });
        Loader().StartFileProcessing(path_, "a");
        Loader().StartFileProcessing(path_, "b");
        WaitFor([&] { return answer || here >= until; });
        Loader().StopFileProcessing(path_, "a");
        // One requester giving up must not stop the file for the other.
        EXPECT_EQ(Loader().IsLoadingAnyFile("b"), !answer);
        // The last one to give up ends an unfinished download, which sets the answer to
        // Interrupted before it is returned.
        Loader().StopFileProcessing(path_, "b");
        EXPECT_FALSE(Loader().IsLoadingAnyFile("b"));
        return answer;
    }

    const std::string path_ = data_ / "atlas/file";
    std::string content_ = std::string(2500, 'a') + std::string(2500, 'b');
    std::string tag_ = "1";
    bool isCut_ = false;
    LocalServer server_;
};

TEST_F(RemoteFileLoaderTest, AnInterruptedFileGoesOnWhereItStopped) {
    isCut_ = true;
    EXPECT_EQ(Load(4000), Status::Interrupted);  // by the last one who gave it up
    EXPECT_EQ(Files::Read(path_), content_.substr(0, 4000));
    isCut_ = false;
    EXPECT_EQ(Load(), Status::Complete);
    EXPECT_TRUE(server_.Requests().back().Has("Range: bytes=4000-4999"));
    EXPECT_EQ(Files::Read(path_), content_);
    const std::size_t requests = server_.Requests().size();
    EXPECT_EQ(Load(), Status::Complete);
    EXPECT_EQ(server_.Requests().size(), requests + 1);  // only the size
    // Four bytes more than the server has: the file counts as wrong and is brought back to the
    // right content.
    ASSERT_TRUE(Files::Write(path_, content_ + "more"));
    EXPECT_EQ(Load(), Status::Complete);
    EXPECT_EQ(Files::Read(path_), content_);
}

TEST_F(RemoteFileLoaderTest, PartsOfTwoFilesNeverMix) {
    isCut_ = true;
    Load(4000);
    isCut_ = false;
    // The new content is also 5000 bytes long, so just the tag shows that the 4000 bytes on disk
    // belong to another file.
    content_ = std::string(5000, 'c');
    tag_ = "2";
    EXPECT_EQ(Load(), Status::Complete);
    EXPECT_EQ(Files::Read(path_), content_);
}

TEST_F(RemoteFileLoaderTest, WhoeverIsToldMayGiveTheFileUpAtOnce) {
    std::vector<Status> told;
    const auto completed =
        Loader().CreateRemoteFile(server_.Address("/"), path_).Completed.Subscribe([&](Status status) {
            told.push_back(status);
            // Stops both requesters from inside the notification. Load stops them once more
            // afterwards, which must not tell anybody a second time.
            for (const char* requester : {"a", "b"}) Loader().StopFileProcessing(path_, requester);
        });
    Load();
    EXPECT_EQ(told, std::vector{Status::Complete});
}

TEST_F(RemoteFileLoaderTest, AFileThatIsNotThereIsToldToo) {
    // A length of 0 counts as a failure, not as an empty file that is complete.
    content_ = "";
    EXPECT_EQ(Load(), Status::Interrupted);
}

}  // namespace
}  // namespace Tovu
