// The armies that defend a place, as far as the player's guild may know.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "Base/Event.h"
#include "Client/map/screens/AskingPopup.h"

namespace Korrin::Client {

class POIDefencesPopup : public AskingPopup {
public:
    static void Open(const Rules::POI& poi);  // asks the server for its defenders
    static void Describe(Description<POIDefencesPopup>& is);

    using Armies = std::vector<std::shared_ptr<Rules::ArmyBase>>;
    void ReinforcementsInfoReceiveid(Rules::HexPos hexPos, const Armies& armies);

    void Show() override { Fill(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void Init(const Rules::POI& poi);
    bool IsAskingPending() const override;
    void Ask() override;
    void Fill();
    std::string Title() const;  // empty: that of the template

    Ref<BLWText> m_title;
    Ref<BLWCollection> m_collection;
    Ref<BLWText> m_note;  // that there is nobody

    std::optional<Armies> m_armies;  // none while it waits
    std::shared_ptr<const Rules::POI> m_poi;
    Subscription m_answers, m_changes;
};

}  // namespace Korrin::Client
