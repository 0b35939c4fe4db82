/*
 * Declares the conversions of scout reports, whole or as list entries, between the core and the
 * transport contracts.
 */
#pragma once
#include "Engine/Core/army/ScoutReport.h"
#include "Engine/Transport/Conversion.h"
#include "Engine/Transport/contracts/objects/Scouting.h"

namespace Korrin::Transport::ScoutReportExt {

Objects::ScoutReport ToTransport(const Core::ScoutReport& report);
// Raises FormatError when hex_pos is absent. Absent resources and empty lists are accepted.
Core::ScoutReport FromTransport(const Objects::ScoutReport& contract, const Core::Config& config);

// An entry in a player's list of reports.
Objects::ScoutReportInfo ToTransport(const Core::ScoutReportInfo& info);
Core::ScoutReportInfo FromTransport(const Objects::ScoutReportInfo& contract);

}  // namespace Korrin::Transport::ScoutReportExt
