/*
 * Passes a player's calls to the native library and brings the answers back. Both constructors end
 * in Connect(), which hands over the functions that receive answers. AddNetwork(), RemoveNetwork()
 * and SetData() file their two callbacks under one id and send that id along for both, so either
 * answer leads back to the pair. The getters ask the library at once.
 */
#include "CloudSdk/session/Player.h"

#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"
#include "CloudSdk/session/NetworkProviderDict.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Player> Player::New(std::shared_ptr<const IdentitySessionBase> identity) {
    // identity is dereferenced here, so it must not be null.
    const Created player = new_Player_0(identity->SharedPtr());
    return std::make_shared<Player>(std::move(identity), player);
}
std::shared_ptr<Player> Player::New(const Player& other) {
    // The copy shares the identity but gets no m_owner, even when other is a view: it has a native
    // object of its own.
    return std::make_shared<Player>(other.m_identitySession, new_Player_1(other));
}

Player::Player(std::shared_ptr<const IdentitySessionBase> identity, Created created)
    : Service("Player", created, delete_Player), m_identitySession(std::move(identity)) {
    Connect();
}
// Names no delete function: the native player belongs to the session, and owner keeps that there
// for as long as this view lives.
Player::Player(std::shared_ptr<const IdentitySessionBase> identity, SessionSharedPtr owner, Abi::Object view)
    : Service("Player", view), m_identitySession(std::move(identity)), m_owner(std::move(owner)) {
    Connect();
}
// Failure comes first here, the other way round than in the methods below.
void Player::Connect() { Player_director_connect(*this, Receive<FailureCallback>, Receive<SuccessCallback>); }

void Player::AddNetwork(const NetworkCredentials& credentials, SuccessCallback onSuccess, FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Player_AddNetwork(*this, credentials, call, call);
}
void Player::RemoveNetwork(NetworkProvider network, SuccessCallback onSuccess, FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Player_RemoveNetwork(*this, network, call, call);
}
void Player::SetData(const PlayerData& data, SuccessCallback onSuccess, FailureCallback onFailure) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onFailure));
    Player_SetData(*this, data, call, call);
}

OptionalText Player::GetPlayerId() const { return Player_GetPlayerId(*this); }
OptionalText Player::GetCustomerId() const { return Player_GetCustomerId(*this); }
Korrin::OrderedMap<NetworkProvider, std::string> Player::GetNetworks() const {
    return ToDictionary(NetworkProviderDict(Player_GetNetworks(*this)));
}
PlayerData Player::GetData() const { return PlayerData(Player_GetData(*this)); }
bool Player::IsMigrated() const { return Player_IsMigrated(*this); }

}  // namespace Nimbo
