#include "Base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <cerrno>
#include <system_error>

#include "Base/Errors.h"

namespace Korrin {
namespace {

[[noreturn]] void FailWith(const std::string& what, const std::string& path, int error) {
    throw IoError(what + " " + path + ": " + std::system_category().message(error));
}

class Descriptor {
public:
    explicit Descriptor(int number) : m_number(number) {}
    ~Descriptor() { Close(); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    explicit operator bool() const { return m_number >= 0; }
    int Number() const { return m_number; }
    int Close() { return m_number < 0 ? 0 : close(std::exchange(m_number, -1)); }

private:
    int m_number;
};

bool WriteAll(int file, ByteView content) {
    while (!content.empty()) {
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR) return false;
        if (written > 0) content = content.subspan(static_cast<std::size_t>(written));
    }
    return true;
}

// A renamed file outlives a loss of power only when its folder is on the disk too. Some file systems refuse to say.
void SyncFolderOf(const std::string& path) {
    const std::size_t slash = path.rfind('/');
    const std::string folder = slash == std::string::npos ? "." : path.substr(0, slash + 1);
    const Descriptor opened(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (opened) fsync(opened.Number());
}

}  // namespace

std::optional<std::string> ReadFile(const std::string& path, std::size_t limit) {
    const Descriptor file(open(path.c_str(), O_RDONLY | O_CLOEXEC));
    if (!file && errno == ENOENT) return {};
    if (!file) FailWith("Cannot open", path, errno);

    // The size is only a hint: the file may be growing, or be none that has a size.
    struct stat status {};
    fstat(file.Number(), &status);
    std::string content;
    std::size_t length = 0;
    content.resize(std::min<std::size_t>(limit, static_cast<std::size_t>(status.st_size)) + 1);
    while (true) {
        const ssize_t got = read(file.Number(), content.data() + length, content.size() - length);
        if (got < 0 && errno == EINTR) continue;
        if (got < 0) FailWith("Cannot read", path, errno);
        length += static_cast<std::size_t>(got);
        if (length > limit) throw IoError("Too long: " + path);
        if (got == 0) break;
        if (length == content.size()) content.resize(std::min(2 * length, limit) + 1);
    }
    content.resize(length);
    return content;
}

void ReplaceFile(const std::string& path, ByteView content, FileMode mode) {
    std::string fresh = path + ".XXXXXX";
    Descriptor file(mkostemp(fresh.data(), O_CLOEXEC));  // it belongs to its owner alone until its mode is set
    if (!file) FailWith("Cannot write beside", path, errno);

    const bool done = WriteAll(file.Number(), content) && fchmod(file.Number(), static_cast<mode_t>(mode)) == 0 &&
                      fsync(file.Number()) == 0 && file.Close() == 0 && rename(fresh.c_str(), path.c_str()) == 0;
    if (!done) {
        const int error = errno;
        unlink(fresh.c_str());
        FailWith("Cannot replace", path, error);
    }
    SyncFolderOf(path);
}

}  // namespace Korrin
