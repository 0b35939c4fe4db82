#include "Client/Components.h"

#include "Client/base/Components.h"
#include "Client/map/Components.h"

namespace Korrin::Client {

void AddClientComponents() {
    AddMapComponents();
    AddBaseComponents();
}

}  // namespace Korrin::Client
