// What the player has of each resource: what the vault protects, what can be looted, and the tokens.
#pragma once
#include "Base/Event.h"
#include "Client/core/Names.h"

namespace Korrin::Client {

class ResourcesBreakdownScreen : public BLWScreen {
public:
    static void Open() { BLWScreenManager::Show(ScreenID::ResourcesBreakdownScreen); }
    static void Describe(Description<ResourcesBreakdownScreen>& is);

    void Show() override { Fill(); }
    void GetMoreClicked();

    void OnEnable() override;
    void OnDisable() override { m_changes.End(); }

private:
    void Fill();

    Ref<BLWText> m_storageA, m_storageB, m_storageC, m_storageD;  // beyond what the vault holds
    Ref<BLWText> m_tokensA, m_tokensB, m_tokensC, m_tokensD;
    Ref<BLWText> m_totalA, m_totalB, m_totalC, m_totalD;
    Ref<BLWText> m_vaultA, m_vaultB, m_vaultC, m_vaultD;
    Subscription m_changes;
};

}  // namespace Korrin::Client
