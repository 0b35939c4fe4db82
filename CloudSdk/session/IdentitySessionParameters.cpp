#include "CloudSdk/session/IdentitySessionParameters.h"

#include "CloudSdk/native/Properties.h"

namespace Nimbo {

IdentitySessionParameters::IdentitySessionParameters()
    : Proxy("IdentitySessionParameters", NIMBOSDKPINVOKE::new_IdentitySessionParameters(),
            NIMBOSDKPINVOKE::delete_IdentitySessionParameters) {}
IdentitySessionParameters::IdentitySessionParameters(Abi::Object view) : Proxy("IdentitySessionParameters", view) {}

IdentitySessionParameters::IdentitySessionParameters(const IdentitySessionParameters& other)
    : IdentitySessionParameters() {
    SetServerUrl(other.ServerUrl());
    SetClientId(other.ClientId());
    SetClientVersion(other.ClientVersion());
    SetClientSecret(other.ClientSecret());
    SetLocale(other.Locale());
    SetDistributionChannel(other.DistributionChannel());
    SetDefinition(other.Definition());
    SetBuildId(other.BuildId());
}

NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, ServerUrl)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, ClientId)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, ClientVersion)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, ClientSecret)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, Locale)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, DistributionChannel)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, Definition)
NIMBO_TEXT_PROPERTY(IdentitySessionParameters, IdentitySessionParameters, BuildId)

}  // namespace Nimbo
