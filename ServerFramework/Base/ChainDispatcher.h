// Several dispatchers that look like one. Each is asked in the order of the chain until one takes the message.
#pragma once
#include <memory>
#include <vector>

#include "ServerFramework/Base/Connection.h"

namespace ServerFramework {

class ChainDispatcher final : public IDispatch {
public:
    using Dispatcher = std::shared_ptr<IDispatch>;

    // Raises ArgumentError when one is missing, as Add does.
    explicit ChainDispatcher(std::vector<Dispatcher> dispatchers = {});

    DispatchResult Dispatch(const QueryContext& context, std::uint16_t opcode, Korrin::ByteView payload) override;
    DispatchResult DispatchSuccess(const IQueryContext& context) override;
    void Update() override;
    // The first that knows the opcode answers.
    Method GetMethodForRequest(std::uint16_t opcode) const override;
    Method GetMethodForResponse(std::uint16_t opcode) const override;

    std::size_t Count() const { return m_dispatchers.size(); }
    void Add(Dispatcher dispatch);
    bool Remove(const IDispatch& dispatch);  // the first one; false when it is not there
    // The only dispatcher. Raises InvalidOperation when there is not exactly one.
    const Dispatcher& Single() const;

    // For a variable that holds none, one dispatcher or a chain of them, whichever suffices.
    static void Append(Dispatcher& dispatch, Dispatcher added);
    static bool Remove(Dispatcher& dispatch, const IDispatch& removed);

private:
    std::vector<Dispatcher> m_dispatchers;
};

}  // namespace ServerFramework
