// The open scenes of a stage.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Event.h"
#include "Platform/scene/Scene.h"

namespace Korrin::Platform {

enum class LoadMode { Replace, Add };
struct TemplateValue;

class SceneList {
public:
    SceneList();
    ~SceneList();

    // In the order in which they were opened; without the objects that survive scene loads.
    int Count() const { return static_cast<int>(m_open.size()); }
    Scene& At(int index) const { return *m_open.at(static_cast<std::size_t>(index)); }
    Scene* Find(std::string_view name) const;            // none when it is not open
    const Scene& Lasting() const { return *m_lasting; }  // the place of all that survives scene loads

    // Replace: at the end of the frame, when all others go; of several requests the last one counts. Add: complete on
    // return. False when there is no such scene, which is logged.
    bool Load(std::string_view name, LoadMode mode = LoadMode::Replace);
    void Unload(std::string_view name);  // at the end of the frame

    // Where objects without a parent are made. The first scene unless one was chosen.
    Scene& Active() const { return *m_active; }
    void SetActive(Scene& scene) { m_active = &scene; }

    // At the end of the frame in which a scene was loaded.
    Event<Scene&, LoadMode> Loaded;

private:
    friend class Object;
    friend class Stage;
    Scene& Add(std::string name);
    void Fill(Scene& scene, const TemplateValue& content, LoadMode mode);
    void Close(Scene& scene);
    void FinishFrame();  // carries out what was put off
    void CloseAll();

    struct Request {
        std::string name;
        std::shared_ptr<const TemplateValue> content;
    };
    std::vector<std::unique_ptr<Scene>> m_open;
    std::unique_ptr<Scene> m_lasting;
    Scene* m_active = nullptr;
    Request m_replacement;  // without content: none
    std::vector<std::string> m_toUnload;
    std::vector<std::pair<Ref<Scene>, LoadMode>> m_toReport;
};

}  // namespace Korrin::Platform
