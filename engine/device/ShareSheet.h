#pragma once

#include <functional>
#include <string>

namespace Engine {

// Hands content to the person's other applications. Attachments are paths of files, empty for none.
class ShareSheet {
public:
    // False when there is nobody to write mails with.
    virtual bool Mail(const std::string& subject, const std::string& text, const std::string& addressee,
                      const std::string& attachment) = 0;
    virtual void Open(const std::string& subject, const std::string& text, const std::string& attachment,
                      const std::string& contentType) = 0;
    // The panel of one network, "twitter" for example; false when it cannot open.
    virtual bool OpenNetwork(const std::string& network, const std::string& text, const std::string& attachment,
                             const std::string& contentType) = 0;
    // The answer is 0 success, 1 cancelled, 2 error, 3 denied; it comes on the main thread in a later frame.
    virtual void SaveToGallery(const std::string& title, const std::string& description, const std::string& album,
                               const std::string& picture, std::function<void(int result)> answer) = 0;
    // The system shows this picture for the application among those that run.
    virtual void UpdateThumbnail(const std::string& picture) = 0;

protected:
    ~ShareSheet() = default;
};

}  // namespace Engine
