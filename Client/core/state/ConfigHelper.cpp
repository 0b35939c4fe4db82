/*
 * Reads the two lists of guild colours from the JSON text in a map's configuration; GetGuildColors
 * parses the text once and has ReadColors pick out each list.
 */
#include "Client/core/state/ConfigHelper.h"

#include "Base/Json.h"
#include "Base/Log.h"
#include "Engine/Core/config/ConfigMap.h"

namespace Korrin::Client::ConfigHelper {

namespace {

std::vector<Platform::Color> ReadColors(const Json& record, std::string_view list, std::string_view complaint) {
    std::vector<Platform::Color> colors;
    const Json* const entries = record.Find(list);
    // A list that is missing or null gives no colours and no complaint.
    if (!entries || entries->IsNull()) return colors;
    for (const Json& entry : entries->Elements()) {
        // The text holds bare digits, so "FF0000" is read as "#FF0000".
        if (const auto color = Platform::Color::FromHtml("#" + entry.Text()))
            colors.push_back(*color);
        else
            Log(LogLevel::Error, complaint, entry.Text());
    }
    return colors;
}

}  // namespace

GuildColors GetGuildColors(const Engine::Core::ConfigMap& map) {
    // An empty text is no JSON and would raise an error in Parse.
    if (map.GuildColors.empty()) return {};
    const Json record = Json::Parse(map.GuildColors);
    return {.colors = ReadColors(record, "colors", "Invalid guild color: {0}"),
            .secondary = ReadColors(record, "secondary", "Invalid secondary guild color: {0}")};
}

}  // namespace Korrin::Client::ConfigHelper
