/*
 * Turns JSON into a TemplateValue tree, then works "from" and "set" into it in place. FinishObject
 * marks an object's components with their distance from the file's root, finishes its children,
 * lays the object over the template that "from" names, and carries out "set" last. This order
 * matters: "set" may reach into objects that came with the merge, and merged values must keep the
 * distance of the file they were written in. Trees of other templates come finished from m_load
 * and are copied before anything changes them.
 */
#include "Platform/scene/templates/TemplateFile.h"

#include <algorithm>

#include "Base/Json.h"
#include "Platform/scene/templates/TemplateFaults.h"

namespace Korrin::Platform {

namespace {

// ---- reading ----

TemplateValue TreeOf(const Json& json) {
    switch (json.Kind()) {
        case JsonKind::Null:
            return {};
        case JsonKind::Bool:
            return {json.Bool()};
        case JsonKind::Integer:
        case JsonKind::Float:
            return {json.Number()};
        case JsonKind::Text:
            return {json.Text()};
        case JsonKind::Array: {
            TemplateValue::List items;
            for (const Json& element : json.Elements()) items.push_back(TreeOf(element));
            return {std::move(items)};
        }
        case JsonKind::Object:
            break;
    }
    TemplateValue::Members members;
    for (const Json& member : json.Members()) members.emplace_back(member.Name(), TreeOf(member));
    return {std::move(members)};
}

// ---- merging ----

void SetRootDistance(TemplateValue& value, int distance) {
    // The number of steps from the object that carries the value up to the root of the file that
    // wrote it. TemplateLoading::Find climbs that far before it follows "#A/B". Nested values get
    // it too, since a reference may stand inside a list or a record.
    value.rootDistance = distance;
    if (auto* list = std::get_if<TemplateValue::List>(&value.value))
        for (TemplateValue& item : *list) SetRootDistance(item, distance);
    if (auto* members = std::get_if<TemplateValue::Members>(&value.value))
        for (auto& [name, member] : *members) SetRootDistance(member, distance);
}

// Records within records are merged, too: "style": { "wraps": true } leaves the font.
void MergeMembers(TemplateValue& into, TemplateValue&& over) {
    auto* const members = std::get_if<TemplateValue::Members>(&over.value);
    if (!members) return;
    for (auto& [name, member] : *members) {
        TemplateValue& present = into.Member(name);
        const auto isRecord = [](const TemplateValue& v) {
            return std::holds_alternative<TemplateValue::Members>(v.value);
        };
        // Only two records are merged. { "size": 30, "font": "Bold" } under { "font": "Medium" }
        // becomes size 30 with Medium; in other cases the new value takes the place of the old
        // one, along with its rootDistance.
        if (isRecord(present) && isRecord(member))
            MergeMembers(present, std::move(member));
        else
            present = std::move(member);
    }
}

void MergeObject(TemplateValue& into, TemplateValue&& over);

// Items that are known by the same name, in the order of their appearance, are merged; new ones go to the end.
void MergeList(TemplateValue& into, TemplateValue&& over, std::string_view key,
               void (*merge)(TemplateValue& into, TemplateValue&& over)) {
    // Also the case of a key that the base did not have: the list starts empty and the items are
    // appended.
    if (!std::holds_alternative<TemplateValue::List>(into.value)) into.value = TemplateValue::List();
    auto& items = std::get<TemplateValue::List>(into.value);
    const std::size_t before = items.size();
    // Each old item is matched at most once, and items appended here are not matched at all. With
    // two Widgets in the base and three above it, the first two merge in order and the third is
    // added.
    std::vector<bool> taken(before);
    for (TemplateValue& item : std::get<TemplateValue::List>(over.value)) {
        const TemplateValue* const name = item.Find(key);
        std::size_t i = 0;
        // Goes on past items that are taken, have no key or differ in it. An item without the key
        // runs through to the end and is appended.
        while (i < before && (taken[i] || !name || !items[i].Find(key) || items[i].Find(key)->Text() != name->Text()))
            ++i;
        if (i < before) {
            taken[i] = true;
            merge(items[i], std::move(item));
        } else {
            items.push_back(std::move(item));
        }
    }
}

void MergeObject(TemplateValue& into, TemplateValue&& over) {
    auto* const members = std::get_if<TemplateValue::Members>(&over.value);
    if (!members) return;  // told already
    for (auto& [key, member] : *members) {
        TemplateValue& present = into.Member(key);
        const bool isRecord = std::holds_alternative<TemplateValue::Members>(member.value);
        const bool isList = std::holds_alternative<TemplateValue::List>(member.value);
        // A "with" or "children" that is no list falls through to plain replacement, so that
        // TemplateLoading::ReadList later meets it and reports it.
        if (key == "with" && isList)
            MergeList(present, std::move(member), "is", MergeMembers);
        else if (key == "children" && isList)
            MergeList(present, std::move(member), "name", MergeObject);
        else if ((key == "rect" || key == "at") && isRecord)
            MergeMembers(present, std::move(member));
        else
            present = std::move(member);
    }
}

std::string_view NextPart(std::string_view& path, char separator) {
    // Without a separator, find gives npos and the whole rest is the part. "Face/Label" gives
    // "Face" and leaves "Label"; the next call gives "Label" and leaves nothing, which ends the
    // callers' loops.
    const std::size_t end = std::min(path.find(separator), path.size());
    const std::string_view part = path.substr(0, end);
    path.remove_prefix(std::min(end + 1, path.size()));
    return part;
}

}  // namespace

TemplateValue ParseTemplate(std::string_view text) { return TreeOf(Json::Parse(text, Json::Comments::Skipped)); }

void TemplateFile::Report(const std::string& object, std::string_view key, std::string_view problem) const {
    ReportTemplateFault(m_path, object, key, problem);
}

bool TemplateFile::FinishScene(TemplateValue& scene) {
    TemplateValue* const objects = scene.Find("objects");
    auto* const list = objects ? std::get_if<TemplateValue::List>(&objects->value) : nullptr;
    if (!list) {
        Report("", "objects", "is no list");
        return false;
    }
    for (const auto& [key, member] : std::get<TemplateValue::Members>(scene.value))
        if (key != "objects") Report("", key, "is not known");
    // Depth 1, not 0: one step up from a scene's object leads to no parent, and there
    // TemplateLoading::Find searches the scene's own objects.
    for (TemplateValue& object : *list) FinishObject(object, 1, "");
    return true;
}

void TemplateFile::FinishObject(TemplateValue& object, int depth, const std::string& above) {
    const TemplateValue* const given = object.Find("name");
    const std::string name = above + "/" + std::string(given ? given->Text() : "");
    // Checked before the members are touched: the std::get at the end would throw for anything but
    // a record.
    if (!std::holds_alternative<TemplateValue::Members>(object.value)) return Report(name, "", "is no object");

    // Must come before the merge. What the base brings was marked when its own file was finished,
    // and marking it again here would make its "#" mean the root of this file.
    if (TemplateValue* components = object.Find("with")) SetRootDistance(*components, depth);
    if (TemplateValue* children = object.Find("children"))
        if (auto* list = std::get_if<TemplateValue::List>(&children->value))
            for (TemplateValue& child : *list) FinishObject(child, depth + 1, name);

    if (object.Find("from")) MergeFrom(object, name);
    if (const TemplateValue* overrides = object.Find("set")) {
        // A copy, so that the loop does not run over the tree that Override changes.
        const TemplateValue copy = *overrides;
        if (const auto* fields = std::get_if<TemplateValue::Members>(&copy.value))
            for (const auto& [key, value] : *fields) Override(object, name, key, value, depth);
        else
            Report(name, "set", "is no record");
    }
    // Both are used up by now, and TemplateLoading::Make would report them as unknown keys.
    std::erase_if(std::get<TemplateValue::Members>(object.value),
                  [](const auto& member) { return member.first == "set" || member.first == "from"; });
}

void TemplateFile::MergeFrom(TemplateValue& object, const std::string& name) {
    const std::string path(object.Find("from")->Text());
    const auto base = path.empty() ? nullptr : m_load(path);
    // The object stays as it is, with what it says itself.
    if (!base) return Report(name, "from", "names no template that can be used: " + path);
    // The loaded tree is shared with others, so the merge goes into a copy. The object's own
    // values lie on top and win.
    TemplateValue merged = *base;
    MergeObject(merged, std::move(object));
    object = std::move(merged);
}

// "#Label.BLWText.m_key": a field of a component on an object below this one.
void TemplateFile::Override(TemplateValue& object, const std::string& name, std::string_view key,
                            const TemplateValue& value, int depth) {
    std::string_view rest = key;
    if (!rest.starts_with('#')) return Report(name, key, "does not begin with #");
    rest.remove_prefix(1);
    // "#Face/Label.Label.text" is cut into the path "Face/Label", the type "Label" and the rest
    // "text". With "#.Widget.m_text" the path is empty and the target is the object itself.
    std::string_view path = NextPart(rest, '.');
    const std::string_view type = NextPart(rest, '.');

    TemplateValue* target = &object;
    while (!path.empty()) {
        const std::string_view step = NextPart(path, '/');
        TemplateValue* const children = target->Find("children");
        auto* const list = children ? std::get_if<TemplateValue::List>(&children->value) : nullptr;
        const auto named = [&](const TemplateValue& child) {
            return child.Find("name") && child.Find("name")->Text() == step;
        };
        if (!list || std::ranges::none_of(*list, named)) return Report(name, key, "names no object");
        target = &*std::ranges::find_if(*list, named);
        // Keeps the distance right for the object reached: from an object at depth 2, "Face/Label"
        // leads to depth 4.
        ++depth;
    }
    TemplateValue* const components = target->Find("with");
    auto* const list = components ? std::get_if<TemplateValue::List>(&components->value) : nullptr;
    const auto typed = [&](const TemplateValue& component) {
        return component.Find("is") && component.Find("is")->Text() == type;
    };
    // Without the test for an empty rest, "#A.Label" would replace the whole component by the
    // value.
    if (!list || rest.empty() || std::ranges::none_of(*list, typed))
        return Report(name, key, "names no field of a component");
    TemplateValue* field = &*std::ranges::find_if(*list, typed);
    while (!rest.empty()) field = &field->Member(NextPart(rest, '.'));
    *field = value;
    // The value was written in this file, so its references count from this file's root, even if
    // the component came from another template.
    SetRootDistance(*field, depth);
}

}  // namespace Korrin::Platform
