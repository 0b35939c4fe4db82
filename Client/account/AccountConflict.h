// The player's identities belong to two accounts: which one is to stay?
#pragma once
#include <vector>

#include "Client/core/Names.h"
#include "Engine/Transport/contracts/LoginMessages.h"

namespace Korrin::Client {

// One of them, as the player may know it again.
class ConflictAccountInfo : public Component {
public:
    static void Describe(Description<ConflictAccountInfo>& is);

    void Init(const Protobuf::Login::AccountSummary& account);
    void OnChooseClicked();  // the game starts again, with this one

private:
    Ref<BLWText> m_name;
    Ref<BLWText> m_hqLevel;
    Ref<BLWText> m_creationDate;
    Ref<BLWText> m_lastPlayed;
    std::uint64_t m_playerId = 0;
};

class AccountConflict : public BLWScreen {
public:
    static void Describe(Description<AccountConflict>& is);

    // Opens it, with the first two of them.
    static void Ask(const std::vector<Protobuf::Login::AccountSummary>& accounts);
    void OnInfoClicked() {}  // there is nothing more to tell

private:
    void Init(const std::vector<Protobuf::Login::AccountSummary>& accounts);

    Ref<ConflictAccountInfo> m_currentAccount;
    Ref<ConflictAccountInfo> m_cloudAccount;
};

}  // namespace Korrin::Client
