#include "CloudSdk/native/Receive.h"

#include <cstring>

#include "Base/Log.h"

namespace Nimbo {

Answering::Answering(Abi::CallId id, std::string_view className) : m_id(id), m_call(AsyncCallInfo::Find(id)) {
    if (!m_call)
        Korrin::Log(Korrin::LogLevel::Warning,
                    "[Nimbo.{class}] Ignoring callback from previously disposed object instance", className);
}

Answering::~Answering() {
    if (!m_call) return;
    if (m_endsCall) m_call->CallingService()->RemovePendingCallback(m_id);
    ReleaseLater(std::move(m_call));
}

Abi::NewText Reply(const OptionalText& text) { return text ? strdup(text->c_str()) : nullptr; }

}  // namespace Nimbo
