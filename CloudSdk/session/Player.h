// The account behind a session: its ids, the networks by which it can be reached, and its data.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "Base/Enum.h"
#include "Base/OrderedMap.h"
#include "CloudSdk/native/Service.h"
#include "CloudSdk/native/SwigTools.h"
#include "CloudSdk/session/NetworkCredentials.h"
#include "CloudSdk/session/PlayerData.h"

namespace Nimbo {

class IdentitySessionBase;

class Player : public Service {
public:
    KORRIN_MEMBER_ENUM(ErrorCode, ErrorInvalidParameters, ErrorConflict, ErrorDuplicateNetwork, ErrorNotFound,
                       ErrorNetworkFailure, ErrorInvalidAccessToken, ErrorOtherReason)

    using FailureCallback = Callback<"Player.FailureCallback", void(ErrorCode errorCode)>;
    using SuccessCallback = Callback<"Player.SuccessCallback", void()>;

    static std::shared_ptr<Player> New(std::shared_ptr<const IdentitySessionBase> identity);
    static std::shared_ptr<Player> New(const Player& other);

    // Use New(), or Session::GetCurrentPlayer(), which gives a view of the session's own player.
    Player(std::shared_ptr<const IdentitySessionBase> identity, Created created);
    Player(std::shared_ptr<const IdentitySessionBase> identity, SessionSharedPtr owner, Abi::Object view);

    void AddNetwork(const NetworkCredentials& credentials, SuccessCallback onSuccess, FailureCallback onFailure);
    void RemoveNetwork(NetworkProvider network, SuccessCallback onSuccess, FailureCallback onFailure);
    void SetData(const PlayerData& data, SuccessCallback onSuccess, FailureCallback onFailure);

    OptionalText GetPlayerId() const;
    OptionalText GetCustomerId() const;
    Korrin::OrderedMap<NetworkProvider, std::string> GetNetworks() const;
    PlayerData GetData() const;  // changes nothing until it is given to SetData()
    bool IsMigrated() const;

private:
    void Connect();

    std::shared_ptr<const IdentitySessionBase> m_identitySession;  // lives at least as long as the player
    std::optional<SessionSharedPtr> m_owner;  // what a view looks into: it stays when the session is disposed
};

}  // namespace Nimbo
