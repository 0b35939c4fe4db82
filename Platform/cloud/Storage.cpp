/*
 * Keeps texts by scope and key in the content of the local cloud, behind a C interface. A new
 * handle gets its scope first, then its callbacks through the connect call; after that, gets and
 * sets are queued with Later() and end in one of those callbacks, which receives the CallId given
 * for that outcome. Reads go through Stored(), and so does a write, to notice a conflict before it
 * changes anything.
 */
#include <cstdlib>
#include <memory>

#include "Base/Errors.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/LocalCloud.h"

namespace Nimbo::Abi {

namespace {

// As the program numbers them.
enum StorageError : Int { ErrorNoSuchKey = 1, ErrorConflict = 2, ErrorServiceNotAvailable = 3 };

// The callbacks are called without a null check, so Nobody holds each place until the connect
// call.
struct Storage {
    Answer<Text, Int> getFailed = Nobody;
    Answer<Text, Object> gotOfAccounts = Nobody;
    Question<NewText, Text, Text, Text> resolveConflict = Nobody;
    Answer<Text, Text> got = Nobody;
    Answer<Text> stored = Nobody;
    Answer<Text, Int> setFailed = Nobody;
    std::string scope;
};
// Never empty. A write holds it weakly.
struct SharedStorage : std::shared_ptr<Storage> {
    SharedStorage() : shared_ptr(std::make_shared<Storage>()) {}
};

// An unknown scope and an unknown key both give nullopt, while a stored empty text is still a
// value.
std::optional<std::string> Stored(const std::string& scope, const std::string& key) {
    // Both pointers below lead into this local content, so the text is copied out before it goes.
    const CloudContent content = LocalCloud::Current().Content();
    const StringDict* const values = content.storage.Find(scope);
    const std::string* const value = values ? values->Find(key) : nullptr;
    return value ? std::optional(*value) : std::nullopt;
}

NewObject Make(const std::string& scope) {
    const SharedStorage storage;
    storage->scope = scope;
    return Give(storage);
}

// A write waits for its turn. When the service is gone by then, so is the write: nobody is left to resolve a conflict,
// and what is stored stays.
void Set(Object object, Text givenKey, Text givenValue, CallId success, CallId failure, CallId conflict) {
    Later([weak = std::weak_ptr(Of<SharedStorage>(object)), key = Read(givenKey), value = Read(givenValue), success,
           failure, conflict]() mutable {
        const auto storage = weak.lock();
        if (!storage) return;
        // Only a different stored value is a conflict: with "a" stored, writing "a" or a new key
        // asks nothing, writing "b" does.
        if (const auto remote = Stored(storage->scope, key); remote && *remote != value) {
            // The chosen text is released with std::free, so the program must allocate it to
            // match. Null means no choice: the write ends with ErrorConflict.
            const std::unique_ptr<char, decltype(&std::free)> chosen(
                storage->resolveConflict(conflict, key.c_str(), value.c_str(), remote->c_str()), std::free);
            if (!chosen) return storage->setFailed(failure, key.c_str(), ErrorConflict);
            value = chosen.get();
        }
        // The callbacks stay outside the guarded call, so that trouble in them isn't taken for a
        // failed write.
        if (Korrin::Guarded("The storage", [&] {
                LocalCloud::Current().Change(
                    [&](CloudContent& content) { content.storage[storage->scope].Set(key, value); });
            }))
            storage->stored(success, key.c_str());
        else
            storage->setFailed(failure, key.c_str(), ErrorServiceNotAvailable);
    });
}

}  // namespace

extern "C" {

NewObject Nimbo_new_Storage_0(Object, Int scope) noexcept { return Make(std::to_string(scope)); }
// The same scope as number 0 given to the constructor above, so both handles see the same keys.
NewObject Nimbo_new_Storage_1(Object) noexcept { return Make("0"); }
void Nimbo_delete_Storage(Object storage) noexcept { Delete<SharedStorage>(storage); }
void Nimbo_Storage_director_connect(Object object, Answer<Text, Int> getFailed, Answer<Text, Object> gotOfAccounts,
                                    Question<NewText, Text, Text, Text> resolveConflict, Answer<Text, Text> got,
                                    Answer<Text> stored, Answer<Text, Int> setFailed) noexcept {
    Storage& storage = *Of<SharedStorage>(object);
    // The assignment replaces every field, so the scope is handed back in. The order must be that
    // of the fields: getFailed and setFailed have the same type, and swapping them would still
    // compile.
    storage = {getFailed, gotOfAccounts, resolveConflict, got, stored, setFailed, storage.scope};
}

void Nimbo_Storage_Set_0(Object storage, Text key, Text value, CallId success, CallId failure, CallId conflict,
                         Int) noexcept {
    Set(storage, key, value, success, failure, conflict);
}
void Nimbo_Storage_Set_1(Object storage, Text key, Text value, CallId success, CallId failure,
                         CallId conflict) noexcept {
    Set(storage, key, value, success, failure, conflict);
}

void Nimbo_Storage_Get_0(Object object, Text givenKey, CallId success, CallId failure) noexcept {
    // Unlike a write, a read takes a copy of the Storage: it answers even when the handle is
    // deleted by then, through the callbacks connected at the time of the call.
    Later([storage = *Of<SharedStorage>(object), key = Read(givenKey), success, failure] {
        if (const auto value = Stored(storage.scope, key))
            storage.got(success, key.c_str(), value->c_str());
        else
            storage.getFailed(failure, key.c_str(), ErrorNoSuchKey);
    });
}
// Of the accounts, only the player's own is known here.
void Nimbo_Storage_Get_1(Object object, Object accountIds, Text givenKey, CallId success, CallId) noexcept {
    Later([storage = *Of<SharedStorage>(object), accounts = Of<StringList>(accountIds), key = Read(givenKey), success] {
        const std::string own = LocalCloud::Current().Content().account;
        StringDict values;
        // Accounts without a value are left out rather than reported as failures: asked for "a"
        // and "b" when "a" is the player's own, the answer holds at most "a", and may be empty.
        for (const std::string& account : accounts)
            if (const auto value = Stored(storage.scope, key); value && account == own) values.Set(account, *value);
        storage.gotOfAccounts(success, key.c_str(), Lend(values));
    });
}

}  // extern "C"
}  // namespace Nimbo::Abi
