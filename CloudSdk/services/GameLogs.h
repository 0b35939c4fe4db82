// Sends a log of the game to the cloud, with files attached.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Base/Enum.h"
#include "CloudSdk/native/Service.h"

namespace Nimbo {

class IdentitySessionBase;

class GameLogs : public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, NetworkError, OtherError)

    // An attached file. The library copies what it is given.
    class Item : public Proxy {
    public:
        Item(const std::string& description, const std::string& fileName, const std::string& contentType,
             std::span<const std::uint8_t> content);
        explicit Item(const Item& other);
        explicit Item(Created created);
        explicit Item(Abi::Object view);
        Item(Item&&) noexcept = default;
        Item& operator=(Item&&) noexcept = default;
    };

    using SuccessCallback = Callback<"GameLogs.SuccessCallback", void(std::int64_t id)>;
    using ErrorCallback = Callback<"GameLogs.ErrorCallback", void(ErrorCode errorCode, const std::string& message)>;

    static std::shared_ptr<GameLogs> New(const IdentitySessionBase& session);
    explicit GameLogs(Created created);

    void Post(const OptionalText& description, const std::vector<Item>& items, SuccessCallback onSuccess,
              ErrorCallback onError);
};

}  // namespace Nimbo
