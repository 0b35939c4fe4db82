// Produces a resource, which waits there to be collected. What all producers of it have is collected at once.
#pragma once
#include "Client/base/BaseStructure.h"

namespace Korrin::Client {

class StructureResource : public BaseStructure {
public:
    bool ProvidesWork() const override { return true; }
    bool IsWorking() const override { return true; }
    bool CanCollectWork() const override;  // not again before some seconds have passed, or the server has answered
    bool IsWorkFinished() const override;  // full
    bool ProducesResources() const override { return true; }
    std::string GetWorkName() const override { return "button.work.resource"; }
    void CollectWork() override;
    bool WasJustCollected() const override;
    void ActionClicked() override { CollectWork(); }

    // How many icons fly to the counter from each of its producers.
    static int FlyingIcons(std::int32_t collected, std::int64_t limit);

    void OnWake() override { OnUpdate(); }  // another game has begun
    void OnLateFrame() override;

protected:
    VisualLayouts WorkLayouts() const override;
    void OnUpdate() override;

private:
    std::int32_t Uncollected() const;  // of all its producers
    void LetIconsFly(std::int32_t collected) const;
    void SendWhenFree();  // one harvest at a time is on its way: that of another resource waits for the answer

    bool m_isAskedFor = false;
};

}  // namespace Korrin::Client
