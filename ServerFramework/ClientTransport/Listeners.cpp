#include "ServerFramework/ClientTransport/Listeners.h"

#include "Base/Errors.h"

namespace Marlis::ClientTransport {

using Korrin::DelegateKey;
using ServerFramework::MessageType;

Listeners::List& Listeners::ListOf(const MessageType* type) {
    const auto found = m_lists.find(type);
    if (found == m_lists.end())
        throw Korrin::ArgumentError("The protocol has no message of type " + type->FullName(), "type");
    return found->second;
}

void Listeners::Add(const DelegateKey& key, const MessageType* type, Call call) {
    List& list = ListOf(type);
    list.push_back({key, call});
    for (Running& running : m_running)
        if (running.list == &list) ++running.end;
}
void Listeners::Add(OnTypelessMessageDelegate listener, const MessageType* type) {
    Add(listener.Key(), type, [](const DelegateKey& key, const DispatchJob& job) {
        OnTypelessMessageDelegate{key}(job.Message, job.Frame, job.QueryId);
    });
}

template <class Condition>
int Listeners::RemoveIf(List& list, Condition condition) {
    int removed = 0;
    for (std::size_t i = list.size(); i-- > 0;) {
        if (!condition(list[i].key)) continue;
        list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
        ++removed;
        for (Running& running : m_running) {
            if (running.list != &list) continue;
            if (i < running.next) --running.next;
            if (i < running.end) --running.end;
        }
    }
    return removed;
}

void Listeners::Remove(const DelegateKey& listener, const MessageType* type) {
    RemoveIf(ListOf(type), [&](const DelegateKey& key) { return key == listener; });
}
int Listeners::RemoveForTarget(const void* target) {
    if (!target) return 0;
    int removed = 0;
    for (auto& [type, list] : m_lists)
        removed += RemoveIf(list, [&](const DelegateKey& key) { return key.target == target; });
    return removed;
}

bool Listeners::Dispatch(const DispatchJob& job) {
    const List& list = ListOf(job.Message.type);
    if (list.empty()) return false;
    const std::size_t depth = m_running.size();
    m_running.push_back({&list, 0, list.size()});
    const struct AtEnd {  // also when a listener throws
        std::vector<Running>& running;
        ~AtEnd() { running.pop_back(); }
    } atEnd{m_running};
    while (m_running[depth].next < m_running[depth].end) {
        const Listener listener = list[m_running[depth].next++];
        listener.call(listener.key, job);
    }
    return true;
}

}  // namespace Marlis::ClientTransport
