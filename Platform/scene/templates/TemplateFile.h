// Reads the file of a template or scene into the one tree that objects are made of: what stands in `from` is merged in,
// and `set` is carried out. For Platform/scene only.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "Platform/scene/templates/TemplateValue.h"

namespace Korrin::Platform {

// JSON with // comments. Raises FormatError with the place of the fault.
TemplateValue ParseTemplate(std::string_view text);

class TemplateFile {
public:
    // `load` gives the finished tree of another template, or none; it reports that itself.
    using Load = std::function<std::shared_ptr<const TemplateValue>(std::string_view path)>;
    TemplateFile(std::string path, Load load) : m_path(std::move(path)), m_load(std::move(load)) {}

    // The root object of a template.
    void Finish(TemplateValue& object) { FinishObject(object, 0, ""); }
    // The objects of a scene: "#" is the place above them. False when it has no list of them.
    bool FinishScene(TemplateValue& scene);

private:
    void FinishObject(TemplateValue& object, int depth, const std::string& above);
    void MergeFrom(TemplateValue& object, const std::string& name);
    void Override(TemplateValue& object, const std::string& name, std::string_view key, const TemplateValue& value,
                  int depth);
    void Report(const std::string& object, std::string_view key, std::string_view problem) const;

    std::string m_path;
    Load m_load;
};

}  // namespace Korrin::Platform
