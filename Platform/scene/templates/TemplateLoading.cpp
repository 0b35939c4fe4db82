/*
 * Makes objects from a finished tree in two passes. Make creates the objects from parent to child,
 * places them and queues their components in m_toFill; FillAll then reads the fields, when
 * whatever a path may name exists. At the end RetireIncomplete ends the components that lack
 * something they need. m_object and m_key tell what is being worked on: Report builds its message
 * from them, and Find starts its paths at m_object. An instance serves for one Build or BuildAll,
 * as it gives its roots away and keeps its queue.
 */
#include "Platform/scene/templates/TemplateLoading.h"

#include <algorithm>

#include "Base/Errors.h"
#include "Platform/scene/Registry.h"
#include "Platform/scene/canvas/UiRect.h"
#include "Platform/scene/templates/TemplateFaults.h"

namespace Korrin::Platform {

std::unique_ptr<Object> TemplateLoading::Build(const TemplateValue& object) {
    m_roots.push_back(Make(object, nullptr));
    FillAll();
    return std::move(m_roots.front());
}

std::vector<std::unique_ptr<Object>> TemplateLoading::BuildAll(const TemplateValue::List& objects) {
    // Makes all the roots before a field is filled, so an object may refer to one that stands
    // later in the scene.
    for (const TemplateValue& object : objects) m_roots.push_back(Make(object, nullptr));
    FillAll();
    return std::move(m_roots);
}

void TemplateLoading::Report(std::string_view key, std::string_view problem) const {
    // m_key holds the outer keys with a dot at the end: "Widget.m_corners." and the key "shape"
    // are told as "Widget.m_corners.shape".
    ReportTemplateFault(m_file, m_object ? m_object->Path() : "", m_key + std::string(key), problem);
}

// ---- objects ----

const TemplateValue::List& TemplateLoading::ReadList(std::string_view key, const TemplateValue& node) const {
    // Static, because the caller gets a reference to its items that must outlive this call.
    static const TemplateValue none;
    const TemplateValue* const given = node.Find(key);
    if (given && !std::holds_alternative<TemplateValue::List>(given->value)) Report(key, "is no list");
    return (given ? *given : none).Items();
}

bool TemplateLoading::ReadFlag(std::string_view key, const TemplateValue& node) const {
    const TemplateValue* const given = node.Find(key);
    if (!given) return true;
    if (const bool* flag = std::get_if<bool>(&given->value)) return *flag;
    Report(key, "is neither true nor false");
    return true;
}

std::unique_ptr<Object> TemplateLoading::Make(const TemplateValue& node, Object* parent) {
    const TemplateValue* const name = node.Find("name");
    std::unique_ptr<Object> object(new Object(std::string(name ? name->Text() : "")));
    // Set before the first Report, which names the object by its path.
    object->m_parent = parent;
    // Making a child moves this on to the child. So whatever may be reported about this object has
    // to be read before the loop over its children.
    m_object = object.get();
    if (object->Name().empty()) Report("name", "is missing");

    if (const auto* members = std::get_if<TemplateValue::Members>(&node.value))
        for (const auto& [key, member] : *members)
            if (key != "name" && key != "tag" && key != "active" && key != "rect" && key != "at" && key != "with" &&
                key != "children")
                Report(key, "is not known");
    object->m_active = ReadFlag("active", node);
    if (const TemplateValue* tag = node.Find("tag")) object->m_tag = tag->Text();
    Place(*object, node);
    AddComponents(*object, ReadList("with", node));
    for (const TemplateValue& child : ReadList("children", node))
        object->m_children.push_back(Make(child, object.get()));
    return object;
}

void TemplateLoading::AddComponents(Object& object, const TemplateValue::List& components) {
    // The queue points at the new component and at its entry in the tree, so the tree has to live
    // until FillAll is done.
    for (const TemplateValue& fields : components) {
        const TemplateValue* const is = fields.Find("is");
        if (const ComponentType* type = is ? Registry::Find(is->Text()) : nullptr)
            m_toFill.push_back({object.Add(*type), &fields});
        else
            Report("with", is ? "names no component: " + std::string(is->Text()) : "has an entry without \"is\"");
    }
}

// ---- places ----

namespace {

struct WorldPlace {
    Vector3 pos, rot, scale{1, 1, 1};
    static void Describe(Description<WorldPlace>& is) {
        is.Field("pos", &WorldPlace::pos);
        is.Field("rot", &WorldPlace::rot);
        is.Field("scale", &WorldPlace::scale);
    }
};

struct RectPlace {
    // Min x, min y, max x, max y, as Place takes them apart. Keys that the file leaves out keep
    // these defaults.
    Vector4 anchors{0.5f, 0.5f, 0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f}, pos, size;
    static void Describe(Description<RectPlace>& is) {
        is.Field("anchors", &RectPlace::anchors);
        is.Field("pivot", &RectPlace::pivot);
        is.Field("pos", &RectPlace::pos);
        is.Field("size", &RectPlace::size);
    }
};

}  // namespace

template <class Fields>
Fields TemplateLoading::ReadPlace(std::string_view key, const TemplateValue& node) const {
    Fields fields;
    // A "rect" of another kind is reported and read as the defaults, so the object still gets its
    // UiRect.
    if (!std::holds_alternative<TemplateValue::Members>(node.value)) {
        Report(key, "is no record");
        return fields;
    }
    // Makes the messages say "rect.anchors". It is cleared afterwards, or the object's later
    // reports would begin with it, too.
    m_key = std::string(key) + ".";
    FillRecord(node, FieldTable::Of<Fields>(), &fields);
    m_key.clear();
    return fields;
}

void TemplateLoading::Place(Object& object, const TemplateValue& node) {
    if (const TemplateValue* place = node.Find("rect")) {
        const auto fields = ReadPlace<RectPlace>("rect", *place);
        UiRect& rect = *object.Add<UiRect>();
        rect.SetAnchorMin({fields.anchors.x, fields.anchors.y});
        rect.SetAnchorMax({fields.anchors.z, fields.anchors.w});
        rect.SetPivot(fields.pivot);
        rect.SetAnchoredPosition(fields.pos);
        rect.SetSizeDelta(fields.size);
    }
    if (const TemplateValue* place = node.Find("at")) {
        const auto fields = ReadPlace<WorldPlace>("at", *place);
        // With a rect, the position has been set from "rect" above, and "at" adds rotation and
        // scale only. Hence "rect" is handled first.
        if (!object.Rect()) object.SetLocalPosition(fields.pos);
        object.SetLocalRotation(Rotation::FromEuler(fields.rot));
        object.SetLocalScale(fields.scale);
    }
}

// ---- fields ----

void TemplateLoading::FillAll() {
    for (const ToFill& work : m_toFill) {
        Component& component = *work.component;
        const ComponentType& type = component.Type();
        // Find climbs from here, so it must be the owner of the component whose fields are read
        // next.
        m_object = &component.Owner();
        m_key = type.Name() + ".";
        component.m_enabled = ReadFlag("enabled", *work.fields);
        FillRecord(*work.fields, type.Fields(), type.SelfOf(component));
    }
    RetireIncomplete();
}

// Who lacks what it needs never wakes, and is gone for every Ref. So whoever needs that one stays asleep too.
void TemplateLoading::RetireIncomplete() {
    const auto retire = [this](const ToFill& work) {
        Component& component = *work.component;
        // One that was retired before does not count again. This lets the loop below come to its
        // end.
        if (!component.IsAlive()) return false;
        const ComponentType& type = component.Type();
        const auto& fields = type.Fields().Fields();
        const auto lacking = std::ranges::find_if(fields, [self = type.SelfOf(component)](const FieldInfo& field) {
            return field.isNeeded && field.isUnassigned(self);
        });
        if (lacking == fields.end()) return false;
        m_object = &component.Owner();
        m_key = type.Name() + ".";
        Report(lacking->name, "is needed and not there: the component stays asleep");
        component.EndLife();
        return true;
    };
    // Repeats until a round retires nobody. If A needs B, B needs C, and C lacks its text, the
    // first round ends C, the second B, the third A, and the fourth finds none. Each round but the
    // last ends at least one component, so it cannot go on forever.
    while (std::ranges::count_if(m_toFill, retire) > 0) {
    }
}

void TemplateLoading::FillRecord(const TemplateValue& record, const FieldTable& fields, void* self) const {
    const auto* const members = std::get_if<TemplateValue::Members>(&record.value);
    // For a record inside a field this is caught by the FillRecord around it, which reports it
    // under the field's key.
    if (!members) throw FormatError("is no record");
    for (const auto& [key, member] : *members) {
        if (key == "is" || key == "enabled") continue;  // of the component itself
        const FieldInfo* const field = fields.FindField(key);
        if (!field) {
            Report(key, "is not known");
            continue;
        }
        const std::size_t outer = m_key.size();
        m_key += key + ".";
        std::string problem;
        try {
            field->read(self, {member, *this});
        } catch (const Failure& fault) {
            // Only kept here and reported after m_key is cut back; otherwise the field's key would
            // appear twice in the message. The other fields are still read.
            problem = fault.what();
        }
        m_key.resize(outer);
        if (!problem.empty()) Report(key, problem);
    }
}

Object& TemplateLoading::Find(std::string_view path, int rootDistance) const {
    const Object* place = m_object;
    // "#Box" written in Popup for the object Popup/Box/Yes has the distance 2: it climbs from Yes
    // over Box to Popup, then goes down to Box. Climbing past the top leaves null.
    for (int i = 0; i < rootDistance && place; ++i) place = place->Parent();
    for (std::string_view rest = path; !rest.empty();) {
        const std::size_t end = std::min(rest.find('/'), rest.size());
        const std::string_view name = rest.substr(0, end);
        rest.remove_prefix(std::min(end + 1, rest.size()));
        const auto& children = place ? place->Children() : m_roots;  // above a scene's objects there is only the scene
        const auto child =
            std::ranges::find(children, name, [](const auto& object) { return std::string_view(object->Name()); });
        // Among children of the same name the first one is taken.
        if (child == children.end()) throw FormatError("names no object: #" + std::string(path));
        place = child->get();
    }
    // Reached with "#" alone in a scene: the place above its objects is no object itself.
    if (!place) throw FormatError("names no object: #" + std::string(path));
    return const_cast<Object&>(*place);
}

}  // namespace Korrin::Platform
