// The debug service: a player changes his own game, and the server itself. Never offer it beside the game service where
// others play.
#pragma once
#include "Base/Enum.h"
#include "Engine/Transport/contracts/objects/Armies.h"
#include "Engine/Transport/contracts/objects/Items.h"
#include "Engine/Transport/contracts/objects/Players.h"

namespace Korrin::Transport {
using Records::Extra;
using Records::Text;

struct CmdHackAdvanceTime {
    static constexpr std::uint16_t Opcode = 2000;
    std::int32_t seconds{};  // forwards
    Extra extra{};
};
KORRIN_RECORD(CmdHackAdvanceTime);

struct ReplyHackAdvanceTime {
    static constexpr std::uint16_t Opcode = 2001;
    std::int64_t server_timestamp{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackAdvanceTime);

struct CmdHackConfigureTimeouts {
    static constexpr std::uint16_t Opcode = 2002;
    bool suppress{};  // true = never time this connection out
    Extra extra{};
};
KORRIN_RECORD(CmdHackConfigureTimeouts);

struct CmdHackKickMe {
    static constexpr std::uint16_t Opcode = 2003;
    Extra extra{};
};
KORRIN_RECORD(CmdHackKickMe);

struct CmdHackKillServer {
    static constexpr std::uint16_t Opcode = 2030;
    Extra extra{};
};
KORRIN_RECORD(CmdHackKillServer);

// Clears first, then adds.
struct CmdHackInventory {
    static constexpr std::uint16_t Opcode = 2004;
    bool clear_hc{};   // hard currency
    bool clear_rss{};  // resources
    bool clear_all{};
    std::optional<Objects::ItemCollection> items{};
    Extra extra{};
};
KORRIN_RECORD(CmdHackInventory);

struct ReplyHackInventory {
    static constexpr std::uint16_t Opcode = 2005;
    std::optional<Objects::Inventory> inventory{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackInventory);

struct CmdHackGetSkill {
    static constexpr std::uint16_t Opcode = 2006;
    Text skill{};  // configuration id; "sk_hack_..." are the strong ones
    Extra extra{};
};
KORRIN_RECORD(CmdHackGetSkill);

struct ReplyHackGetSkill {
    static constexpr std::uint16_t Opcode = 2007;
    std::vector<Objects::Skill> skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackGetSkill);

struct CmdHackGetAllSkills {
    static constexpr std::uint16_t Opcode = 2012;
    Text what{};  // "skills", "army_unit_skills" or "hero_skills"
    Extra extra{};
};
KORRIN_RECORD(CmdHackGetAllSkills);

struct ReplyHackGetAllSkills {
    static constexpr std::uint16_t Opcode = 2013;
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackGetAllSkills);

struct CmdHackClear {
    static constexpr std::uint16_t Opcode = 2008;
    Text what{};  // "skills", "boosts", "structures", "basearmy" or "hospital"
    Extra extra{};
};
KORRIN_RECORD(CmdHackClear);

struct ReplyHackClear {
    static constexpr std::uint16_t Opcode = 2009;
    std::optional<Objects::Player> player{};
    std::vector<Objects::Structure> structures{};
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::Army> armies{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackClear);

struct CmdHackArmies {
    static constexpr std::uint16_t Opcode = 2010;
    bool warp_to_target{};  // marching armies arrive at once
    Extra extra{};
};
KORRIN_RECORD(CmdHackArmies);

struct ReplyHackArmies {
    static constexpr std::uint16_t Opcode = 2011;
    Extra extra{};
};
KORRIN_RECORD(ReplyHackArmies);

struct CmdHackGetUnits {
    static constexpr std::uint16_t Opcode = 2014;
    std::vector<Objects::ArmyUnits> army_units{};
    Extra extra{};
};
KORRIN_RECORD(CmdHackGetUnits);

struct ReplyHackGetUnits {
    static constexpr std::uint16_t Opcode = 2015;
    std::optional<Objects::Army> base_army{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackGetUnits);

struct CmdHackGetHeroes {
    static constexpr std::uint16_t Opcode = 2022;
    std::vector<std::string> hero_ids{};
    Extra extra{};
};
KORRIN_RECORD(CmdHackGetHeroes);

struct ReplyHackGetHeroes {
    static constexpr std::uint16_t Opcode = 2023;
    std::optional<Objects::Army> base_army{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackGetHeroes);

struct CmdHackHospitalizeBaseArmy {
    static constexpr std::uint16_t Opcode = 2018;
    Extra extra{};
};
KORRIN_RECORD(CmdHackHospitalizeBaseArmy);

struct ReplyHackHospitalizeBaseArmy {
    static constexpr std::uint16_t Opcode = 2019;
    std::vector<Objects::Army> armies{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackHospitalizeBaseArmy);

struct CmdHackSkipTimers {
    static constexpr std::uint16_t Opcode = 2016;
    Extra extra{};
};
KORRIN_RECORD(CmdHackSkipTimers);

struct ReplyHackSkipTimers {
    static constexpr std::uint16_t Opcode = 2017;
    std::optional<Objects::Player> player{};
    std::vector<Objects::Structure> structures{};
    std::vector<Objects::Army> armies{};
    std::vector<Objects::Skill> skills{};
    std::vector<Objects::ArmyUnitSkill> army_unit_skills{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackSkipTimers);

struct CmdHackGetAllStructures {
    static constexpr std::uint16_t Opcode = 2020;
    Text what{};  // may be absent
    Extra extra{};
};
KORRIN_RECORD(CmdHackGetAllStructures);

struct ReplyHackGetAllStructures {
    static constexpr std::uint16_t Opcode = 2021;
    std::vector<Objects::Structure> structures{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackGetAllStructures);

struct CmdHackProduction {
    static constexpr std::uint16_t Opcode = 2026;
    Text what{};  // "full_production"
    Extra extra{};
};
KORRIN_RECORD(CmdHackProduction);

struct ReplyHackProduction {
    static constexpr std::uint16_t Opcode = 2027;
    std::vector<Objects::Structure> structures{};
    Extra extra{};
};
KORRIN_RECORD(ReplyHackProduction);

// "attack_me", "attack_me2", "reinforce_me", "attack_my_mine", "attack_my_outpost", "reinforce_my_outpost" or
// "scout_me".
struct CmdHackMe {
    static constexpr std::uint16_t Opcode = 2024;
    Text what{};
    Extra extra{};
};
KORRIN_RECORD(CmdHackMe);

struct ReplyHackMe {
    static constexpr std::uint16_t Opcode = 2025;
    Extra extra{};
};
KORRIN_RECORD(ReplyHackMe);

KORRIN_ENUM(OutpostAction, ResetProgress = 1, ElapseContest = 2, Open = 3, Close = 4)
// Whose outposts.
KORRIN_ENUM(OutpostOccupier, Self = 1, MyGuild = 2, Anyone = 3)

struct CmdHackOutposts {
    static constexpr std::uint16_t Opcode = 2028;
    OutpostAction action = OutpostAction::ResetProgress;
    OutpostOccupier occupier = OutpostOccupier::Self;
    Extra extra{};
};
KORRIN_RECORD(CmdHackOutposts);

struct ReplyHackOutposts {
    static constexpr std::uint16_t Opcode = 2029;
    Extra extra{};
};
KORRIN_RECORD(ReplyHackOutposts);

}  // namespace Korrin::Transport
