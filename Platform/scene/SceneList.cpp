#include "Platform/scene/SceneList.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Platform/scene/Lifecycle.h"
#include "Platform/scene/templates/Resources.h"
#include "Platform/scene/templates/TemplateLoading.h"

namespace Korrin::Platform {

SceneList::SceneList() : m_lasting(new Scene("")) {
    m_lasting->m_lasting = true;
    m_active = &Add("");  // so that there is always one to put objects in
    m_active->m_loaded = true;
}

SceneList::~SceneList() = default;

Scene* SceneList::Find(std::string_view name) const {
    const auto found =
        std::ranges::find(m_open, name, [](const auto& scene) { return std::string_view(scene->Name()); });
    return found == m_open.end() ? nullptr : found->get();
}

bool SceneList::Load(std::string_view name, LoadMode mode) {
    auto content = Resources::LoadScene(name);
    if (!content) return false;
    if (mode == LoadMode::Add)
        Fill(Add(std::string(name)), *content, mode);
    else
        m_replacement = {std::string(name), std::move(content)};
    return true;
}

void SceneList::Unload(std::string_view name) { m_toUnload.emplace_back(name); }

Scene& SceneList::Add(std::string name) { return *m_open.emplace_back(new Scene(std::move(name))); }

void SceneList::Fill(Scene& scene, const TemplateValue& content, LoadMode mode) {
    std::vector<Ref<Object>> roots;  // some may leave while others wake
    for (auto& object : TemplateLoading("Scenes/" + scene.Name()).BuildAll(content.Find("objects")->Items())) {
        roots.emplace_back(object.get());
        object->m_scene = &scene;
        scene.m_roots.push_back(std::move(object));
    }
    for (const Ref<Object>& root : roots)
        if (root) Lifecycle::Current().ActivityChanged(*root);
    scene.m_loaded = true;
    m_toReport.emplace_back(&scene, mode);
}

void SceneList::Close(Scene& scene) {
    scene.EndLife();
    while (!scene.m_roots.empty()) scene.m_roots.back()->Destroy();
}

void SceneList::FinishFrame() {
    for (const std::string& name : std::exchange(m_toUnload, {}))
        if (Scene* scene = Find(name)) Close(*scene);
    const Request replacement = std::exchange(m_replacement, {});
    if (replacement.content)
        for (const auto& scene : m_open) Close(*scene);

    // What goes may still make objects: they belong to the scene that stays or comes.
    Scene* const next = replacement.content ? &Add(replacement.name) : nullptr;
    if (next) m_active = next;
    if (!m_active->IsAlive()) {
        const auto stays = std::ranges::find_if(m_open, [](const auto& scene) { return scene->IsAlive(); });
        m_active = stays != m_open.end() ? stays->get() : &Add("");
    }
    Lifecycle::Current().FinishDestroying();
    std::erase_if(m_open, [](const auto& scene) { return !scene->IsAlive(); });
    if (next) Fill(*next, *replacement.content, LoadMode::Replace);

    for (const auto& [scene, mode] : std::exchange(m_toReport, {}))
        if (scene) Guarded("Scene loaded", [&] { Loaded.Raise(*scene, mode); });
}

void SceneList::CloseAll() {
    for (const auto& scene : m_open) Close(*scene);
    Close(*m_lasting);
    Lifecycle::Current().FinishDestroying();
}

}  // namespace Korrin::Platform
