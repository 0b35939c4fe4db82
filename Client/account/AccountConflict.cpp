#include "Client/account/AccountConflict.h"

#include "Client/Bootstrap.h"
#include "Utils/BLWFormattingUtils.h"
#include "Utils/widgets/BLWText.h"

namespace Korrin::Client {

using Protobuf::Login::AccountSummary;

void ConflictAccountInfo::Describe(Description<ConflictAccountInfo>& is) {
    is.Field("m_name", &ConflictAccountInfo::m_name);
    is.Field("m_hqLevel", &ConflictAccountInfo::m_hqLevel);
    is.Field("m_creationDate", &ConflictAccountInfo::m_creationDate);
    is.Field("m_lastPlayed", &ConflictAccountInfo::m_lastPlayed);
    is.Operation("OnChooseClicked", &ConflictAccountInfo::OnChooseClicked);
}

void ConflictAccountInfo::Init(const AccountSummary& account) {
    const auto date = [](const std::optional<Protobuf::Timestamp>& time) {
        return Brellow::Utils::BLWFormattingUtils::DateToString(time ? std::optional(time->Time()) : std::nullopt);
    };
    m_playerId = account.player_id;
    m_name->SetLabel(account.player_name.value_or(""));
    m_hqLevel->SetLabel(NumberToText(account.progress_level.value_or(0)));
    m_creationDate->SetLabel(date(account.created_at));
    m_lastPlayed->SetLabel(date(account.last_login_at));
}

void ConflictAccountInfo::OnChooseClicked() { Bootstrap::Instance()->StartLoginWithConflict(m_playerId); }

// ---- the screen ----

void AccountConflict::Describe(Description<AccountConflict>& is) {
    is.Inherits<BLWScreen>();
    is.Field("m_currentAccount", &AccountConflict::m_currentAccount);
    is.Field("m_cloudAccount", &AccountConflict::m_cloudAccount);
    is.Operation("OnInfoClicked", &AccountConflict::OnInfoClicked);
}

void AccountConflict::Ask(const std::vector<AccountSummary>& accounts) {
    if (auto* const screen = BLWScreenManager::Show<AccountConflict>(ScreenID::AccountConflict)) screen->Init(accounts);
}

void AccountConflict::Init(const std::vector<AccountSummary>& accounts) {
    const auto fill = [&](ConflictAccountInfo& row, std::size_t index) {
        row.Owner().SetActive(index < accounts.size());
        if (index < accounts.size()) row.Init(accounts[index]);
    };
    fill(*m_currentAccount, 0);
    fill(*m_cloudAccount, 1);
}

}  // namespace Korrin::Client
