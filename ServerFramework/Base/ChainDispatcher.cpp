#include "ServerFramework/Base/ChainDispatcher.h"

#include <algorithm>
#include <utility>

#include "Base/Errors.h"
#include "Base/Text.h"

namespace ServerFramework {

ChainDispatcher::ChainDispatcher(std::vector<Dispatcher> dispatchers) : m_dispatchers(std::move(dispatchers)) {
    const auto missing = std::ranges::find(m_dispatchers, nullptr);
    if (missing != m_dispatchers.end())
        throw Korrin::ArgumentError(
            Korrin::FormatText("dispatcher list contains null at index {0}", missing - m_dispatchers.begin()),
            "dispatchers");
}

// A dispatcher may add and remove others while it works, itself included: hence the copies.
DispatchResult ChainDispatcher::Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) {
    for (const Dispatcher& dispatch : std::vector(m_dispatchers))
        if (dispatch->Dispatch(context, opcode, payload) == DispatchResult::Dispatched)
            return DispatchResult::Dispatched;
    return DispatchResult::Unrecognized;
}

DispatchResult ChainDispatcher::DispatchSuccess(const IQueryContext& context) {
    for (const Dispatcher& dispatch : std::vector(m_dispatchers))
        if (dispatch->DispatchSuccess(context) == DispatchResult::Dispatched) return DispatchResult::Dispatched;
    return DispatchResult::Unrecognized;
}

void ChainDispatcher::Update() {
    for (const Dispatcher& dispatch : std::vector(m_dispatchers)) dispatch->Update();
}

Method ChainDispatcher::GetMethodForRequest(std::uint16_t opcode) const {
    for (const Dispatcher& dispatch : m_dispatchers)
        if (const Method method = dispatch->GetMethodForRequest(opcode); !method.name.empty()) return method;
    return {};
}
Method ChainDispatcher::GetMethodForResponse(std::uint16_t opcode) const {
    for (const Dispatcher& dispatch : m_dispatchers)
        if (const Method method = dispatch->GetMethodForResponse(opcode); !method.name.empty()) return method;
    return {};
}

void ChainDispatcher::Add(Dispatcher dispatch) {
    if (!dispatch) throw Korrin::ArgumentError("a dispatcher is missing", "dispatch");
    m_dispatchers.push_back(std::move(dispatch));
}

bool ChainDispatcher::Remove(const IDispatch& dispatch) {
    const auto found = std::ranges::find(m_dispatchers, &dispatch, &Dispatcher::get);
    if (found == m_dispatchers.end()) return false;
    m_dispatchers.erase(found);
    return true;
}

const ChainDispatcher::Dispatcher& ChainDispatcher::Single() const {
    if (Count() != 1)
        throw Korrin::InvalidOperation(Korrin::FormatText("expected one dispatcher but found {0}", Count()));
    return m_dispatchers.front();
}

void ChainDispatcher::Append(Dispatcher& dispatch, Dispatcher added) {
    if (!dispatch)
        dispatch = std::move(added);
    else if (const auto chain = dynamic_cast<ChainDispatcher*>(dispatch.get()))
        chain->Add(std::move(added));
    else
        dispatch = std::make_shared<ChainDispatcher>(std::vector{dispatch, std::move(added)});
}

bool ChainDispatcher::Remove(Dispatcher& dispatch, const IDispatch& removed) {
    if (dispatch.get() == &removed) {
        dispatch = nullptr;
        return true;
    }
    const auto chain = std::dynamic_pointer_cast<ChainDispatcher>(dispatch);
    if (!chain || !chain->Remove(removed)) return false;
    if (chain->Count() == 0) dispatch = nullptr;
    if (chain->Count() == 1) dispatch = chain->Single();
    return true;
}

}  // namespace ServerFramework
