// What a game server offers those who test it. Some of its commands are answered by a mere success. The service asks
// nobody for a permission: register it on connections of testers only.
#pragma once
#include <array>
#include <utility>

#include "Engine/Transport/contracts/HackMessages.h"
#include "ServerFramework/Base/Service.h"

namespace Korrin::Transport {
using ServerFramework::Op;

// clang-format off
struct HacksTable : ServerFramework::OperationTable<
    Op<"HackAdvanceTime", CmdHackAdvanceTime, ReplyHackAdvanceTime>,
    Op<"HackConfigureTimeouts", CmdHackConfigureTimeouts>,
    Op<"HackKickMe", CmdHackKickMe>,
    Op<"HackInventory", CmdHackInventory, ReplyHackInventory>,
    Op<"HackGetSkill", CmdHackGetSkill, ReplyHackGetSkill>,
    Op<"HackClear", CmdHackClear, ReplyHackClear>,
    Op<"HackArmies", CmdHackArmies, ReplyHackArmies>,
    Op<"HackGetAllSkills", CmdHackGetAllSkills, ReplyHackGetAllSkills>,
    Op<"HackGetUnits", CmdHackGetUnits, ReplyHackGetUnits>,
    Op<"HackSkipTimers", CmdHackSkipTimers, ReplyHackSkipTimers>,
    Op<"HackHospitalizeBaseArmy", CmdHackHospitalizeBaseArmy, ReplyHackHospitalizeBaseArmy>,
    Op<"HackGetAllStructures", CmdHackGetAllStructures, ReplyHackGetAllStructures>,
    Op<"HackGetHeroes", CmdHackGetHeroes, ReplyHackGetHeroes>,
    Op<"HackMe", CmdHackMe, ReplyHackMe>,
    Op<"HackProduction", CmdHackProduction, ReplyHackProduction>,
    Op<"HackOutposts", CmdHackOutposts, ReplyHackOutposts>,
    Op<"HackKillServer", CmdHackKillServer>> {};
// clang-format on
using HacksOperations = ServerFramework::Service<HacksTable>;

static_assert(HacksTable::requestOpcodes == std::array{2000, 2002, 2003, 2004, 2006, 2008, 2010, 2012, 2014, 2016, 2018,
                                                       2020, 2022, 2024, 2026, 2028, 2030});
static_assert(HacksTable::replyOpcodes == std::array{2001, -1, -1, 2005, 2007, 2009, 2011, 2013, 2015, 2017, 2019, 2021,
                                                     2023, 2025, 2027, 2029, -1});

using IHacksClient = HacksOperations::IClient;
template <class Context>
using IHacks = HacksOperations::IHandler<Context>;
using HacksClient = HacksOperations::Client;
template <class Context>
using HacksService = HacksOperations::Dispatcher<Context>;
template <class Context>
using HacksServiceBase = HacksOperations::ServiceBase<Context>;
template <class Context>
using HacksForwarder = HacksOperations::HandlerAsClient<Context>;
template <class Context>
using HacksClientForwarder = HacksOperations::ClientAsHandler<Context>;

inline constexpr auto AddHacksClient = &HacksOperations::AddClient;
inline constexpr auto AddHacksService = []<class... Arguments>(Arguments&&... arguments) {
    return HacksOperations::AddService(std::forward<Arguments>(arguments)...);
};

}  // namespace Korrin::Transport
