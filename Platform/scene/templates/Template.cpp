/*
 * Keeps one tree and makes new objects from it at each Build, through a TemplateLoading of its
 * own.
 */
#include "Platform/scene/templates/Template.h"

#include "Platform/scene/templates/TemplateLoading.h"

namespace Korrin::Platform {

Template::Template(std::string path, TemplateValue root)
    : m_path(std::move(path)), m_root(std::make_unique<const TemplateValue>(std::move(root))) {
    const TemplateValue* const name = m_root->Find("name");
    if (name) m_name = name->Text();
}

// Stands here because the header only declares TemplateValue, and unique_ptr needs the whole type
// to delete it.
Template::~Template() = default;

std::unique_ptr<Object> Template::Build() const { return TemplateLoading(m_path).Build(*m_root); }

}  // namespace Korrin::Platform
