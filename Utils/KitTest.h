// The ground of this room's tests: a stage without a display, on which the kit's components are known. Texts are shown
// by their keys.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Platform/scene/TestStage.h"
#include "Utils/Components.h"
#include "Utils/Engine.h"
#include "Utils/Upward.h"

namespace Brellow::Utils {

class KitTest : public testing::Test {
protected:
    KitTest() { AddComponents(); }
    ~KitTest() override { Upward::Current() = {}; }

    // An object of a template that holds this one component.
    template <class T>
    T* Make(const std::string& fields, Object* parent = nullptr) {
        return Object::Create<T>(Write(fields), parent);
    }
    // The template of an object: `content` is what stands behind its name.
    std::shared_ptr<const Template> Write(const std::string& content, const std::string& name = "") {
        const std::string path = name.empty() ? "Test" + std::to_string(++m_written) : name;
        stage.Write(path, R"({ "name": ")" + path.substr(path.rfind('/') + 1) + R"(", )" + content + " }");
        return Korrin::Platform::Resources::LoadTemplate(path);
    }

    Korrin::Platform::TestStage stage;

private:
    int m_written = 0;
};

}  // namespace Brellow::Utils
