/*
 * Carries one answer through its call: the constructor looks the call up by id, EndCall() claims
 * the last answer, and the destructor unregisters a claimed call and leaves the final release to
 * ReleaseLater().
 */
#include "CloudSdk/native/Receive.h"

#include <cstring>

#include "Base/Log.h"

namespace Nimbo {

Answering::Answering(Abi::CallId id, std::string_view className)
    : m_id(id), m_className(className), m_call(AsyncCallInfo::Find(id)) {
    if (!m_call) LogIgnored();
}

bool Answering::EndCall() {
    m_endsCall = AsyncCallInfo::TryEnd(m_id);
    if (!m_endsCall) LogIgnored();
    return m_endsCall;
}

void Answering::LogIgnored() const {
    Korrin::Log(Korrin::LogLevel::Warning, "[Nimbo.{class}] Ignoring callback from previously disposed object instance",
                m_className);
}

Answering::~Answering() {
    if (!m_call) return;
    // Lasting handlers are registered without a service, but their kinds never end a call.
    if (m_endsCall) m_call->CallingService()->RemovePendingCallback(m_id);
    ReleaseLater(std::move(m_call));
}

Abi::NewText Reply(const OptionalText& text) { return text ? strdup(text->c_str()) : nullptr; }

}  // namespace Nimbo
