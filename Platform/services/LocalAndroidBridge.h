// Stands in for the phone's runtime: a table of the classes that the application's native code makes objects of. A test
// puts its own class in the place of one.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Platform/services/AndroidBridge.h"

namespace Korrin::Platform {

class LocalAndroidBridge final : public AndroidBridge {
public:
    using Methods = std::function<void(std::string_view method)>;  // what an object does when it is called
    using Class = std::function<Methods(const std::vector<JavaRef>& constructorArguments)>;

    // With the adapter of the push service: once connected, it reports a device token of its own.
    LocalAndroidBridge();
    std::map<std::string, Class, std::less<>> classes;

    // How a class calls an object that the application implements.
    static void Notify(const JavaRef& listener, std::string_view method, const std::vector<JavaValue>& arguments);

    JavaRef PlayerClass() override;
    JavaRef CurrentActivity(const JavaRef& playerClass) override;
    JavaRef New(std::string_view className, const std::vector<JavaRef>& arguments) override;
    JavaRef Implement(std::string_view interfaceName, JavaMethods methods) override;
    void Call(const JavaRef& object, std::string_view method) override;
};

}  // namespace Korrin::Platform
