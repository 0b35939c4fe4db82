/*
 * Makes and reads credentials: a provider's number with one text that holds the parts. The Create
 * functions read their arguments and leave it to Make to join them, and the program owns the
 * object it gets until it calls the delete function. The Game Center builder works differently:
 * director_connect stores a callback, and Authenticate later answers it with a failure.
 */
#include <array>

#include "Base/Text.h"
#include "Platform/cloud/Library.h"
#include "Platform/cloud/Records.h"

namespace Nimbo::Abi {

namespace {

// As the program numbers them.
enum Provider : Int { Facebook, GameCenter, Dummy, BrellowAccount, Google, Gameserver };
// Provider's values are the indices here, so both must keep the same order: Google is 4, and so is
// its name.
constexpr std::array<const char*, 6> Names{"Facebook", "GameCenter", "Dummy", "BrellowAccount", "Google", "Gameserver"};

// The order of the parts is the format, as they carry no names: an email and a password become two
// lines, in this order. Google's two forms share one number and differ in having four parts or
// two.
NewObject Make(Provider provider, const std::vector<std::string>& parts) {
    return Give(NetworkCredentials{provider, Korrin::Join(parts, "\n")});
}

struct GameCenterBuilder {
    // Nobody ignores the call, so Authenticate may come before director_connect.
    Answer<Text> failed = Nobody;
};

}  // namespace

extern "C" {

NewObject Nimbo_new_NetworkCredentials_0(Int provider, Text credentials) noexcept {
    return Give(NetworkCredentials{provider, Read(credentials)});
}
NewObject Nimbo_new_NetworkCredentials_1(Object other) noexcept { return Give(Of<NetworkCredentials>(other)); }
void Nimbo_delete_NetworkCredentials(Object credentials) noexcept { Delete<NetworkCredentials>(credentials); }
Int Nimbo_NetworkCredentials_GetNetworkProvider(Object credentials) noexcept {
    return Of<NetworkCredentials>(credentials).provider;
}
NewText Nimbo_NetworkCredentials_GetNetworkName(Object credentials) noexcept {
    // The number may be anything the program passed. As an unsigned size a negative one becomes
    // huge, so one comparison turns away -1 as well as 6, and both give an empty name.
    const auto provider = static_cast<std::size_t>(Of<NetworkCredentials>(credentials).provider);
    return GiveText(provider < Names.size() ? Names[provider] : "");
}
NewText Nimbo_NetworkCredentials_GetCredentials(Object credentials) noexcept {
    return GiveText(Of<NetworkCredentials>(credentials).credentials);
}

NewObject Nimbo_BrellowAccountNetworkCredentialsBuilder_Create(Text email, Text password) noexcept {
    return Make(BrellowAccount, {Read(email), Read(password)});
}
NewObject Nimbo_GoogleNetworkCredentialsBuilder_Create_0(Text clientId, Text clientSecret, Text code,
                                                         Text redirectUri) noexcept {
    return Make(Google, {Read(clientId), Read(clientSecret), Read(code), Read(redirectUri)});
}
NewObject Nimbo_GoogleNetworkCredentialsBuilder_Create_1(Text clientId, Text accessToken) noexcept {
    return Make(Google, {Read(clientId), Read(accessToken)});
}
NewObject Nimbo_FacebookNetworkCredentialsBuilder_Create(Text accessToken) noexcept {
    return Make(Facebook, {Read(accessToken)});
}
NewObject Nimbo_DummyNetworkCredentialsBuilder_Create(Text id) noexcept { return Make(Dummy, {Read(id)}); }
NewObject Nimbo_GameCenterNetworkCredentialsBuilder_Create(Text playerId, Text bundleId, Text salt, Text publicKeyUrl,
                                                           Text signature, ULong timestamp) noexcept {
    return Make(GameCenter, {Read(playerId), Read(bundleId), Read(salt), Read(publicKeyUrl), Read(signature),
                             std::to_string(timestamp)});
}

// There is no Game Center on this machine.
NewObject Nimbo_new_GameCenterNetworkCredentialsBuilder() noexcept { return Give(GameCenterBuilder()); }
void Nimbo_delete_GameCenterNetworkCredentialsBuilder(Object builder) noexcept { Delete<GameCenterBuilder>(builder); }
void Nimbo_GameCenterNetworkCredentialsBuilder_director_connect(Object builder, Answer<Object>,
                                                                Answer<Text> failed) noexcept {
    Of<GameCenterBuilder>(builder).failed = failed;
}
void Nimbo_GameCenterNetworkCredentialsBuilder_Authenticate(Object builder, CallId, CallId failure) noexcept {
    // The callback is copied into the waiting answer, so the builder may be deleted before the
    // answer is given.
    AnswerLater(Of<GameCenterBuilder>(builder).failed, failure, NotAvailable);
}

}  // extern "C"
}  // namespace Nimbo::Abi
