/*
 * Wraps POSIX calls and std::filesystem so that answers are plain values and the reason of a
 * failure is left in errno. New content reaches the disk through Write, which locks and fills a
 * neighbour file and then renames it over the target. Copy is Read followed by Write and keeps the
 * time, Move falls back to Copy between file systems, and CopyFolder runs Copy over what List
 * finds.
 */
#include "engine/files/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <filesystem>

#include "engine/base/Global.h"
#include "engine/base/Utf8.h"

namespace Engine::Files {
namespace {

namespace fs = std::filesystem;

// Closes the file at the end of the scope, and thereby gives up the lock that OpenAlone took. The
// errno of a failed call survives the closing, since callers look at it after the return.
class Descriptor {
public:
    explicit Descriptor(int number = -1) : number_(number) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (number_ < 0) return;
        const int error = errno;
        close(number_);
        errno = error;
    }
    operator int() const { return number_; }

private:
    int number_;
};

bool MakeFolderOf(const std::string& path) {
    const std::string folder = fs::path(path).parent_path();
    return folder.empty() || MakeFolder(folder);
}

// Carries the library's error code over to errno, where callers look; without an error, errno
// stays untouched.
bool Answer(const std::error_code& error) {
    if (error) errno = error.value();
    return !error;
}

// Opens the file for writing once no other thread or process does. Whoever held it before may have renamed it away.
int OpenAlone(const std::string& path, mode_t mode) {
    while (true) {
        // Without O_TRUNC, because another writer may still be filling this file; Write empties it
        // once the lock is held.
        const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, mode);
        if (file < 0) return file;
        struct stat opened {};
        struct stat named {};
        const bool locked = flock(file, LOCK_EX) == 0 || errno != EINTR;  // some file systems know no locks
        // While this call waited for the lock, the former holder may have renamed the file over
        // its target. The open file is then that finished target, and writing into it would spoil
        // it. In that case the name is gone or leads to another inode, and the loop opens a fresh
        // file.
        if (locked && fstat(file, &opened) == 0 && stat(path.c_str(), &named) == 0 && opened.st_ino == named.st_ino &&
            opened.st_dev == named.st_dev) {
            return file;
        }
        close(file);
    }
}

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        // One call may take only a part of the content, so the loop goes on with the rest.
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) content.remove_prefix(static_cast<std::size_t>(written));
    }
    return true;
}

timespec ToTimespec(Clock::TimePoint time) {
    // Rounds down and not toward zero, because the nanoseconds must not be negative: a quarter
    // second before the epoch becomes -1 second and 750000000 nanoseconds.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(time.time_since_epoch());
    return {seconds.count(), std::chrono::nanoseconds(time.time_since_epoch() - seconds).count()};
}

bool StampNow(int file) {
    const timespec times[] = {{0, UTIME_OMIT}, ToTimespec(Global<Clock>().Utc())};
    return futimens(file, times) == 0;
}

std::string FromUtf16(std::string_view bytes, bool bigEndian) {
    const auto unit = [&](std::size_t i) -> std::uint32_t {
        const auto a = static_cast<std::uint8_t>(bytes[i]);
        const auto b = static_cast<std::uint8_t>(bytes[i + 1]);
        return bigEndian ? a << 8 | b : b << 8 | a;
    };
    std::string text;
    for (std::size_t i = 0; i + 1 < bytes.size(); i += 2) {
        std::uint32_t c = unit(i);
        // At the end there is no next unit, and 0 stands in for it, which is no low surrogate. A
        // single odd byte at the end is dropped by the loop's condition.
        const std::uint32_t next = i + 3 < bytes.size() ? unit(i + 2) : 0;
        if (c >= 0xD800 && c < 0xDC00 && next >= 0xDC00 && next < 0xE000) {
            // D83D DE00 gives 0x10000 + (0x3D << 10) + 0x200 = 0x1F600. A surrogate without its
            // partner becomes U+FFFD below.
            c = 0x10000 + ((c - 0xD800) << 10) + (next - 0xDC00);
            i += 2;
        } else if (c >= 0xD800 && c < 0xE000) {
            c = 0xFFFD;
        }
        AppendUtf8(text, c);
    }
    return text;
}

}  // namespace

std::optional<std::string> Read(const std::string& path) {
    const Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
    struct stat status {};
    if (file < 0 || fstat(file, &status) != 0) return std::nullopt;
    // One byte more than it says, so that the end is found without a larger copy.
    std::string content(static_cast<std::size_t>(std::max<off_t>(status.st_size, 0)) + 1, '\0');
    std::size_t length = 0;
    while (true) {
        // A file of 10 bytes gets room for 11: the first read can bring all 10, and the next one
        // finds the end. One that claims 0 bytes fills its single byte and then grows here.
        if (length == content.size()) content.resize(length + 4096);  // some files do not tell their size
        const ssize_t count = read(file, content.data() + length, content.size() - length);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return std::nullopt;
        if (count == 0) break;
        length += static_cast<std::size_t>(count);
    }
    content.resize(length);
    return content;
}

std::optional<std::string> ReadText(const std::string& path) {
    std::optional<std::string> content = Read(path);
    if (!content) return content;
    if (content->starts_with("\xEF\xBB\xBF")) return content->substr(3);
    if (content->starts_with("\xFF\xFE")) return FromUtf16(std::string_view(*content).substr(2), false);
    if (content->starts_with("\xFE\xFF")) return FromUtf16(std::string_view(*content).substr(2), true);
    return content;
}

bool Write(const std::string& path, std::string_view content, Flush flush, Readers readers) {
    // Writers of the same target share this name, so the lock in OpenAlone makes them take turns
    // until the descriptor closes on return.
    const std::string beside = path + ".new";
    const bool isPrivate = readers == Readers::Owner;
    const Descriptor file(OpenAlone(beside, isPrivate ? 0600 : 0666));
    if (file < 0) return false;
    // One that a crash left behind has the rights of its own time.
    const bool whole =
        (!isPrivate || fchmod(file, 0600) == 0) && ftruncate(file, 0) == 0 && WriteAll(file, content) && StampNow(file);
    // After a power cut a file system may know the new name but not the content, unless the content went ahead.
    if (flush == Flush::Start) sync_file_range(file, 0, 0, SYNC_FILE_RANGE_WRITE);
    const bool flushed = whole && (flush == Flush::Start || fsync(file) == 0);
    if (flushed && rename(beside.c_str(), path.c_str()) == 0) return true;
    // The file is removed before the lock is given up, so that the next writer's file is not hit;
    // unlink may change errno.
    const int error = errno;
    unlink(beside.c_str());
    errno = error;
    return false;
}

bool Exists(const std::string& path) {
    struct stat status {};
    return stat(path.c_str(), &status) == 0 && !S_ISDIR(status.st_mode);
}

bool FolderExists(const std::string& path) {
    struct stat status {};
    return stat(path.c_str(), &status) == 0 && S_ISDIR(status.st_mode);
}

std::optional<Clock::TimePoint> LastWriteTime(const std::string& path) {
    struct stat status {};
    if (stat(path.c_str(), &status) != 0) return std::nullopt;
    const auto time = std::chrono::seconds(status.st_mtim.tv_sec) + std::chrono::nanoseconds(status.st_mtim.tv_nsec);
    return Clock::TimePoint(std::chrono::floor<Clock::TimePoint::duration>(time));
}

bool SetLastWriteTime(const std::string& path, Clock::TimePoint time) {
    const timespec times[] = {{0, UTIME_OMIT}, ToTimespec(time)};
    return utimensat(AT_FDCWD, path.c_str(), times, 0) == 0;
}

bool Delete(const std::string& path) {
    return unlink(path.c_str()) == 0 || errno == ENOENT;
}

bool DeleteFolder(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    return Answer(error);
}

bool MakeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    return Answer(error);
}

// An existing folder gets these rights too. Folders above it that are made on the way keep the
// default ones.
bool MakePrivateFolder(const std::string& path) {
    return MakeFolder(path) && chmod(path.c_str(), 0700) == 0;
}

bool Move(const std::string& source, const std::string& target) {
    if (!MakeFolderOf(target)) return false;
    if (rename(source.c_str(), target.c_str()) == 0) return true;
    // A rename cannot cross file systems. The source is deleted only after the copy has succeeded.
    return errno == EXDEV && Copy(source, target) && Delete(source);
}

bool Copy(const std::string& source, const std::string& target, Flush flush) {
    const std::optional<std::string> content = Read(source);
    const std::optional<Clock::TimePoint> time = LastWriteTime(source);
    // The time comes last, because Write stamps the file with the present.
    return content && time && MakeFolderOf(target) && Write(target, *content, flush) && SetLastWriteTime(target, *time);
}

bool CopyFolder(const std::string& source, const std::string& target) {
    bool isWhole = FolderExists(source) && MakeFolder(target);
    for (const std::string& file : List(source, "*", Depth::AllFolders)) {
        // With source "a" and target "t", "a/b/c.txt" is cut to "/b/c.txt" and joined to
        // "t/b/c.txt". After a failure the other files are still copied. Empty folders are not
        // made, since List names only files.
        isWhole &= Copy(file, Join(target, std::string_view(file).substr(source.size())));
    }
    return isWhole;
}

std::vector<std::string> List(const std::string& folder, std::string_view pattern, Depth depth) {
    std::vector<std::string> files;
    std::vector<std::string> folders;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        std::error_code unknown;
        // Links to folders are neither entered, which could go in circles, nor listed as files.
        // The separate error code keeps one unreadable entry from ending the loop.
        if (entry->is_directory(unknown)) {
            if (!entry->is_symlink(unknown)) folders.push_back(entry->path());
        } else if (Matches(entry->path().filename().native(), pattern)) {
            files.push_back(entry->path());
        }
    }
    std::ranges::sort(files);
    if (depth == Depth::AllFolders) {
        std::ranges::sort(folders);
        for (const std::string& below : folders) {
            for (std::string& file : List(below, pattern, depth)) files.push_back(std::move(file));
        }
    }
    return files;
}

// Walks both texts and goes back to the last star on a mismatch, letting it take one byte more.
// With "abcbd" and "a*bd", the star first takes nothing and "b" fits, but "c" is not "d"; the star
// then takes "b" and "bc", and "bd" fits the rest. Earlier stars need no second try, as the last
// one can take up whatever lies between.
bool Matches(std::string_view name, std::string_view pattern) {
    std::size_t i = 0;
    std::size_t p = 0;
    std::size_t star = pattern.npos;
    std::size_t resume = 0;
    while (i < name.size()) {
        if (p < pattern.size() && pattern[p] == '*') {
            star = p++;
            resume = i;
        } else if (p < pattern.size() && (pattern[p] == '?' || pattern[p] == name[i])) {
            ++p;
            ++i;
            // One character may have several bytes.
            if (pattern[p - 1] == '?') {
                while (i < name.size() && (name[i] & 0xC0) == 0x80) ++i;
            }
        } else if (star != pattern.npos) {
            p = star + 1;
            i = ++resume;
        } else {
            return false;
        }
    }
    return pattern.find_first_not_of('*', p) == pattern.npos;
}

std::string Join(std::string_view folder, std::string_view path) {
    while (folder.ends_with('/')) folder.remove_suffix(1);
    while (path.starts_with('/')) path.remove_prefix(1);
    // The root "/" has lost its slash above and gets it back here.
    std::string joined(folder);
    joined += '/';
    joined += path;
    return joined;
}

std::string ChangeExtension(std::string_view path, std::string_view extension) {
    if (extension.empty()) return std::string(path);
    const std::size_t name = path.rfind('/') + 1;  // 0 when there is no folder
    const std::size_t dot = path.rfind('.');
    // A dot before the last slash belongs to a folder: in "a.b/c" the dot is at 1 and the name
    // begins at 4, so "png" gives "a.b/c.png".
    std::string changed(path.substr(0, dot == path.npos || dot < name ? path.size() : dot));
    if (extension[0] != '.') changed += '.';
    changed += extension;
    return changed;
}

}  // namespace Engine::Files
