// What the cloud would know of its one player, kept on this machine: the account and its data in cloud.json, and the
// events of the application in events.jsonl. Neither holds a secret or a token. Any thread may use it.
#pragma once
#include <cstdint>
#include <functional>
#include <mutex>
#include <optional>
#include <string>

#include "Base/OrderedMap.h"
#include "Platform/cloud/Records.h"

namespace Nimbo::Abi {

struct ConsentAnswer {
    std::string version{};
    Int answer{};
    Long modified{};
};

struct CloudContent {
    std::string account{};
    Korrin::OrderedMap<std::string, ConsentAnswer> consents{};  // by the consent's id
    Korrin::OrderedMap<std::string, StringDict> storage{};      // by scope, then by key
    std::optional<Eraser_Erasure> erasure{};
};

class LocalCloud {
public:
    static LocalCloud& Current();

    // Goes on with what the folder holds; the first time, with a new account. A damaged file is set aside. Where the
    // folder can't be used, all stays in memory, as before this call, and the log says so: the program runs all the
    // same.
    void Open(const std::string& folder);

    CloudContent Content() const;
    // Raises an IoError when the change could not be written or would be too much, and a FormatError when a text in it
    // is not UTF-8. Then it has not been made.
    void Change(const std::function<void(CloudContent&)>& change);
    // Makes the change in any case. Where it can't be written the log says so, and it may be gone with the program.
    void ChangeAnyway(const std::function<void(CloudContent&)>& change);

    // The file of events starts afresh when it has grown long.
    void AddEvent(const std::string& name, const StringDict& parameters);

    LocalCloud();

private:
    mutable std::mutex m_lock;
    std::string m_folder;  // empty: nothing is written
    CloudContent m_content;
};

// In milliseconds since 1970, as every time of this library. The program's clock may be another one.
Long Now();

}  // namespace Nimbo::Abi
