// The maker's help centre within the application.
#pragma once
#include <cstdint>
#include <string>

namespace Korrin::Platform {

struct HelpDeskSite {
    std::string address;
    std::string applicationId;
    std::string clientId;
};

class HelpDesk {
public:
    virtual ~HelpDesk() = default;

    // In this order, once.
    virtual void Initialise(const HelpDeskSite& site) = 0;
    virtual void Authenticate(const std::string& name, const std::string& playerId) = 0;  // anonymously
    virtual void SetTicketForm(std::int64_t formId) = 0;

    virtual bool ShowHelpCentre() = 0;  // false when it can't be shown here
};

}  // namespace Korrin::Platform
