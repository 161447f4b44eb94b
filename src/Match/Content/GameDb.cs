/*
 * Gathers creatures, weapons, armour, perks, abilities, summons, leagues and debug teams in one
 * asset, each kind as a list inside a small wrapper asset. GameContent loads it and hands it to
 * ScriptableTharnDb, which indexes most of the lists once in its constructor, so records have to
 * be in place before that. The get-only properties are second names for the same objects and copy
 * nothing.
 */
using Engine;

namespace Tharn.Content;

/// <summary>
/// All creature content: one list for each kind of thing. Names of templates are file names, so that a server never loads what only a
/// client shows; texts that players read are localization keys.
/// </summary>
public sealed class GameDb : Asset
{
    public TharnDb Tharn_Db = new();
    public WeaponDb Weapon_Db = new();
    public WeaponDetailDb WeaponDetailDb = new();
    public ArmorDb Armor_Db = new();
    public ArmorDetailDb ArmorDetailDb = new();
    public PerkDb Perk_Db = new();
    public AbilityDb Ability_Db = new();
    public SummonDb Summon_Db = new();
    public LeagueDb League_Db = new();
    public DebugDropTeamDb DebugDropTeam_Db = new();

    public List<TharnSettings> Tharns => Tharn_Db.Tharns;

    public List<DebugDropTeamSettings> DebugDropTeam => DebugDropTeam_Db.DebugDropTeams;

    public AbilityDb AbilityDb => Ability_Db;

    public List<SummonSettings> Summons => Summon_Db.Summons;

    public WeaponDb FrameSettings => Weapon_Db;

    public ArmorDb ArmorSettings => Armor_Db;

    public PerkDb PerkDb => Perk_Db;

    public LeagueDb LeagueDb => League_Db;
}

public sealed class TharnDb : Asset
{
    /// <summary>
    /// The order counts: GetTharnIdByIndex turns a position in this list into a creature's id.
    /// </summary>
    public List<TharnSettings> Tharns = [];
}

public sealed class WeaponDb : Asset
{
    public List<Weapon.TharnWeaponSettings> Weapons = [];
}

public sealed class WeaponDetailDb : Asset
{
    public List<TharnWeaponDetailSettings> WeaponDetails = [];
}

public sealed class ArmorDb : Asset
{
    public List<ArmorSettings> Armors = [];
}

public sealed class ArmorDetailDb : Asset
{
    public List<ArmorDetailSettings> ArmorDetails = [];
}

public sealed class PerkDb : Asset
{
    public List<PerkSettings> Perks = [];
}

public sealed class AbilityDb : Asset
{
    public List<TharnAbilitySettings> Abilities = [];
}

public sealed class SummonDb : Asset
{
    /// <summary>
    /// Looked up by Type instead of a number, so each summon type can have one record.
    /// </summary>
    public List<SummonSettings> Summons = [];
}

public sealed class LeagueDb : Asset
{
    /// <summary>
    /// Looked up by the string MetaId, where letter case counts.
    /// </summary>
    public List<LeagueSettings> Leagues = [];
}

public sealed class DebugDropTeamDb : Asset
{
    public List<DebugDropTeamSettings> DebugDropTeams = [];
}
