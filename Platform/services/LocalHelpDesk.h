// Remembers who would have asked for help. Shows the help desk's site in the browser when it has an address.
#pragma once
#include "Platform/services/HelpDesk.h"

namespace Korrin::Platform {

class LocalHelpDesk final : public HelpDesk {
public:
    HelpDeskSite site;
    std::string name, playerId;
    std::int64_t formId = 0;
    int timesShown = 0;

    void Initialise(const HelpDeskSite& given) override { site = given; }
    void Authenticate(const std::string& playerName, const std::string& id) override {
        name = playerName;
        playerId = id;
    }
    void SetTicketForm(std::int64_t id) override { formId = id; }
    bool ShowHelpCentre() override;
};

}  // namespace Korrin::Platform
