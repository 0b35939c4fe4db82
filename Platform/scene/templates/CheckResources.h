// For tests: makes an object of every template, and all objects of every scene, in the resource folder. Nothing wakes.
// The rooms' components have to be registered before.
//
//     EXPECT_THAT(CheckResources({"BLWComboTweens"}), IsEmpty());
#pragma once
#include <algorithm>
#include <filesystem>
#include <string>
#include <vector>

#include "Base/Log.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/templates/TemplateLoading.h"

namespace Korrin::Platform {

// Answers all faults, with file, object and key. The folders of records hold no objects; neither do the files directly
// in the resource folder.
inline std::vector<std::string> CheckResources(const std::vector<std::string>& recordFolders,
                                               const std::string& folder = "Assets") {
    std::vector<std::string> faults, paths;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (entry.path().extension() == ".json")
            paths.push_back(std::filesystem::relative(entry.path(), folder).replace_extension().generic_string());
    std::ranges::sort(paths);

    Resources::SetFolder(folder);
    const LogHook hook = HookLog([&](const LogRecord& record) {
        if (record.level >= LogLevel::Error) faults.emplace_back(record.text);
    });
    for (const std::string& path : paths) {
        const std::string top = path.substr(0, path.find('/'));
        const auto isIn = [&](const std::string& records) { return path.starts_with(records + "/"); };
        if (top == path || std::ranges::any_of(recordFolders, isIn)) continue;
        if (top != "Scenes") {
            if (const auto made = Resources::LoadTemplate(path)) made->Build();
        } else if (const auto content = Resources::LoadScene(path.substr(top.size() + 1))) {
            TemplateLoading(path).BuildAll(content->Find("objects")->Items());
        }
    }
    return faults;
}

}  // namespace Korrin::Platform
