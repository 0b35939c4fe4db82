// A building that works on units: they wait there in an army of their own until they are collected.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class UnitStructure : public BaseStructure {
public:
    // What it works on, if anything.
    const Rules::PlayerArmy* Army() const;

    bool ProvidesWork() const override { return true; }
    bool HasWorkTimer() const override { return true; }
    bool IsWorking() const override { return Army() != nullptr; }
    bool CanCollectWork() const override;
    bool ProducesUnits() const override { return true; }
    float GetProgress() const override;
    std::string GetWorkTimer() const override;
    void CollectWork() override;
};

}  // namespace Korrin::Client
