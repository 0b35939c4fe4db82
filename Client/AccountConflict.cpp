#include "Client/AccountConflict.h"

namespace Korrin::Client {

void AccountConflict::Init(const std::vector<Protobuf::Login::AccountSummary>&) {}

}  // namespace Korrin::Client
