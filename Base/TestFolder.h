// For tests: an empty folder that goes with the test.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace Korrin {

// Owns one new folder under the system's temporary directory, from construction to destruction.
class TestFolder {
public:
    TestFolder() : m_path((std::filesystem::temp_directory_path() / "korrin-test-XXXXXX").string()) {
        // mkdtemp writes the real name over the six X in place, so m_path holds the final path
        // afterwards.
        if (!mkdtemp(m_path.data())) throw std::runtime_error("No folder for the test: " + m_path);
    }
    ~TestFolder() {
        std::error_code ignored;
        // The overload with an error code does not throw for a failed removal, which in a
        // destructor would end the program.
        std::filesystem::remove_all(m_path, ignored);
    }
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    const std::string& Path() const { return m_path; }
    std::string operator/(const std::string& name) const { return m_path + "/" + name; }

private:
    std::string m_path;
};

}  // namespace Korrin
