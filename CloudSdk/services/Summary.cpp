#include "CloudSdk/services/Summary.h"

#include "CloudSdk/native/Properties.h"
#include "CloudSdk/native/Receive.h"
#include "CloudSdk/session/IdentitySessionBase.h"

namespace Nimbo {

using namespace NIMBOSDKPINVOKE;

std::shared_ptr<Summary> Summary::New(const IdentitySessionBase& session) {
    return std::make_shared<Summary>(new_Summary(session.SharedPtr()));
}
Summary::Summary(Created created) : Service("Summary", created, delete_Summary) {
    Summary_director_connect(*this, Receive<SuccessCallback>, Receive<ErrorCallback>);
}

void Summary::RequestSummary(SuccessCallback onSuccess, ErrorCallback onError) {
    const Abi::CallId call = AddPendingCallback(std::move(onSuccess), std::move(onError));
    Summary_RequestSummary(*this, call, call);
}

// ---- the record ----

Summary::Response::Response(Created created) : Proxy("Response", created, delete_Summary_Response) {}
Summary::Response::Response(Abi::Object view) : Proxy("Response", view) {}
Summary::Response::Response() : Response(new_Summary_Response_0()) {}
Summary::Response::Response(SummaryState state, std::int64_t requested, std::int64_t completed,
                            std::int64_t estimatedCompletion, const OptionalText& id, const OptionalText& url,
                            const OptionalText& details)
    : Response(new_Summary_Response_1(state, requested, completed, estimatedCompletion, id, url, details)) {}
Summary::Response::Response(const Response& other) : Response(new_Summary_Response_2(other)) {}

NIMBO_NUMBER_PROPERTY(Summary::Response, Summary_Response, State, Summary::Response::SummaryState)
NIMBO_NUMBER_PROPERTY(Summary::Response, Summary_Response, Requested, std::int64_t)
NIMBO_NUMBER_PROPERTY(Summary::Response, Summary_Response, Completed, std::int64_t)
NIMBO_NUMBER_PROPERTY(Summary::Response, Summary_Response, EstimatedCompletion, std::int64_t)
NIMBO_TEXT_PROPERTY(Summary::Response, Summary_Response, Id)
NIMBO_TEXT_PROPERTY(Summary::Response, Summary_Response, Url)
NIMBO_TEXT_PROPERTY(Summary::Response, Summary_Response, Details)

}  // namespace Nimbo
