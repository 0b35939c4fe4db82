#include "Platform/services/LocalAndroidBridge.h"

#include "Base/Errors.h"
#include "Base/Guid.h"

namespace Korrin::Platform {

namespace {

struct Instance : JavaObject {
    explicit Instance(LocalAndroidBridge::Methods made) : methods(std::move(made)) {}
    LocalAndroidBridge::Methods methods;
};
struct Listener : JavaObject {
    explicit Listener(JavaMethods implemented) : methods(std::move(implemented)) {}
    JavaMethods methods;
};

template <class Kind>
const Kind& As(const JavaRef& object) {
    if (const auto* known = dynamic_cast<const Kind*>(object.get())) return *known;
    throw InvalidOperation("The runtime has no such object to call.");
}

LocalAndroidBridge::Methods MakePushAdapter(const std::vector<JavaRef>& activityAndListener) {
    return [listener = activityAndListener.at(1)](std::string_view method) {
        if (method == "Connect")
            LocalAndroidBridge::Notify(listener, "onTokenReceived", {ToText(Guid::Random()), true});
    };
}

}  // namespace

LocalAndroidBridge::LocalAndroidBridge()
    : classes{{"com.brellow.push.fcm.BrellowMessagingServiceAdapter", MakePushAdapter}} {}

void LocalAndroidBridge::Notify(const JavaRef& listener, std::string_view method,
                                const std::vector<JavaValue>& arguments) {
    As<Listener>(listener).methods(method, arguments);
}

JavaRef LocalAndroidBridge::PlayerClass() { return std::make_shared<JavaObject>(); }
JavaRef LocalAndroidBridge::CurrentActivity(const JavaRef&) { return std::make_shared<JavaObject>(); }
JavaRef LocalAndroidBridge::New(std::string_view className, const std::vector<JavaRef>& arguments) {
    const auto found = classes.find(className);
    return found == classes.end() ? nullptr : std::make_shared<Instance>(found->second(arguments));
}
JavaRef LocalAndroidBridge::Implement(std::string_view, JavaMethods methods) {
    return std::make_shared<Listener>(std::move(methods));
}
void LocalAndroidBridge::Call(const JavaRef& object, std::string_view method) { As<Instance>(object).methods(method); }

}  // namespace Korrin::Platform
