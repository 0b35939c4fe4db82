/*
 * Finds and reads the files of the resource folder and keeps what it made of them, so that later
 * requests share it. Requests for files pass through LoadFile, which checks the path; ReadTree
 * parses the JSON, and templates, records, sprites and the look are built from that tree. The kept
 * state is one Loaded object behind All(), which SetFolder replaces as a whole. Templates can ask
 * for other templates while they are read, so LoadTemplate and ReadTemplate call each other
 * through LoadTree. Most failures are reported as template faults and answered with none, null or
 * false.
 */
#include "Platform/scene/templates/Resources.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "Base/Errors.h"
#include "Base/Files.h"
#include "Base/Text.h"
#include "Platform/scene/templates/TemplateFaults.h"
#include "Platform/scene/templates/TemplateFile.h"
#include "Platform/scene/templates/TemplateLoading.h"
#include "Platform/scene/world/Material.h"
#include "Platform/scene/world/Mesh.h"
#include "Platform/scene/world/Model.h"

namespace Korrin::Platform {

namespace {

// The limit handed to ReadFile: 64 << 20 is 67,108,864.
constexpr std::size_t LargestFile = 64 << 20;

struct SpriteEntry {
    std::shared_ptr<const Sprite> sprite;
    std::string atlas;
    TemplateValue drawing;  // none when the entry has no "draw"
};

struct Look {
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, float, std::less<>> measures;
};

// All that is kept for the current folder. In the three maps of assets a null entry is an answer
// too: the path was tried and failed. An unset optional means that its file has not been read yet,
// while a set but empty one means that nothing could be read from it.
struct Loaded {
    std::string folder = "Assets";
    std::map<std::string, std::shared_ptr<const Template>, std::less<>> templates;  // none: is missing or broken
    std::vector<std::string> opening;                                               // templates that are being read
    std::map<std::string, std::shared_ptr<Material>, std::less<>> materials;        // likewise none
    std::map<std::string, std::shared_ptr<Mesh>, std::less<>> meshes;
    std::optional<std::map<std::string, SpriteEntry, std::less<>>> sprites;
    std::optional<Look> look;
};
Loaded& All() {
    static Loaded loaded;
    return loaded;
}

// Judges the path by its text alone, without asking the disk. Whole parts are compared, so
// "a/../b" is refused but "a..b" is a valid name.
bool StaysInside(std::string_view path) {
    if (path.empty() || path.find('\0') != path.npos || path.find('\\') != path.npos) return false;
    const auto parts = Split(path, '/');
    return std::ranges::none_of(parts,
                                [](const std::string& part) { return part.empty() || part == "." || part == ".."; });
}

// The tree in a file of JSON; none when it is missing or broken, which is told.
std::optional<TemplateValue> ReadTree(std::string_view path) {
    const std::string file = std::string(path) + ".json";
    const auto text = Resources::LoadFile(file);
    if (!text) {
        ReportTemplateFault(file, "", "", "is missing");
        return std::nullopt;
    }
    try {
        return ParseTemplate(*text);
    } catch (const FormatError& fault) {
        ReportTemplateFault(file, "", "", fault.what());
        return std::nullopt;
    }
}

std::shared_ptr<const TemplateValue> LoadTree(std::string_view path) {
    const auto found = Resources::LoadTemplate(path);
    // The pointer aims at the root inside the template but shares ownership of the whole template,
    // so the tree stays alive, and counts as used, for as long as the caller holds it.
    return found ? std::shared_ptr<const TemplateValue>(found, &found->Root()) : nullptr;
}

std::shared_ptr<const Template> ReadTemplate(const std::string& path) {
    auto& opening = All().opening;
    // The paths now being read form a stack. If A comes from B and B from A, it holds A and B when
    // A is asked for again; the fault is told and null ends the recursion.
    if (std::ranges::find(opening, path) != opening.end()) {
        ReportTemplateFault(path, "", "from", "leads back to this template");
        return nullptr;
    }
    opening.push_back(path);
    auto tree = ReadTree(path);
    if (tree && !tree->Find("name") && !tree->Find("from")) {
        ReportTemplateFault(path, "", "", "is no template of an object");
        tree.reset();
    }
    // Finish may come back here through LoadTree for other templates, so this path has to stay on
    // the stack until it is done. Nested reads take off their own paths, which leaves this one
    // last for pop_back.
    if (tree) TemplateFile(path, LoadTree).Finish(*tree);
    opening.pop_back();
    return tree ? std::make_shared<Template>(path, *std::move(tree)) : nullptr;
}

SpriteEntry ReadSprite(const std::string& name, const TemplateValue& entry) {
    const TemplateValue *const size = entry.Find("size"), *const atlas = entry.Find("atlas");
    const TemplateValue* const drawing = entry.Find("draw");
    Sprite sprite{name, {}};
    try {
        if (!size) throw FormatError("is missing");
        ReadField(FieldValue(*size, TemplateLoading("sprites")), sprite.size);
    } catch (const FormatError& fault) {
        // A bad or missing size is told, but the sprite is still made, with the size it was
        // initialised with, so its name can be found.
        ReportTemplateFault("sprites.json", name, "size", fault.what());
    }
    return {std::make_shared<Sprite>(std::move(sprite)), std::string(atlas ? atlas->Text() : ""),
            drawing ? *drawing : TemplateValue()};
}

const std::map<std::string, SpriteEntry, std::less<>>& Sprites() {
    auto& sprites = All().sprites;
    if (sprites) return *sprites;
    // Set before the file is read, so that a missing or broken sprites.json leaves an empty map
    // and is not read again at each request.
    sprites.emplace();
    const auto tree = ReadTree("sprites");
    if (const auto* members = tree ? std::get_if<TemplateValue::Members>(&tree->value) : nullptr)
        for (const auto& [name, entry] : *members) sprites->emplace(name, ReadSprite(name, entry));
    return *sprites;
}

const Look& ReadLook() {
    auto& look = All().look;
    if (look) return *look;
    // As with the sprites, the look counts as read from here on, even if the file gives nothing.
    look.emplace();
    const auto tree = ReadTree("look");
    if (!tree) return *look;
    // Hands each member of the named list to `read` and reports those it refuses; the others are
    // still taken. A list that is absent, or has no members, is passed over without a fault.
    const auto forEach = [&](std::string_view list, auto read) {
        const TemplateValue* const named = tree->Find(list);
        if (const auto* members = named ? std::get_if<TemplateValue::Members>(&named->value) : nullptr)
            for (const auto& [name, value] : *members)
                if (!read(name, value)) ReportTemplateFault("look.json", list, name, "can't be read");
    };
    forEach("colors", [&](const std::string& name, const TemplateValue& value) {
        const auto color = Color::FromHtml(value.Text());
        // emplace does not overwrite: a name that is already there keeps its first colour, and the
        // second is reported.
        return color && look->colors.emplace(name, *color).second;
    });
    forEach("measures", [&](const std::string& name, const TemplateValue& value) {
        // A number has to stand here itself. Text is not looked up, so one measure can't be
        // defined by the name of another.
        const auto* const number = std::get_if<double>(&value.value);
        return number && look->measures.emplace(name, static_cast<float>(*number)).second;
    });
    return *look;
}

template <class Value>
std::optional<Value> FindIn(const std::map<std::string, Value, std::less<>>& values, std::string_view name) {
    const auto found = values.find(name);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}

// What was asked for before, or what `load` makes of the path: none too is kept, so that it is told once.
template <class Asset, class Load>
std::shared_ptr<Asset> LoadOnce(std::map<std::string, std::shared_ptr<Asset>, std::less<>>& loaded,
                                std::string_view path, Load load) {
    if (const auto found = loaded.find(path); found != loaded.end()) return found->second;
    // The right side of an assignment is evaluated first, so `load` has finished before the entry
    // comes into being; if it throws, no null entry is left behind.
    return loaded[std::string(path)] = load(std::string(path));
}

// Each kind of record has a key that none is without.
bool ReadRecordWith(std::string_view key, std::string_view path, const FieldTable& fields, void* record) {
    const auto tree = ReadTree(path);
    if (!tree) return false;
    try {
        // An empty key, as LoadRecord passes, skips this test, since the kind of record is then
        // unknown here.
        if (!key.empty() && !tree->Find(key)) throw FormatError("has no \"" + std::string(key) + "\"");
        TemplateLoading(std::string(path)).FillRecord(*tree, fields, record);
        return true;
    } catch (const FormatError& fault) {
        ReportTemplateFault(path, "", "", fault.what());
        return false;
    }
}

std::shared_ptr<Mesh> MakeMesh(const std::string& path) {
    Model model;
    // A path that is the name of a Shape gives a model of one part without touching a file, so a
    // mesh file of the same name would not be reached.
    if (const auto shape = Parse<Shape>(path)) {
        ModelPart& part = model.parts.emplace_back();
        part.shape = *shape;
        part.dye = 1;
    } else if (!ReadRecordWith("parts", path, FieldTable::Of<Model>(), &model)) {
        return nullptr;
    }
    return std::make_shared<Mesh>(path, model.Build());
}

}  // namespace

// Assets that others still hold stay alive through their shared pointers, but later requests read
// new ones from the new folder. References into the old maps become invalid.
void Resources::SetFolder(std::string folder) {
    All() = Loaded();
    // Has to follow the reset, which puts the folder back to "Assets".
    All().folder = std::move(folder);
    ForgetTemplateFaults();
}

// The path includes the extension, which callers such as ReadTree and LoadText append.
std::optional<std::string> Resources::LoadFile(std::string_view path) {
    if (!StaysInside(path)) {
        ReportTemplateFault(path, "", "", "is no path of a resource");
        return std::nullopt;
    }
    try {
        return ReadFile(All().folder + "/" + std::string(path), LargestFile);
    } catch (const IoError& fault) {
        ReportTemplateFault(path, "", "", fault.what());
        return std::nullopt;
    }
}

std::optional<std::string> Resources::LoadText(std::string_view path) { return LoadFile(std::string(path) + ".txt"); }

std::shared_ptr<const Template> Resources::LoadTemplate(std::string_view path) {
    auto& templates = All().templates;
    if (const auto found = templates.find(path); found != templates.end()) return found->second;
    auto read = ReadTemplate(std::string(path));
    // Null for a path that is still being read speaks of the loop, not of the file, so it is not
    // kept. The outer call has taken its path off the stack by the time it gets here, and stores
    // the real result.
    if (std::ranges::find(All().opening, path) == All().opening.end()) templates[std::string(path)] = read;
    return read;
}

std::shared_ptr<const Sprite> Resources::FindSprite(std::string_view name) {
    const auto found = Sprites().find(name);
    return found == Sprites().end() ? nullptr : found->second.sprite;
}

std::shared_ptr<const Sprite> SpriteAtlas::Find(std::string_view name) const {
    const auto found = Sprites().find(name);
    // Names of sprites are unique across all atlases, so one lookup is enough; a sprite of another
    // atlas counts as not found.
    return found == Sprites().end() || found->second.atlas != m_name ? nullptr : found->second.sprite;
}

void ReadField(const FieldValue& value, std::shared_ptr<const SpriteAtlas>& atlas) {
    const std::string& name = value.Text();
    // Atlases have no list of their own: one exists when at least one sprite names it, hence the
    // search through all sprites.
    if (std::ranges::none_of(Sprites(), [&](const auto& entry) { return entry.second.atlas == name; }))
        throw FormatError("names no atlas: " + name);
    atlas = std::make_shared<SpriteAtlas>(name);
}

bool Resources::ReadSpriteDrawing(const Sprite& sprite, const FieldTable& fields, void* record) {
    const auto found = Sprites().find(sprite.name);
    // False without a fault when the name is unknown or the entry has no "draw"; the record is
    // then untouched.
    if (found == Sprites().end() || std::holds_alternative<std::monostate>(found->second.drawing.value)) return false;
    return Guarded("sprites.json, " + sprite.name, [&] {
        TemplateLoading("sprites.json, " + sprite.name).FillRecord(found->second.drawing, fields, record);
    });
}

std::optional<Color> Resources::FindColor(std::string_view name) { return FindIn(ReadLook().colors, name); }
std::optional<float> Resources::FindMeasure(std::string_view name) { return FindIn(ReadLook().measures, name); }

std::shared_ptr<Material> Resources::LoadMaterial(std::string_view path) {
    return LoadOnce(All().materials, path, [](const std::string& file) {
        auto material = std::make_shared<Material>();
        // The material is filled first and dropped if reading fails, so a path gives a readable
        // material or null. Callers that ask for the same path share one object that they can
        // change, and each sees the changes of the others.
        return ReadRecordWith("look", file, FieldTable::Of<Material>(), &*material) ? material : nullptr;
    });
}

std::shared_ptr<Mesh> Resources::LoadMesh(std::string_view path) { return LoadOnce(All().meshes, path, MakeMesh); }

std::vector<std::string> Resources::List(std::string_view folder) {
    std::vector<std::string> paths;
    if (!StaysInside(folder)) return paths;
    std::error_code failed;
    // With the error code, a folder that can't be opened gives an empty range instead of an
    // exception, and so an empty list. Folders below this one are not entered.
    for (const auto& entry : std::filesystem::directory_iterator(All().folder + "/" + std::string(folder), failed))
        if (entry.path().extension() == ".json")
            paths.push_back(std::string(folder) + "/" + entry.path().stem().string());
    // The order of a directory iterator is unspecified; sorting makes the result the same
    // everywhere.
    std::ranges::sort(paths);
    return paths;
}

bool Resources::LoadRecord(std::string_view path, const FieldTable& fields, void* record) {
    return ReadRecordWith("", path, fields, record);
}

void Resources::UnloadUnused() {
    // A count of 1 means that the map is the sole owner. Null entries count 0 and therefore stay,
    // so a broken path is not read and told again. Sprites and look are kept until SetFolder.
    const auto isUnused = [](const auto& entry) { return entry.second.use_count() == 1; };
    std::erase_if(All().templates, isUnused);
    std::erase_if(All().materials, isUnused);
    std::erase_if(All().meshes, isUnused);
}

// Unlike templates, scenes are not kept: each call reads the file again and the caller owns the
// tree. "Main" is read from Scenes/Main.json. Templates that the scene draws in do go through
// LoadTemplate and stay there.
std::shared_ptr<const TemplateValue> Resources::LoadScene(std::string_view name) {
    const std::string path = "Scenes/" + std::string(name);
    auto tree = ReadTree(path);
    if (!tree || !TemplateFile(path, LoadTree).FinishScene(*tree)) return nullptr;
    return std::make_shared<const TemplateValue>(*std::move(tree));
}

}  // namespace Korrin::Platform
