// Heals the wounded, or dismisses units.
#pragma once
#include "Client/core/Names.h"

namespace Korrin::Client {

class StructureHospital;

class HospitalScreen : public BLWScreen {
public:
    void InitHospital(StructureHospital&) {}
    void InitDismiss() {}
};

}  // namespace Korrin::Client
