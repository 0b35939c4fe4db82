#include "CloudSdk/services/GameLogs.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/services/GameLogItems.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<GameLogs> GameLogs::New(const IdentitySessionBase& session) {
    return std::make_shared<GameLogs>(new_GameLogs(session.SharedPtr()));
}
GameLogs::GameLogs(Created created) : Service("GameLogs", created, delete_GameLogs) {
    GameLogs_director_connect(*this, Receive<SuccessCallback>, Receive<ErrorCallback>);
}

void GameLogs::Post(const OptionalText& description, const std::vector<Item>& items, SuccessCallback onSuccess,
                    ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    GameLogs_Post(*this, description, ToSwigList(items), call, call);
}

// ---- the record ----

GameLogs::Item::Item(Created created) : Proxy("Item", created, delete_GameLogs_Item) {}
GameLogs::Item::Item(Abi::Object view) : Proxy("Item", view) {}
GameLogs::Item::Item(const std::string& description, const std::string& fileName, const std::string& contentType,
                     std::span<const std::uint8_t> content)
    : Item(new_GameLogs_Item_0(description, fileName, contentType, content.data(), content.size())) {}
GameLogs::Item::Item(const Item& other) : Item(new_GameLogs_Item_1(other)) {}

}  // namespace Nimbo
