// What a component of a pooled object implements to hear when it is handed out and taken back.
#pragma once
#include "Utils/Engine.h"

namespace Brellow::Utils {

class BLWPoolInterface {
public:
    virtual void Alloc() = 0;    // handed out: active, and under its new parent
    virtual void Dealloc() = 0;  // about to be parked

protected:
    ~BLWPoolInterface() = default;
};

// For objects that need neither.
class BLWPoolObj : public Component, public BLWPoolInterface {
public:
    void Alloc() override {}
    void Dealloc() override {}
};

}  // namespace Brellow::Utils
