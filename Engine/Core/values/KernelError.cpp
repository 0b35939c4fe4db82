#include "Engine/Core/values/KernelError.h"

#include "ServerFramework/Base/Exceptions.h"
#include "ServerFramework/Base/MiniBuf.h"

namespace Korrin::Engine::Core {

// Stands here so that every program which knows the type also has its row below.
KernelError::~KernelError() = default;

static const ServerFramework::TransportedType kernelError(
    std::in_place_type<KernelError>, "Korrin.Engine.Kernel.Util.KernelError",
    "Korrin.Engine.Core, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null", KernelErrorCodec::Write,
    KernelErrorCodec::ReadAppend);

namespace KernelErrorCodec {

namespace MiniBuf = ServerFramework::MiniBuf;

static constexpr std::uint16_t StatusField = 1;

void Write(std::string& out, const KernelError& error) {
    if (error.Status)
        MiniBuf::WriteField<MiniBuf::UInt32Codec>(out, StatusField, static_cast<std::uint32_t>(*error.Status));
}

bool ReadAppend(ByteView fields, KernelError& error) {
    MiniBuf::Payload record(fields), payload;
    for (std::uint16_t id = 0; MiniBuf::ReadField(record, id, payload);) {
        if (id != StatusField) continue;
        std::uint32_t status = 0;
        if (!MiniBuf::UInt32Codec::Read(payload, status)) return false;
        error.Status = static_cast<Status>(status);
    }
    return true;
}

}  // namespace KernelErrorCodec

}  // namespace Korrin::Engine::Core
