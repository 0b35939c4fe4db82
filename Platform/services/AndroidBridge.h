// What native code needs of an Android phone's own runtime. On this machine LocalAndroidBridge stands in for it. There
// may be no bridge at all, see Services.h: then nothing is pushed.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace Korrin::Platform {

// A class or an object of the runtime. Released with its last owner.
class JavaObject {
public:
    virtual ~JavaObject() = default;
};
using JavaRef = std::shared_ptr<JavaObject>;  // none where the runtime has no such thing
using JavaValue = std::variant<bool, std::string>;
// Called on the runtime's own threads.
using JavaMethods = std::function<void(std::string_view method, std::span<const JavaValue> arguments)>;

class AndroidBridge {
public:
    virtual ~AndroidBridge() = default;

    virtual JavaRef PlayerClass() = 0;  // whose static field holds the activity that shows this program
    virtual JavaRef CurrentActivity(const JavaRef& playerClass) = 0;
    virtual JavaRef New(std::string_view className, const std::vector<JavaRef>& arguments) = 0;
    virtual JavaRef Implement(std::string_view interfaceName, JavaMethods methods) = 0;
    virtual void Call(const JavaRef& object, std::string_view method) = 0;
};

}  // namespace Korrin::Platform
